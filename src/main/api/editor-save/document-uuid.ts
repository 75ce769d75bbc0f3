import { getDb } from '@main/db/database'
import { getDatabasePath } from '@main/db/database-path'
import { storedTexts } from '@main/db/stored-texts'
import { documentBranchesTable } from '@shared/db/schemas/document-history'
import type { LinkSource } from '@shared/documents/link-source'
import { eq } from 'drizzle-orm'

type DocumentTable = LinkSource['type'] | 'branch'

const tableOf = (type: DocumentTable) =>
  type === 'branch' ? documentBranchesTable : storedTexts[type].table

/** The uuids of the rows that the open page works on, for saves that fail with the whole database. */
const known = new Map<string, string>()

/** Called when the page has loaded anew, perhaps over another database. */
export const forgetUuids = () => known.clear()

/**
 * Returns what a row is called in every version of the workspace. Its id may be another row's after a
 * restore, or once another computer's version is loaded.
 */
export function readUuid(type: DocumentTable, id: number): string | undefined {
  const key = keyOf(type, id)
  const table = tableOf(type)
  try {
    const row = getDb().select({ uuid: table.uuid }).from(table).where(eq(table.id, id)).get()
    if (row?.uuid) known.set(key, row.uuid)
    return row?.uuid ?? undefined
  } catch {
    return known.get(key)
  }
}

/**
 * The same for text that is being saved: the row as the page has read it, even when something has
 * replaced the database file since.
 */
export const recallUuid = (type: DocumentTable, id: number) =>
  known.get(keyOf(type, id)) ?? readUuid(type, id)

/** The row that has this uuid in the open workspace. */
export function findRowId(type: DocumentTable, uuid: string): number | undefined {
  const table = tableOf(type)
  return getDb().select({ id: table.id }).from(table).where(eq(table.uuid, uuid)).get()?.id
}

const keyOf = (type: DocumentTable, id: number) => `${getDatabasePath()} ${type} ${id}`
