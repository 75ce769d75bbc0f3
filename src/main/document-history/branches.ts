/*
 * Reads branches together with the revision at their head, and checks that a branch's text still
 * matches that revision. A branch belongs to either a segment or a concept, so the lookups pick
 * the owner column by the document's type. The other modules that fork, switch or extend branches
 * build on these reads.
 */
import type { DatabaseReader } from '@main/db/database'
import { preparedQuery } from '@main/db/prepared-query'
import { getTitleFromDocument } from '@shared/content/title'
import { documentBranchesTable, documentRevisionsTable } from '@shared/db/schemas/document-history'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { and, eq, isNull, type SQL, type SQLWrapper, sql } from 'drizzle-orm'
import { revisionContent } from './revision-encoding'
import { hashOfText } from './text-hash'

/**
 * The hash is that of the revision's text, so a text can be checked against the head without
 * decoding the revision.
 */
export type BranchHead = { readonly id: number; readonly content_hash: string }

export type DocumentBranch = {
  readonly id: number
  readonly name: string
  readonly is_primary: boolean
  /** The branch's text; null on the primary one, whose text is the document itself. */
  readonly description: string | null
  readonly word_count: number
  /**
   * Taken from the joined revision and not from the branch row, so it is null whenever no revision
   * is found, together with the hash and the date.
   */
  readonly head_id: number | null
  readonly head_content_hash: string | null
  /** When the branch got its newest text. */
  readonly head_created_at: Date | null
  readonly fork_id: number | null
}

const ownerColumns = {
  segment: documentBranchesTable.segment_id,
  concept: documentBranchesTable.concept_id,
} as const

export const ownedBy = (owner: DocumentOwner): SQL => eq(ownerColumns[owner.type], owner.id)

/** The columns that make a branch belong to its document. */
export const ownerValues = (owner: DocumentOwner) =>
  owner.type === 'segment' ? { segment_id: owner.id } : { concept_id: owner.id }

/** A column for lists of documents: whether one has a live branch beside its primary one. */
export function hasAlternateDocumentBranches(kind: DocumentOwner['type'], id: SQLWrapper) {
  // Branches of the other kind put NULL into this list, and in SQL a value that isn't found in a
  // list with NULL gives NULL instead of false. The coalesce turns that into FALSE: for segment 7
  // against a list of just NULL, the result is false.
  const branched = sql`SELECT ${sql.identifier(ownerColumns[kind].name)} FROM document_branches
    WHERE NOT is_primary AND deleted_at IS NULL`
  return sql`coalesce(${id} IN (${branched}), FALSE)`.mapWith(Boolean)
}

export function getPrimaryBranch(
  database: DatabaseReader,
  owner: DocumentOwner,
): DocumentBranch | null {
  return primaryBranch[owner.type](database).get({ ownerId: owner.id }) ?? null
}

/**
 * The id must belong to this owner as well, so a branch of another document gives null, as does a
 * deleted one.
 */
export function getLiveBranch(
  database: DatabaseReader,
  owner: DocumentOwner,
  branchId: number,
): DocumentBranch | null {
  return liveBranch[owner.type](database).get({ ownerId: owner.id, branchId }) ?? null
}

export function branchHead(
  branch: Pick<DocumentBranch, 'head_id' | 'head_content_hash'>,
): BranchHead | null {
  if (branch.head_id === null || branch.head_content_hash === null) return null
  return { id: branch.head_id, content_hash: branch.head_content_hash }
}

/** The head, as long as the branch's text is exactly what its newest revision records. */
export function verifiedBranchHead(
  branch: Pick<DocumentBranch, 'head_id' | 'head_content_hash' | 'description'>,
): BranchHead | null {
  // Meant for a branch that stores its own text. The primary one has null here, so its document's
  // text has to be compared separately.
  const head = branchHead(branch)
  return head && storedTextMatchesHead(branch.description, head.content_hash) ? head : null
}

export function storedTextMatchesHead(description: string | null, headHash: string): boolean {
  // Both sides go through the same conversion as when a revision is written, so a null description
  // hashes the same way each time.
  return hashOfText(revisionContent(description)) === headHash
}

/**
 * Never throws: a missing or empty text, broken JSON or a failure while reading the title gives
 * the fallback.
 */
export function branchTitle(description: string | null, fallbackTitle: string): string {
  if (!description) return fallbackTitle
  try {
    return getTitleFromDocument(JSON.parse(description), fallbackTitle)
  } catch {
    return fallbackTitle
  }
}

/**
 * Finds deleted branches too and doesn't check the owner, unlike the lookups above.
 */
export const readBranch = (database: DatabaseReader, id: number): DocumentBranch | null =>
  selectBranches(database).where(eq(documentBranchesTable.id, id)).get() ?? null

/**
 * The left join keeps a branch that has no head yet; an inner join would make it look as if it
 * didn't exist.
 */
const selectBranches = (database: DatabaseReader) =>
  database
    .select({
      id: documentBranchesTable.id,
      name: documentBranchesTable.name,
      is_primary: documentBranchesTable.is_primary,
      description: documentBranchesTable.description,
      word_count: documentBranchesTable.word_count,
      head_id: documentRevisionsTable.id,
      head_content_hash: documentRevisionsTable.content_hash,
      head_created_at: documentRevisionsTable.created_at,
      fork_id: documentBranchesTable.fork_id,
    })
    .from(documentBranchesTable)
    .leftJoin(documentRevisionsTable, eq(documentRevisionsTable.id, documentBranchesTable.head_id))

/**
 * A column can't be a bound parameter, so there is one prepared query for each kind of owner, and
 * just the id is filled in per call.
 */
const forEachKind = <Query>(make: (isOwned: SQL) => Query) => ({
  segment: make(eq(ownerColumns.segment, sql.placeholder('ownerId'))),
  concept: make(eq(ownerColumns.concept, sql.placeholder('ownerId'))),
})

/**
 * Has no filter on deletion, since deleting a primary branch is refused.
 */
const primaryBranch = forEachKind(isOwned =>
  preparedQuery(database =>
    selectBranches(database).where(and(isOwned, eq(documentBranchesTable.is_primary, true))),
  ),
)

const liveBranch = forEachKind(isOwned =>
  preparedQuery(database =>
    selectBranches(database).where(
      and(
        isOwned,
        eq(documentBranchesTable.id, sql.placeholder('branchId')),
        isNull(documentBranchesTable.deleted_at),
      ),
    ),
  ),
)
