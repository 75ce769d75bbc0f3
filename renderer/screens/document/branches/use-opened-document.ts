import { editorSaveKey } from '@pages/foundation/saves/save-keys'
import { getEditorSaveSnapshot } from '@pages/foundation/saves/save-registry'
import type { RichContentNode } from '@shared/content/rich-content'
import type { DocumentOwner } from '@shared/document-owner'
import { useMemo } from 'react'

type OpenedRecord = {
  readonly project_id: number
  readonly description: unknown
  readonly branchId: number
  readonly headId: number
  readonly isPrimaryBranch: boolean
}

/** What an editor needs of a stored document: its text, the revision that this is, and where it is saved. */
export function useOpenedDocument(owner: DocumentOwner, record: OpenedRecord) {
  const { branchId, headId, description } = record
  const nonPrimaryBranchId = record.isPrimaryBranch ? null : branchId
  const saveKey = editorSaveKey(record.project_id, owner.type, owner.id, nonPrimaryBranchId)
  return useMemo(() => {
    const documentHead = { branchId, headId }
    return {
      saveKey,
      nonPrimaryBranchId,
      documentHead,
      /** Goes on with what was typed here and is not stored yet. */
      content: getEditorSaveSnapshot(saveKey, documentHead) ?? (description as RichContentNode),
    }
  }, [saveKey, nonPrimaryBranchId, branchId, headId, description])
}
