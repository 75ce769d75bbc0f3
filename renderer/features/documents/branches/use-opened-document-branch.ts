import { isValidStoredDocument } from '@pages/editor/saves/stored-document'
import type { SegmentRecord } from '@pages/foundation/data/documents/entity-records'
import { toast } from '@pages/foundation/kit/popups/toast'
import { editorSaveKey } from '@pages/foundation/saves/save-keys'
import { translate } from '@pages/foundation/texts/translate'
import { useDocumentBranchSelection } from '@pages/workspace/branches/use-document-branch-selection'
import type { RichContentNode } from '@shared/content/rich-content'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { type UseQueryOptions, useQuery } from '@tanstack/react-query'
import { useEffect, useMemo } from 'react'
import { toEditorDocument } from './to-editor-document'

type OpenedRecord = Pick<
  SegmentRecord,
  | 'id'
  | 'project_id'
  | 'description'
  | 'content_hash'
  | 'readonly'
  | 'branchId'
  | 'headId'
  | 'isPrimaryBranch'
  | 'requestedBranchMissing'
>

export type QueryOptionsFor<Row> = (
  id: number,
  options: { readonly branchId: number | null },
) => UseQueryOptions<Row, Error, Row, readonly unknown[]>

/** Opens a document on the branch that the writer chose for this pane, or else on the primary one. */
export function useOpenedDocumentBranch<Row extends OpenedRecord | null>(
  owner: DocumentOwner,
  queryOptionsFor: QueryOptionsFor<Row>,
) {
  const { type, id } = owner
  const { openBranchId, setOpenBranchId } = useDocumentBranchSelection(owner)
  const documentQuery = useQuery({
    ...queryOptionsFor(id, { branchId: openBranchId }),
    // Shows the previous branch while this one loads, so that the page keeps its focus and does not flicker.
    placeholderData: shown => (shown?.id === id ? shown : undefined),
  })
  const { data: record, isPlaceholderData, isFetching } = documentQuery

  // a branch that has just come back may still be known as missing
  const hasFallenBack = openBranchId !== null && !isFetching && record?.isPrimaryBranch === true
  const isBranchMissing = record?.requestedBranchMissing === true
  useEffect(() => {
    if (!hasFallenBack) return
    if (isBranchMissing) toast.warning(translate('documentBranches.openedPrimaryInstead'))
    setOpenBranchId(null)
  }, [hasFallenBack, isBranchMissing, setOpenBranchId])

  const { branchId, headId, description, content_hash } = record ?? {}
  const { isPrimaryBranch = true } = record ?? {}
  const nonPrimaryBranchId = isPrimaryBranch ? null : (branchId ?? null)
  const saveKey = editorSaveKey(record?.project_id ?? null, type, id, nonPrimaryBranchId)
  const opened = useMemo(() => {
    const editorContent = toEditorDocument(description) as RichContentNode
    const isSupported = isValidStoredDocument(editorContent, content_hash)
    return {
      documentHead: { branchId, headId },
      unsupportedContent: isSupported ? undefined : editorContent,
      editorContent,
    }
  }, [branchId, headId, description, content_hash])

  return {
    ...opened,
    documentQuery,
    /** Another branch was chosen, and this one shows until that is there. */
    isBranchToCome: isPlaceholderData,
    isPreview: opened.unsupportedContent !== undefined,
    nonPrimaryBranchId,
    saveKey,
    setOpenBranchId,
  }
}

export type OpenedBranch = Omit<ReturnType<typeof useOpenedDocumentBranch>, 'documentQuery'>
