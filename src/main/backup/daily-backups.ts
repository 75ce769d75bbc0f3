import { debugLogger } from '../utils/logger'
import {
  AUTOMATIC_DAILY_BACKUP_DESCRIPTION,
  type BackupRecord,
  isAutomaticDailyBackup,
} from './backup-record'
import { listBackupsUnsafe } from './catalog'
import { syncLocalBackupCopiesUnsafe } from './copies/refresh-copies'
import { createBackupUnsafe } from './create-backup'
import { newestFirst, pruneAutomaticDailyBackupsUnsafe } from './retention'

const ONE_DAY_MS = 24 * 60 * 60 * 1000

export function isDailyBackupDue(
  newest: BackupRecord | undefined,
  version: string,
  now: number,
): boolean {
  if (newest?.version !== version) return true
  const age = now - newest.timestamp
  return age < 0 || age >= ONE_DAY_MS
}

export const getNewestDailyBackup = async (now = Date.now()): Promise<BackupRecord | undefined> =>
  newestFirst((await listBackupsUnsafe()).filter(isAutomaticDailyBackup), now)[0]

/** Takes a daily backup and removes old ones. Returns null when none is due. */
export async function createAutomaticDailyBackupUnsafe(
  version: string,
  now: number,
): Promise<BackupRecord | null> {
  const backup = await addDailyBackupUnsafe(version, now, false)
  if (backup) await rotateDailyBackupsUnsafe()
  return backup
}

/** Removes nothing. Returns null when none is due; each new version starts from a fresh one. */
export async function addDailyBackupUnsafe(
  version: string,
  now: number,
  force: boolean,
): Promise<BackupRecord | null> {
  const newest = await getNewestDailyBackup(now)
  if (!force && !isDailyBackupDue(newest, version, now)) {
    debugLogger.backup('debug', 'Daily backup is not due yet', newest)
    return null
  }
  const options = { kind: 'daily', timestamp: now } as const
  return createBackupUnsafe(AUTOMATIC_DAILY_BACKUP_DESCRIPTION, version, options)
}

/** Removes the oldest daily backups and brings the copies outside the workspace up to date. */
export async function rotateDailyBackupsUnsafe(): Promise<void> {
  await pruneAutomaticDailyBackupsUnsafe()
  await syncLocalBackupCopiesUnsafe().catch(error =>
    // the backup itself is safe, and the settings page tells of copies that are behind
    debugLogger.backup('warn', 'Could not update the backup copy outside the workspace', error),
  )
}
