import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { hashString } from '../utils/hash'
import type { SqliteConnection } from './open-database'

/**
 * The table `__drizzle_migrations` holds a row for each schema migration, named by the digest of its
 * file and dated by the journal, and one for each data migration, named by its marker and dated 0.
 */
export const createMigrationHistory = (connection: SqliteConnection) =>
  connection.exec(`CREATE TABLE IF NOT EXISTS __drizzle_migrations (
    id INTEGER PRIMARY KEY AUTOINCREMENT NOT NULL,
    hash text NOT NULL,
    created_at numeric
  )`)

export const recordMigration = (connection: SqliteConnection, hash: string, createdAt = 0) =>
  connection
    .prepare('INSERT INTO __drizzle_migrations (hash, created_at) VALUES (?, ?)')
    .run(hash, createdAt)

export const hasRecordedMigration = (connection: SqliteConnection, hashes: readonly string[]) =>
  connection
    .prepare(
      'SELECT 1 FROM __drizzle_migrations WHERE hash IN (SELECT value FROM json_each(?)) LIMIT 1',
    )
    .get(JSON.stringify(hashes)) !== undefined

export type ShippedMigration = {
  /** The file's name without its ending: "0023_folder_banners". */
  readonly tag: string
  readonly sql: string
  /** What it is recorded under, and what other line ends would have made of it. */
  readonly digest: string
  readonly digests: readonly string[]
  readonly createdAt: number
}

type Journal = {
  readonly entries: readonly { readonly tag: string; readonly when: number }[]
}

/** The shipped schema migrations in their order. */
export function readShippedMigrations(migrationsFolder: string): ShippedMigration[] {
  const journal = readFileSync(join(migrationsFolder, 'meta', '_journal.json'), 'utf8')
  const { entries }: Journal = JSON.parse(journal)
  return entries.map(({ tag, when }) => {
    const sql = readFileSync(join(migrationsFolder, `${tag}.sql`), 'utf8')
    const digests = migrationHashCandidates(sql)
    return { tag, sql, digest: hashString(sql), digests, createdAt: when }
  })
}

export function migrationNumbered(
  shipped: readonly ShippedMigration[],
  number: number,
): ShippedMigration {
  const found = shipped.find(({ tag }) => Number.parseInt(tag, 10) === number)
  if (!found) throw new Error(`The journal entry of migration ${number} could not be found`)
  return found
}

/** Line ends change when a file travels between systems. */
function migrationHashCandidates(sql: string): string[] {
  const withLf = sql.replaceAll('\r\n', '\n')
  return [...new Set([sql, withLf, withLf.replaceAll('\n', '\r\n')].map(hashString))]
}
