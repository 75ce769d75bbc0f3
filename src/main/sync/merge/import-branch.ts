import type { SqliteConnection } from '@main/db/open-database'
import { appendRevision, type DocumentState } from '@main/document-history/append-revision'
import { type BranchHead, ownedBy, ownerValues } from '@main/document-history/branches'
import { revisionContent } from '@main/document-history/revision-encoding'
import { documentBranchesTable, documentRevisionsTable } from '@shared/db/schemas/document-history'
import {
  availableDocumentBranchName,
  normalizeDocumentBranchName,
} from '@shared/documents/document-branch-name'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { uuidV7 } from '@shared/utils/uuid-v7'
import { and, eq, inArray, isNull, ne } from 'drizzle-orm'
import { DOCUMENT_TABLES } from '../analysis/compare-documents'
import type { DocumentPlan } from '../analysis/findings'
import { createRevisionLookup } from '../analysis/table-rows'
import { findEntityId, remapRichContent } from './id-maps'
import type { MergeContext } from './merge-context'
import {
  createRemoteRevisionReader,
  type RemoteRevision,
  UnreadableRevisionError,
} from './remote-revisions'

/** The other computer's text of a document, as a live branch here. */
export type ImportedBranch = {
  readonly id: number
  readonly headId: number
  /** The newest revision of the other computer's history that this one held before. */
  readonly forkId: number | null
  readonly text: string
}

/** The revisions that this computer lacks, oldest first, and the one here that they continue. */
type MissingRevisions = {
  readonly shared: BranchHead | null
  readonly missing: readonly RemoteRevision[]
}

/** Imports the revisions that this computer lacks, under their own uuids, so that none comes twice. */
export function importRemoteBranch(context: MergeContext, plan: DocumentPlan): ImportedBranch {
  const { transaction, device } = context
  const owner = { type: plan.ownerType, id: plan.localId }
  const chain = findMissingRevisions(context, readPrimaryHeadId(context, plan))
  const { shared, missing } = chain
  const stored = readRemoteDocument(context, plan)
  const waiting = shared && missing.length === 0 && findWaitingBranch(context, owner, shared)
  if (waiting && waiting.text === stored.description) return waiting

  const name = normalizeDocumentBranchName(device) ?? 'Other computer'
  const facts = { uuid: uuidV7(), name, imported_from_device: device }
  const branch = insertBranch(context, owner, facts, shared)
  let { head, text } = importRevisions(context, branch.id, chain)
  // The other document has no history, or has text that its history lags behind.
  if (!head || text !== stored.description) {
    head = appendRevision(transaction, branch.id, head, stored, { origin: 'import' }, text)
  }
  if (plan.goneBack?.remote) {
    const mergeParentId = importSharedRevision(context, owner, plan.goneBack.from)
    const facts = { origin: 'restore', mergeParentId } as const
    head = appendRevision(transaction, branch.id, head, stored, facts, stored.description)
  }
  updateBranch(context, branch, { description: stored.description })
  return { ...branch, headId: head.id, forkId: shared?.id ?? null, text: stored.description }
}

/**
 * The revision that a side went back from, which this database may lack. Its history comes with it, and
 * that of each text merged into it.
 */
export function importSharedRevision(
  context: MergeContext,
  owner: DocumentOwner,
  uuid: string,
): number {
  const known = findRevisionHere(context, uuid)
  if (known) return known.id
  const base = { ...context, remote: context.base }
  const headId = createRevisionLookup(context.base.connection)(uuid) ?? null
  for (const { merge_parent_uuid: merged } of findMissingRevisions(base, headId).missing) {
    if (merged) importSharedRevision(context, owner, merged)
  }
  const chain = findMissingRevisions(base, headId)
  const facts = { uuid: uuidV7(), name: context.device, imported_from_device: context.device }
  const branch = insertBranch(context, owner, facts, chain.shared)
  const { head, text } = importRevisions(base, branch.id, chain)
  if (!head) throw new UnreadableRevisionError(`${uuid} is in neither database`)
  updateBranch(context, branch, { description: text, deleted_at: new Date() })
  return head.id
}

/** Its revisions stay, and record where the other computer's text came from. */
export const retireBranch = (context: MergeContext, branch: ImportedBranch): void =>
  updateBranch(context, branch, { deleted_at: new Date() })

type BranchOfMerge = {
  readonly uuid: string
  readonly ownerType: DocumentOwner['type']
  readonly ownerId: number
  readonly name: string
  readonly imported_from_device: string
  /** In seconds. */
  readonly deleted_at: number | null
  readonly head_id: number
  readonly headUuid: string
}

/**
 * Imports what earlier merges left on branches there. The text of a third computer may lie nowhere
 * else, and ends with the other database once that computer takes this one whole.
 */
