/*
 * Builds backup records from the folders on disk alone, without asking a catalog. A folder's name
 * goes in as the id; it has to parse, and the folder has to hold a readable manifest, before a
 * record comes out. Kind, name and time come from the id, the scope from the manifest, and the
 * description from a table by kind.
 */
import { join } from 'node:path'
import { settingsTexts } from '@content/english/settings'
import { calculateDirectorySize } from '../storage/file-sizes'
import { readDirNames } from '../storage/folder-access'
import { readBackupId, sanitizeBackupNamePart } from './backup-id'
import { readBackupManifest } from './backup-manifest'
import {
  AUTOMATIC_DAILY_BACKUP_DESCRIPTION,
  type BackupKind,
  type BackupRecord,
  PRE_ADOPT_BACKUP_DESCRIPTION_PREFIX,
  PRE_RESTORE_BACKUP_DESCRIPTION_PREFIX,
  SET_ASIDE_OTHER_BACKUP_DESCRIPTION_PREFIX,
  SET_ASIDE_OWN_BACKUP_DESCRIPTION_PREFIX,
  UPDATE_BACKUP_DESCRIPTION_PREFIX,
} from './backup-record'
import { findBackupCopyDeviceFolder } from './copies/copy-preferences'

/** The complete backups in a folder, the newest first, described by what they tell themselves. */
export async function findBackupsInFolder(backupsFolder: string): Promise<BackupRecord[]> {
  const records: BackupRecord[] = []
  for (const id of await readDirNames(backupsFolder)) {
    const record = await describeBackup(join(backupsFolder, id), id)
    if (record) records.push(record)
  }
  return records.sort((a, b) => b.timestamp - a.timestamp)
}

/** Null for a folder that is no complete backup. */
export async function describeBackup(path: string, id: string): Promise<BackupRecord | null> {
  const named = readBackupId(id)
  // An id that doesn't parse skips the read, and a failed read counts as no manifest, so the one
  // check below covers both.
  const manifest = named && (await readBackupManifest(path).catch(() => null))
  if (!manifest) return null
  const { kind, name, timestamp } = named
  const description = kind ? descriptions[kind](name) : settingsTexts.updates.backups.manualBackup
  // Measured only once the folder has proved to be a backup. An error here isn't caught and ends
  // the whole listing.
  const size = await calculateDirectorySize(path)
  return { id, timestamp, version: '', description, size, path, kind, scope: manifest.scope }
}

/**
 * What the argument means depends on the kind. A kind without an entry here doesn't compile.
 */
const descriptions: Readonly<Record<BackupKind, (name: string) => string>> = {
  daily: () => AUTOMATIC_DAILY_BACKUP_DESCRIPTION,
  update: version => UPDATE_BACKUP_DESCRIPTION_PREFIX + version,
  pre_restore: backup => PRE_RESTORE_BACKUP_DESCRIPTION_PREFIX + backup,
  pre_adopt: computer => PRE_ADOPT_BACKUP_DESCRIPTION_PREFIX + computer,
  // The id names the computer whose version it holds, and not the other one.
  set_aside: computer =>
    computer === sanitizeBackupNamePart(findBackupCopyDeviceFolder() ?? '')
      ? `${SET_ASIDE_OWN_BACKUP_DESCRIPTION_PREFIX}another computer`
      : SET_ASIDE_OTHER_BACKUP_DESCRIPTION_PREFIX + computer,
  manual: () => settingsTexts.updates.backups.manualBackup,
}
