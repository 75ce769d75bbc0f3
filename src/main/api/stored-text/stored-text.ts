/*
 * Reads the text of a document and replaces it, treating notes apart from the types in
 * ownerTables. What the reader returns is passed back to the rewriter, which takes the old text,
 * name and word count from it and does not read the row again. The value must therefore still
 * match the row when it is written, or the history would record a state that was no longer there.
 */
import type { DatabaseReader, Transaction } from '@main/db/database'
import { ownerTables } from '@main/db/owner-row'
import { recordPrimaryChange } from '@main/document-history/primary-history'
import { queueReadableBackupDocument } from '@main/readable-backup/queue-documents'
import { hashString } from '@main/utils/hash'
import { keepEditTime } from '@shared/db/columns'
import { notesTable } from '@shared/db/schemas/note'
import type { LinkSource } from '@shared/documents/link-source'
import { eq } from 'drizzle-orm'

/** The text of a document as its row has it, with what the history records beside it. */
export type StoredText = LinkSource & {
  readonly content: string | null
  readonly name: string
  readonly word_count: number | null
}

export function readStoredText(
  database: DatabaseReader,
  { type, id }: LinkSource,
): StoredText | undefined {
  if (type === 'note') {
    const { content } = notesTable
    const note = database.select({ content }).from(notesTable).where(eq(notesTable.id, id)).get()
    // Name and word count are only fillers for a note: its rewrite returns before either is used.
    return note && { type, id, content: note.content, name: '', word_count: null }
  }
  const table = ownerTables[type]
  // The text column is called description in these tables; it is renamed to content here and back
  // again for the history.
  const { name, word_count, description: content } = table
  const row = database
    .select({ name, word_count, content })
    .from(table)
    .where(eq(table.id, id))
    .get()
  return row && { type, id, ...row }
}

/** Changes a text that no editor has sent. Editors that show it have to read it again before they save. */
export function rewriteStoredText(
  transaction: Transaction,
  { type, id, name, word_count, content }: StoredText,
  text: string,
): void {
  queueReadableBackupDocument({ type, id })
  if (type === 'note') {
    const values = { content: text, ...keepEditTime }
    transaction.update(notesTable).set(values).where(eq(notesTable.id, id)).run()
    return
  }
  const table = ownerTables[type]
  const values = { description: text, content_hash: hashString(text), ...keepEditTime }
  transaction.update(table).set(values).where(eq(table.id, id)).run()
  // Name and word count go unchanged into both states, since only the text is replaced here.
  const before = { name, word_count, description: content }
  recordPrimaryChange(transaction, { type, id }, before, { ...before, description: text })
}
