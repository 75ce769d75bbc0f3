import { cp, readdir, rename } from 'node:fs/promises'
import { join } from 'node:path'
import { writeFileAtomic } from '../../storage/atomic-write'
import { walkFileSizes } from '../../storage/file-sizes'
import { retryFilesystemOperation } from '../../storage/filesystem-retry'
import { flushFile, pathExists, removePath } from '../../storage/paths'
import { getProjectDir } from '../../storage/setup-record'
import { DAILY_BACKUP_ID } from '../backup-folders'
import { readBackupOwner } from '../backup-owner'
import { type BackupRecord, isAutomaticDailyBackup } from '../backup-record'
import { listBackupsUnsafe } from '../catalog'
import { pruneMediaStore } from '../media/media-store'
import { DAILY_BACKUPS_KEPT, newestFirst } from '../retention'
import { discardBackupFolder } from '../staging'
import { createCopyFolder, getWorkspaceCopyFolder } from './copy-folder'
import { getCopyPreference } from './copy-preferences'

/** Names the workspace that the copies beside it belong to. */
export const WORKSPACE_NOTE_FILE = 'workspace-path.txt'
const COPIES_KEPT = 2

/** Brings the copies of the newest daily backups up to date, where they survive the workspace. */
export async function syncLocalBackupCopiesUnsafe(): Promise<void> {
  const folder = await getWorkspaceCopyFolder()
  if (!folder || !getCopyPreference().enabled) return
  await createCopyFolder(folder)
  await writeFileAtomic(join(folder, WORKSPACE_NOTE_FILE), `${await getProjectDir()}\n`)
  const dailyBackups = newestFirst((await listBackupsUnsafe()).filter(isAutomaticDailyBackup))
  const kept = await chooseCopies(dailyBackups, folder)
  for (const backup of kept) await copyBackup(backup, folder)
  await removeOldCopies(folder, dailyBackups, kept)
}

/** A copy whose original is gone is as good as any. */
async function chooseCopies(dailyBackups: readonly BackupRecord[], folder: string) {
  const kept: BackupRecord[] = []
  for (const backup of dailyBackups) {
    if (kept.length === COPIES_KEPT) break
    const exists = (await pathExists(backup.path)) || (await pathExists(join(folder, backup.id)))
    if (exists) kept.push(backup)
  }
  return kept
}

async function copyBackup({ id, path }: BackupRecord, folder: string): Promise<void> {
  const copy = join(folder, id)
  if (await pathExists(copy)) return
  const staging = join(folder, `.${id}.pending`)
  await removePath(staging)
  await cp(path, staging, { recursive: true })
  for await (const file of walkFileSizes(staging)) await flushFile(join(staging, file.path))
  await retryFilesystemOperation(() => rename(staging, copy))
}

/**
 * A copy that the list doesn't know is mostly all that is left of a lost workspace. Who went back to an older
 * one than they thought finds the others for as long as a daily backup is kept.
 */
async function removeOldCopies(
  folder: string,
  dailyBackups: readonly BackupRecord[],
  kept: readonly BackupRecord[],
): Promise<void> {
  const idsOf = (backups: readonly BackupRecord[]) => new Set(backups.map(({ id }) => id))
  const known = idsOf(dailyBackups)
  const wanted = idsOf(kept)
  const isListFull = dailyBackups.length >= DAILY_BACKUPS_KEPT
  const isOld = (name: string) => {
    const isReplaced = known.has(name) || (isListFull && name.startsWith(DAILY_BACKUP_ID))
    if (wanted.has(name) || !isReplaced) return false
    const owner = readBackupOwner(join(folder, name))
    return owner === 'own' || (owner === 'unknown' && known.has(name))
  }
  for (const entry of await readdir(folder, { withFileTypes: true })) {
    if (!entry.isDirectory()) continue
    if (entry.name.endsWith('.pending')) await removePath(join(folder, entry.name))
    else if (isOld(entry.name)) await discardBackupFolder(folder, entry.name)
  }
  await pruneMediaStore(folder)
}
