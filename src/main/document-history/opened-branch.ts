import { type DatabaseReader, getDb, inTransaction } from '@main/db/database'
import { readOwner } from '@main/db/owner-row'
import { debugLogger } from '@main/utils/logger'
import { deserializeDocument } from '@shared/content/repair-document'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { branchHead, getLiveBranch, getPrimaryBranch, storedTextMatchesHead } from './branches'
import { type RecordedChange, recordPrimaryChange } from './primary-history'

export type OpenedDocument = RecordedChange & {
  readonly isPrimaryBranch: boolean
  /** The page remembered a branch that is gone, and gets the primary one. */
  readonly requestedBranchMissing: boolean
  /** The document; older rows hold plain text. */
  readonly description: unknown
  readonly content_hash: string | null
  readonly word_count: number | null
  /** When the text of the opened branch was saved last. */
  readonly updated_at: Date | null
}

type StoredDocument = {
  readonly description: string | null
  readonly content_hash: string | null
  readonly word_count: number | null
  readonly updated_at: Date | null
}

/**
 * A document as its editor opens it, and the base of its next save. Another branch than the primary one
 * comes with its own text. The history must match what the editor gets to see, so one that lags behind
 * the stored text is mended first.
 */
export function openDocument(
  owner: DocumentOwner,
  stored: StoredDocument,
  requestedBranchId?: number,
): OpenedDocument {
  const database = getDb()
  const primary = currentHead(database, owner, stored.description) ?? ensurePrimaryHistory(owner)
  const isOther = requestedBranchId !== undefined && requestedBranchId !== primary.branchId
  const requested = isOther ? getLiveBranch(database, owner, requestedBranchId) : null
  if (requested?.head_id) {
    return {
      branchId: requested.id,
      headId: requested.head_id,
      isPrimaryBranch: false,
      requestedBranchMissing: false,
      description: deserializeDocument(requested.description),
      content_hash: requested.head_content_hash,
      word_count: requested.word_count,
      updated_at: requested.head_created_at,
    }
  }
  const { description, content_hash, word_count, updated_at } = stored
  return {
    ...primary,
    isPrimaryBranch: true,
    requestedBranchMissing: isOther,
    description: deserializeDocument(description),
    content_hash,
    word_count,
    updated_at,
  }
}

/** Gives a document the history that its stored text is missing. */
export function ensurePrimaryHistory(owner: DocumentOwner): RecordedChange {
  return inTransaction(transaction => {
    const row = readOwner(transaction, owner)
    if (!row) throw new Error('Document not found')
    debugLogger.database('warn', 'Document opened behind its history', owner)
    return recordPrimaryChange(transaction, owner, row, row, { origin: 'repair' })
  })
}

function currentHead(
  database: DatabaseReader,
  owner: DocumentOwner,
  storedDescription: string | null,
): RecordedChange | null {
  const branch = getPrimaryBranch(database, owner)
  const head = branch && branchHead(branch)
  if (!head || !storedTextMatchesHead(storedDescription, head.content_hash)) return null
  return { branchId: branch.id, headId: head.id }
}
