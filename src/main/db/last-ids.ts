import type { SqliteConnection } from './open-database'
import { quoteIdentifier } from './schema-queries'

/** The highest row id that a table ever had. */
export function readLastId(connection: SqliteConnection, table: string): number {
  const highest = connection
    .prepare<[], number | null>(`SELECT max(id) FROM ${quoteIdentifier(table)}`)
    .pluck()
    .get()
  const everUsed = connection
    .prepare<[string], number>('SELECT seq FROM sqlite_sequence WHERE name = ?')
    .pluck()
    .get(table)
  return Math.max(highest ?? 0, everUsed ?? 0)
}

export function writeLastId(connection: SqliteConnection, table: string, id: number): void {
  const { changes } = connection
    .prepare('UPDATE sqlite_sequence SET seq = ? WHERE name = ?')
    .run(id, table)
  if (changes > 0) return
  connection.prepare('INSERT INTO sqlite_sequence (seq, name) VALUES (?, ?)').run(id, table)
}
