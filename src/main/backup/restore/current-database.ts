import { mkdir, rename } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { getDatabasePath } from '../../db/database-path'
import { DatabaseIntegrityError } from '../../db/integrity'
import type { DatabaseSwap } from '../../storage/database-swap'
import { retryFilesystemOperation } from '../../storage/filesystem-retry'
import { pathExists } from '../../storage/paths'
import { debugLogger } from '../../utils/logger'
import { DAMAGED_DATABASE_PREFIX, getBackupDir } from '../backup-folders'
import { formatBackupTimestamp } from '../backup-id'
import { type BackupRecord, PRE_RESTORE_BACKUP_DESCRIPTION_PREFIX } from '../backup-record'
import { createBackupUnsafe } from '../create-backup'

/**
 * Backs up what a restore is about to replace. None when it is gone or damaged: that is when a restore
 * is needed most.
 */
export async function backUpCurrentDatabase(
  restoredId: string,
  version: string,
): Promise<BackupRecord | null> {
  if (!(await pathExists(getDatabasePath()))) return null
  const description = PRE_RESTORE_BACKUP_DESCRIPTION_PREFIX + restoredId
  try {
    return await createBackupUnsafe(description, version, { kind: 'pre_restore', name: restoredId })
  } catch (error) {
    if (!(error instanceof DatabaseIntegrityError) || error.stage !== 'source') throw error
    const message = 'Current database is corrupt; restoring without backing it up'
    debugLogger.backup('warn', message, { id: restoredId, error })
    return null
  }
}

/** Where a database goes that no backup could be made of. Somebody may still read pages from it. */
export const chooseDamagedDatabaseFolder = async () =>
  join(await getBackupDir(), DAMAGED_DATABASE_PREFIX + formatBackupTimestamp(Date.now()))

export async function keepDamagedDatabase({ moved }: DatabaseSwap, folder: string): Promise<void> {
  if (moved.length === 0) return
  try {
    await mkdir(folder, { recursive: true })
    for (const { live, aside } of moved) {
      await retryFilesystemOperation(() => rename(aside, join(folder, basename(live))))
    }
    debugLogger.backup('warn', 'Kept the damaged database', { folder })
  } catch (error) {
    debugLogger.backup('warn', 'The damaged database stays beside the restored one', error)
  }
}
