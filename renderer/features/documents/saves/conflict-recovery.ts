import { hasPendingEditorSave } from '@pages/foundation/saves/save-registry'
import type { DocumentSaveSession } from '@pages/foundation/saves/save-session'
import { waitForEditorSave } from '@pages/foundation/saves/wait-for-saves'
import type { RichContentNode } from '@shared/content/rich-content'
import { toEditorDocument } from '../branches/to-editor-document'
import { AUTOSAVE_PAUSE_MS, type AutosaveTarget, type StoredText } from './autosave-target'
import { editorsInSession } from './open-editors'

const pause = () => new Promise(resolve => setTimeout(resolve, AUTOSAVE_PAUSE_MS))

/** After a save was refused, shows the stored text in place of the refused one, which the main process has kept. */
export function createConflictRecovery(target: AutosaveTarget<StoredText>) {
  let isRunning = false
  return async (refused: DocumentSaveSession | undefined) => {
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
  { saveKey, fetchStored }: AutosaveTarget<StoredText>,
  refused: DocumentSaveSession | undefined,
) {
  // None when the screens have gone on to other documents, or have loaded stored text in another way.
  const findEditors = () => editorsInSession(saveKey, refused)
  while (findEditors().length > 0) {
    // What was typed since is refused too, and so kept. Text that could not even be kept stays in its editor.
    if ((await waitForEditorSave(saveKey)) === 'failed') return
    const stored = await fetchStored()
    if (!hasPendingEditorSave(saveKey)) {
      const document = toEditorDocument(stored.description) as RichContentNode
      for (const editor of findEditors())
        editor.replaceWithStoredContent(document, stored.content_hash, stored)
      return
    }
    await pause()
  }
}
