import { join } from 'node:path'
import { isDiskFull } from '@main/storage/disk-full'
import { takeMedia } from '@main/storage/media-files'
import { pathExists } from '@main/storage/paths'
import { getProjectDirSync } from '@main/storage/setup-record'
import { MEDIA_DIR_NAME } from '../common/constants'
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

async function copyVerified(source: string, target: string, file: SnapshotMediaFile) {
  try {
    return await takeMedia(source, target, file)
  } catch (error) {
    // A full disk here is no file that is still arriving.
    if (isDiskFull(error)) throw error
    return false
  }
}
