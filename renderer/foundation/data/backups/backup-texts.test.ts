// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { restoreProblemOf } from './backup-texts'
import { RestartFailedError } from './backups'

const incomplete = {
  success: false,
  reason: 'rollback-incomplete',
  message: 'at: /books/.old',
} as const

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
