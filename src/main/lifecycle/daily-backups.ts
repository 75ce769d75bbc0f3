import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { refileEditorRecoveries } from '@main/api/editor-save/refile-copies'
import type { BackupRecord } from '@main/backup/backup-record'
import {
  addDailyBackup,
  createDailyBackupIfDue,
  hasBackupSince,
  rotateDailyBackups,
  storeBackupMediaQuietly,
} from '@main/backup/backups'
import { getDb } from '@main/db/database'
import { getDatabasePath } from '@main/db/database-path'
import { hasPendingMigrations, type MigrationOptions, runMigrate } from '@main/db/migrate'
import { WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import { keepSyncTipAcrossMigration } from '@main/sync/state/database-replaced'
import { getAppVersion } from '@main/utils/app-version'
import { debugLogger } from '@main/utils/logger'
import { testSwitch } from '@main/utils/test-switch'
import { failureReasonOf } from './failure-reason'
import { onWakeFromSleep } from './wake-from-sleep'

const DAILY_BACKUP_CHECK_INTERVAL_MS = 60 * 60 * 1000

let lastFailure: { readonly error: unknown; readonly at: number } | null = null
let migratedWithoutBackupAt: number | null = null

/** Why the latest daily backup failed; null when it didn't, or once there is a newer one of any kind. */
export const getDailyBackupError = async () =>
  lastFailure && !(await hasBackupSince(lastFailure.at)) ? failureReasonOf(lastFailure.error) : null

export const getStartupBackupFailure = () => lastFailure?.error

/** This launch changed the schema without a verified backup of the old one, and there is none of the new. */
export const isMigratedWithoutBackup = async () =>
  migratedWithoutBackupAt !== null && !(await hasBackupSince(migratedWithoutBackupAt))

/**
 * Brings the workspace up to date, after a backup of what it was. A backup that fails doesn't keep the
 * writer from the text; the pages tell of it.
 */
export async function migrateWithBackup(options?: MigrationOptions): Promise<void> {
  lastFailure = null
  const isChanging = await hasPendingMigrations()
  const backup = await backUpExisting(isChanging)
  const verifiedStartupBackupPath = backup ? join(backup.path, WORKSPACE_DB_FILE) : undefined
  await runMigrate({ ...options, verifiedStartupBackupPath })
  refileEditorRecoveries()
  migratedWithoutBackupAt = isChanging && !backup ? Date.now() : null
  if (isChanging && verifiedStartupBackupPath)
    await keepSyncTipAcrossMigration(verifiedStartupBackupPath)
  // only now: launches that fail again and again must not push the good backups out
  if (backup) await rotateDailyBackups().catch(logFailure)
}

async function backUpExisting(isChanging: boolean): Promise<BackupRecord | null> {
  if (isSwitchedOff() || !existsSync(getDatabasePath())) return null
  // refuses an emptied, foreign or newer database before anything is written beside it
  getDb()
  try {
    return logSuccess(await addDailyBackup(getAppVersion(), isChanging))
  } catch (error) {
    noteFailure(error)
    return null
  }
}

const isSwitchedOff = () => testSwitch('LARKSPINE_E2E_DISABLE_DAILY_BACKUP') !== null

async function checkDailyBackup(): Promise<void> {
  await createDailyBackupIfDue(getAppVersion()).then(logSuccess, noteFailure)
  await storeBackupMediaQuietly()
}

function logSuccess(backup: BackupRecord | null): BackupRecord | null {
  if (backup) {
    debugLogger.backup('success', 'Automatic daily backup completed', { backupId: backup.id })
  }
  return backup
}

function noteFailure(error: unknown): void {
  lastFailure = { error, at: Date.now() }
  logFailure(error)
}

function logFailure(error: unknown): void {
  const message = 'Automatic daily backup skipped because it could not be safely verified'
  debugLogger.backup('error', message, error)
}

let isChecking = false
let timer: NodeJS.Timeout | undefined

/**
 * Looks every hour whether a day has passed, for as long as the workspace is open, and after each sleep,
 * in which the hour stands still. The backup of this launch gets its pictures only now: new ones must not
 * keep the window from opening.
 */
export function startDailyBackupChecks(): void {
  isChecking = !isSwitchedOff()
  resumeDailyBackupChecks()
  onWakeFromSleep(() => timer && void checkDailyBackup())
  if (isChecking) void storeBackupMediaQuietly()
}

export function pauseDailyBackupChecks(): void {
  clearInterval(timer)
  timer = undefined
}

export function resumeDailyBackupChecks(): void {
  if (!isChecking) return
  timer ??= setInterval(checkDailyBackup, DAILY_BACKUP_CHECK_INTERVAL_MS)
  timer.unref()
}
