import { mkdir, rename } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { REMOVED_MEDIA_DIR_NAME, REPLACED_MEDIA_DIR_NAME } from '@main/backup/restore/backup-media'
import { retryFilesystemOperation } from '@main/storage/filesystem-retry'
import { hashFile, writeMediaFile } from '@main/storage/media-files'
import { pathExists, removePath } from '@main/storage/paths'
import { getProjectDirSync } from '@main/storage/setup-record'
import { resolveMediaPath } from '@main/storage/workspace-paths'
import { warnOnFailure } from '../common/warn-on-failure'
import type { SnapshotMediaFile } from '../format/manifest'
import { hashesByPath } from './list-media'
import type { StagedMedia } from './stage-media'

const toWorkspaceFile = (path: string) => resolveMediaPath(getProjectDirSync(), path)

export type MediaInstall = {
  readonly media: readonly StagedMedia[]
  /** The backup that keeps whatever is overwritten. */
  readonly backupPath: string
  /** What both sides last agreed on. A file that only this side changed since then stays. */
  readonly agreed: readonly SnapshotMediaFile[] | null
}

/**
 * Writes media into the workspace, then runs `commit`. If either fails the files are as before: one
 * that stayed behind would read as this computer's own new media.
 */
export async function withMediaInstalled<Result>(
  { media, backupPath, agreed }: MediaInstall,
  commit: () => Result | Promise<Result>,
): Promise<Result> {
  const agreedHashes = hashesByPath(agreed ?? [])
  const undo: (() => Promise<void>)[] = []
  try {
    for (const { path, sha256, source } of media) {
      const target = toWorkspaceFile(path)
      if (await pathExists(target)) {
        if (agreedHashes.get(path) === sha256 || (await hashFile(target)) === sha256) continue
        const kept = join(backupPath, REPLACED_MEDIA_DIR_NAME, path)
        await writeMediaFile(target, kept)
        undo.push(() => writeMediaFile(kept, target))
      } else undo.push(() => removePath(target))
      await writeMediaFile(source, target)
    }
    return await commit()
  } catch (error) {
    for (const step of undo) await warnOnFailure('Could not roll back a media file', step)
    throw error
  }
}

/** Gives a version that was not chosen its media, so that restoring it shows its pictures. */
export async function keepMediaOfSetAsideVersion(
  media: readonly StagedMedia[],
  backupPath: string,
): Promise<void> {
  for (const { path, sha256, source } of media) {
    const target = toWorkspaceFile(path)
    if (!(await pathExists(target))) await writeMediaFile(source, target)
    else if ((await hashFile(target)) !== sha256) {
      await writeMediaFile(source, join(backupPath, REPLACED_MEDIA_DIR_NAME, path))
    }
  }
}

/** Moves what the other computer deleted into the backup. A file changed here stays. */
export async function setAsideMediaRemovedElsewhere(
  baseline: readonly SnapshotMediaFile[],
  incoming: readonly SnapshotMediaFile[],
  backupPath: string,
): Promise<void> {
  const remaining = hashesByPath(incoming)
  for (const { path, sha256 } of baseline) {
    if (remaining.has(path)) continue
    const file = toWorkspaceFile(path)
    if ((await hashFile(file).catch(() => null)) !== sha256) continue
    const kept = join(backupPath, REMOVED_MEDIA_DIR_NAME, path)
    await mkdir(dirname(kept), { recursive: true })
    await retryFilesystemOperation(() => rename(file, kept))
  }
}