export function importBranchesOfMerges(context: MergeContext): void {
  const branches = context.remote.connection
    .prepare<[], BranchOfMerge>(
      `SELECT branch.uuid, name, imported_from_device, deleted_at, head_id, head.uuid AS headUuid,
        iif(segment_id IS NULL, 'concept', 'segment') AS ownerType,
        coalesce(segment_id, concept_id) AS ownerId
      FROM document_branches AS branch JOIN document_revisions AS head ON head.id = head_id
      WHERE imported_from_device IS NOT NULL AND NOT is_primary
      ORDER BY head_id`,
    )
    .all()
  // Years of merges leave thousands, nearly all of them on both sides.
  const findRevision = createRevisionLookup(context.live)
  for (const branch of branches) {
    if (findRevision(branch.headUuid) === undefined) importBranchOfMerge(context, branch)
  }
  deleteBranchesDeletedThere(context, branches)
}

/** A conflict that was settled on the other computer is settled here, unless its branch was restored. */
function deleteBranchesDeletedThere(context: MergeContext, branches: readonly BranchOfMerge[]) {
  const liveBranches = context.live
    .prepare<[], [uuid: string, id: number, headUuid: string]>(
      `SELECT branch.uuid, branch.id, head.uuid
      FROM document_branches AS branch JOIN document_revisions AS head ON head.id = head_id
      WHERE imported_from_device IS NOT NULL AND NOT is_primary AND deleted_at IS NULL`,
    )
    .raw()
    .all()
  const live = new Map(liveBranches.map(([uuid, id, headUuid]) => [uuid, { id, headUuid }]))
  const wasDeleted = context.base.connection.prepare<[string]>(
    'SELECT 1 FROM document_branches WHERE uuid = ? AND deleted_at IS NOT NULL',
  )
  for (const { uuid, headUuid, deleted_at } of branches) {
    const here = live.get(uuid)
    if (deleted_at === null || here?.headUuid !== headUuid || wasDeleted.get(uuid)) continue
    updateBranch(context, here, { deleted_at: new Date(deleted_at * 1000) })
  }
}

function importBranchOfMerge(context: MergeContext, branch: BranchOfMerge): void {
  const { ownerType: type, ownerId, uuid, name, imported_from_device, deleted_at } = branch
  const id = findEntityId(context.remote.ids, type, ownerId)
  if (id === undefined || hasBranch(context, uuid)) return
  const chain = findMissingRevisions(context, branch.head_id)
  const facts = { uuid, name, imported_from_device }
  const copy = insertBranch(context, { type, id }, facts, chain.shared)
  const { text } = importRevisions(context, copy.id, chain)
  updateBranch(context, copy, {
    description: text,
    deleted_at: deleted_at === null ? null : new Date(deleted_at * 1000),
  })
}

function updateBranch(
  { transaction }: MergeContext,
  { id }: { readonly id: number },
  change: Partial<typeof documentBranchesTable.$inferInsert>,
): void {
  transaction
    .update(documentBranchesTable)
    .set(change)
    .where(eq(documentBranchesTable.id, id))
    .run()
}

const hasBranch = ({ transaction }: MergeContext, uuid: string) =>
  transaction
    .select({ id: documentBranchesTable.id })
    .from(documentBranchesTable)
    .where(eq(documentBranchesTable.uuid, uuid))
    .get() !== undefined

function readRemoteDocument({ remote }: MergeContext, { ownerType, remoteId }: DocumentPlan) {
  const query = `SELECT name, description, word_count FROM ${DOCUMENT_TABLES[ownerType]} WHERE id = ?`
  const row = remote.connection.prepare<[number], DocumentState>(query).get(remoteId)
  if (!row) throw new Error('Document not found')
  return { ...row, description: remapRichContent(revisionContent(row.description), remote.ids) }
}

function readPrimaryHeadId({ remote }: MergeContext, { ownerType, remoteId }: DocumentPlan) {
  const query = `SELECT head_id FROM document_branches WHERE is_primary AND ${ownerType}_id = ?`
  return remote.connection.prepare<[number], number>(query).pluck().get(remoteId) ?? null
}

function findRevisionHere({ transaction }: MergeContext, uuid: string) {
  const { id, content_hash, branch_id } = documentRevisionsTable
  return transaction
    .select({ id, content_hash, branch_id })
    .from(documentRevisionsTable)
    .where(eq(documentRevisionsTable.uuid, uuid))
    .get()
}

/** Walks back from a head of the other computer to the first revision that exists here. */
function findMissingRevisions(context: MergeContext, headId: number | null): MissingRevisions {
  const { find } = createRemoteRevisionReader(context.remote.connection)
  const missing = new Map<number, RemoteRevision>()
  let shared: BranchHead | null = null
  let revision = find(headId)
  while (revision && !missing.has(revision.id)) {
    shared = findRevisionHere(context, revision.uuid) ?? null
    if (shared) break
    missing.set(revision.id, revision)
    revision = find(revision.parent_id)
  }
  return { shared, missing: [...missing.values()].reverse() }
}

