/*
 * Keeps the revisions of a document's primary branch in step with the text in the document's own
 * row. Seeding and recording both look up the branch and its head first and create what is
 * lacking; recording then closes a gap between head and stored text before it appends the new
 * text. Everything is written through the caller's transaction, so document and history are
 * committed or rolled back together. Each new revision builds on the head passed along, which is
 * why the order of steps matters.
 */
import type { Transaction } from '@main/db/database'
import { debugLogger } from '@main/utils/logger'
import { documentBranchesTable, versionsTable } from '@shared/db/schemas/document-history'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { uuidV7 } from '@shared/utils/uuid-v7'
import { asc, eq } from 'drizzle-orm'
import { appendRevision, type DocumentState, type RevisionOrigin } from './append-revision'
import {
  type BranchHead,
  branchHead,
  type DocumentBranch,
  getPrimaryBranch,
  ownerValues,
} from './branches'
import { revisionContent } from './revision-encoding'
import { hashOfText } from './text-hash'

type BranchWithHead = { readonly id: number; readonly head: BranchHead }

export type RecordedChange = { readonly branchId: number; readonly headId: number }

type ChangeOptions = {
  readonly origin?: RevisionOrigin
  /**
   * Any id here forces a new revision, even if the text stayed the same.
   */
  readonly mergeParentId?: number | null
  /** Spares a read when the caller already has it from the same transaction. */
  readonly primaryBranch?: DocumentBranch | null
}

type SeedOptions = { readonly includeLegacyVersions?: boolean }

/** Gives a new document its history, in the transaction that writes the document. */
export function seedPrimaryHistory(
  transaction: Transaction,
  owner: DocumentOwner,
  state: DocumentState,
  origin: RevisionOrigin,
  options: SeedOptions = {},
): { id: number; head_id: number } {
  // A branch that has a head is returned as it is, so seeding again adds nothing and ignores the
  // state given. A branch without one keeps its row and only gets the revisions.
  const branch = getPrimaryBranch(transaction, owner)
  const { id, head } =
    withHead(branch) ??
    initializePrimaryHistory(transaction, owner, state, origin, branch?.id, options)
  return { id, head_id: head.id }
}

/**
 * Keeps the primary branch in step with the document, in the transaction that updated it. A revision
 * is added exactly when the text changed by a byte, or for a merge.
 */
export function recordPrimaryChange(
  transaction: Transaction,
  owner: DocumentOwner,
  previous: DocumentState,
  current: DocumentState,
  { origin = 'edit', mergeParentId = null, primaryBranch }: ChangeOptions = {},
): RecordedChange {
  const branch = primaryBranch ?? getPrimaryBranch(transaction, owner)
  // Without a history, the previous text becomes the first revision and the edit the second. A
  // repair passes the same row as previous and current, so its single revision has to carry the
  // origin itself.
  const firstOrigin = origin === 'repair' ? 'repair' : 'create'
  const history =
    withHead(branch) ??
    initializePrimaryHistory(transaction, owner, previous, firstOrigin, branch?.id)
  const previousText = revisionContent(previous.description)
  // Must come before the append below: that one is given previousText as its parent's text, which
  // is true only once the head holds exactly this text.
  const head = closeGap(transaction, owner, history, previous, previousText)

  if (previousText !== revisionContent(current.description) || mergeParentId !== null) {
    const facts = { origin, mergeParentId }
    const { id } = appendRevision(transaction, history.id, head, current, facts, previousText)
    return { branchId: history.id, headId: id }
  }
  // A count that changed under the same text is corrected on the branch, without a revision.
  if (previous.word_count !== current.word_count) {
    setBranchWordCount(transaction, history.id, current.word_count)
  }
  return { branchId: history.id, headId: head.id }
}

export function setBranchWordCount(
  transaction: Transaction,
  branchId: number,
  wordCount: number | null,
): void {
  transaction
    .update(documentBranchesTable)
    .set({ word_count: wordCount ?? 0 })
    .where(eq(documentBranchesTable.id, branchId))
    .run()
}

export function initializePrimaryHistory(
  transaction: Transaction,
  owner: DocumentOwner,
  state: DocumentState,
  origin: RevisionOrigin,
  existingBranchId?: number,
  { includeLegacyVersions = false }: SeedOptions = {},
): BranchWithHead {
  const id = existingBranchId ?? insertPrimaryBranch(transaction, owner, state)
  const lastVersion = includeLegacyVersions ? appendLegacyVersions(transaction, owner, id) : null
  // When the newest older version already has the document's text, it serves as the head and no
  // duplicate follows. Otherwise the state goes on top of it, or starts the history if there was
  // no version.
  if (lastVersion?.content_hash === hashOfText(revisionContent(state.description))) {
    setBranchWordCount(transaction, id, state.word_count)
    return { id, head: lastVersion }
  }
  return { id, head: appendRevision(transaction, id, lastVersion, state, { origin }) }
}

/** Text that some writer stored without history becomes a revision before the next one follows it. */
function closeGap(
  transaction: Transaction,
  owner: DocumentOwner,
  { id, head }: BranchWithHead,
  stored: DocumentState,
  storedText: string,
): BranchHead {
  // Comparing hashes spares reading and decoding the head's payload.
  if (hashOfText(storedText) === head.content_hash) return head
  const details = { ...owner, branchId: id }
  debugLogger.database('warn', 'Document history was behind its document', details)
  return appendRevision(transaction, id, head, stored, { origin: 'repair' })
}

/** Of a document's first branch, as long as it is the main text. */
export const PRIMARY_BRANCH_NAME = 'Primary'

function insertPrimaryBranch(
  transaction: Transaction,
  owner: DocumentOwner,
  state: DocumentState,
): number {
  const { id } = transaction
    .insert(documentBranchesTable)
    .values({
      ...ownerValues(owner),
      uuid: uuidV7(),
      name: PRIMARY_BRANCH_NAME,
      is_primary: true,
      word_count: state.word_count ?? 0,
    })
    .returning({ id: documentBranchesTable.id })
    .get()
  return id
}

/** One by one: together, the texts of a long history would fill the memory. */
function appendLegacyVersions(
  transaction: Transaction,
  owner: DocumentOwner,
  branchId: number,
): BranchHead | null {
  const ownerColumn = owner.type === 'segment' ? versionsTable.segment_id : versionsTable.concept_id
  // Only the ids are read up front. Oldest first, since each version becomes the parent of the
  // next; the id settles equal times.
  const versions = transaction
    .select({ id: versionsTable.id })
    .from(versionsTable)
    .where(eq(ownerColumn, owner.id))
    .orderBy(asc(versionsTable.created_at), asc(versionsTable.id))
    .all()
  let head: BranchHead | null = null
  for (const { id } of versions) {
    const version = transaction.select().from(versionsTable).where(eq(versionsTable.id, id)).get()
    if (!version) continue
    head = appendRevision(transaction, branchId, head, version, {
      origin: 'migration',
      legacyVersionId: id,
      createdAt: version.created_at,
      milestone: version.is_major_version === 1,
    })
  }
  return head
}

/**
 * A missing branch and a branch without a head both give null, so callers handle them in one step
 * and pass on the branch id if there is one.
 */
function withHead(branch: DocumentBranch | null): BranchWithHead | null {
  const head = branch && branchHead(branch)
  return head ? { id: branch.id, head } : null
}
