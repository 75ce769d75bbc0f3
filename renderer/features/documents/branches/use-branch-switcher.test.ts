// @vitest-environment happy-dom
import { submitEditorSave } from '@pages/foundation/saves/save-registry'
import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useBranchSwitcher } from './use-branch-switcher'

test('a pane stays on its branch for as long as its words cannot be stored', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const saveKey = '1:segment:5'
  const typed = { type: 'doc', content: [] }
  const other = { id: 8, isPrimary: false }
  const show = vi.fn()
  const { switchBranch } = renderHook(() => useBranchSwitcher(saveKey, 7, show)).result.current

  submitEditorSave(saveKey, typed, () => Promise.reject(new Error('The disk is full')))
  await switchBranch(other)
  expect(show).not.toHaveBeenCalled()

  submitEditorSave(saveKey, typed, () => Promise.resolve())
  await switchBranch(other)
  expect(show).toHaveBeenCalledWith(8)
})
