import { existsSync } from 'node:fs'
import type { BackupRecord } from '@main/backup/backup-record'
import { createDailyBackupIfDue, refreshDailyBackup } from '@main/backup/backups'
import { getDatabasePath } from '@main/db/database-path'
import { hasPendingMigrations, type MigrationOptions, runMigrate } from '@main/db/migrate'
import { getAppVersion } from '@main/utils/app-version'
import { debugLogger } from '@main/utils/logger'
import { testSwitch } from '@main/utils/test-switch'
import { messageOf } from './error-reports'

const DAILY_BACKUP_CHECK_INTERVAL_MS = 60 * 60 * 1000

let startupFailure: { readonly error: unknown } | null = null
let hasMigratedWithoutBackup = false

/** Why this launch's backup failed; null when it didn't, or none was due. */
export const getStartupBackupError = () => startupFailure && messageOf(startupFailure.error)
export const getStartupBackupFailure = () => startupFailure?.error

/** This launch changed the schema without a verified backup of the old one. */
export const getStartupMigrationWithoutBackup = () => hasMigratedWithoutBackup

/**
 * Brings the workspace up to date, after a backup of what it was. A backup that fails doesn't keep the
 * writer from the text; the pages tell of it.
 */
export async function migrateWithBackup(options?: MigrationOptions): Promise<void> {
  const isChanging = await hasPendingMigrations()
  const backup = await backUpExisting(isChanging)
  await runMigrate(options)
  hasMigratedWithoutBackup = isChanging && !backup
}

async function backUpExisting(isChanging: boolean): Promise<BackupRecord | null> {
  if (isSwitchedOff() || !existsSync(getDatabasePath())) return null
  return runAutomaticDailyBackupCheck({
    force: isChanging,
    onError: error => {
      startupFailure = { error }
    },
  })
}

const isSwitchedOff = () => testSwitch('LARKSPINE_E2E_DISABLE_DAILY_BACKUP') !== null

type Check = {
  /** Also when none is due. */
  readonly force?: boolean
  readonly onError?: (error: unknown) => void
}

/** Answers null when none was due or it failed; it never throws. */
async function runAutomaticDailyBackupCheck({ force, onError }: Check = {}) {
  try {
    const backup = await (force ? refreshDailyBackup : createDailyBackupIfDue)(getAppVersion())
    if (backup) {
      const details = { backupId: backup.id }
      debugLogger.backup('success', 'Automatic daily backup completed', details)
    }
    return backup
  } catch (error) {
    const message = 'Automatic daily backup skipped because it could not be safely verified'
    debugLogger.backup('error', message, error)
    onError?.(error)
    return null
  }
}

let isChecking = false
let timer: NodeJS.Timeout | undefined

/** Looks every hour whether a day has passed, for as long as the workspace is open. */
export function startDailyBackupChecks(): void {
  isChecking = !isSwitchedOff()
  resumeDailyBackupChecks()
}

export function pauseDailyBackupChecks(): void {
  clearInterval(timer)
  timer = undefined
}

export function resumeDailyBackupChecks(): void {
  if (!isChecking) return
  timer ??= setInterval(() => runAutomaticDailyBackupCheck(), DAILY_BACKUP_CHECK_INTERVAL_MS)
  timer.unref()
}
