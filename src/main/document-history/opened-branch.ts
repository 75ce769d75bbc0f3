import { type DatabaseReader, inTransaction } from '@main/db/database'
import { debugLogger } from '@main/utils/logger'
import type { DocumentOwner } from '@shared/document-owner'
import {
  branchHead,
  type DocumentBranch,
  getLiveBranch,
  getPrimaryBranch,
  storedTextMatchesHead,
} from './branches'
import { readOwner } from './owner-row'
import { type RecordedChange, recordPrimaryChange } from './primary-history'

/** What an editor shows, and the base of its next save. */
export type OpenedBranch = RecordedChange & {
  readonly isPrimaryBranch: boolean
  /** The page remembered a branch that is gone, and gets the primary one. */
  readonly requestedBranchMissing: boolean
}

/**
 * Decides which branch of a document opens. A non-primary one comes with its own text. The history
 * must match what the editor gets to see, so one that lags behind the stored text is mended first.
 */
export function openBranch(
  database: DatabaseReader,
  owner: DocumentOwner,
  storedDescription: string | null,
  requestedBranchId?: number,
): { opened: OpenedBranch; nonPrimaryBranch: DocumentBranch | null } {
  const primary = currentHead(database, owner, storedDescription) ?? ensurePrimaryHistory(owner)
  const isOther = requestedBranchId !== undefined && requestedBranchId !== primary.branchId
  const requested = isOther ? getLiveBranch(database, owner, requestedBranchId) : null
  if (requested?.head_id) {
    return {
      opened: {
        branchId: requested.id,
        headId: requested.head_id,
        isPrimaryBranch: false,
        requestedBranchMissing: false,
      },
      nonPrimaryBranch: requested,
    }
  }
  const opened = { ...primary, isPrimaryBranch: true, requestedBranchMissing: isOther }
  return { opened, nonPrimaryBranch: null }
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
