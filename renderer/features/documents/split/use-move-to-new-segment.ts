import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { writeStoredContent } from '@pages/editor/saves/stored-content'
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { documentKeys } from '@pages/foundation/data/documents/document-keys'
import type { SegmentRecord } from '@pages/foundation/data/documents/entity-records'
import { takeBack, undoOffer } from '@pages/foundation/data/removal/undo-offer'
import {
  collapseSelection,
  type TextElement,
} from '@pages/foundation/kit/focus/caret-after-selection'
import { toast } from '@pages/foundation/kit/popups/toast'
import { retryEditorSave, runReportedSave } from '@pages/foundation/saves/save-registry'
import { type DocumentSaveBase, saveInSession } from '@pages/foundation/saves/save-session'
import type { PlainTextKey } from '@pages/foundation/texts/text-keys'
import { translate } from '@pages/foundation/texts/translate'
import { useLeavePage } from '@pages/workspace/use-leave-page'
import { entityPath } from '@shared/content/entity-path'
import type { RichContentNode } from '@shared/content/rich-content'
import { isEditorSaveConflictError } from '@shared/documents/editor-save-conflict'
import { useQueryClient } from '@tanstack/react-query'
import type { Editor } from '@tiptap/core'
import type { EditorState } from '@tiptap/pm/state'
import { forgetCountedWords } from '../../writing-stats/writing-session'
import type { DocumentRecord } from '../screen/document-record'
import type { DocumentScreen } from '../screen/use-document-screen'
import type { SplitOutcome, SplitPlan } from './split-plan'
import { typeBehind } from './type-behind'

type Move = {
  readonly plan: (state: EditorState, name?: string) => SplitOutcome
  /** Stores both texts in one request. */
  readonly send: (
    request: SplitPlan & { readonly name?: string; readonly documentBase: DocumentSaveBase },
  ) => Promise<{
    readonly source: DocumentRecord
    readonly newSegment: SegmentRecord
    readonly undoId: number
  }>
  readonly texts: { readonly done: PlainTextKey; readonly failed: PlainTextKey }
}

/** Returns a function that moves a part of the open text into a new segment. */
export function useMoveToNewSegment(screen: DocumentScreen, { plan, send, texts }: Move) {
  const client = useQueryClient()
  const leave = useLeavePage()
  const { owner, handle, autosave } = screen
  const { saveKey } = screen.opened

  const move = async (editor: Editor, parts: SplitPlan, name: string | undefined) => {
    // What was typed is stored first, so that a move which fails loses nothing.
    void retryEditorSave(saveKey)
    const session = autosave.getSession()
    const { source, newSegment, undoId } = await runReportedSave(saveKey, () =>
      saveInSession(session, async documentBase => {
        const result = await send({ ...parts, name, documentBase })
        return { ...result, branchId: result.source.branchId, headId: result.source.headId }
      }),
    )
    showStoredText(handle.current, editor, source)
    forgetCountedWords(saveKey)
    client.setQueryData(documentKeys.document(owner), source)
    client.setQueryData(documentKeys.segment(newSegment.id), newSegment)
    void refreshAfter(client, 'textMovedToNewSegment', { projectId: source.project_id, owner })
    toast.success(
      translate(texts.done),
      undoOffer(undoId, () => takeTextBack(undoId, newSegment)),
    )
  }

  /** The text may have been left since, or opened anew. */
  const takeTextBack = async (undoId: number, { id }: SegmentRecord) => {
    const undo = async () => {
      const isBack = await takeBack(client, undoId)
      // it would open with the words that were left
      client.removeQueries({ queryKey: documentKeys.document(owner), type: 'inactive' })
      const isNewOne = (path: string) => isBack && path === entityPath('segment', id)
      await leave(isNewOne, entityPath(owner.type, owner.id))
    }
    const { editor } = document.activeElement as TextElement
    // one with the focus would not show what comes back
    await (editor ? typeBehind(editor, undo) : undo())
  }

  return async (name?: string) => {
    const editor = handle.current?.getEditor()
    if (!editor || screen.isReadOnly) return
    const parts = plan(editor.state, name)
    if ('problem' in parts) return void toast.error(translate(parts.problem))
    try {
      await move(editor, parts, name)
    } catch (error) {
      // A refused move may have met a newer text, without which the next one is refused too.
      void refreshAfter(client, 'documentWriteRefused', owner)
      toast.error(whyNotMoved(error) || translate(texts.failed))
    }
  }
}

function showStoredText(handle: EditorHandle | null, editor: Editor, stored: DocumentRecord) {
  if (handle?.getEditor() !== editor || editor.isDestroyed) return
  const content = stored.description as RichContentNode
  writeStoredContent(editor, { content, hash: stored.content_hash, head: stored })
  // The next letter must not take the place of the mention that stands where the text was.
  collapseSelection(editor.view.dom)
}

function whyNotMoved(error: unknown): string {
  if (isEditorSaveConflictError(error)) return translate('editor.splitSegment.changedElsewhere')
  return error instanceof Error ? error.message : ''
}
