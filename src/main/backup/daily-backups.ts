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

export const isDailyBackupDue = (
  newest: BackupRecord | undefined,
  version: string,
  now: number,
): boolean => !newest || newest.version !== version || now - newest.timestamp >= ONE_DAY_MS

export const getNewestDailyBackup = async (): Promise<BackupRecord | undefined> =>
  newestFirst((await listBackupsUnsafe()).filter(isAutomaticDailyBackup))[0]

/** Answers null when none is due. Each new version starts from a fresh one. */
export async function createAutomaticDailyBackupUnsafe(
  version: string,
  now: number,
  force: boolean,
): Promise<BackupRecord | null> {
  const newest = await getNewestDailyBackup()
  if (!force && !isDailyBackupDue(newest, version, now)) {
    debugLogger.backup('debug', 'Daily backup is not due yet', newest)
    return null
  }
  const options = { kind: 'daily', timestamp: now } as const
  const backup = await createBackupUnsafe(AUTOMATIC_DAILY_BACKUP_DESCRIPTION, version, options)
  await pruneAutomaticDailyBackupsUnsafe()
  await syncLocalBackupCopiesUnsafe().catch(error =>
    // the backup itself is safe, and the settings page tells of copies that are behind
    debugLogger.backup('warn', 'Could not update the backup copy outside the workspace', error),
  )
  return backup
}
