import { join } from 'node:path'
import { DATABASE_RUNTIME_FILES } from '@main/storage/database-files'
import { walkFileSizes } from '@main/storage/file-sizes'
import { runBackupOperation } from '@main/storage/operation-queue'
import { getProjectDir } from '@main/storage/setup-record'
import { SQLITE_FILE } from '@main/storage/workspace-paths'
import { debugLogger } from '@main/utils/logger'
import type { ReclaimableItem } from '@shared/storage/storage-usage'
import { DAMAGED_DATABASE_PREFIX } from '../backup-folders'
import { listBackupsUnsafe } from '../catalog'
import { isMediaStore } from '../media/media-store'

type Candidate = ReclaimableItem & {
  /** What leaves with the item: its folder, or each of its files. */
  readonly trashPaths: readonly string[]
}

/*
 * All of it is queued: a backup that has its name and isn't listed yet must not be taken for a
 * forgotten one.
 */

export const getReclaimableStorage = (): Promise<ReclaimableItem[]> =>
  runBackupOperation(async () =>
    (await findReclaimableCandidates()).map(({ trashPaths: _, ...item }) => item),
  )

/** The file or folder to show for an item. */
export const locateReclaimableItem = (path: string): Promise<string> =>
  runBackupOperation(async () => {
    const item = (await findReclaimableCandidates()).find(candidate => candidate.path === path)
    if (!item) throw new Error('That file is no longer offered for removal')
    return toWorkspacePath(await getProjectDir(), item.trashPaths[0]!)
  })

/**
 * Moves items to the system's trash and returns how many went. What a page names only picks among the
 * items found now, and never reaches the disk.
 */
export const trashReclaimableStorage = (
  paths: readonly string[],
  moveToTrash: (path: string) => Promise<void>,
): Promise<number> =>
  runBackupOperation(async () => {
    const folder = await getProjectDir()
    const items = (await findReclaimableCandidates()).filter(({ path }) => paths.includes(path))
    for (const { path, trashPaths } of items) {
      for (const each of trashPaths) await moveToTrash(toWorkspacePath(folder, each))
      debugLogger.backup('info', `Moved ${path} to the Trash`)
    }
    return items.length
  })

const toWorkspacePath = (folder: string, path: string) => join(folder, ...path.split('/'))

/** The largest first. */
async function findReclaimableCandidates(): Promise<Candidate[]> {
  const listed = new Set((await listBackupsUnsafe()).map(({ id }) => id))
  const items = new Map<string, Candidate>()
  for await (const file of walkFileSizes(await getProjectDir())) {
    const place = placeFile(file.path, listed)
    if (!place) continue
    const { path, reason } = place
    const item = items.get(path) ?? { path, reason, bytes: 0, modifiedAt: 0, trashPaths: [] }
    items.set(path, {
      ...item,
      bytes: item.bytes + file.bytes,
      modifiedAt: Math.max(item.modifiedAt, file.modifiedAt),
      trashPaths: reason === 'unusedDatabase' ? [...item.trashPaths, file.path] : [path],
    })
  }
  return [...items.values()].sort((a, b) => b.bytes - a.bytes)
}

/** The item that a file belongs to; null for all that the program, or the writer, still needs. */
function placeFile(
  path: string,
  listed: ReadonlySet<string>,
): Pick<ReclaimableItem, 'path' | 'reason'> | null {
  const [top = '', folder = '', ...rest] = path.split('/')
  if (top.toLowerCase() === 'backups') {
    const isNeeded = listed.has(folder) || isMediaStore(folder)
    const isKept = rest.length === 0 || folder.startsWith('.') || isNeeded
    if (isKept) return null
    const isDamaged = folder.startsWith(DAMAGED_DATABASE_PREFIX)
    return { path: `${top}/${folder}`, reason: isDamaged ? 'damagedDatabase' : 'unlistedBackup' }
  }
  const isHidden = path.split('/').some(name => name.startsWith('.'))
  const isStray = SQLITE_FILE.test(path) && !DATABASE_RUNTIME_FILES.includes(path)
  if (top.toLowerCase() === 'migration-backups' || isHidden || !isStray) return null
  return { path: path.replace(/-(?:wal|shm|journal)$/i, ''), reason: 'unusedDatabase' }
}
