/*
 * Writes one revision of a document's text and moves its branch to it, all within the caller's
 * transaction. The text is hashed, stored either as a change against the parent or in full, and
 * then its image references and its split form are recorded under the new id. The returned head
 * can serve as the parent of the next revision.
 */
import type { Database, Transaction } from '@main/db/database'
import { placeholdersOf, preparedQuery } from '@main/db/prepared-query'
import { documentBranchesTable, documentRevisionsTable } from '@shared/db/schemas/document-history'
import { uuidV7 } from '@shared/utils/uuid-v7'
import { and, eq, ne, sql } from 'drizzle-orm'
import { alias } from 'drizzle-orm/sqlite-core'
import type { BranchHead } from './branches'
import { encodeDeltaWithinBudget } from './delta-within-budget'
import { recordRevisionImageReferences } from './image-references'
import { cacheRevision } from './revision-cache'
import { encodeRevisionCheckpoint, revisionContent } from './revision-encoding'
import { splitDocument } from './split-document'
import { hashOfText } from './text-hash'

/** What a revision records; an owner's row is one. */
export type DocumentState = {
  readonly name: string
  readonly description: string | null
  /**
   * Null is stored as 0 on both the revision and the branch.
   */
  readonly word_count: number | null
}

export type RevisionOrigin = (typeof documentRevisionsTable.$inferSelect)['origin']

export type RevisionFacts = {
  readonly origin: RevisionOrigin
  /** The head of the other branch whose text a merge took. */
  readonly mergeParentId?: number | null
  /** A revision that comes from another computer keeps its identity. */
  readonly uuid?: string
  readonly legacyVersionId?: number
  readonly createdAt?: Date
  readonly milestone?: boolean
}

/**
 * Adds a revision to a branch and makes it the head. Given the parent's text, it stores the change
 * alone where that is smaller.
 */
export function appendRevision(
  transaction: Transaction,
  branchId: number,
  parent: BranchHead | null,
  state: DocumentState,
  facts: RevisionFacts,
  parentText?: string,
): BranchHead {
  const merge_parent_id = facts.mergeParentId ?? null
  // Runs before the first write, so a wrong merge parent stops the call with nothing stored.
  if (merge_parent_id !== null) assertOnAnotherBranch(transaction, branchId, merge_parent_id)

  const text = revisionContent(state.description)
  const document = splitDocument(text)
  // A change needs a parent, the parent's text and a text that can be split into a document. An
  // empty parent text still counts as given. If one of these is missing, or the encoder returns
  // null, the full text is stored as a checkpoint below.
  const delta =
    parent && parentText !== undefined && document
      ? encodeDeltaWithinBudget(transaction, parent, parentText, text, document)
      : null
  const content_hash = hashOfText(text)
  const word_count = state.word_count ?? 0
  // The identity and time given in the facts win, so a revision brought in from elsewhere keeps
  // both; otherwise it gets a new UUID and the present time.
  const revision: typeof documentRevisionsTable.$inferInsert = {
    uuid: facts.uuid ?? uuidV7(),
    branch_id: branchId,
    parent_id: parent?.id ?? null,
    merge_parent_id,
    legacy_version_id: facts.legacyVersionId ?? null,
    created_at: facts.createdAt ?? new Date(),
    title: state.name,
    word_count,
    milestone: facts.milestone ?? false,
    origin: facts.origin,
    schema_version: 1,
    content_hash,
    ...(delta ?? encodeRevisionCheckpoint(text)),
  }
  // The insert comes first because the head, the image references and the cache all need the id
  // that the database assigns.
  const { id } = insertRevision(transaction).get(revision)
  setHead(transaction).run({ branchId, id, word_count })
  recordRevisionImageReferences(transaction, id, text)
  if (document) cacheRevision(id, content_hash, document)
  return { id, content_hash }
}

const insertRevision = preparedQuery((database: Database) =>
  database
    .insert(documentRevisionsTable)
    .values(placeholdersOf(documentRevisionsTable))
    .returning({ id: documentRevisionsTable.id }),
)

/**
 * Head and word count change in one statement, so the branch's count is the one its head records.
 * The branch's own text is not touched here; callers that keep one must store it themselves.
 */
const setHead = preparedQuery((database: Database) =>
  database
    .update(documentBranchesTable)
    .set({
      head_id: sql`${sql.placeholder('id')}`,
      word_count: sql`${sql.placeholder('word_count')}`,
    })
    .where(eq(documentBranchesTable.id, sql.placeholder('branchId'))),
)

/** A merge takes its text from another branch of the same document, and from nowhere else. */
function assertOnAnotherBranch(
  transaction: Transaction,
  branchId: number,
  revisionId: number,
): void {
  // The branches table is joined twice: as 'other' for the branch that holds the revision, and
  // under its own name for the branch being written to. The owner columns are compared with IS
  // because one of them is null: for two branches of segment 7, both concept ids are null, and '='
  // would yield NULL and match nothing.
  const other = alias(documentBranchesTable, 'other')
  const found = transaction
    .select({ id: other.id })
    .from(documentRevisionsTable)
    .innerJoin(other, eq(other.id, documentRevisionsTable.branch_id))
    .innerJoin(
      documentBranchesTable,
      and(
        eq(documentBranchesTable.id, branchId),
        ne(documentBranchesTable.id, other.id),
        sql`${documentBranchesTable.segment_id} IS ${other.segment_id}`,
        sql`${documentBranchesTable.concept_id} IS ${other.concept_id}`,
      ),
    )
    .where(eq(documentRevisionsTable.id, revisionId))
    .get()
  // A revision that doesn't exist, lies on this same branch or belongs to another document ends
  // here alike.
  if (!found) throw new Error('Merged revision is not on another branch')
}
