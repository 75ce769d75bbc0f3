import { refreshDocumentDerivedData } from '@main/api/derived-data/refresh-derived-data'
import { removeFromSearch } from '@main/api/derived-data/search-entry'
import { restoreDocument } from '@main/api/trash/restore-item'
import type { SqliteConnection } from '@main/db/open-database'
import { type OwnerRow, ownerTables, readOwner } from '@main/db/owner-row'
import { applyPrimaryDocument } from '@main/document-history/apply-primary-document'
import { findMergeBase } from '@main/document-history/merge-base'
import { recordPrimaryChange } from '@main/document-history/primary-history'
import { countWordsInContent } from '@shared/content/plain-text'
import { keepEditTime, now } from '@shared/db/columns'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { eq } from 'drizzle-orm'
import { DOCUMENT_TABLES } from '../analysis/compare-documents'
import type { DocumentPlan } from '../analysis/findings'
import { remapRichContent } from './id-maps'
import {
  type ImportedBranch,
  importRemoteBranch,
  importSharedRevision,
  isAskedAlready,
  isConflictOn,
  retireBranch,
} from './import-branch'
import type { MergeContext } from './merge-context'
import {
  mergeWithoutConflict,
  parseDocumentJson,
  readMergeBaseDocument,
  wasAnswered,
} from './merge-texts'
import { readOrGiveUpMerge } from './remote-revisions'

const ownerOf = (plan: DocumentPlan): DocumentOwner => ({
  type: plan.ownerType,
  id: plan.localId,
})

/** Carries over what the other computer did to one document. A conflict leaves its text on a live branch. */
export function importAndMergeDivergedDocument(context: MergeContext, plan: DocumentPlan): void {
  const { transaction } = context
  const owner = ownerOf(plan)
  if (plan.goneBack?.local) recordGoingBack(context, owner, plan.goneBack.from)
  // Of a deleted one too: it may come back from the trash. And of one whose text is as it was: unless the
  // text here follows that history, a later merge would take it for an older one.
  if (plan.remoteContentChanged || plan.remoteHistoryChanged) mergeText(context, plan)
  applyPlace(context, plan)
  if (!readRow(context, owner).deleted_at) return
  if (plan.staysOutOfTrash) restoreDocument(transaction, owner)
  else removeFromSearch(transaction, owner.type, [owner.id])
}

function readRow({ transaction }: MergeContext, owner: DocumentOwner): OwnerRow {
  const row = readOwner(transaction, owner)
  if (!row) throw new Error('Document not found')
  return row
}

function catchUpHistory(context: MergeContext, owner: DocumentOwner) {
  const row = readRow(context, owner)
  const { headId } = recordPrimaryChange(context.transaction, owner, row, row, { origin: 'repair' })
  return { row, headId }
}

/**
 * A restored backup lacks the revision it went back from. Unless its text follows that one in the history,
 * a later merge would take it for an old text, and undo the restore.
 */
export function recordGoingBack(context: MergeContext, owner: DocumentOwner, from: string): void {
  const { row, headId } = catchUpHistory(context, owner)
  const mergeParentId = importSharedRevision(context, owner, from)
  const left = { headId: mergeParentId, forkId: null }
  const { latestIds } = findMergeBase(context.transaction, left, { headId, forkId: null })
  const followsAlready = latestIds.includes(mergeParentId)
  if (followsAlready) return
  recordPrimaryChange(context.transaction, owner, row, row, { origin: 'restore', mergeParentId })
}

/** Trash, folder, position, and a name that changed without the text. */
function applyPlace(context: MergeContext, plan: DocumentPlan): void {
  const { remoteSoftDeleteAt, remoteMove, remoteRename, remoteContentChanged } = plan
  const owner = ownerOf(plan)
  const table = ownerTables[owner.type]
  const update = (values: object) =>
    context.transaction
      .update(table)
      .set({ ...keepEditTime, ...values })
      .where(eq(table.id, owner.id))
      .run()

  if (remoteSoftDeleteAt !== null)
    return void update({ deleted_at: new Date(remoteSoftDeleteAt * 1000) })
  if (remoteMove) update(remoteMove)
  if (remoteRename === null || remoteContentChanged) return
  update({ name: remoteRename, updated_at: now })
  refreshDocumentDerivedData(context.transaction, owner, readRow(context, owner))
}

function mergeText(context: MergeContext, plan: DocumentPlan): void {
  const { transaction } = context
  const owner = ownerOf(plan)
  const { row, headId } = catchUpHistory(context, owner)
  const branch = importRemoteBranch(context, plan)
  const source = parseDocumentJson(branch.text)
  const target = parseDocumentJson(row.description)
  const areAlike = branch.text === row.description
  const base = !areAlike && source && target && readAgreedDocument(context, plan, branch, headId)
  const merged = areAlike
    ? target
    : base && source && target && mergeWithoutConflict(base, source, target)
  if (!merged) {
    // A text that is as it was needs no second branch, unless it is an answer to a conflict, and another
    // one than the writer gave here.
    if (!plan.remoteContentChanged && isAskedAlready(context, owner, branch)) {
      retireBranch(context, branch)
    }
    return
  }

  const description = JSON.stringify(merged)
  const word_count = countWordsInContent(merged)
  const fallback = { ...row, name: plan.remoteRename ?? row.name }
  const { name } = applyPrimaryDocument(transaction, owner, fallback, description, word_count)
  recordPrimaryChange(
    transaction,
    owner,
    row,
    { name, description, word_count },
    { origin: 'merge', mergeParentId: branch.headId },
  )
  retireBranch(context, branch)
}

/**
 * From the document's history. Texts without a common one were last alike in the ancestor snapshot; where
 * they have one, that snapshot may hold a text that is still in conflict with this one.
 */
function readAgreedDocument(
  context: MergeContext,
  { ownerType, uuid }: DocumentPlan,
  branch: ImportedBranch,
  headId: number,
) {
  const { transaction, base } = context
  const remote = context.remote.connection
  /** On that computer, or on another one from which it took the answer. */
  const isAnswered = (connection: SqliteConnection, head: number, id: number) =>
    isConflictOn(connection, context, id) || wasAnswered(transaction, head, id)
  const mergeBase = findMergeBase(transaction, branch, { headId, forkId: null })
  if (mergeBase.latestIds.length > 0) {
    return readOrGiveUpMerge(() => {
      // Measured from a text that both writers answered, an answer for it would look like no change.
      const isAnsweredOnBoth = mergeBase.latestIds.some(
        id => isAnswered(context.live, headId, id) && isAnswered(remote, branch.headId, id),
      )
      return isAnsweredOnBoth ? null : readMergeBaseDocument(transaction, mergeBase)
    })
  }
  const query = `SELECT description FROM ${DOCUMENT_TABLES[ownerType]} WHERE uuid = ?`
  const text = base.connection.prepare<[string], string | null>(query).pluck().get(uuid)
  return text ? parseDocumentJson(remapRichContent(text, base.ids)) : null
}
