// @vitest-environment happy-dom
import { registerEditorChange } from '@pages/foundation/saves/save-registry'
import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { AUTOSAVE_PAUSE_MS } from '../saves/autosave-target'
import { useBranchSwitcher } from './use-branch-switcher'

test('a pane stays on its branch for as long as its words cannot be stored', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const saveKey = '1:segment:5'
  const content = () => ({ type: 'doc', content: [] })
  const type = (save: () => Promise<void>) =>
    registerEditorChange(saveKey, { content, save, pauseMs: AUTOSAVE_PAUSE_MS })
  const other = { id: 8, isPrimary: false }
  const show = vi.fn()
  const { switchBranch } = renderHook(() => useBranchSwitcher(saveKey, 7, show)).result.current

  type(() => Promise.reject(new Error('The disk is full')))
  await switchBranch(other)
  expect(show).not.toHaveBeenCalled()

  type(() => Promise.resolve())
  await switchBranch(other)
  expect(show).toHaveBeenCalledWith(8)
})
