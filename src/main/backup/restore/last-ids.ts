import { readLastId, writeLastId } from '../../db/last-ids'
import { READ_ONLY, withSqliteDatabase } from '../../db/open-database'
import { tableExists } from '../../db/schema-queries'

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
    for (const { name, seq } of lastIds) {
      if (!tableExists(connection, name)) continue
      writeLastId(connection, name, Math.max(seq, readLastId(connection, name)))
    }
  })
}
