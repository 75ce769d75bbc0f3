import { setTimeout as sleep } from 'node:timers/promises'
import { listOutdatedSources } from '@main/api/entity-links/outdated-links'
import { inTransaction, type Transaction } from '@main/db/database'
import { runBackupOperation } from '@main/storage/operation-queue'
import { createSerialQueue } from '@main/storage/serial-queue'
import { debugLogger } from '@main/utils/logger'
import { deserialize } from '@shared/content/rich-content'
import { conceptsTable } from '@shared/db/schemas/concept'
import { notesTable } from '@shared/db/schemas/note'
import { segmentsTable } from '@shared/db/schemas/segment'
import type { LinkSource } from '@shared/documents/link-source'
import { eq } from 'drizzle-orm'
import { rebuildDerivedData, updateLinks } from './refresh-derived-data'

/** A title is saved at every pause while it is typed. */
const TYPING_MS = 2000
/** Lets other requests through between two documents: a character may be mentioned in a thousand. */
const PAUSE_MS = 10

const runInTurn = createSerialQueue()
let timer: NodeJS.Timeout | undefined

/** After a name has changed. */
export function refreshMentionsSoon(): void {
  clearTimeout(timer)
  timer = setTimeout(refreshMentions, TYPING_MS).unref()
}

/**
 * Indexes the texts anew that mention somebody by an older name. Also for the start, and after the
 * database was replaced: the marks are in the database. Never rejects.
 */
export function refreshMentions(): Promise<void> {
  clearTimeout(timer)
  return runInTurn(refreshOutdated).catch(logFailure)
}

async function refreshOutdated(): Promise<void> {
  for (const source of listOutdatedSources()) {
    // any row written during a restore or a sync install aborts that
    await runBackupOperation(() => inTransaction(tx => refreshSource(tx, source))).catch(logFailure)
    await sleep(PAUSE_MS, null, { ref: false })
  }
}

const logFailure = (error: unknown) =>
  debugLogger.database('error', 'Could not bring the names in a text up to date', error)

/** Has to leave no new marks: with every write here, sync hands the workspace to the other computers. */
function refreshSource(transaction: Transaction, source: LinkSource): void {
  const { type, id } = source
  if (type === 'note') {
    const note = transaction.select().from(notesTable).where(eq(notesTable.id, id)).get()
    if (note) updateLinks(transaction, note.project_id, source, deserialize(note.content))
    return
  }
  const table = type === 'segment' ? segmentsTable : conceptsTable
  const row = transaction.select().from(table).where(eq(table.id, id)).get()
  if (!row) return
  // what else is made from it comes back with it from the trash
  if (row.deleted_at) updateLinks(transaction, row.project_id, source, deserialize(row.description))
  else rebuildDerivedData(transaction, { type, id }, row)
}
