import { dirname, join } from 'node:path'
import { readDirNames } from '@main/storage/folder-access'
import { MEDIA_DIR_NAME } from '../common/constants'
import {
  blobPathOf,
  listVisibleFolders,
  siblingDeviceDir,
  withoutPlaceholder,
} from '../common/folder-layout'
import type { SnapshotManifest, SnapshotMediaFile } from '../format/manifest'

type ListedMedia = Pick<SnapshotManifest, 'device' | 'media'>

export const mediaBlobOwner = (listed: Pick<ListedMedia, 'device'>, file: SnapshotMediaFile) =>
  file.device ?? listed.device

/**
 * Returns the paths to try for a listed file, best first. A blob is named by its hash, so the copy in
 * any computer's folder serves.
 */
export async function locateBlobs(anyDeviceDir: string, manifest: SnapshotManifest) {
  const devices = await listVisibleFolders(dirname(anyDeviceDir))
  return (file: SnapshotMediaFile) =>
    Array.from(new Set([mediaBlobOwner(manifest, file), ...devices]), device =>
      blobPathOf(siblingDeviceDir(anyDeviceDir, device), file.sha256),
    )
}

/** A blob that the cloud client has evicted is still there. */
export const listPresentBlobs = async (deviceDir: string) =>
  new Set((await readDirNames(join(deviceDir, MEDIA_DIR_NAME))).map(withoutPlaceholder))

/** Whether the manifest needs a file that neither this workspace nor any folder holds. */
export async function isMediaMissing(
  anyDeviceDir: string,
  { media }: SnapshotManifest,
  localHashes: ReadonlySet<string>,
): Promise<boolean> {
  const held = [localHashes]
  for (const device of await listVisibleFolders(dirname(anyDeviceDir))) {
    held.push(await listPresentBlobs(siblingDeviceDir(anyDeviceDir, device)))
  }
  return media.some(({ sha256 }) => !held.some(hashes => hashes.has(sha256)))
}

/** Whether a listed blob is gone from the folder that the list names. The next publish heals that. */
export async function hasMissingListedBlob(anyDeviceDir: string, listed: ListedMedia) {
  const present = new Map<string, ReadonlySet<string>>()
  for (const file of listed.media) {
    const owner = mediaBlobOwner(listed, file)
    const blobs =
      present.get(owner) ?? (await listPresentBlobs(siblingDeviceDir(anyDeviceDir, owner)))
    if (!blobs.has(file.sha256)) return true
    present.set(owner, blobs)
  }
  return false
}
