import { rename } from 'node:fs/promises'
import { join } from 'node:path'
import { retryFilesystemOperation } from '../storage/filesystem-retry'
import { isNotFoundError, readDirNames } from '../storage/folder-access'
import { pathExists, removePath } from '../storage/paths'
import { debugLogger } from '../utils/logger'
import { DAILY_BACKUP_ID } from './backup-folders'
import { ID_PREFIXES } from './backup-id'

/**
 * A backup is made and unmade under a hidden name: whatever has a backup's name is whole, at any
 * moment.
 */
export const stagingPathFor = (backupsFolder: string, id: string, timestamp: number) =>
  join(backupsFolder, `.${id}-${timestamp}.pending`)

/** Gives the folder back to the disk. It loses its name at once, so nobody finds half of it. */
export async function discardBackupFolder(parent: string, id: string): Promise<void> {
  const hidden = stagingPathFor(parent, id, Date.now())
  try {
    await retryFilesystemOperation(() => rename(join(parent, id), hidden))
  } catch (error) {
    if (isNotFoundError(error)) return
    throw error
  }
  await removePath(hidden).catch(error =>
    debugLogger.backup('warn', 'Failed to remove the files of a discarded backup', error),
  )
}

const isStagingName = (name: string) =>
  name.endsWith('.pending') && Object.values(ID_PREFIXES).some(id => name.startsWith(`.${id}`))

/**
 * Early releases kept one daily backup and replaced it; one that ended in the middle left the old
 * one under a hidden name. Removes what any backup left behind that never got its name.
 */
export async function reconcileInterruptedDailyBackup(backupsFolder: string): Promise<void> {
  const names = await readDirNames(backupsFolder)
  const previous = names
    .filter(name => name.startsWith('.daily-backup-') && name.endsWith('.previous'))
    .sort()
  const dailyBackup = join(backupsFolder, DAILY_BACKUP_ID)
  if (previous.length > 0 && !(await pathExists(dailyBackup))) {
    const newest = join(backupsFolder, previous.pop() as string)
    await retryFilesystemOperation(() => rename(newest, dailyBackup))
    debugLogger.backup('warn', 'Recovered daily backup after an interrupted replacement')
  }
  const leftovers = [...names.filter(isStagingName), ...previous]
  await Promise.all(leftovers.map(name => removePath(join(backupsFolder, name))))
}
