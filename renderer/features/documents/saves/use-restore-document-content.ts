import { replaceDocument, takeBackLastChange } from '@pages/editor/extensions/program-edit'
import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { isValidStoredDocument } from '@pages/editor/saves/stored-document'
import { toast } from '@pages/foundation/kit/popups/toast'
import { parseEditorSaveKey } from '@pages/foundation/saves/save-keys'
import { waitForEditorSave } from '@pages/foundation/saves/wait-for-saves'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { RichContentNode } from '@shared/content/rich-content'
import { isEditorSaveConflictError } from '@shared/documents/editor-save-conflict'
import type { Editor, EditorEvents } from '@tiptap/core'
import { isHistoryTransaction } from '@tiptap/pm/history'
import type { Node } from '@tiptap/pm/model'
import type { RefObject } from 'react'
import { newNameNotice } from '../rename/new-name-notice'
import type { SaveOrigin } from './autosave-target'
import type { DocumentAutosave } from './document-autosave'
import { isSameText } from './document-content'

type Settings = {
  readonly entityNamePlural: 'segments' | 'concepts'
  readonly isReadOnly: boolean
  readonly saveKey: string
  readonly handle: RefObject<EditorHandle | null>
  readonly autosave: Pick<DocumentAutosave, 'saveDescription'>
}

type RestoreOptions = {
  readonly origin?: SaveOrigin
  readonly successMessage?: string
  /** The revision that the content was made from. If the editor has moved on, that work would be lost. */
  readonly expectedHeadId?: number
}

export type RestoreContent = ReturnType<typeof useRestoreDocumentContent>

/**
 * Puts another text in the place of the editor's, and stores it at once. Resolves to whether that was
 * done.
 */
export function useRestoreDocumentContent(settings: Settings) {
  const { entityNamePlural, isReadOnly, saveKey, handle, autosave } = settings
  const { t } = useTranslation()

  const refusalOf = async (content: RichContentNode, expectedHeadId?: number) => {
    if (isReadOnly) return t(`versionHistory.readonlyReplace.${entityNamePlural}`)
    if (!isValidStoredDocument(content)) return t('editor.unsupportedRestore')
    const isStored = (await waitForEditorSave(saveKey)) === 'saved'
    if (!isStored) return t('versionHistory.saveBeforeRestoring')
    if (expectedHeadId === undefined) return null
    const hasMoved = handle.current?.getDocumentSaveSession().head?.headId !== expectedHeadId
    return hasMoved ? t('documentBranches.merge.targetChanged') : null
  }

  return async (
    content: RichContentNode,
    { origin, successMessage, expectedHeadId }: RestoreOptions = {},
  ): Promise<boolean> => {
    const editor = handle.current?.getEditor()
    const refusal = await refusalOf(content, expectedHeadId)
    // While a save was waited for, the screen may have gone on to another document.
    if (refusal || !editor || handle.current?.getEditor() !== editor) {
      if (refusal) toast.error(refusal)
      return false
    }
    const before = editor.state.doc
    replaceDocument(editor, content, { isUpdate: false, isUndoable: true })
    const shown = editor.state.doc
    try {
      await autosave.saveDescription(content, origin)
    } catch (error) {
      // After a conflict the stored text comes in; it must not be mistaken for what was put in here.
      const isStillShown = !editor.isDestroyed && editor.state.doc === shown && shown !== before
      if (isStillShown && !isEditorSaveConflictError(error)) takeBackLastChange(editor)
      const description = error instanceof Error ? error.message : undefined
      toast.error(t('versionHistory.replaceFailed'), { description })
      return false
    }
    storeAsRestored(editor, [before, shown], autosave)
    const done = origin ? 'versionHistory.replaced' : 'editor.recovery.restored'
    const [former, name] = [before, shown].map(({ firstChild }) => firstChild?.textContent)
    const isBranch = parseEditorSaveKey(saveKey)?.branchId
    const description = isBranch ? undefined : newNameNotice(former, name)
    toast.success(successMessage ?? t(done), { description })
    return true
  }
}

/**
 * Stores the text as restored when undo or redo changes it from one of the two to the other. As a plain
 * edit it would count all the words of the difference as written today.
 */
export function storeAsRestored(
  editor: Editor,
  texts: readonly Node[],
  autosave: Settings['autosave'],
): void {
  editor.on('update', ({ transaction }: EditorEvents['update']) => {
    const { doc } = editor.state
    const isBetweenThem =
      isHistoryTransaction(transaction) &&
      texts.some(text => isSameText(text, transaction.before)) &&
      texts.some(text => isSameText(text, doc))
    // a failure shows in the save status, and the text is sent again
    if (isBetweenThem) autosave.saveDescription(doc.toJSON(), 'restore').catch(() => {})
  })
}
