/*
 * Damages chosen tables inside a database file, for tests that need corruption in a known place.
 */
import { readFileSync, writeFileSync } from 'node:fs'
import { clearDbInstance, getSqliteConnection } from '../database'

/** Overwrites every page of the tables whose names match. */
export function damageTables(databasePath: string, pattern: string): void {
  const connection = getSqliteConnection()
  const pageSize = Number(connection.pragma('page_size', { simple: true }))
  const pages = connection
    .prepare<[string], number>('SELECT pageno FROM dbstat WHERE name GLOB ?')
    .pluck()
    .all(pattern)
  if (pages.length === 0) throw new Error(`No table is called ${pattern}`)
  // Closed first, so that no open connection writes over the damage later.
  clearDbInstance()
  const bytes = readFileSync(databasePath)
  // Pages count from 1: with 4096 bytes each, page 3 is 8192 up to 12288.
  for (const page of pages) bytes.fill(0x55, (page - 1) * pageSize, page * pageSize)
  writeFileSync(databasePath, bytes)
}
