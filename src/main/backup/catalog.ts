import { existsSync } from 'node:fs'
import { mkdir, readFile, rename } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { z } from 'zod'
import { writeFileAtomic } from '../storage/atomic-write'
import { calculateDirectorySize } from '../storage/file-sizes'
import { pathExists } from '../storage/paths'
import { getProjectDir } from '../storage/setup-record'
import { debugLogger } from '../utils/logger'
import { getBackupDir, getBackupMetadataPath } from './backup-folders'
import type { BackupRecord } from './backup-record'
import { findBackupsInFolder } from './found-backups'
import { mediaStoreOf, pruneMediaStore } from './media/media-store'
import { discardBackupFolder } from './staging'

/** The file that lists the backups, those made last first. */
export type BackupCatalog = {
  readonly backups: readonly BackupRecord[]
  /** Read by no release; earlier ones expect it. */
  readonly maxBackups: number
  readonly lastBackupDate: number
}

export type BackupStats = {
  readonly totalBackups: number
  readonly totalSize: number
  /** Milliseconds; 0 when there is no backup. */
  readonly oldestBackup: number
  readonly newestBackup: number
}

const recordSchema = z.looseObject({
  id: z.string(),
  timestamp: z.number(),
  version: z.string().default(''),
  description: z.string().default(''),
  size: z.number().default(0),
})

const catalogSchema = z.looseObject({
  backups: z.array(z.unknown()),
  maxBackups: z.number().default(10),
  lastBackupDate: z.number().default(0),
})

/**
 * Reads the catalog. One that is missing or damaged is made again from the backups themselves: they
 * are what counts.
 */
export async function loadBackupMetadata(): Promise<BackupCatalog> {
  const file = await getBackupMetadataPath()
  const backupsFolder = await getBackupDir()
  const stored = (await pathExists(file)) ? parseCatalog(await readFile(file, 'utf8')) : null
  if (stored) return { ...stored, backups: usableRecords(stored.backups, backupsFolder) }

  if (await pathExists(file)) await setAside(file, backupsFolder)
  const backups = await findBackupsInFolder(backupsFolder)
  const catalog = { backups, maxBackups: 10, lastBackupDate: backups[0]?.timestamp ?? 0 }
  // a workspace on a drive that isn't there must not begin to exist by being asked
  if (existsSync(await getProjectDir())) await saveBackupMetadata(catalog)
  return catalog
}

export async function saveBackupMetadata(catalog: BackupCatalog): Promise<void> {
  const text = `${JSON.stringify(catalog, null, 2)}\n`
  await writeFileAtomic(await getBackupMetadataPath(), text)
}

function parseCatalog(text: string) {
  try {
    return catalogSchema.parse(JSON.parse(text))
  } catch (error) {
    debugLogger.backup('error', 'The list of backups is damaged and is made again', error)
    return null
  }
}

/**
 * Stored paths go stale when the workspace moves, so each follows from the id. An id that is more
 * than the name of a folder in `backups` would lead deletions elsewhere.
 */
function usableRecords(stored: readonly unknown[], backupsFolder: string): BackupRecord[] {
  return stored.flatMap(value => {
    const outcome = recordSchema.safeParse(value)
    if (!outcome.success || !isFolderName(outcome.data.id)) return []
    const record = outcome.data as typeof outcome.data & BackupRecord
    return [{ ...record, path: join(backupsFolder, record.id) }]
  })
}

const isFolderName = (id: string) =>
  id !== '' && id !== '.' && id !== '..' && !id.includes('\\') && basename(id) === id

async function setAside(file: string, backupsFolder: string): Promise<void> {
  await mkdir(backupsFolder, { recursive: true })
  await rename(file, join(backupsFolder, `backup-metadata.damaged-${Date.now()}.json`))
}

export const listBackupsUnsafe = async (): Promise<readonly BackupRecord[]> =>
  (await loadBackupMetadata()).backups

/** Without those whose folder was deleted outside the program, or can't be reached. */
export const listBackupsOnDiskUnsafe = async (): Promise<readonly BackupRecord[]> =>
  (await listBackupsUnsafe()).filter(({ path }) => existsSync(path))

export async function addBackupUnsafe(record: BackupRecord): Promise<void> {
  const catalog = await loadBackupMetadata()
  const others = catalog.backups.filter(({ id }) => id !== record.id)
  const backups = [record, ...others]
  await saveBackupMetadata({ ...catalog, backups, lastBackupDate: record.timestamp })
}

export async function deleteBackupUnsafe(id: string): Promise<void> {
  const record = (await listBackupsUnsafe()).find(backup => backup.id === id)
  if (!record) throw new Error(`Backup ${id} not found`)
  try {
    const [failure] = await removeBackupsUnsafe([record])
    if (failure) throw failure.error
  } catch (error) {
    throw new Error(`Failed to delete backup ${id}: ${error}`, { cause: error })
  }
}

export type RemovalFailure = { readonly record: BackupRecord; readonly error: unknown }

/**
 * Takes backups off the list and then off the disk, so that whatever is listed is there. Those that the
 * system does not let us delete go back on the list, and are returned.
 */
export async function removeBackupsUnsafe(
  doomed: readonly BackupRecord[],
): Promise<RemovalFailure[]> {
  const catalog = await loadBackupMetadata()
  const saveWithout = (gone: readonly BackupRecord[]) => {
    const ids = new Set(gone.map(({ id }) => id))
    const backups = catalog.backups.filter(({ id }) => !ids.has(id))
    return saveBackupMetadata({ ...catalog, backups })
  }
  await saveWithout(doomed)
  const backupsFolder = await getBackupDir()
  const removed: BackupRecord[] = []
  const failures: RemovalFailure[] = []
  for (const record of doomed) {
    await discardBackupFolder(backupsFolder, record.id).then(
      () => removed.push(record),
      error => failures.push({ record, error }),
    )
  }
  if (failures.length > 0) await saveWithout(removed)
  await pruneMediaStore(backupsFolder)
  return failures
}

export async function getBackupStatsUnsafe(): Promise<BackupStats> {
  const backups = await listBackupsOnDiskUnsafe()
  const media = await calculateDirectorySize(mediaStoreOf(await getBackupDir()))
  const times = backups.map(({ timestamp }) => timestamp)
  return {
    totalBackups: backups.length,
    totalSize: backups.reduce((total, { size }) => total + size, media),
    oldestBackup: times.length > 0 ? Math.min(...times) : 0,
    newestBackup: times.length > 0 ? Math.max(...times) : 0,
  }
}
