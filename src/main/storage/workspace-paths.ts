import { join } from 'node:path'
import type { StorageCategory } from '@shared/storage/storage-usage'
import { DATABASE_RUNTIME_FILES } from './database-files'
import { MEDIA_PENDING_SUFFIX } from './media-files'
import { WORKSPACE_DB_FILE } from './setup-record'

/*
 * Paths of files in the workspace folder are written with `/` between the names on every system.
 */

/**
 * Tells where the database beside it stands among those of the other computers. Backups keep a copy. Whoever
 * puts a backup in place by hand copies all files that begin with the database's name, and this one with them.
 */
export const WORKSPACE_TIP_FILE = `${WORKSPACE_DB_FILE}-sync-tip.json`

export const EARLIER_TIP_FILE = '.sync-tip.json'

const backupNames = new Set(['backups', 'backup-metadata.json', 'migration-backups'])

export const SQLITE_FILE = /\.(?:db|sqlite)(?:-wal|-shm|-journal)?$/i

/** Whether a file belongs to the writer's media: pictures, music and whatever else lies beside the database. */
export function isSyncableMediaPath(path: string): boolean {
  const names = path.split('/')
  const isHidden = names.some(name => name.startsWith('.'))
  // Such as the log of a lost database, or a file that an install was writing when the program ended.
  const isLeftOver =
    path.toLowerCase().startsWith(WORKSPACE_DB_FILE) || path.endsWith(MEDIA_PENDING_SUFFIX)
  return !isHidden && !isLeftOver && !isBackupPath(path) && !SQLITE_FILE.test(names.at(-1) ?? '')
}

/**
 * The same for a path that was read from a list. A part that begins with a dot is no media, which also
 * keeps out `..`.
 */
export const isListedMediaPath = (path: string) =>
  !path.includes('\\') &&
  !path.includes('\0') &&
  !path.split('/').includes('') &&
  isSyncableMediaPath(path)

/**
 * The file in the workspace that a listed path stands for. Whatever comes from a folder that others can
 * write to gets its place here, so that it can't land anywhere else.
 */
export function resolveMediaPath(dataFolder: string, path: string): string {
  // Windows reads ":" as a drive or a stream, and drops a name's trailing dots: "backups." is "backups".
  const isMisread = process.platform === 'win32' && /:|[. ](?:\/|$)/.test(path)
  if (isMisread || !isListedMediaPath(path)) {
    const message = `The file name ${path} can't be used on this computer`
    throw Object.assign(new Error(message), { code: 'EINVAL' })
  }
  return join(dataFolder, path)
}

const isBackupPath = (path: string) => backupNames.has(path.split('/')[0]?.toLowerCase() ?? '')

export function classifyWorkspaceFile(path: string): StorageCategory {
  if (DATABASE_RUNTIME_FILES.includes(path)) return 'database'
  if (isBackupPath(path)) return 'backups'
  return isSyncableMediaPath(path) ? 'media' : 'other'
}
