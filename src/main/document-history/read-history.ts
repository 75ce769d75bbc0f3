/*
 * Answers questions about a document's saved versions and makes one small write, the milestone
 * flag. The lists of branches and revisions leave the texts out; a text is rebuilt and checked by
 * `readRevisionDocument`. Branches are looked up together with their owner, and the comparison
 * reads both sides, their merge base and the moved passages through one transaction.
 */
import { type DatabaseReader, getDb, inTransaction } from '@main/db/database'
import { documentBranchesTable, documentRevisionsTable } from '@shared/db/schemas/document-history'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { and, asc, desc, eq, isNotNull, isNull } from 'drizzle-orm'
import type { RevisionOrigin } from './append-revision'
import { getLiveBranch, getPrimaryBranch, ownedBy } from './branches'
import { findMergeBase } from './merge-base'
import { findPassagesElsewhere } from './passages-elsewhere'
import { readRevisionDocument } from './read-revision'

/** A branch's revisions in the order they were saved, without their texts. */
export function getDocumentHistory(owner: DocumentOwner, branchId?: number) {
  const database = getDb()
  // An id that finds no live branch falls back to the primary one, just as an omitted id does. The
  // caller learns from the returned `branchId` which branch was listed.
  const requested = branchId === undefined ? null : getLiveBranch(database, owner, branchId)
  const branch = requested ?? getPrimaryBranch(database, owner)
  if (!branch) return { branchId: null, headId: null, revisions: [] }
  return {
    branchId: branch.id,
    headId: branch.head_id,
    revisions: listRevisions(database, branch.id),
  }
}

/**
 * The order has to match the keys of the `select` in `listRevisions`: `values()` gives each row as
 * a plain array, and the cast there checks nothing.
 */
type RevisionRow = [
  id: number,
  seconds: number,
  wordCount: number,
  milestone: number,
  origin: RevisionOrigin,
]

/** Reads raw rows: for a long history, Drizzle's mapping of each column takes longer than the query. */
function listRevisions(database: DatabaseReader, branchId: number) {
  const { id, created_at, word_count, milestone, origin } = documentRevisionsTable
  const rows = database
    .select({ id, created_at, word_count, milestone, origin })
    .from(documentRevisionsTable)
    .where(eq(documentRevisionsTable.branch_id, branchId))
    .orderBy(asc(id))
    .values() as RevisionRow[]
  // Raw rows skip the column mapping, so it is done here: 1700000000 seconds become 1700000000000
  // milliseconds, and a milestone stored as 1 becomes true.
  return rows.map(([id, seconds, wordCount, milestone, origin]) => ({
    id,
    createdAt: seconds * 1000,
    wordCount,
    milestone: milestone === 1,
    origin,
  }))
}

/** All names that a document has had, in any of its branches. */
export const getFormerNames = (owner: DocumentOwner): string[] =>
  getDb()
    .selectDistinct({ name: documentRevisionsTable.title })
    .from(documentRevisionsTable)
    .innerJoin(
      documentBranchesTable,
      eq(documentBranchesTable.id, documentRevisionsTable.branch_id),
    )
    .where(ownedBy(owner))
    .all()
    .map(({ name }) => name)

export const getRevisionContent = (revisionId: number) => readRevisionDocument(getDb(), revisionId)

/**
 * Changes the flag alone, so the revision's payload, hash and place in its chain stay valid.
 */
export function setRevisionMilestone(revisionId: number, milestone: boolean) {
  const revision = inTransaction(transaction =>
    transaction
      .update(documentRevisionsTable)
      .set({ milestone })
      .where(eq(documentRevisionsTable.id, revisionId))
      .returning({ id: documentRevisionsTable.id, milestone: documentRevisionsTable.milestone })
      .get(),
  )
  // An unknown id updates no row and `returning` yields nothing, so there is no change to undo
  // when this throws after the transaction.
  if (!revision) throw new Error(`Revision ${revisionId} not found`)
  return revision
}

export function listDocumentBranches(owner: DocumentOwner) {
  // Descending order puts the primary branch first, as true is stored as 1; the others follow by
  // id.
  return getDb()
    .select({
      id: documentBranchesTable.id,
      name: documentBranchesTable.name,
      isPrimary: documentBranchesTable.is_primary,
      wasPrimary: documentBranchesTable.was_primary,
      wordCount: documentBranchesTable.word_count,
      headId: documentBranchesTable.head_id,
      importedFromDevice: documentBranchesTable.imported_from_device,
    })
    .from(documentBranchesTable)
    .where(and(ownedBy(owner), isNull(documentBranchesTable.deleted_at)))
    .orderBy(desc(documentBranchesTable.is_primary), asc(documentBranchesTable.id))
    .all()
}

export function listDeletedDocumentBranches(owner: DocumentOwner) {
  const { id, name, word_count: wordCount, deleted_at: deletedAt } = documentBranchesTable
  // The latest deletion comes first, and the higher id where two times are equal. The filter
  // leaves no null time, so the fallback to 0 only satisfies the nullable column type.
  return getDb()
    .select({ id, name, wordCount, deletedAt })
    .from(documentBranchesTable)
    .where(and(ownedBy(owner), isNotNull(deletedAt)))
    .orderBy(desc(deletedAt), desc(id))
    .all()
    .map(branch => ({ ...branch, deletedAt: branch.deletedAt?.getTime() ?? 0 }))
}

/** The texts of two branches and the one they last shared, all from one moment. */
export function getDocumentBranchComparison(
  owner: DocumentOwner,
  sourceBranchId: number,
  targetBranchId: number,
) {
  if (sourceBranchId === targetBranchId) {
    throw new Error('A branch cannot be compared with itself')
  }
  return getDb().transaction(transaction => {
    const source = readSide(transaction, owner, sourceBranchId)
    const target = readSide(transaction, owner, targetBranchId)
    // Without a shared revision the id is null, and so is `base`; the passage search then has to
    // work without one.
    const { revisionId, ambiguous } = findMergeBase(transaction, source, target)
    const base = revisionId === null ? null : readRevisionDocument(transaction, revisionId)
    // `sourceMerged` holds when the merge base is the source's own head: with head 7 and base 7,
    // the source has nothing newer than what both share. A null base never equals a head, since
    // `readSide` insists on one.
    return {
      source: source.shown,
      target: target.shown,
      base,
      baseAmbiguous: ambiguous,
      sourceMerged: revisionId === source.headId,
      elsewhere: findPassagesElsewhere(transaction, owner, base, target.shown.content),
    }
  })
}

function readSide(database: DatabaseReader, owner: DocumentOwner, branchId: number) {
  const branch = getLiveBranch(database, owner, branchId)
  // A branch without a head has no revision to read, so it counts as not found.
  if (!branch?.head_id) throw new Error('Branch not found')
  const { id, name, head_id: headId, fork_id: forkId } = branch
  const content = readRevisionDocument(database, headId)
  // `headId` and `forkId` serve the search for the merge base; only `shown` reaches the caller.
  return { headId, forkId, shown: { branchId: id, name, headId, content } }
}
