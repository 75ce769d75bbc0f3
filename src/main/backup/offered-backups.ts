import { readdir } from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'
import { READ_ONLY, withSqliteDatabase } from '../db/open-database'
import { readOptionalFile } from '../storage/folder-access'
import { appDirectoryName, WORKSPACE_DB_FILE } from '../storage/setup-record'
import { BACKUP_DIR_NAME } from './backup-folders'
import { WORKSPACE_NOTE_FILE } from './copies/refresh-copies'
import { describeBackup } from './found-backups'
import { type BackupWithMedia, withMissingMedia } from './media/missing-media'
import { newestFirst } from './retention'

/** A backup that lies somewhere, of a workspace that this program has perhaps never seen. */
export type OfferedBackup = BackupWithMedia & {
  readonly books: readonly string[]
  /** What the workspace was called; empty when nothing tells. */
  readonly workspaceName: string
}

const SKIPPED_FOLDERS = new Set(['node_modules'])
/** From a sync folder, the copies lie four folders down. */
const GREATEST_DEPTH = 6

/** All complete backups in and below a folder, the newest first. The folder may be a backup itself. */
export async function findBackupsBelow(folder: string): Promise<OfferedBackup[]> {
  const offered: OfferedBackup[] = []
  let level = [folder]
  for (let depth = 0; depth <= GREATEST_DEPTH && level.length > 0; depth += 1) {
    const below: string[] = []
    for (const path of level) {
      const backup = await describeBackup(path, basename(path)).catch(() => null)
      if (backup) offered.push(...(await withBooks(await withMissingMedia([backup]))))
      else below.push(...(await listFolders(path)))
    }
    level = below
  }
  return newestFirst(offered)
}

async function listFolders(folder: string): Promise<string[]> {
  const entries = await readdir(folder, { withFileTypes: true }).catch(() => [])
  return entries
    .filter(({ name }) => !name.startsWith('.') && !SKIPPED_FOLDERS.has(name))
    .filter(entry => entry.isDirectory())
    .map(({ name }) => join(folder, name))
}

const withBooks = (backups: readonly BackupWithMedia[]): Promise<OfferedBackup[]> =>
  Promise.all(
    backups.map(async backup => ({
      ...backup,
      books: readBookNames(join(backup.path, WORKSPACE_DB_FILE)),
      workspaceName: await readWorkspaceName(dirname(backup.path)),
    })),
  )

/** As the writer called them; none where they can't be read. */
export function readBookNames(databasePath: string): string[] {
  try {
    return withSqliteDatabase(databasePath, READ_ONLY, connection =>
      connection.prepare<[], string>('SELECT name FROM projects ORDER BY id').pluck().all(),
    )
  } catch {
    return []
  }
}

/** Backups lie in the workspace's own folder, and copies beside a note of where that was. */
async function readWorkspaceName(backupsFolder: string): Promise<string> {
  const parent = dirname(backupsFolder)
  if (basename(backupsFolder) === BACKUP_DIR_NAME && basename(parent) === appDirectoryName) {
    return basename(dirname(parent))
  }
  const note = await readOptionalFile(join(backupsFolder, WORKSPACE_NOTE_FILE)).catch(() => null)
  // the note may come from another system
  return note?.trim().split(/[\\/]/).at(-2) ?? ''
}
