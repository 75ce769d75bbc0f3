/*
 * Lists the workspace's media with their hashes and compares such lists. A walk of the project
 * folder collects the paths, each file's stats decide whether its cached hash still holds, and the
 * cache is rewritten only when an entry differs. A cache that reads as null just means that every
 * file is hashed.
 */
import { lstat, readdir } from 'node:fs/promises'
import { join } from 'node:path'
import { hashFile } from '@main/storage/media-files'
import { getProjectDirSync } from '@main/storage/setup-record'
import { isListedMediaPath } from '@main/storage/workspace-paths'
import { warnOnFailure } from '../common/warn-on-failure'
import type { SnapshotMediaFile } from '../format/manifest'
import { type MediaHashCache, mediaHashCaches } from './media-records'

/** The workspace's media files, sorted by path. Only files that changed are hashed. */
export async function listWorkspaceMedia(uuid: string): Promise<SnapshotMediaFile[]> {
  const dataFolder = getProjectDirSync()
  const cached = new Map(Object.entries((await mediaHashCaches.read(uuid)) ?? {}))
  const found = new Map<string, MediaHashCache[string]>()
  for (const path of (await findMediaPaths(dataFolder, '')).sort()) {
    found.set(path, await describeMedia(join(dataFolder, path), cached.get(path)))
  }
  // `describeMedia` hands back the cached object itself when nothing changed, so comparing by
  // identity is enough. The size check catches deletions: with a and b cached and only a found,
  // `every` passes but 1 is not 2.
  const isCached =
    found.size === cached.size && [...found].every(([at, is]) => cached.get(at) === is)
  if (!isCached) {
    await warnOnFailure('Could not write the media hash cache', () =>
      mediaHashCaches.write(uuid, Object.fromEntries(found)),
    )
  }
  return Array.from(found, ([path, { sha256, size }]) => ({ path, sha256, size }))
}

/** Links are not followed: they could carry any file of this computer into the shared folder. */
async function findMediaPaths(dataFolder: string, below: string): Promise<string[]> {
  let paths: string[] = []
  for (const entry of await readdir(join(dataFolder, below), { withFileTypes: true })) {
    const path = below ? `${below}/${entry.name}` : entry.name
    // A folder that fails here is skipped with everything below it.
    if (!isListedMediaPath(path)) continue
    if (entry.isDirectory()) paths = paths.concat(await findMediaPaths(dataFolder, path))
    else if (entry.isFile()) paths.push(path)
  }
  return paths
}

async function describeMedia(file: string, known: MediaHashCache[string] | undefined) {
  const { size, mtimeMs, ctimeMs } = await lstat(file)
  // The known hash is reused only if the size and both times match, so an edit that keeps the size
  // still leads to hashing when a time moves.
  if (known?.size === size && known.mtimeMs === mtimeMs && known.ctimeMs === ctimeMs) return known
  return { size, mtimeMs, ctimeMs, sha256: await hashFile(file) }
}

export const hashesByPath = (media: readonly SnapshotMediaFile[]) =>
  new Map(media.map(({ path, sha256 }) => [path, sha256]))

/** Where a blob lies makes no difference. */
export function mediaListsEqual(
  current: readonly SnapshotMediaFile[],
  previous: readonly SnapshotMediaFile[],
): boolean {
  const hashes = hashesByPath(previous)
  return (
    current.length === previous.length &&
    current.every(({ path, sha256 }) => hashes.get(path) === sha256)
  )
}
