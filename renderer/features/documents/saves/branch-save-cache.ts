/*
 * Brings the query cache up to date after a save to a branch: the saved fields go into that
 * branch's cached document at once, then the refresh for this change is awaited.
 */
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { documentKeys } from '@pages/foundation/data/documents/document-keys'
import { pickFields } from '@pages/foundation/data/optimistic-fields'
import type { DocumentOwner } from '@shared/documents/document-owner'
import type { QueryClient } from '@tanstack/react-query'

type BranchSave = {
  readonly branchId: number
  readonly project_id: number
}

type CachedDocument = { readonly branchId?: number; readonly isPrimaryBranch?: boolean }

const BRANCH_FIELDS = [
  'branchId',
  'headId',
  'description',
  'content_hash',
  'word_count',
  'updated_at',
]

/** A save to another branch than the primary one concerns that branch alone. */
export async function applyBranchSaveToCache(
  client: QueryClient,
  owner: DocumentOwner,
  saved: BranchSave,
) {
  // An empty cache stays empty, and an entry that is primary or of another branch is returned
  // unchanged, so this branch's text cannot end up in it.
  client.setQueryData<CachedDocument>(documentKeys.document(owner, saved.branchId), document =>
    document?.branchId === saved.branchId && !document.isPrimaryBranch
      ? { ...document, ...pickFields(saved, BRANCH_FIELDS) }
      : document,
  )
  const { project_id: projectId, branchId } = saved
  await refreshAfter(client, 'branchTextSaved', { projectId, owner, branchId })
}
