import { runBackupOperation } from '../../storage/operation-queue'
import type { BackupRecord } from '../backup-record'
import { addDailyBackupUnsafe, rotateDailyBackupsUnsafe } from '../daily-backups'

/** The daily backup of a launch at that time, whether or not one is due. */
export const takeDailyBackup = (version: string, now = Date.now()): Promise<BackupRecord> =>
  runBackupOperation(async () => {
    const backup = await addDailyBackupUnsafe(version, now, true)
    await rotateDailyBackupsUnsafe()
    return backup!
  })
