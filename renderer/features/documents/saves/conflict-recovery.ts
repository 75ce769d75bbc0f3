import { countBlockWords } from '@pages/editor/extensions/text-stats'
import type { SaveSessionSnapshot } from '@pages/editor/saves/save-session'
import { getEditorSaveRevision, markEditorSaved } from '@pages/foundation/saves/save-registry'
import type { RichContentNode } from '@shared/content/rich-content'
import { isEditorSaveConflictError } from '@shared/documents/editor-save-conflict'
import type { Node } from '@tiptap/pm/model'
import { toEditorDocument } from '../branches/to-editor-document'
import { AUTOSAVE_PAUSE_MS, type AutosaveTarget, type StoredText } from './autosave-target'

type RecoveryTarget = AutosaveTarget<StoredText> & {
  readonly cancelPendingSave: () => void
  readonly countEdits: () => number
}

type Refusal = {
  readonly session: SaveSessionSnapshot | undefined
  /** How many edits the refused text holds. */
  readonly edits: number
}

const pause = () => new Promise(resolve => setTimeout(resolve, AUTOSAVE_PAUSE_MS))

/**
 * After a save was refused, shows the stored text in place of the refused one, which the main process
 * has kept. What was typed since then goes the same way first, so that no text is ever just replaced.
 */
export function createConflictRecovery(target: RecoveryTarget) {
  let isRunning = false
  return async (refusal: Refusal) => {
    if (isRunning) return
    isRunning = true
    target.onConflict()
    try {
      await showStoredText(target, refusal)
    } catch (error) {
      console.error('Could not reload text after a save conflict:', error)
    } finally {
      isRunning = false
      target.onRecovered()
    }
  }
}

async function showStoredText(target: RecoveryTarget, { session, edits }: Refusal) {
  const { saveKey, getHandle } = target
  const handle = getHandle()
  const editor = handle?.getEditor()
  // The screen may have moved on to another document.
  if (!handle || !editor || handle.getDocumentSaveSession() !== session?.session) return
  // False once the editor has loaded stored text in another way.
  const isStillToReplace = () =>
    !editor.isDestroyed &&
    getHandle()?.getEditor() === editor &&
    session.session.epoch === session.epoch

  let keptEdits = edits
  while (isStillToReplace()) {
    const stored = await target.fetchStored()
    if (!isStillToReplace()) return
    if (keptEdits === target.countEdits()) {
      target.cancelPendingSave()
      const document = toEditorDocument(stored.description) as RichContentNode
      handle.replaceWithStoredContent(document, stored.content_hash, stored)
      markEditorSaved(saveKey, getEditorSaveRevision(saveKey))
      return
    }
    keptEdits = target.countEdits()
    await keepText(target, editor.state.doc, session)
    await pause()
  }
}

/** Sends text typed since: it is refused too, and so kept. After any other failure it stays in the editor. */
async function keepText(
  { store }: RecoveryTarget,
  document: Node,
  session: SaveSessionSnapshot | undefined,
): Promise<void> {
  try {
    const wordCount = countBlockWords(document)
    await store({ document: document.toJSON(), wordCount, session })
  } catch (error) {
    if (!isEditorSaveConflictError(error)) throw error
  }
}
