import { findOpenText } from '@pages/editor/saves/open-text'
import { writeStoredContent } from '@pages/editor/saves/stored-content'
import type { DocumentSaveSession } from '@pages/foundation/saves/save-session'
import { waitForEditorSave } from '@pages/foundation/saves/wait-for-saves'
import type { RichContentNode } from '@shared/content/rich-content'
import { toEditorDocument } from '../branches/to-editor-document'
import { AUTOSAVE_PAUSE_MS, type AutosaveTarget, type StoredText } from './autosave-target'

const pause = () => new Promise(resolve => setTimeout(resolve, AUTOSAVE_PAUSE_MS))

const running = new Set<string>()

/** After a save was refused, shows the stored text in place of the refused one, which the main process has kept. */
export function createConflictRecovery(target: AutosaveTarget<StoredText>) {
  const { saveKey } = target
  return async (refused: DocumentSaveSession | undefined) => {
    if (running.has(saveKey)) return
    running.add(saveKey)
    target.onConflict()
    try {
      await showStoredText(target, refused)
    } catch (error) {
      console.error('Could not reload text after a save conflict:', error)
    } finally {
      running.delete(saveKey)
      target.onRecovered()
    }
  }
}

async function showStoredText(
  { saveKey, fetchStored }: AutosaveTarget<StoredText>,
  refused: DocumentSaveSession | undefined,
) {
  // None when the screens have gone on to other documents, or have loaded stored text in another way.
  const findEditor = () => {
    const { session, editors = [] } = findOpenText(saveKey) ?? {}
    return session === refused ? [...editors][0] : undefined
  }
  while (findEditor()) {
    // What was typed since is refused too, and so kept. Text that could not even be kept stays in its editor.
    if ((await waitForEditorSave(saveKey)) === 'failed') return
    const stored = await fetchStored()
    const content = toEditorDocument(stored.description) as RichContentNode
    const editor = findEditor()
    if (editor) writeStoredContent(editor, { content, hash: stored.content_hash, head: stored })
    if (findEditor()) await pause()
  }
}
