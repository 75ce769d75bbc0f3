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
import { and, eq, isNull } from 'drizzle-orm'
import { DOCUMENT_TABLES } from '../analysis/compare-documents'
import type { DocumentPlan } from '../analysis/findings'
import { remapRichContent } from './id-maps'
import type { MergeContext } from './merge-context'
import { createRemoteRevisionReader, type RemoteRevision } from './remote-revisions'

/** The other computer's text of a document, as a live branch here. */
export type ImportedBranch = {
  readonly id: number
  readonly headId: number
  /** The newest revision of the other computer's history that this one held before. */
  readonly forkId: number | null
  readonly text: string
}

type Revisions = ReturnType<typeof createRemoteRevisionReader>

/** Imports the revisions that this computer lacks, under their own uuids, so that none comes twice. */
export function importRemoteBranch(context: MergeContext, plan: DocumentPlan): ImportedBranch {
  const { transaction, remote } = context
  const owner = { type: plan.ownerType, id: plan.localId }
  const revisions = createRemoteRevisionReader(remote.connection)
  const { shared, missing } = findMissingRevisions(context, plan, revisions)
  const stored = readRemoteDocument(context, plan)
  const waiting = shared && missing.length === 0 && findWaitingBranch(context, owner, shared)
  if (waiting && waiting.text === stored.description) return waiting

  const branch = insertBranch(context, owner, shared)
  let head = shared
  let text: string | undefined
  for (const revision of missing) {
    const description = remapRichContent(revisions.readText(revision), remote.ids)
    const state = { name: revision.title, description, word_count: revision.word_count }
    head = appendRevision(
      transaction,
      branch.id,
      head,
      state,
      factsOf(context, revision, branch.id),
      text,
    )
    text = description
  }
  // The other document has no history, or has text that its history lags behind.
  if (!head || text !== stored.description) {
    head = appendRevision(transaction, branch.id, head, stored, { origin: 'import' }, text)
  }
  transaction
    .update(documentBranchesTable)
    .set({ description: stored.description })
    .where(eq(documentBranchesTable.id, branch.id))
    .run()
  return { ...branch, headId: head.id, forkId: shared?.id ?? null, text: stored.description }
}

/** Its revisions stay, and record where the other computer's text came from. */
export function retireBranch({ transaction }: MergeContext, { id }: ImportedBranch): void {
  transaction
    .update(documentBranchesTable)
    .set({ deleted_at: new Date() })
    .where(eq(documentBranchesTable.id, id))
    .run()
}

function readRemoteDocument({ remote }: MergeContext, { ownerType, remoteId }: DocumentPlan) {
  const query = `SELECT name, description, word_count FROM ${DOCUMENT_TABLES[ownerType]} WHERE id = ?`
  const row = remote.connection.prepare<[number], DocumentState>(query).get(remoteId)
  if (!row) throw new Error('Document not found')
  return { ...row, description: remapRichContent(revisionContent(row.description), remote.ids) }
}

function findRevisionHere({ transaction }: MergeContext, uuid: string) {
  const { id, content_hash, branch_id } = documentRevisionsTable
  return transaction
    .select({ id, content_hash, branch_id })
    .from(documentRevisionsTable)
    .where(eq(documentRevisionsTable.uuid, uuid))
    .get()
}

/** Walks back from the other computer's head to the first revision that exists here. */
function findMissingRevisions(context: MergeContext, plan: DocumentPlan, revisions: Revisions) {
  const query = `SELECT head_id FROM document_branches WHERE is_primary AND ${plan.ownerType}_id = ?`
  const headId = context.remote.connection
    .prepare<[number], number>(query)
    .pluck()
    .get(plan.remoteId)
  const missing = new Map<number, RemoteRevision>()
  let shared: BranchHead | null = null
  let revision = revisions.find(headId ?? null)
  while (revision && !missing.has(revision.id)) {
    shared = findRevisionHere(context, revision.uuid) ?? null
    if (shared) break
    missing.set(revision.id, revision)
    revision = revisions.find(revision.parent_id)
  }
  return { shared, missing: [...missing.values()].reverse() }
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

function insertBranch(context: MergeContext, owner: DocumentOwner, fork: BranchHead | null) {
  const wanted = normalizeDocumentBranchName(context.device) ?? 'Other computer'
  return context.transaction
    .insert(documentBranchesTable)
    .values({
      ...ownerValues(owner),
      uuid: uuidV7(),
      name: availableDocumentBranchName(wanted, liveBranchesOf(context, owner)),
      is_primary: false,
      word_count: 0,
      fork_id: fork?.id ?? null,
      imported_from_device: context.device,
    })
    .returning({ id: documentBranchesTable.id })
    .get()
}
