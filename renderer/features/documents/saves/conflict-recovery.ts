import { addUnderKey } from '@pages/foundation/saves/save-entries'
import { hasPendingEditorSave } from '@pages/foundation/saves/save-registry'
import type { DocumentSaveSession } from '@pages/foundation/saves/save-session'
import { waitForEditorSave } from '@pages/foundation/saves/wait-for-saves'
import type { RichContentNode } from '@shared/content/rich-content'
import { toEditorDocument } from '../branches/to-editor-document'
import { AUTOSAVE_PAUSE_MS, type AutosaveTarget, type StoredText } from './autosave-target'
import { editorsInSession } from './open-editors'

const pause = () => new Promise(resolve => setTimeout(resolve, AUTOSAVE_PAUSE_MS))

/** By save key: the sessions whose refused text may still be on screen, in whichever pane. */
const refusedSessions = new Map<string, Set<DocumentSaveSession | undefined>>()
const running = new Set<string>()

/** After a save was refused, shows the stored text in place of the refused one, which the main process has kept. */
export function createConflictRecovery(target: AutosaveTarget<StoredText>) {
  const { saveKey } = target
  return async (refused: DocumentSaveSession | undefined) => {
    addUnderKey(refusedSessions, saveKey, refused)
    if (running.has(saveKey)) return
    running.add(saveKey)
    target.onConflict()
    try {
      await showStoredText(target)
    } catch (error) {
      console.error('Could not reload text after a save conflict:', error)
    } finally {
      running.delete(saveKey)
      target.onRecovered()
    }
  }
}

async function showStoredText({ saveKey, fetchStored }: AutosaveTarget<StoredText>) {
  // None when the screens have gone on to other documents, or have loaded stored text in another way.
  const findEditors = () =>
    [...(refusedSessions.get(saveKey) ?? [])].flatMap(session => editorsInSession(saveKey, session))
  while (findEditors().length > 0) {
    // What was typed since is refused too, and so kept. Text that could not even be kept stays in its editor.
    if ((await waitForEditorSave(saveKey)) === 'failed') return
    const stored = await fetchStored()
    if (!hasPendingEditorSave(saveKey)) {
      const document = toEditorDocument(stored.description) as RichContentNode
      for (const editor of findEditors())
        editor.replaceWithStoredContent(document, stored.content_hash, stored)
      break
    }
    await pause()
  }
  refusedSessions.delete(saveKey)
}
