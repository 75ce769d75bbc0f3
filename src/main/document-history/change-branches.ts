/*
 * Carries out the user's operations on a document's branches: create, rename, delete, restore and
 * make primary. Each runs in one transaction that checks the owner, branch or name first and
 * throws to undo everything. The primary branch's text lives on the document and the others' on
 * their own rows, so forking and switching first record the document's present text in history.
 * Follow-up work after a switch waits until the transaction has ended.
 */
import { touchProjectInDatabase } from '@main/api/project-activity/touch-project'
import { type DatabaseReader, getDb, inTransaction, type Transaction } from '@main/db/database'
import { type OwnerRow, readOwner } from '@main/db/owner-row'
import { documentBranchesTable } from '@shared/db/schemas/document-history'
import {
  availableDocumentBranchName,
  isDocumentBranchNameTaken,
  normalizeDocumentBranchName,
} from '@shared/documents/document-branch-name'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { and, eq, isNotNull, isNull } from 'drizzle-orm'
import type { DocumentState } from './append-revision'
import { applyPrimaryDocument } from './apply-primary-document'
import { forkBranch } from './branch-history'
import {
  type BranchHead,
  branchTitle,
  type DocumentBranch,
  getLiveBranch,
  ownedBy,
  verifiedBranchHead,
} from './branches'
import { documentCommitted } from './document-committed'
import { PRIMARY_BRANCH_NAME, type RecordedChange, recordPrimaryChange } from './primary-history'
import { revisionContent } from './revision-encoding'
import { hashOfText } from './text-hash'

/**
 * The state's text must be the one that the head records, because the fork uses it as the parent's
 * text.
 */
type ForkSource = { readonly head: BranchHead; readonly state: DocumentState }

/** Starts a branch from another, or from the document as it stands. */
export function createDocumentBranch(
  owner: DocumentOwner,
  name: string,
  sourceBranchId?: number,
): RecordedChange {
  return inTransaction(transaction => {
    const row = readLiveOwner(transaction, owner)
    // Without an id the document itself is the source. Naming the primary branch leads to the same
    // path below, since its row holds no text to fork from.
    const branch =
      sourceBranchId === undefined ? null : requireBranch(transaction, owner, sourceBranchId)
    const source =
      branch && !branch.is_primary
        ? { head: requireVerifiedHead(branch), state: stateOf(branch, row) }
        : primaryForkSource(transaction, owner, row)
    return forkBranch(transaction, owner, source, assertBranchName(transaction, owner, name))
  })
}

export function renameDocumentBranch(owner: DocumentOwner, branchId: number, name: string) {
  return inTransaction(transaction => {
    requireBranch(transaction, owner, branchId)
    // The branch's own id is passed as the exception, so that its present name doesn't count as
    // taken. The normalized name is what gets stored and returned.
    const stored = { name: assertBranchName(transaction, owner, name, branchId) }
    updateBranch(transaction, branchId, stored)
    return { id: branchId, ...stored }
  })
}

/** The branch keeps its text and its history, and can come back. */
export function deleteDocumentBranch(owner: DocumentOwner, branchId: number): void {
  inTransaction(transaction => {
    const branch = requireBranch(transaction, owner, branchId)
    if (branch.is_primary) throw new Error('The primary branch cannot be deleted')
    // The row is just marked. Live lookups and the list of taken names skip it from now on, so its
    // name is free for another branch.
    updateBranch(transaction, branchId, { deleted_at: new Date() })
  })
}

/** The name under which a deleted branch comes back. One that took its own meanwhile keeps it. */
export const freeBranchName = (
  owner: DocumentOwner,
  { id, name }: { readonly id: number; readonly name: string },
) =>
  availableDocumentBranchName(
    name,
    listLiveBranchNames(getDb(), owner).filter(branch => branch.id !== id),
  )

export function restoreDocumentBranch(owner: DocumentOwner, branchId: number) {
  return inTransaction(transaction => {
    const { id, deleted_at } = documentBranchesTable
    // A branch that is still live is not found here and gives the same error as an unknown one.
    const branch = transaction
      .select({ name: documentBranchesTable.name })
      .from(documentBranchesTable)
      .where(and(ownedBy(owner), eq(id, branchId), isNotNull(deleted_at)))
      .get()
    if (!branch) throw new Error('Deleted branch not found')
    const name = freeBranchName(owner, { id: branchId, name: branch.name })
    // Name and mark change together, so the branch doesn't become live under a name that another
    // one has taken.
    updateBranch(transaction, branchId, { name, deleted_at: null })
    return { id: branchId, name }
  })
}

