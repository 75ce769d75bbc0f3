import type { SaveSessionSnapshot } from '@pages/editor/saves/save-session'
import { hasPendingEditorSave } from '@pages/foundation/saves/save-registry'
import { waitForEditorSave } from '@pages/foundation/saves/wait-for-saves'
import type { RichContentNode } from '@shared/content/rich-content'
import { toEditorDocument } from '../branches/to-editor-document'
import { AUTOSAVE_PAUSE_MS, type AutosaveTarget, type StoredText } from './autosave-target'

const pause = () => new Promise(resolve => setTimeout(resolve, AUTOSAVE_PAUSE_MS))

/** After a save was refused, shows the stored text in place of the refused one, which the main process has kept. */
export function createConflictRecovery(target: AutosaveTarget<StoredText>) {
  let isRunning = false
  return async (refused: SaveSessionSnapshot | undefined) => {
    if (isRunning) return
    isRunning = true
    target.onConflict()
    try {
      await showStoredText(target, refused)
    } catch (error) {
      console.error('Could not reload text after a save conflict:', error)
    } finally {
      isRunning = false
      target.onRecovered()
    }
  }
}

async function showStoredText(
  { saveKey, getHandle, fetchStored }: AutosaveTarget<StoredText>,
  refused: SaveSessionSnapshot | undefined,
) {
  // The screen may have moved on to another document, or the editor have loaded stored text in another way.
  const findRefused = () => {
    const handle = getHandle()
    const session = handle?.getDocumentSaveSession()
    return session === refused?.session && session?.epoch === refused?.epoch ? handle : null
  }
  while (findRefused()) {
    // What was typed since is refused too, and so kept. Text that could not even be kept stays in its editor.
    if ((await waitForEditorSave(saveKey)) === 'failed') return
    const stored = await fetchStored()
    if (!hasPendingEditorSave(saveKey)) {
      const document = toEditorDocument(stored.description) as RichContentNode
      return findRefused()?.replaceWithStoredContent(document, stored.content_hash, stored)
    }
    await pause()
  }
}
