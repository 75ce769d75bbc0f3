// @vitest-environment happy-dom
import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { openEditor, paragraph } from '@pages/editor/testing/open-editor'
import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { openEntityEditorRegistry } from './open-entity-editors'
import { useTitleRename } from './use-title-rename'

const owner = { type: 'segment', id: 5 } as const

function openPane(saveDescription = vi.fn()) {
  const heading = { type: 'entityHeading', content: [{ type: 'text', text: 'Tides' }] }
  const editor = openEditor([heading, paragraph('One.')])
  const handle = { getEditor: () => editor }
  const { unmount } = renderHook(() =>
    useTitleRename({
      owner,
      isReadOnly: false,
      isNonPrimaryBranch: false,
      isActive: true,
      handle: { current: handle as unknown as EditorHandle },
      autosave: { saveDescription },
    }),
  )
  // The hook registered its callbacks on mount, so the test renames the way other code does,
  // through the registry.
  const [rename] = openEntityEditorRegistry.of(owner)
  return { editor, rename: rename!, unmount }
}

test('a name that could not be stored goes, and what was typed meanwhile stays', async () => {
  const { editor, rename, unmount } = openPane(
    vi.fn(async () => {
      // Typed while the save is still under way: one position before the end lies inside the last
      // paragraph, so "One." becomes "One. Two.".
      editor.commands.insertContentAt(editor.state.doc.content.size - 1, ' Two.')
      throw new Error('database is locked')
    }),
  )
  await expect(rename.renameAndPersist('Ebb')).rejects.toThrow('locked')
  // textContent joins blocks without a separator: the old title is back, and the later words are
  // still there.
  expect(editor.state.doc.textContent).toBe('TidesOne. Two.')
  // Unregisters the editor from the registry, which outlives the test.
  unmount()
})
