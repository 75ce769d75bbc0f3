import { setTimeout as sleep } from 'node:timers/promises'
import { withCurrentNames } from '@main/api/entity-links/current-names'
import { listMentioningSources, listOutdatedSources } from '@main/api/entity-links/outdated-links'
import type { Marker } from '@main/db/data-migrations'
import { getDb, getSqliteConnection, inTransaction, type Transaction } from '@main/db/database'
import { hasRecordedMigration, recordMigration } from '@main/db/migration-history'
import { ownerTables } from '@main/db/owner-row'
import { readStoredText } from '@main/db/stored-texts'
import { runBackupOperation } from '@main/storage/operation-queue'
import { createSerialQueue } from '@main/storage/serial-queue'
import { debugLogger } from '@main/utils/logger'
import { ownChanges } from '@main/utils/own-changes'
import { deserialize } from '@shared/content/rich-content'
import type { LinkSource } from '@shared/documents/link-source'
import { eq } from 'drizzle-orm'
import { rebuildDerivedData, updateLinks } from './refresh-derived-data'

/** A title is saved at every pause while it is typed. */
const TYPING_MS = 2000
/** Lets other requests through between two documents: a character may be mentioned in a thousand. */
const PAUSE_MS = 10

const NAMES_FOLLOWED: Marker = 'current_names_v1'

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
  const sources = listOutdatedSources()
  for (const source of sources) {
    await write(tx => refreshSource(tx, source)).catch(logFailure)
    await pause()
  }
  if (sources.length > 0) ownChanges.notify('mentionsIndexed')
  if (!hasRecordedMigration(getSqliteConnection(), [NAMES_FOLLOWED])) await refreshOlderTexts()
}

/** Older versions indexed a text by the names that it stores, and marked none after a rename. */
async function refreshOlderTexts(): Promise<void> {
  const sqlite = getSqliteConnection()
  for (const source of listMentioningSources()) {
    if (showsOlderName(source)) await write(tx => refreshSource(tx, source)).catch(logFailure)
    await pause()
  }
  await write(() => {
    // a database that has taken its place meanwhile, as in a restore, has its turn next
    if (getSqliteConnection() === sqlite) recordMigration(sqlite, NAMES_FOLLOWED)
  })
}

const pause = () => sleep(PAUSE_MS, null, { ref: false })

/** In the queue, as any row written during a restore or a sync install aborts that. */
const write = (change: (transaction: Transaction) => void) =>
  runBackupOperation(() => inTransaction(change))

const logFailure = (error: unknown) =>
  debugLogger.database('error', 'Could not bring the names in a text up to date', error)

function showsOlderName(source: LinkSource): boolean {
  const text = readStoredText(getDb(), source)
  const document = deserialize(text?.content)
  return text !== undefined && withCurrentNames(getDb(), text.project_id, document) !== document
}

/** Has to leave no new marks: with every write here, sync hands the workspace to the other computers. */
function refreshSource(transaction: Transaction, source: LinkSource): void {
  const { type, id } = source
  if (type === 'note') {
    const note = readStoredText(transaction, source)
    if (note) updateLinks(transaction, note.project_id, source, deserialize(note.content))
    return
  }
  const table = ownerTables[type]
  const row = transaction.select().from(table).where(eq(table.id, id)).get()
  if (!row) return
  // what else is made from it comes back with it from the trash
  if (row.deleted_at) updateLinks(transaction, row.project_id, source, deserialize(row.description))
  else rebuildDerivedData(transaction, { type, id }, row)
}
