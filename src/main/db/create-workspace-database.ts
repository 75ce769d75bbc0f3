import { existsSync, mkdirSync, renameSync, rmSync } from 'node:fs'
import { dirname } from 'node:path'
import { recoverInterruptedDatabaseSwap } from '../storage/interrupted-swap'
import { markDataMigrationsDone } from './data-migrations'
import { withSqliteDatabase } from './open-database'
import { applySchemaMigrations } from './schema-migrations'
import { assignMissingSyncIdentities } from './sync-identities'

/**
 * Makes the database of a new workspace, unless the folder holds one already. It gets its name when it
 * is complete: whatever lies at that path is a workspace.
 */
export function createWorkspaceDatabase(path: string, migrationsFolder: string): void {
  recoverInterruptedDatabaseSwap(path)
  if (existsSync(path)) return
  mkdirSync(dirname(path), { recursive: true })
  const unfinished = `${path}.unfinished`
  for (const suffix of ['', '-wal', '-shm']) rmSync(unfinished + suffix, { force: true })
  setAsideLog(path)
  buildDatabase(unfinished, migrationsFolder)
  renameSync(unfinished, path)
}

export function buildDatabase(path: string, migrationsFolder: string): void {
  withSqliteDatabase(path, {}, connection => {
    connection.pragma('journal_mode = WAL')
    applySchemaMigrations(connection, migrationsFolder)
    markDataMigrationsDone(connection)
    assignMissingSyncIdentities(connection)
  })
}

/** SQLite would write the log of a database that is gone into the new one. */
function setAsideLog(path: string) {
  if (existsSync(`${path}-wal`)) renameSync(`${path}-wal`, `${path}-wal.left-over`)
  rmSync(`${path}-shm`, { force: true })
}
