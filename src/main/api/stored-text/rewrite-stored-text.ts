/*
 * Replaces one stored text within the caller's transaction, in one of two ways. A type without
 * history gets a plain update of the column that storedTexts names for it. A type with history
 * also gets a new content hash and a history record made from its row before and after. Link
 * sources are queued for the readable backup in either case.
 */
import type { Transaction } from '@main/db/database'
import { hasHistory, ownerTables, readOwner } from '@main/db/owner-row'
import { storedTexts, type TextSource } from '@main/db/stored-texts'
import { recordPrimaryChange } from '@main/document-history/primary-history'
import { queueReadableBackupDocument } from '@main/readable-backup/queue-documents'
import { hashString } from '@main/utils/hash'
import { keepEditTime } from '@shared/db/columns'
import { isLinkSourceType } from '@shared/documents/link-source'
import { eq, sql } from 'drizzle-orm'

/** Changes a text that no editor has sent. Editors that show it have to read it again before they save. */
export function rewriteStoredText(
  transaction: Transaction,
  { type, id }: TextSource,
  text: string,
): void {
  if (isLinkSourceType(type)) queueReadableBackupDocument({ type, id })
  if (!hasHistory(type)) {
    const { table, column } = storedTexts[type]
    // A column name can't be a bound parameter, so it goes in as a quoted identifier.
    const name = sql.identifier(column.name)
    transaction.run(sql`UPDATE ${table} SET ${name} = ${text} WHERE ${table.id} = ${id}`)
    return
  }
  // Has to be read before the update, as the history needs the old row. An unknown id ends here.
  const before = readOwner(transaction, { type, id })
  if (!before) return
  const values = { description: text, content_hash: hashString(text), ...keepEditTime }
  const table = ownerTables[type]
  transaction.update(table).set(values).where(eq(table.id, id)).run()
  recordPrimaryChange(transaction, { type, id }, before, { ...before, description: text })
}
