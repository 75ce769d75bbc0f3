import { existsSync } from 'node:fs'
import { dirname } from 'node:path'
import { recoverInterruptedDatabaseSwap } from '../storage/interrupted-swap'
import { checkSetup } from '../storage/setup-record'
import { debugLogger } from '../utils/logger'
import { createWorkspaceDatabase } from './create-workspace-database'
import { hasPendingContentDataMigrations } from './data-migrations'
import { type Database, getDb, getSqliteConnection } from './database'
import { getDatabasePath } from './database-path'
import { getDatabaseRuntime, getMigrationsFolder } from './database-runtime'
import { readShippedMigrations } from './migration-history'
import { READ_ONLY, type SqliteConnection, withSqliteDatabase } from './open-database'
import { runPreMigrationBannerSchemaRepair } from './repairs/banners'
import {
  repairMigrationHistoryCursor,
  runPreMigrationHistoryRepair,
  runPreMigrationReleaseChainRepair,
} from './repairs/history'
import { runPreMigrationNoteTitlesToContentMigration } from './repairs/note-titles'
import { applySchemaMigrations, hasPendingSchemaMigrations } from './schema-migrations'
import { assignMissingSyncIdentities } from './sync-identities'

export type MigrationOptions = {
  /** Set-up only: at any other time a missing database is a drive that isn't there. */
  readonly createWhenMissing?: boolean
  /** A verified copy of the database as it is now. */
  readonly verifiedStartupBackupPath?: string
}

/** Brings the workspace database to the schema and the data of this release, at every launch. */
export async function runMigrate(options: MigrationOptions = {}): Promise<void> {
  if (!checkSetup()) {
    debugLogger.database('warn', 'Setup not complete, skipping database migration')
    return
  }
  try {
    setupDatabaseWithMigrations(options)
    debugLogger.database('success', 'Database migrations completed successfully')
  } catch (error) {
    debugLogger.database('error', 'Error running database migrations', error)
    throw error
  }
}

export function setupDatabaseWithMigrations({
  createWhenMissing,
  verifiedStartupBackupPath,
}: MigrationOptions = {}): Database {
  const migrationsFolder = getMigrationsFolder()
  debugLogger.database('info', 'Setting up database with migrations', { migrationsFolder })
  if (createWhenMissing) createWorkspaceDatabase(getDatabasePath(), migrationsFolder)
  const connection = getSqliteConnection()
  const projectDir = dirname(getDatabasePath())
  repairOlderWorkspace(connection, migrationsFolder, projectDir)
  applySchemaMigrations(connection, migrationsFolder)
  getDatabaseRuntime().runDataMigrations?.({ projectDir, verifiedStartupBackupPath })
  assignMissingSyncIdentities(connection)
  return getDb()
}

/** Not an immediate transaction: a current workspace is only read, also while another program holds its lock. */
function repairOlderWorkspace(
  connection: SqliteConnection,
  migrationsFolder: string,
  projectDir: string,
): void {
  const shipped = readShippedMigrations(migrationsFolder)
  connection.transaction(() => {
    repairMigrationHistoryCursor(connection, shipped)
    runPreMigrationHistoryRepair(connection, shipped)
    runPreMigrationBannerSchemaRepair(connection, shipped)
    runPreMigrationReleaseChainRepair(connection, shipped)
    runPreMigrationNoteTitlesToContentMigration(connection, projectDir)
  })()
}

/** Whether this launch will change the schema or the writer's text; then it makes a backup first. */
export async function hasPendingMigrations(): Promise<boolean> {
  const { migrationsFolder } = getDatabaseRuntime()
  if (!migrationsFolder) return true
  const path = getDatabasePath()
  recoverInterruptedDatabaseSwap(path)
  if (!existsSync(path)) return false
  try {
    return hasPendingWork(path, migrationsFolder)
  } catch (error) {
    debugLogger.database('warn', 'Could not check for pending migrations; backing up anyway', error)
    return true
  }
}

const hasPendingWork = (path: string, migrationsFolder: string) =>
  withSqliteDatabase(
    path,
    READ_ONLY,
    connection =>
      hasPendingSchemaMigrations(connection, migrationsFolder) ||
      hasPendingContentDataMigrations(connection),
  )
