/*
 * Restores a backup over the live workspace. The backup is first checked without changing
 * anything; then the current database is backed up, or a folder is chosen for it when that can't
 * be done, and a copy of the snapshot takes its place. Pictures that are missing come back before
 * the swap, those that were replaced only after it. Both entry points share this path and differ
 * only in how they get the backup record.
 */
import { join } from 'node:path'
import { readOpenDatabaseChangeCount } from '../../db/database'
import { getMigrationsFolder } from '../../db/database-runtime'
import { assertKnownSchema } from '../../db/known-schema'
import { isSqliteCorruptionError } from '../../db/sqlite-errors'
import { verifyDatabase } from '../../db/worker/database-thread'
import { createFolder } from '../../storage/paths'
import { getProjectDir, WORKSPACE_DB_FILE } from '../../storage/setup-record'
import { debugLogger } from '../../utils/logger'
import { readBackupManifest } from '../backup-manifest'
import type { BackupRecord } from '../backup-record'
import { listRestorableBackupsUnsafe } from '../copies/lost-workspace'
import { IncompleteBackupError } from '../damaged-backup'
import { type BackupContents, resolveBackupContents } from './backup-contents'
import { restoreMissingMedia, restoreReplacedMedia } from './backup-media'
import {
  backUpCurrentDatabase,
  chooseDamagedDatabaseFolder,
  keepDamagedDatabase,
} from './current-database'
import { keepLastIds } from './last-ids'
import { replaceDatabaseAtomically } from './replace-database'
import { readWorkspaceUuid, writeWorkspaceUuid } from './workspace-uuid'

export type RestoredBackup = {
  /**
   * The folder of the backup that was restored, not that of the workspace.
   */
  readonly folder: string
  /**
   * When the backup was made, not when it was restored.
   */
  readonly takenAt: number
  /** A backup of the database that was replaced; null when that was gone or damaged. */
  readonly replacedDatabase: string | null
}

/** Puts a backup in place of the workspace, whole or not at all. */
export const restoreBackupUnsafe = (id: string, version: string) =>
  reported(id, async () => restoreVerified(await findBackup(id), version))

/** The same for a backup that lies anywhere. */
export const restoreFoundBackupUnsafe = (backup: BackupRecord, version: string) =>
  reported(backup.id, () => restoreVerified(backup, version))

async function restoreVerified(backup: BackupRecord, version: string): Promise<RestoredBackup> {
  const contents = await readVerifiedContents(backup)
  const replaced = await restoreContents(backup, contents, version)
  const replacedDatabase = replaced && join(replaced.path, WORKSPACE_DB_FILE)
  return { folder: backup.path, takenAt: backup.timestamp, replacedDatabase }
}

/**
 * The error thrown here is a plain Error with the id in its message. Callers who need the kind of
 * failure, such as IncompleteBackupError, have to look at its cause.
 */
async function reported(id: string, restore: () => Promise<RestoredBackup>) {
  debugLogger.backup('info', 'Starting backup restore', { id })
  try {
    const restored = await restore()
    debugLogger.backup('success', 'Backup restore completed', { id })
    return restored
  } catch (error) {
    debugLogger.backup('error', 'Backup restore failed', { id, error })
    throw new Error(`Failed to restore backup ${id}: ${error}`, { cause: error })
  }
}

async function findBackup(id: string): Promise<BackupRecord> {
  const backup = (await listRestorableBackupsUnsafe()).find(record => record.id === id)
  if (!backup) throw new IncompleteBackupError(`Backup ${id} not found`)
  return backup
}

/** Refuses a damaged backup, and one of a newer release, while nothing has changed yet. */
async function readVerifiedContents(backup: BackupRecord): Promise<BackupContents> {
  const contents = await resolveBackupContents(backup, await readBackupManifest(backup.path))
  await verifyDatabase(contents.snapshot, 'restore')
  try {
    assertKnownSchema(contents.snapshot, getMigrationsFolder())
  } catch (error) {
    // an emptied file passes for a sound database until its tables are looked for
    if (!isSqliteCorruptionError(error)) throw error
    throw new IncompleteBackupError(`Backup ${backup.id} is empty`, { cause: error })
  }
  return contents
}

async function restoreContents(
  { id, path }: BackupRecord,
  { scope, snapshot }: BackupContents,
  version: string,
): Promise<BackupRecord | null> {
  const dataFolder = await getProjectDir()
  await createFolder(dataFolder)
  // Read before the swap, because afterwards the live file is the copy of the backup. When it is
  // null, the copy keeps the uuid it came with.
  const uuid = readWorkspaceUuid(join(dataFolder, WORKSPACE_DB_FILE))
  // Counted before the backup of the current database starts, so a write during that backup is
  // noticed too. With 7 here and 8 at the swap the restore stops; with 7 both times it goes on.
  const changesBefore = countChanges()
  const current = await backUpCurrentDatabase(id, version)
  const keptIn = current?.path ?? (await chooseDamagedDatabaseFolder())

  const writtenSince = await restoreMissingMedia(path, dataFolder)
  await replaceDatabaseAtomically({
    source: snapshot,
    workspaceBackup: scope === 'workspace' ? path : undefined,
    // Works on the staged copy, so the database goes live with the right uuid and counters already
    // in it. The counters come from the fresh backup, and are left alone when there is none.
    adapt(staged) {
      if (uuid) writeWorkspaceUuid(staged, uuid)
      if (current) keepLastIds(staged, join(current.path, WORKSPACE_DB_FILE))
    },
    // Runs right before the live database is closed. Without a current backup there is nothing
    // that a later write could be missing from, so the count isn't compared.
    beforeSwap: () => {
      if (current && countChanges() !== changesBefore) throw new ChangedMeanwhileError()
    },
    keepReplaced: current ? undefined : swap => keepDamagedDatabase(swap, keptIn),
  })
  // Reached only when the swap succeeded, since a failed one throws. The pictures that give way go
  // to the same folder as the replaced database.
  await restoreReplacedMedia(path, dataFolder, keptIn, writtenSince)
  return current
}

/**
 * A database that isn't open gives no count and stands as 0, so two such readings are equal.
 */
const countChanges = () => readOpenDatabaseChangeCount() ?? 0

/** What was written since the backup of the current database would be in neither. */
class ChangedMeanwhileError extends Error {
  constructor() {
    super('The workspace was changed while the backup was being restored. Nothing was replaced.')
  }
}
