import type { DatabaseReader } from '@main/db/database'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { EditorSaveConflictError } from '@shared/documents/editor-save-conflict'
import {
  type BranchHead,
  branchHead,
  type DocumentBranch,
  getPrimaryBranch,
  storedTextMatchesHead,
  verifiedBranchHead,
} from './branches'

/** What an editor's text builds on: the branch it shows and the head it last loaded or saved. */
export type SaveBase = { readonly branchId: number; readonly headId: number }

/**
 * Refuses a save to the document unless it builds on exactly the stored text. Renames and other saves
 * that bring no base have read the text in the same transaction.
 */
export function assertPrimarySaveBase(
  database: DatabaseReader,
  owner: DocumentOwner,
  base: SaveBase | undefined,
  storedDescription: string | null,
  primaryBranch: DocumentBranch | null = getPrimaryBranch(database, owner),
): void {
  if (!base) return
  const head = primaryBranch && branchHead(primaryBranch)
  const isCurrent =
    primaryBranch?.id === base.branchId &&
    head?.id === base.headId &&
    storedTextMatchesHead(storedDescription, head.content_hash)
  if (!isCurrent) throw new EditorSaveConflictError()
}

/** The same for another branch. Returns the head that the save follows. */
export function assertBranchSaveBase(branch: DocumentBranch, base: SaveBase): BranchHead {
  const head = branch.head_id === base.headId ? verifiedBranchHead(branch) : null
  if (!head) throw new EditorSaveConflictError()
  return head
}
