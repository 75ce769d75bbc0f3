import { countBlockWords } from '@pages/editor/extensions/text-stats'
import { registerEditorChange, runReportedSave } from '@pages/foundation/saves/save-registry'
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
import { hasDocumentContent, isSameText } from './document-content'

export type DocumentAutosave<Saved extends StoredText = StoredText> = ReturnType<
  typeof createDocumentAutosave<Saved>
>

/**
 * Keeps one open text stored while it is written. What was typed belongs to this document for good: it
 * is saved also when its editor has gone meanwhile, or shows something else.
 */
export function createDocumentAutosave<Saved extends StoredText>(target: AutosaveTarget<Saved>) {
  const { saveKey, getHandle } = target
  const getSession = () => getHandle()?.getDocumentSaveSession()
  const recover = createConflictRecovery(target)

  return {
    getSession,
    /** Marks the text unsaved, and schedules its save. */
    queueEditorSave: ({ state: { doc } }: Editor) => {
      const session = getSession()
      const save = async (document: RichContentNode) => {
        if (isStillEmpty(doc, target.getStored())) return
        try {
          await target.store({ document, wordCount: countBlockWords(doc), session })
        } catch (error) {
          if (!isEditorSaveConflictError(error)) throw error
          void recover(session)
        }
      }
      const content = () => doc.toJSON()
      registerEditorChange(saveKey, { content, save, session, pauseMs: AUTOSAVE_PAUSE_MS })
    },
    /** Stores a text now, after all that was sent before it, and resolves to the stored record. */
    saveDescription: async (document: RichContentNode, origin?: SaveOrigin): Promise<Saved> => {
      const editor = getHandle()?.getEditor()
      const session = getSession()
      const text = { document, wordCount: countWordsInContent(document), session, origin }
      try {
        const saved = await runReportedSave(saveKey, () => target.store(text))
        const handle = getHandle()
        if (handle && handle.getEditor() === editor) {
          handle.acknowledgeExternalContentHash(saved.content_hash)
        }
        return saved
      } catch (error) {
        if (isEditorSaveConflictError(error)) void recover(session)
        throw error
      }
    },
  }
}

/** A text without words that is again exactly as stored needs no new version. */
function isStillEmpty(document: Node, stored: unknown): boolean {
  if (hasDocumentContent(document)) return false
  try {
    return isSameText(document.type.schema.nodeFromJSON(stored), document)
  } catch {
    return false
  }
}
