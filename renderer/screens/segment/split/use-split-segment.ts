import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { chainDocumentSave, type SaveSessionSnapshot } from '@pages/editor/saves/save-session'
import type { DocumentAutosave } from '@pages/features/documents/saves/document-autosave'
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { documentKeys } from '@pages/foundation/data/documents/document-keys'
import type { SegmentRecord } from '@pages/foundation/data/documents/entity-records'
import type { WindowApi } from '@pages/foundation/data/window-api'
import { toast } from '@pages/foundation/kit/toast'
import {
  getEditorSaveRevision,
  markEditorSaved,
  runReportedSave,
} from '@pages/foundation/saves/save-registry'
import { translate } from '@pages/foundation/texts/translate'
import type { RichContentNode } from '@shared/content/rich-content'
import { isEditorSaveConflictError } from '@shared/documents/editor-save-conflict'
import { type QueryClient, useMutation, useQueryClient } from '@tanstack/react-query'
import type { Editor } from '@tiptap/core'
import type { RefObject } from 'react'
import { planSplit, type SplitPlan } from './split-plan'

type SplitResult = Awaited<ReturnType<WindowApi['splitSegment']>>

type SplitRequest = SplitPlan & {
  readonly projectId: number
  readonly segmentId: number
  readonly name?: string
  readonly session: SaveSessionSnapshot | undefined
}

/** Sends a split in its turn among the saves of the editor. */
function useSplitSegmentMutation() {
  const client = useQueryClient()
  return useMutation({
    mutationKey: ['splitSegment'],
    mutationFn: ({ session, ...request }: SplitRequest) =>
      chainDocumentSave(session, async documentBase => {
        const result = await window.api.splitSegment({ ...request, documentBase })
        const { branchId, headId } = result.originalSegment
        return { ...result, branchId, headId }
      }),
    onSuccess: result => void refreshAfterSplit(client, result),
    // A refused split may have met a newer text, without which the next one is refused too.
    onError: (_, { segmentId }) =>
      void refreshAfter(client, 'documentWriteRefused', { type: 'segment', id: segmentId }),
  })
}

async function refreshAfterSplit(
  client: QueryClient,
  { originalSegment, newSegment }: SplitResult,
) {
  const { project_id: projectId, id } = originalSegment
  for (const segment of [originalSegment, newSegment]) {
    client.setQueryData(documentKeys.segment(segment.id), segment)
  }
  await refreshAfter(client, 'segmentSplit', { projectId, id })
}

/** Nobody types while the text comes apart: those words would be in neither half. */
async function withEditorLocked(editor: Editor, run: () => Promise<void>) {
  editor.setEditable(false, false)
  try {
    await run()
  } finally {
    if (!editor.isDestroyed) {
      editor.setEditable(true, false)
      // A locked text cannot hold the focus, nor take it back from the dialog that asked about it.
      const { activeElement, body } = document
      const isFocusAdrift = activeElement === body || editor.view.dom.contains(activeElement)
      if (isFocusAdrift) editor.commands.focus(null, { scrollIntoView: false })
    }
  }
}

function whyNotSplit(error: unknown): string {
  if (isEditorSaveConflictError(error)) return translate('editor.splitSegment.changedElsewhere')
  return (error instanceof Error && error.message) || translate('editor.splitSegment.failed')
}

type Options = {
  readonly segment: SegmentRecord
  readonly saveKey: string
  readonly handle: RefObject<EditorHandle | null>
  readonly autosave: Pick<DocumentAutosave, 'flush' | 'captureSave' | 'cancelPendingSave'>
}

/** Moves what stands behind the caret, or what is selected, into a new segment right after this one. */
export function useSplitSegment({ segment, saveKey, handle, autosave }: Options) {
  const { mutateAsync: send } = useSplitSegmentMutation()

  const split = async (editor: Editor, plan: SplitPlan, name: string | undefined) => {
    const request = { ...plan, projectId: segment.project_id, segmentId: segment.id, name }
    // What was typed is stored first, so that a split which fails loses nothing.
    autosave.flush()
    const { originalSegment } = await runReportedSave(saveKey, () =>
      send({ ...request, session: autosave.captureSave() }),
    )
    if (handle.current?.getEditor() === editor && !editor.isDestroyed) {
      const { description, content_hash } = originalSegment
      handle.current.replaceWithStoredContent(
        description as RichContentNode,
        content_hash,
        originalSegment,
      )
      // The next letter must not take the place of the mention that stands where the text was.
      editor.commands.setTextSelection(editor.state.selection.to)
    }
    autosave.cancelPendingSave()
    markEditorSaved(saveKey, getEditorSaveRevision(saveKey))
  }

  return async (name?: string) => {
    const editor = handle.current?.getEditor()
    if (!editor || segment.readonly === 1) return
    const plan = planSplit(editor.state, name)
    if ('problem' in plan) {
      toast.error(translate(plan.problem))
      return
    }
    try {
      await withEditorLocked(editor, () => split(editor, plan, name))
      toast.success(translate('editor.splitSegment.done'))
    } catch (error) {
      toast.error(whyNotSplit(error))
    }
  }
}