/** Returns the branch's new head and its text; no text when nothing was missing. */
function importRevisions(context: MergeContext, branchId: number, chain: MissingRevisions) {
  const { transaction, remote } = context
  const revisions = createRemoteRevisionReader(remote.connection)
  let head = chain.shared
  let text: string | undefined
  for (const revision of chain.missing) {
    const description = remapRichContent(revisions.readText(revision), remote.ids)
    const state = { name: revision.title, description, word_count: revision.word_count }
    const facts = factsOf(context, revision, branchId)
    head = appendRevision(transaction, branchId, head, state, facts, text)
    text = description
    linkMerges(context, revision, { id: head.id, branchId })
  }
  return { head, text }
}

/**
 * A merge may be imported before the text it took. It still has to descend from that text, or the next
 * merge measures from an older one.
 */
function linkMerges(
  { transaction, mergesByAwaitedParent }: MergeContext,
  { uuid, merge_parent_uuid }: RemoteRevision,
  imported: { readonly id: number; readonly branchId: number },
): void {
  const { id, branch_id, merge_parent_id } = documentRevisionsTable
  if (merge_parent_uuid) {
    const merges = mergesByAwaitedParent.get(merge_parent_uuid) ?? []
    mergesByAwaitedParent.set(merge_parent_uuid, [...merges, imported.id])
  }
  const merges = mergesByAwaitedParent.get(uuid)
  if (!merges) return
  transaction
    .update(documentRevisionsTable)
    .set({ merge_parent_id: imported.id })
    .where(and(inArray(id, merges), isNull(merge_parent_id), ne(branch_id, imported.branchId)))
    .run()
}

function factsOf(context: MergeContext, revision: RemoteRevision, branchId: number) {
  const { uuid, origin, created_at, milestone, merge_parent_uuid } = revision
  const mergeParent = merge_parent_uuid ? findRevisionHere(context, merge_parent_uuid) : undefined
  return {
    uuid,
    origin,
    createdAt: new Date(created_at * 1000),
    milestone: milestone === 1,
    // One on this same branch is an ancestor already.
    mergeParentId: mergeParent && mergeParent.branch_id !== branchId ? mergeParent.id : null,
  }
}

const liveBranchesOf = ({ transaction }: MergeContext, owner: DocumentOwner) =>
  transaction
    .select()
    .from(documentBranchesTable)
    .where(and(ownedBy(owner), isNull(documentBranchesTable.deleted_at)))
    .all()

/** The branch that an earlier merge left for the same conflict. */
function findWaitingBranch(context: MergeContext, owner: DocumentOwner, head: BranchHead) {
  const branch = liveBranchesOf(context, owner).find(
    ({ head_id, imported_from_device, is_primary }) =>
      head_id === head.id && imported_from_device !== null && !is_primary,
  )
  if (!branch) return null
  const { id, fork_id: forkId, description } = branch
  return { id, forkId, headId: head.id, text: revisionContent(description) }
}

/** Whether an earlier merge left the same text, and the writer has not answered yet. */
export function isAskedAlready(
  context: MergeContext,
  owner: DocumentOwner,
  { id, text }: ImportedBranch,
): boolean {
  const others = liveBranchesOf(context, owner).filter(branch => branch.id !== id)
  const otherIds = others.map(branch => branch.id)
  const { merge_parent_id, branch_id, origin } = documentRevisionsTable
  const answers = context.transaction
    .select({ headId: merge_parent_id })
    .from(documentRevisionsTable)
    .where(and(inArray(branch_id, otherIds), ne(origin, 'restore')))
    .all()
  const answered = new Set(answers.map(({ headId }) => headId))
  return others.some(
    ({ imported_from_device, is_primary, description, head_id }) =>
      imported_from_device !== null &&
      !is_primary &&
      !answered.has(head_id) &&
      revisionContent(description) === text,
  )
}

/** Whether one of the two computers asked about this text. Where it is part of its history, it was answered. */
export function isConflictOn(
  connection: SqliteConnection,
  { live }: MergeContext,
  revisionId: number,
): boolean {
  const uuid = live
    .prepare<[number], string>('SELECT uuid FROM document_revisions WHERE id = ?')
    .pluck()
    .get(revisionId)
  const query = `
    SELECT 1 FROM document_branches AS branch JOIN document_revisions AS head ON head.id = head_id
    WHERE head.uuid = ? AND imported_from_device IS NOT NULL AND NOT is_primary AND deleted_at IS NULL`
  return connection.prepare(query).get(uuid) !== undefined
}

type BranchFacts = {
  readonly uuid: string
  readonly name: string
  readonly imported_from_device: string
}

function insertBranch(
  context: MergeContext,
  owner: DocumentOwner,
  facts: BranchFacts,
  fork: BranchHead | null,
) {
  return context.transaction
    .insert(documentBranchesTable)
    .values({
      ...ownerValues(owner),
      ...facts,
      name: availableDocumentBranchName(facts.name, liveBranchesOf(context, owner)),
      is_primary: false,
      word_count: 0,
      fork_id: fork?.id ?? null,
    })
    .returning({ id: documentBranchesTable.id })
    .get()
}
