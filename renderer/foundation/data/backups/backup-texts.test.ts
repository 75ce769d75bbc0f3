// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { clearUnsavedText, registerEditorChange, runEditorSave } from '../../saves/save-registry'
import { restoreProblemOf } from './backup-texts'
import { EditorSavesPendingError, RestartFailedError } from './backups'

/**
 * `as const` keeps `reason` a literal type, which the answer's type needs.
 */
const incomplete = {
  success: false,
  reason: 'rollback-incomplete',
  message: 'at: /books/.old',
} as const

// The last column says whether the title must contain 'as it was'. Only the refused backup leaves
// the workspace unchanged: an incomplete rollback leaves it in between, and a failed restart comes
// after the restore has been done.
it.each([
  ['a refused backup', undefined, new Error('damaged'), true],
  ['an incomplete rollback', incomplete, null, false],
  ['a failed restart', undefined, new RestartFailedError(), false],
])('after %s, calls the workspace unchanged only if it is', (_, answer, error, isUnchanged) => {
  expect(restoreProblemOf(answer, error)?.title.includes('as it was')).toBe(isUnchanged)
})

it('says where the original lies after an incomplete rollback', () => {
  expect(restoreProblemOf(incomplete, null)?.description).toContain('/books/.old')
})

// The same error is explained twice, before and after the registered save is run and rejects. The
// text is cleared at the end so that the registry does not carry it into another test.
it('asks for patience while text is being saved, but not once a save has failed', async () => {
  const explain = () => restoreProblemOf(undefined, new EditorSavesPendingError())?.description
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const save = () => Promise.reject(new Error('The database is damaged'))
  registerEditorChange('note:1', { content: () => ({ type: 'doc' }), save, pauseMs: 750 })
  expect(explain()).toContain('Wait a moment')
  await expect(runEditorSave('note:1')).rejects.toThrow('damaged')
  expect(explain()).toContain('start it again')
  clearUnsavedText('note:1')
})
