/*
 * Turns the workspace database, or another one named in the options, into a listed backup folder
 * inside the workspace. The source is checked first, with one kind of damage repaired on the way;
 * then a staging folder is filled and its own database copy checked, the folder is renamed to its
 * id, and the record goes into the catalog. The rename divides the clean-up: before it a failure
 * removes the staging folder, after it the renamed one. The caller gets the error in both cases.
 */
import { existsSync } from 'node:fs'
import { mkdir, rename } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { noteOutsideChange } from '../db/database'
import { DatabaseIntegrityError } from '../db/integrity'
import { rebuildDamagedSearchIndex } from '../db/repairs/search-index'
import { copyDatabase, verifyDatabase } from '../db/worker/database-thread'
import { writeFileAtomic } from '../storage/atomic-write'
import { calculateDirectorySize } from '../storage/file-sizes'
import { retryFilesystemOperation } from '../storage/filesystem-retry'
import { readOptionalFile } from '../storage/folder-access'
import { createFolderBelow, pathExists, removePath } from '../storage/paths'
import { getProjectDir, WORKSPACE_DB_FILE } from '../storage/setup-record'
import { WORKSPACE_TIP_FILE } from '../storage/workspace-paths'
import { debugLogger } from '../utils/logger'
import { BACKUP_DIR_NAME } from './backup-folders'
import { chooseAvailableBackupId, getBackupId } from './backup-id'
import { writeBackupManifest } from './backup-manifest'
import type { BackupKind, BackupRecord } from './backup-record'
import { addBackupUnsafe } from './catalog'
import { listBackupMedia } from './media/list-backup-media'
import { discardBackupFolder, reconcileInterruptedDailyBackup, stagingPathFor } from './staging'

export type BackupOptions = {
  readonly kind?: BackupKind
  /** What the backup is about, for its id. */
  readonly name?: string
  readonly timestamp?: number
  /** Another database than the live one. */
  readonly sourceDatabasePath?: string
}

/**
 * Takes one backup. It is checked before it gets its name, and has its name before it is listed:
 * every listed backup is complete, and a failure leaves none.
 */
export async function createBackupUnsafe(
  description: string,
  version: string,
  options: BackupOptions = {},
): Promise<BackupRecord> {
  debugLogger.backup('info', 'Starting backup creation', { description, version })
  const dataFolder = await getProjectDir()
  const source = options.sourceDatabasePath ?? join(dataFolder, WORKSPACE_DB_FILE)
  // Stands before the first write, so a workspace without its database doesn't even gain an empty
  // backups folder.
  if (!existsSync(source)) {
    throw new Error('Cannot create a backup because the database file is missing.')
  }
  const backupsFolder = join(dataFolder, BACKUP_DIR_NAME)
  await createFolderBelow(dataFolder, backupsFolder)
  if (options.kind === 'daily') await reconcileInterruptedDailyBackup(backupsFolder)
  // Done before staging exists: a source that fails here leaves nothing to remove.
  await verifySource(source)

  // A daily backup passes the `now` of its due check, so the next check measures from that same
  // moment: taken at 1,000, it is due again at 86,401,000. `integrityVerifiedAt` below reads the
  // clock anew and can be later.
  const { kind, timestamp = Date.now() } = options
  const id = await chooseAvailableBackupId(backupsFolder, getBackupId(timestamp, options))
  const path = join(backupsFolder, id)
  const staging = stagingPathFor(backupsFolder, id, timestamp)
  // `mkdir` throws on a folder that exists, and leftovers under this name would otherwise end up
  // in the backup.
  await removePath(staging)
  await mkdir(staging)
  try {
    const size = await fillFolder(staging, source)
    await giveName(staging, path)
    const integrityVerifiedAt = Date.now()
    const record: BackupRecord = {
      id,
      timestamp,
      version,
      description,
      size,
      path,
      kind,
      scope: 'database',
      integrityVerifiedAt,
    }
    await listOrDiscard(record, backupsFolder)
    debugLogger.backup('success', `Backup created successfully: ${id}`, { size })
    return record
  } catch (error) {
    debugLogger.backup('error', 'Backup creation failed', error)
    // If only the listing failed, the rename has already taken the staging folder away. A failed
    // removal is just logged, so that it can't hide the error that stopped the backup.
    await removePath(staging).catch(failure =>
      debugLogger.backup('warn', 'Failed to remove failed backup staging files', failure),
    )
    throw error
  }
}

async function verifySource(source: string): Promise<void> {
  try {
    await verifyDatabase(source, 'source')
  } catch (error) {
    // A successful rebuild sends the whole database through the check again, since it may have
    // other damage. When the rebuild returns false or the error is of another type, the error is
    // logged and passed on.
    if (error instanceof DatabaseIntegrityError && rebuildSearchIndex(source)) {
      return verifySource(source)
    }
    const message = 'Backup skipped because the source database failed its integrity check'
    debugLogger.backup('error', message, error)
    throw error
  }
}

/** Returns whether the search index was all that was damaged, and is sound now. */
function rebuildSearchIndex(source: string): boolean {
  try {
    // the open connection would take the smaller file for another one
    noteOutsideChange()
    return rebuildDamagedSearchIndex(source)
  } catch (error) {
    debugLogger.backup('warn', 'Could not rebuild the search index', error)
    return false
  }
}

/** Returns the size of all files in bytes. */
async function fillFolder(folder: string, source: string) {
  const copy = join(folder, WORKSPACE_DB_FILE)
  // before the database: one that is newer would make what the backup lacks pass for deleted
  const tip = await readOptionalFile(join(dirname(source), WORKSPACE_TIP_FILE)).catch(() => null)
  // A tip that is missing or can't be read doesn't stop the backup; the folder then simply has
  // none.
  if (tip !== null) await writeFileAtomic(join(folder, WORKSPACE_TIP_FILE), tip)
  await copyDatabase(source, copy)
  // The source passed its check earlier, but that says nothing about what the copying wrote.
  await verifyDatabase(copy, 'snapshot')
  await listBackupMedia(folder)
  await writeBackupManifest(folder)
  // Measured last, so that the media list and the manifest count too.
  return calculateDirectorySize(folder)
}

async function giveName(staging: string, path: string): Promise<void> {
  // On POSIX systems a rename silently replaces an empty folder, so a taken name has to be refused
  // here.
  if (await pathExists(path)) throw new Error(`Backup directory already exists: ${path}`)
  await retryFilesystemOperation(() => rename(staging, path))
}

async function listOrDiscard(record: BackupRecord, backupsFolder: string): Promise<void> {
  try {
    await addBackupUnsafe(record)
  } catch (error) {
    // The folder already has its final name, where the caller's removal of staging can't reach it.
    await discardBackupFolder(backupsFolder, record.id).catch(failure =>
      debugLogger.backup('warn', 'Failed to roll back failed backup replacement', failure),
    )
    throw error
  }
}
