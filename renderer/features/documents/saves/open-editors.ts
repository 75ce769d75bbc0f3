import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { addUnderKey, entryOf } from '@pages/foundation/saves/save-entries'
import { getEditorSaveSnapshot } from '@pages/foundation/saves/save-registry'
import type { DocumentSaveSession } from '@pages/foundation/saves/save-session'
import type { RefObject } from 'react'

type Handle = RefObject<EditorHandle | null>

/** The editors of the page by their save keys: one document may stand in both panes. */
const openEditors = new Map<string, Set<Handle>>()

/** Returns a function that unregisters the editor. */
export const addOpenEditor = (saveKey: string, handle: Handle) =>
  addUnderKey(openEditors, saveKey, handle)

const editorsOf = (saveKey: string): EditorHandle[] =>
  [...(openEditors.get(saveKey) ?? [])].flatMap(({ current }) => current ?? [])

export const editorsInSession = (saveKey: string, session: DocumentSaveSession | undefined) =>
  editorsOf(saveKey).filter(editor => editor.getDocumentSaveSession() === session)

/**
 * Hands a text that is only just being stored to the other editors of its document. The writer may go on
 * in one of them at once, and would otherwise write on an older text there.
 */
export function showInOtherEditors(saveKey: string): void {
  const unsaved = entryOf(saveKey)?.unsaved
  const session = unsaved?.session
  if (!session || editorsInSession(saveKey, session).length === 0) return
  for (const editor of editorsOf(saveKey)) {
    const shown = editor.getDocumentSaveSession()
    // One that shows a newer revision keeps it: the unsaved text is going to be refused.
    if (shown === session || isNewer(shown, session)) continue
    editor.replaceWithStoredContent(getEditorSaveSnapshot(saveKey)!, null, {
      ...session.head,
      unsaved,
    })
  }
}

const isNewer = (shown: DocumentSaveSession, session: DocumentSaveSession) =>
  (shown.head?.headId ?? 0) > (session.head?.headId ?? 0)
