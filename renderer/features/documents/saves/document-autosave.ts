import { countBlockWords } from '@pages/editor/extensions/text-stats'
import {
  captureSaveSession,
  currentBaseOf,
  type SaveSessionSnapshot,
} from '@pages/editor/saves/save-session'
import { isSaveRunning } from '@pages/foundation/saves/save-entries'
import {
  getEditorSaveRevision,
  hasPendingEditorSave,
  markEditorSaved,
  registerEditorChange,
  retryEditorSave,
  runReportedSave,
  submitEditorSave,
} from '@pages/foundation/saves/save-registry'
import { SaveTimer } from '@pages/foundation/saves/save-timer'
import { countWordsInContent } from '@shared/content/plain-text'
import type { RichContentNode } from '@shared/content/rich-content'
import { isEditorSaveConflictError } from '@shared/documents/editor-save-conflict'
import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import {
  AUTOSAVE_PAUSE_MS,
  type AutosaveTarget,
  type SaveOrigin,
  type StoredText,
} from './autosave-target'
import { createConflictRecovery } from './conflict-recovery'
import { hasDocumentContent } from './document-content'

type Session = SaveSessionSnapshot | undefined

export type DocumentAutosave<Saved extends StoredText = StoredText> = ReturnType<
  typeof createDocumentAutosave<Saved>
>

/**
 * Keeps one open text stored while it is written. What was typed belongs to this document for good: it
 * is saved also when its editor has gone meanwhile, or shows something else.
 */
export function createDocumentAutosave<Saved extends StoredText>(target: AutosaveTarget<Saved>) {
  const { saveKey, getHandle } = target
  const timer = new SaveTimer(() => flush())
  let saveWaiting: (() => void) | undefined
  let edits = 0

  const captureSave = () => captureSaveSession(getHandle()?.getDocumentSaveSession())

  const cancelPendingSave = () => {
    timer.stop()
    saveWaiting = undefined
  }
  const recover = createConflictRecovery({ ...target, cancelPendingSave, countEdits: () => edits })

  const submit = (
    document: RichContentNode,
    wordCount: number,
    session: Session,
    revision?: number,
  ) => {
    const refusal = { session, edits }
    const store = async () => {
      try {
        await target.store({ document, wordCount, session })
      } catch (error) {
        if (!isEditorSaveConflictError(error)) throw error
        void recover(refusal)
      }
    }
    submitEditorSave(saveKey, document, store, revision)
  }

  /** Records a text that is not stored yet, without saving it. Answers its revision. */
  const markUnsaved = (getDocument: () => RichContentNode): number => {
    edits += 1
    const session = captureSave()
    const retry = (document: RichContentNode) => {
      cancelPendingSave()
      submit(document, countWordsInContent(document), session)
    }
    const getBase = () => session && { ...currentBaseOf(session), typedIn: session }
    return registerEditorChange(saveKey, getDocument, retry, getBase)
  }

  const saveTyped = (document: Node, revision: number, session: Session) => {
    // A running save may still store words that were removed since.
    const isUnchanged = !isSaveRunning(saveKey) && isStillEmpty(document, target.getStored())
    if (isUnchanged) markEditorSaved(saveKey, revision)
    else submit(document.toJSON(), countBlockWords(document), session, revision)
  }

  /** Saves now what waits for the pause, or what a program edit left unsaved. */
  const flush = () => {
    const save = saveWaiting
    cancelPendingSave()
    if (save) save()
    else if (hasPendingEditorSave(saveKey) && !isSaveRunning(saveKey)) retryEditorSave(saveKey)
  }

  return {
    captureSave,
    cancelPendingSave,
    markUnsaved,
    flush,
    /** Marks the text unsaved, and schedules its save. */
    queueEditorSave: ({ state: { doc } }: Editor) => {
      const session = captureSave()
      const revision = markUnsaved(() => doc.toJSON())
      saveWaiting = () => saveTyped(doc, revision, session)
      timer.restart(AUTOSAVE_PAUSE_MS)
    },
    /** Stores a text now, after all that was sent before it, and answers the record. */
    saveDescription: async (document: RichContentNode, origin?: SaveOrigin): Promise<Saved> => {
      cancelPendingSave()
      const revision = getEditorSaveRevision(saveKey)
      const editor = getHandle()?.getEditor()
      const session = captureSave()
      const refusal = { session, edits }
      const text = { document, wordCount: countWordsInContent(document), session, origin }
      try {
        const saved = await runReportedSave(saveKey, () => target.store(text))
        const handle = getHandle()
        if (handle && handle.getEditor() === editor) {
          handle.acknowledgeExternalContentHash(saved.content_hash)
        }
        markEditorSaved(saveKey, revision)
        return saved
      } catch (error) {
        if (isEditorSaveConflictError(error)) void recover(refusal)
        // What was typed before has lost its turn, and gets another.
        else if (!saveWaiting) timer.restart(AUTOSAVE_PAUSE_MS)
        throw error
      }
    },
  }
}

/** A text without words that is again exactly as stored needs no new version. */
function isStillEmpty(document: Node, stored: unknown): boolean {
  if (hasDocumentContent(document)) return false
  try {
    return withoutBlockIds(document.type.schema.nodeFromJSON(stored)) === withoutBlockIds(document)
  } catch {
    return false
  }
}

const withoutBlockIds = (document: Node) =>
  JSON.stringify(document.toJSON(), (key, value) => (key === 'blockId' ? undefined : value))
