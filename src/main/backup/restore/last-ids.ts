import { readLastId, writeLastId } from '../../db/last-ids'
import { READ_ONLY, withSqliteDatabase } from '../../db/open-database'

type LastId = { readonly name: string; readonly seq: number }

/**
 * Ids of rows that a restore takes away are never given out again: open tabs, here and on other computers, still
 * name them.
 */
export function keepLastIds(restored: string, replaced: string): void {
  const lastIds = withSqliteDatabase(replaced, READ_ONLY, connection =>
    connection.prepare<[], LastId>('SELECT name, seq FROM sqlite_sequence').all(),
  )
  withSqliteDatabase(restored, { fileMustExist: true }, connection => {
    const numbered = new Set(
      connection
        .prepare<[], string>("SELECT name FROM sqlite_master WHERE sql LIKE '%AUTOINCREMENT%'")
        .pluck()
        .all(),
    )
    // the list may also name tables that are not numbered by it, and have no ids
    for (const { name, seq } of lastIds.filter(({ name }) => numbered.has(name))) {
      writeLastId(connection, name, Math.max(seq, readLastId(connection, name)))
    }
  })
}
