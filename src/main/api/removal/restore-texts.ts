import { rewriteStoredText } from '@main/api/stored-text/rewrite-stored-text'
import type { Transaction } from '@main/db/database'
import { readOwner } from '@main/db/owner-row'
import type { RowChange, StoredRow } from '@main/db/row-changes'
import { readStoredText } from '@main/db/stored-texts'

/*
 * A history only grows: sync takes a text without its last revision for an older one. So a text that a
 * removal rewrote comes back as a new revision, and the one that the removal added stays.
 */

const HISTORY = ['document_branches', 'document_revisions', 'document_revision_images']
const DOCUMENTS = { segments: 'segment', concepts: 'concept' } as const

const isDocument = (table: string): table is keyof typeof DOCUMENTS => table in DOCUMENTS

/** What is left for the rows themselves. */
export function withoutHistory(change: RowChange): RowChange[] {
  const { table, before, after } = change
  if (!after || !(HISTORY.includes(table) || isDocument(table))) return [change]
  if (isDocument(table)) {
    // a new document goes with its text, wherever it was moved since
    if (!before) return [{ ...change, after: {} }]
    return [{ ...change, before: withoutText(before), after: withoutText(after) }]
  }
  return before && before.head_id === after.head_id ? [change] : []
}

const withoutText = ({ description: _, content_hash: __, ...row }: StoredRow): StoredRow => row

export function restoreTexts(transaction: Transaction, changes: readonly RowChange[]): void {
  for (const { table, rowId, before, after } of changes) {
    const text = before?.description
    if (!isDocument(table) || typeof text !== 'string' || !after) continue
    const source = { type: DOCUMENTS[table], id: rowId }
    const isRewritten = text !== after.description
    const isCurrent = readStoredText(transaction, source)?.content === after.description
    if (isRewritten && isCurrent) rewriteStoredText(transaction, source, text)
  }
}

/** Text that went into a new document goes back while both are as they were left: it would be lost, or stand twice. */
export function assertMovedTextUntouched(
  transaction: Transaction,
  changes: readonly RowChange[],
): void {
  const texts = changes.flatMap(({ table, rowId, before, after }) =>
    isDocument(table) && after && before?.description !== after.description
      ? [{ type: DOCUMENTS[table], id: rowId, isNew: !before, text: after.description }]
      : [],
  )
  if (!texts.some(({ isNew }) => isNew)) return
  for (const { text, ...owner } of texts) {
    const stored = readOwner(transaction, owner)
    if (stored && !stored.deleted_at && stored.description === text) continue
    throw new Error('One of the texts has been changed since.')
  }
}