/** Makes a branch's text the document that the project sees; the former text stays on its branch. */
export async function makeDocumentBranchPrimary(owner: DocumentOwner, branchId: number) {
  const committed = inTransaction(transaction => {
    const branch = requireBranch(transaction, owner, branchId)
    const row = readLiveOwner(transaction, owner)
    // Nothing to switch. This comes before the read-only check, so asking again for the present
    // primary branch succeeds even on a read-only document.
    if (branch.is_primary) return null
    if (row.readonly === 1) {
      throw new Error('Cannot change the primary branch of a read-only document')
    }
    // The branch's text is about to become the document, so it must match its head before anything
    // is written.
    requireVerifiedHead(branch)
    // Brings the history up to date with the document's text before that text moves to the former
    // primary branch's row, and tells which branch that is.
    const former = recordPrimaryChange(transaction, owner, row, row, { origin: 'repair' })
    // A former branch that still has the standard primary name becomes 'Original', or a free
    // variant of it; a name the user chose stays.
    const { name: formerName } = requireBranch(transaction, owner, former.branchId)
    // In this order: the database allows one primary branch at a time, and none with a text.
    updateBranch(transaction, former.branchId, {
      name:
        formerName === PRIMARY_BRANCH_NAME
          ? availableDocumentBranchName('Original', listLiveBranchNames(transaction, owner))
          : formerName,
      is_primary: false,
      was_primary: true,
      description: row.description,
      word_count: row.word_count ?? 0,
    })
    // The text is cleared on the row but survives in the branch object read at the start, from
    // which it is written to the document next.
    updateBranch(transaction, branchId, { is_primary: true, description: null })
    const { name } = applyPrimaryDocument(
      transaction,
      owner,
      row,
      branch.description,
      branch.word_count,
    )
    touchProjectInDatabase(row.project_id, transaction)
    return { owner, activity: null, isRenamed: name !== row.name, former: row.name, name }
  })
  // Runs after the transaction, so a failure here doesn't undo the switch.
  if (committed) await documentCommitted(committed)
  // Both names are undefined when the branch was primary already.
  return { branchId, former: committed?.former, name: committed?.name }
}

/**
 * Includes the primary branch, so its name counts as taken too.
 */
export function listLiveBranchNames(database: DatabaseReader, owner: DocumentOwner) {
  return database
    .select({ id: documentBranchesTable.id, name: documentBranchesTable.name })
    .from(documentBranchesTable)
    .where(and(ownedBy(owner), isNull(documentBranchesTable.deleted_at)))
    .all()
}

function assertBranchName(
  database: DatabaseReader,
  owner: DocumentOwner,
  name: string,
  exceptId?: number,
): string {
  // The check for duplicates uses the normalized form, and callers must store the returned value
  // instead of their input.
  const normalized = normalizeDocumentBranchName(name)
  if (!normalized) throw new Error('Invalid branch name')
  if (isDocumentBranchNameTaken(normalized, listLiveBranchNames(database, owner), exceptId)) {
    throw new Error('A branch with this name already exists')
  }
  return normalized
}

function primaryForkSource(
  transaction: Transaction,
  owner: DocumentOwner,
  row: OwnerRow,
): ForkSource {
  // This may write to the history even though the caller just wants a source. The hash can then be
  // computed from the row, whose text is the one just recorded.
  const { headId } = recordPrimaryChange(transaction, owner, row, row, { origin: 'repair' })
  const head = { id: headId, content_hash: hashOfText(revisionContent(row.description)) }
  return { head, state: row }
}

function stateOf(branch: DocumentBranch, row: OwnerRow): DocumentState {
  // The spread also brings the branch's name, such as 'Draft', so the title taken from the text
  // must come after it. A revision records the document's title, with the owner's name as
  // fallback.
  return { ...branch, name: branchTitle(branch.description, row.name) }
}

function readLiveOwner(database: DatabaseReader, owner: DocumentOwner): OwnerRow {
  const row = readOwner(database, owner)
  // A deleted document is treated like one that doesn't exist.
  if (!row || row.deleted_at) throw new Error('Document not found')
  return row
}

function requireBranch(
  database: DatabaseReader,
  owner: DocumentOwner,
  branchId: number,
): DocumentBranch {
  // Looking up by owner and id together keeps a caller from changing a branch of another document.
  const branch = getLiveBranch(database, owner, branchId)
  if (!branch) throw new Error('Branch not found')
  return branch
}

function requireVerifiedHead(branch: DocumentBranch): BranchHead {
  const head = verifiedBranchHead(branch)
  if (!head) throw new Error('Branch text does not match its history')
  return head
}

/**
 * Matches by id alone, so callers must have checked beforehand that the branch belongs to the
 * document.
 */
function updateBranch(
  transaction: Transaction,
  branchId: number,
  change: Partial<typeof documentBranchesTable.$inferInsert>,
): void {
  transaction
    .update(documentBranchesTable)
    .set(change)
    .where(eq(documentBranchesTable.id, branchId))
    .run()
}
