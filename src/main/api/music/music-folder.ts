import { randomUUID } from 'node:crypto'
import { existsSync } from 'node:fs'
import { rename, stat } from 'node:fs/promises'
import { join, normalize, sep } from 'node:path'
import { isNotFoundError, readDirNames } from '@main/storage/folder-access'
import { createFolderBelow, removePath } from '@main/storage/paths'
import { createSerialQueue } from '@main/storage/serial-queue'
import { getProjectDirSync } from '@main/storage/setup-record'
import { debugLogger } from '@main/utils/logger'

const STAGED_SUFFIX = /\.[0-9a-f-]{36}\.removing$/
const TEMPORARY_PREFIX = /^\.(?:import|playlist|download)-/

/** Everything that moves music files runs here, one at a time. */
export const withMusicMutation = createSerialQueue()

export const musicFolder = (name: 'local' | 'playlists' | 'collections') =>
  join(getProjectDirSync(), 'music', name)

export const createMusicFolder = (folder: string) => createFolderBelow(getProjectDirSync(), folder)

/** The file of a stored track path. Null when it leads out of `music/local`: rows also arrive by sync. */
export function resolveMusicPath(stored: string): string | null {
  const path = normalize(stored)
  const prefix = join('music', 'local') + sep
  return path.startsWith(prefix) && path !== prefix ? join(getProjectDirSync(), path) : null
}

export const isFile = (path: string) =>
  stat(path).then(
    found => found.isFile(),
    () => false,
  )

/**
 * Moves a file or folder aside while its rows are deleted; `reconcileFolder` settles it after a crash.
 * Returns the staged path, or null when there was nothing to move.
 */
export async function stageForRemoval(path: string): Promise<string | null> {
  const staged = `${path}.${randomUUID()}.removing`
  try {
    await rename(path, staged)
    return staged
  } catch (error) {
    if (isNotFoundError(error)) return null
    throw error
  }
}

/** Clears what a crash left behind; staged entries go back if their path is `wanted`. Only on the music chain. */
export async function reconcileFolder(folder: string, wanted: ReadonlySet<string | null>) {
  for (const name of await readDirNames(folder)) {
    if (!TEMPORARY_PREFIX.test(name) && !STAGED_SUFFIX.test(name)) continue
    const path = join(folder, name)
    const original = path.replace(STAGED_SUFFIX, '')
    try {
      if (!wanted.has(original)) await removePath(path)
      else if (!existsSync(original)) await rename(path, original)
    } catch (error) {
      debugLogger.system('error', 'Could not reconcile staged music', { path, error })
    }
  }
}

/** For `.catch` on clean-up that may fail without failing the request. */
export const warnAs = (message: string) => (error: unknown) =>
  debugLogger.system('warn', message, error)
