import { readFileSync } from 'node:fs'
import { writeLastId } from '@main/db/last-ids'
import type { SqliteConnection } from '@main/db/open-database'
import { quoteIdentifier } from '@main/db/schema-queries'
import { resolveStoredImagePathSync } from '@main/storage/image-path'
import { hashString } from '@main/utils/hash'
import { readCopiedTables } from '../copied-tables'
import { selectProjectRows } from '../select-rows'

export type Row = Readonly<Record<string, unknown>> & {
  readonly row: number
  readonly id?: number
}

export type Rows = ReadonlyMap<string, readonly Row[]>

/**
 * Lets the ids of each table begin at another million millions. No id then equals an id of another table
 * or any other number, so whatever is that long, in a column or deep inside a text, is a reference.
 */
export function spreadIds(connection: SqliteConnection): void {
  connection.exec('DELETE FROM sqlite_sequence')
  const tables = connection
    .prepare<[], string>("SELECT name FROM sqlite_master WHERE sql LIKE '%AUTOINCREMENT%'")
    .pluck()
    .all()
  tables.forEach((table, index) => {
    writeLastId(connection, table, (index + 1) * 1e12)
  })
}

/** The rows with every reference said as "the third concept", and every picture as its bytes. */
export function describeRows(rows: Rows, workspaceFolder: string) {
  const words = new Map<string, string>(
    [...rows].flatMap(([table, list]) =>
      list.map(({ id }, index) => [`${id}`, `${table} ${index}`] as const),
    ),
  )
  const describeText = (text: string) =>
    text
      .replace(/uploaded-image:\/\/[\w%.-]+/g, url => {
        const path = resolveStoredImagePathSync(url, workspaceFolder)
        return `picture ${path && hashString(readFileSync(path)).slice(0, 12)}`
      })
      .replace(/\d{13,}/g, id => words.get(id) ?? `outside ${id}`)
  return Object.fromEntries(
    [...rows].map(([table, list]) => [
      table,
      list.map(({ row, id, uuid, created_at, updated_at, content_hash, ...columns }) => {
        if (content_hash && content_hash !== hashString(String(columns.description)))
          throw new Error(`The hash of a text in ${table} is not its own`)
        const { name, library_position, ...others } = columns
        return describeText(JSON.stringify(table === 'projects' ? others : columns))
      }),
    ]),
  )
}

/** All that a project has, in words that are the same for a copy of it. Needs ids that were spread. */
export async function describeProject(
  connection: SqliteConnection,
  projectId: number,
  workspaceFolder: string,
) {
  const tables = readCopiedTables(connection)
  const rows = [...(await selectProjectRows(connection, tables, projectId))].map(
    ([table, rowIds]) =>
      [
        table,
        connection
          .prepare<[string], Row>(
            `SELECT rowid AS row, * FROM ${quoteIdentifier(table)}
             WHERE rowid IN (SELECT value FROM json_each(?)) ORDER BY rowid`,
          )
          .all(JSON.stringify([...rowIds])),
      ] as const,
  )
  // links, search entries and attributions are written anew now and then, in any order
  return Object.fromEntries(
    Object.entries(describeRows(new Map(rows), workspaceFolder)).map(([table, list]) => [
      table,
      list.toSorted(),
    ]),
  )
}
