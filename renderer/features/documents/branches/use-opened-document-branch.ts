import { isValidStoredDocument } from '@pages/editor/saves/stored-document'
import type { SegmentRecord } from '@pages/foundation/data/documents/entity-records'
import { toast } from '@pages/foundation/kit/popups/toast'
import { entryOf } from '@pages/foundation/saves/save-entries'
import { editorSaveKey } from '@pages/foundation/saves/save-keys'
import { getEditorSaveSnapshot } from '@pages/foundation/saves/save-registry'
import { translate } from '@pages/foundation/texts/translate'
import type { RichContentNode } from '@shared/content/rich-content'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { type UseQueryOptions, useQuery } from '@tanstack/react-query'
import { useEffect, useMemo } from 'react'
import { toEditorDocument } from './to-editor-document'
import { useDocumentBranchSelection } from './use-document-branch-selection'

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
  const { data: record, isPlaceholderData } = documentQuery

  const hasFallenBack =
    openBranchId !== null && !isPlaceholderData && record?.isPrimaryBranch === true
  const isBranchMissing = record?.requestedBranchMissing === true
  useEffect(() => {
    if (!hasFallenBack) return
    if (isBranchMissing) toast.warning(translate('documentBranches.openedPrimaryInstead'))
    setOpenBranchId(null)
  }, [hasFallenBack, isBranchMissing, setOpenBranchId])

  const { branchId, headId, description, content_hash, readonly } = record ?? {}
  const { isPrimaryBranch = true } = record ?? {}
  const nonPrimaryBranchId = isPrimaryBranch ? null : (branchId ?? null)
  const saveKey = editorSaveKey(record?.project_id ?? null, type, id, nonPrimaryBranchId)
  // biome-ignore lint/correctness/useExhaustiveDependencies: a lock brings a new editor, which needs what was typed last
  const opened = useMemo(() => {
    const typed = getEditorSaveSnapshot(saveKey, { branchId, headId })
    const unsaved = typed && entryOf(saveKey)?.unsaved
    const stored = toEditorDocument(description) as RichContentNode
    return {
      documentHead: { branchId, headId, unsaved, stored },
      unsupportedContent: isValidStoredDocument(stored, content_hash) ? undefined : stored,
      /** Goes on with what was typed in this page and is not stored yet. */
      editorContent: typed ?? stored,
    }
  }, [saveKey, branchId, headId, description, content_hash, readonly])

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
