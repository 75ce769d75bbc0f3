/*
 * Records text on branches that keep their own copy of it, either as a change to an existing
 * branch or as the start of a new one. Both append a revision and store the same text on the
 * branch row in the caller's transaction, because a branch whose text and head disagree fails the
 * later check against its history.
 */
import type { Transaction } from '@main/db/database'
import { documentBranchesTable } from '@shared/db/schemas/document-history'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { uuidV7 } from '@shared/utils/uuid-v7'
import { eq } from 'drizzle-orm'
import { appendRevision, type DocumentState } from './append-revision'
import { type BranchHead, type DocumentBranch, ownerValues } from './branches'
import { type RecordedChange, setBranchWordCount } from './primary-history'
import { revisionContent } from './revision-encoding'
import type { SaveRevision } from './save-origin'

/** Stores a new text on a branch that isn't the primary one. The document itself stays as it is. */
export function recordBranchChange(
  transaction: Transaction,
  branch: DocumentBranch,
  head: BranchHead,
  current: DocumentState,
  revision: SaveRevision,
): RecordedChange {
  const previousText = revisionContent(branch.description)
  // Saving the same text again updates the word count and keeps the head. A merge is recorded even
  // when the text is unchanged, since its second parent is part of the history.
  if (previousText === revisionContent(current.description) && revision.mergeParentId === null) {
    setBranchWordCount(transaction, branch.id, current.word_count)
    return { branchId: branch.id, headId: head.id }
  }
  // The former text goes along so that the revision can be stored as a change against the head.
  const { id } = appendRevision(transaction, branch.id, head, current, revision, previousText)
  transaction
    .update(documentBranchesTable)
    .set({ description: current.description })
    .where(eq(documentBranchesTable.id, branch.id))
    .run()
  return { branchId: branch.id, headId: id }
}

/** Starts a branch from the head of another. The name must have been checked. */
export function forkBranch(
  transaction: Transaction,
  owner: DocumentOwner,
  source: { readonly head: BranchHead; readonly state: DocumentState },
  name: string,
): RecordedChange {
  const { head, state } = source
  // The row goes in without a head, because the first revision needs the branch's id; appending
  // that revision sets the head. The fork id keeps pointing at the source's head while the new
  // branch moves on.
  const branch = transaction
    .insert(documentBranchesTable)
    .values({
      ...ownerValues(owner),
      uuid: uuidV7(),
      name,
      is_primary: false,
      description: state.description,
      word_count: state.word_count ?? 0,
      fork_id: head.id,
    })
    .returning({ id: documentBranchesTable.id })
    .get()
  const text = revisionContent(state.description)
  // Parent and new revision have the same text here, so the source's text also serves as the
  // parent text for the delta.
  const { id } = appendRevision(transaction, branch.id, head, state, { origin: 'create' }, text)
  return { branchId: branch.id, headId: id }
}
