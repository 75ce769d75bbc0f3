import type { EditorHandle } from '@pages/editor/host/editor-handle'
import type { TextBase } from '@pages/editor/saves/save-session'
import { addUnderKey } from '@pages/foundation/saves/save-entries'
import { getEditorSaveBase, getEditorSaveSnapshot } from '@pages/foundation/saves/save-registry'
import type { RefObject } from 'react'

type Handle = RefObject<EditorHandle | null>

/** The editors of the page by their save keys: one document may stand in both panes. */
const openEditors = new Map<string, Set<Handle>>()

/** Returns a function that unregisters the editor. */
export const addOpenEditor = (saveKey: string, handle: Handle) =>
  addUnderKey(openEditors, saveKey, handle)

/**
 * Hands a text that is only just being stored to the other editors of its document. The writer may go on
 * in one of them at once, and would otherwise write on an older text there.
 */
export function showInOtherEditors(saveKey: string, own: Handle): void {
  const editor = own.current
  const base: TextBase | undefined = getEditorSaveBase(saveKey)
  if (!editor || base?.typedIn?.session !== editor.getDocumentSaveSession()) return
  const hash = editor.getSyncedContentHash()
  for (const other of openEditors.get(saveKey) ?? []) {
    if (other !== own)
      other.current?.replaceWithStoredContent(getEditorSaveSnapshot(saveKey)!, hash, base)
  }
}
