import { existsSync } from 'node:fs'
import { recoverInterruptedDatabaseSwap } from '../storage/interrupted-swap'
import { checkSetup } from '../storage/setup-record'
import { debugLogger } from '../utils/logger'
import { createWorkspaceDatabase } from './create-workspace-database'
import { hasPendingContentDataMigrations, runDataMigrations } from './data-migrations'
import { type Database, getDb, getSqliteConnection } from './database'
import { getDatabasePath } from './database-path'
import { getDatabaseRuntime, getMigrationsFolder } from './database-runtime'
import { READ_ONLY, withSqliteDatabase } from './open-database'
import { applySchemaMigrations, hasPendingSchemaMigrations } from './schema-migrations'

export type MigrationOptions = {
  /** Set-up only: at any other time a missing database is a drive that isn't there. */
  readonly createWhenMissing?: boolean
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
}: MigrationOptions = {}): Database {
  const migrationsFolder = getMigrationsFolder()
  debugLogger.database('info', 'Setting up database with migrations', { migrationsFolder })
  if (createWhenMissing) createWorkspaceDatabase(getDatabasePath(), migrationsFolder)
  const connection = getSqliteConnection()
  applySchemaMigrations(connection, migrationsFolder)
  runDataMigrations(connection)
  return getDb()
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
