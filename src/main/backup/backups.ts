import { runBackupOperation } from '../storage/operation-queue'
import { debugLogger } from '../utils/logger'
import type { BackupRecord } from './backup-record'
import { deleteBackupUnsafe, getBackupStatsUnsafe, listBackupsUnsafe } from './catalog'
import {
  setLocalBackupCopyEnabledUnsafe,
  setLocalBackupCopyFolderUnsafe,
} from './copies/choose-copy-folder'
import { isChosenCopyFolderMissing } from './copies/copy-folder'
import { copyBackupMediaUnsafe } from './copies/copy-media'
import { getLocalBackupCopySettingsUnsafe } from './copies/copy-settings'
import { listRestorableBackupsUnsafe } from './copies/lost-workspace'
import { syncLocalBackupCopiesUnsafe } from './copies/refresh-copies'
import { type BackupOptions, createBackupUnsafe } from './create-backup'
import {
  addDailyBackupUnsafe,
  createAutomaticDailyBackupUnsafe,
  rotateDailyBackupsUnsafe,
} from './daily-backups'
import { withMissingMedia } from './media/missing-media'
import { storeBackupMediaUnsafe } from './media/store-backup-media'
import {
  type RestoredBackup,
  restoreBackupUnsafe,
  restoreFoundBackupUnsafe,
} from './restore/restore-backup'
import { pruneAutomaticUpdateBackupsUnsafe } from './retention'

/*
 * What the rest of the main process asks of backups. Each takes one place in the operation queue, from
 * its first step to its last.
 */

/** Its pictures and songs follow with `storeBackupMedia`. */
export const createBackup = (description: string, version: string, options?: BackupOptions) =>
  runBackupOperation(() => createBackupUnsafe(description, version, options))

/** The backup that the writer waits for. It stands even when a full disk has no room for all pictures. */
export async function createBackupByHand(description: string, version: string) {
  const backup = await createBackup(description, version, { kind: 'manual' })
  await inTurns(storeBackupMediaUnsafe).catch(warnOfMissingMedia)
  const [described] = await withMissingMedia([backup])
  return described
}

export const createDailyBackupIfDue = (version: string, now = Date.now()) =>
  runBackupOperation(() => createAutomaticDailyBackupUnsafe(version, now))

/** The daily backup of a launch. `rotateDailyBackups` follows once the workspace has opened. */
export const addDailyBackup = (version: string, force: boolean) =>
  runBackupOperation(() => addDailyBackupUnsafe(version, Date.now(), force))

export const rotateDailyBackups = () => runBackupOperation(rotateDailyBackupsUnsafe)

export const pruneAutomaticUpdateBackups = (kept: number) =>
  runBackupOperation(() => pruneAutomaticUpdateBackupsUnsafe(kept))

/** Runs before any other queued operation sees the restored database. */
type OnRestored = (restored: RestoredBackup) => unknown

export const restoreBackup = (id: string, version: string, onRestored?: OnRestored) =>
  runBackupOperation(async () => {
    const restored = await restoreBackupUnsafe(id, version)
    await onRestored?.(restored)
  })

export const restoreFoundBackup = (backup: BackupRecord, version: string, onRestored: OnRestored) =>
  runBackupOperation(async () => {
    await onRestored(await restoreFoundBackupUnsafe(backup, version))
  })

export const listBackups = () =>
  runBackupOperation(async () => withMissingMedia(await listRestorableBackupsUnsafe()))

/** Whether the workspace has been backed up since then, in whatever way. */
export const hasBackupSince = (time: number) =>
  runBackupOperation(async () => {
    const backups = await listBackupsUnsafe().catch(() => [])
    // what was set aside may be the version of another computer
    return backups.some(({ kind, timestamp }) => kind !== 'set_aside' && timestamp >= time)
  })

export const deleteBackup = (id: string) => runBackupOperation(() => deleteBackupUnsafe(id))

export const getBackupStats = () => runBackupOperation(getBackupStatsUnsafe)

export async function setLocalBackupCopyEnabled(enabled: boolean) {
  await runBackupOperation(() => setLocalBackupCopyEnabledUnsafe(enabled))
  void storeBackupMediaQuietly()
}

export async function setLocalBackupCopyFolder(folder?: string) {
  const choice = await runBackupOperation(() => setLocalBackupCopyFolderUnsafe(folder))
  void storeBackupMediaQuietly()
  return choice
}

/** Queued, so that a copy under way is never reported as missing. */
export const getLocalBackupCopySettings = () =>
  runBackupOperation(() => getLocalBackupCopySettingsUnsafe({ beingCopied: mediaPasses > 0 }))

/** For so long, the first copy of many pictures may hold up a restore or sync. */
const MEDIA_TURN_MS = 1000

async function inTurns(copy: (deadline: number) => Promise<boolean>): Promise<void> {
  while (!(await runBackupOperation(() => copy(Date.now() + MEDIA_TURN_MS))));
}

let mediaPasses = 0

/** Gives the backups, and then their copies elsewhere, the pictures and songs that they still lack. */
export async function storeBackupMedia(): Promise<void> {
  mediaPasses += 1
  try {
    await inTurns(storeBackupMediaUnsafe)
    await inTurns(copyBackupMediaUnsafe)
  } finally {
    mediaPasses -= 1
  }
}

/** The list of backups, and the state of their copies, tell what is missing. */
export const storeBackupMediaQuietly = () => storeBackupMedia().catch(warnOfMissingMedia)

const warnOfMissingMedia = (error: unknown) =>
  debugLogger.backup('warn', 'Could not back up all pictures and songs', error)

/** A chosen folder that is gone is no failure here: the settings report "folder-unavailable". */
export async function syncLocalBackupCopies(): Promise<void> {
  await runBackupOperation(async () => {
    if (!(await isChosenCopyFolderMissing())) await syncLocalBackupCopiesUnsafe()
  })
  await storeBackupMedia()
}
