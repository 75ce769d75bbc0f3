import { constants } from 'node:fs'
import { copyFile, mkdir, rename, rm, stat } from 'node:fs/promises'
import { join } from 'node:path'
import { hashFile } from '@main/storage/media-files'
import { pathExists } from '@main/storage/paths'
import { getProjectDirSync } from '@main/storage/setup-record'
import { MEDIA_DIR_NAME, PENDING_SUFFIX } from '../common/constants'
import type { SnapshotManifest, SnapshotMediaFile } from '../format/manifest'
import { locateBlobs } from './find-blobs'
import { hashesByPath, listWorkspaceMedia } from './list-media'

/** A verified copy in the staging folder, and the workspace path that it belongs at. */
export type StagedMedia = {
  readonly path: string
  readonly sha256: string
  readonly source: string
}

/** Copies the files that the workspace lacks below `dir`. Null while one has no intact copy anywhere. */
export async function copySnapshotMedia(
  deviceDir: string,
  manifest: SnapshotManifest,
  dir: string,
): Promise<StagedMedia[] | null> {
  const local = await listWorkspaceMedia(manifest.workspace)
  const localHashes = hashesByPath(local)
  const dataFolder = getProjectDirSync()
  const localFiles = new Map(local.map(({ path, sha256 }) => [sha256, [join(dataFolder, path)]]))
  const blobsFor = await locateBlobs(deviceDir, manifest)
  await mkdir(join(dir, MEDIA_DIR_NAME), { recursive: true })
  const staged: StagedMedia[] = []
  for (const file of manifest.media) {
    const { path, sha256 } = file
    if (localHashes.get(path) === sha256) continue
    const source = join(dir, MEDIA_DIR_NAME, sha256)
    const candidates = [...(localFiles.get(sha256) ?? []), ...blobsFor(file)]
    if (!(await stageFirstMatch(candidates, source, file))) return null
    staged.push({ path, sha256, source })
  }
  return staged
}

async function stageFirstMatch(candidates: string[], target: string, file: SnapshotMediaFile) {
  if (await pathExists(target)) return true
  for (const candidate of candidates) if (await copyVerified(candidate, target, file)) return true
  return false
}

/** A copy that was cut short never carries the name that later steps trust. */
async function copyVerified(source: string, target: string, { sha256, size }: SnapshotMediaFile) {
  const pending = target + PENDING_SUFFIX
  try {
    const facts = await stat(source)
    if (!facts.isFile() || facts.size !== size) return false
    await copyFile(source, pending, constants.COPYFILE_FICLONE)
    if ((await hashFile(pending)) !== sha256) return false
    await rename(pending, target)
    return true
  } catch (error) {
    // A full disk here is no file that is still arriving.
    if (error instanceof Error && 'code' in error && error.code === 'ENOSPC') throw error
    return false
  } finally {
    await rm(pending, { force: true })
  }
}
