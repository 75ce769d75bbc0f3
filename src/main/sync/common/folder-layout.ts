import { readdir } from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'
import { isNotFoundError } from '@main/storage/folder-access'
import { pathExists } from '@main/storage/paths'
import { uuidSchema } from '@shared/sync/snapshot-records'
import {
  MEDIA_DIR_NAME,
  SNAPSHOT_MANIFEST_EXTENSION,
  SNAPSHOTS_DIR_NAME,
  SYNC_DIR_NAME,
} from './constants'

/*
 * <chosen folder>/Larkspine sync/<workspace uuid>/<device>/
 *   snapshots/<id>.json, <id>.db.zst, <id>.delta.zst
 *   media/<sha256>
 *   presence.json
 *
 * A computer writes only its own device folder.
 */

export const chosenFolderOf = (deviceDir: string) => join(deviceDir, '..', '..', '..')

export const snapshotsDirOf = (deviceDir: string) => join(deviceDir, SNAPSHOTS_DIR_NAME)

export const manifestPathOf = (deviceDir: string, snapshotId: string) =>
  join(snapshotsDirOf(deviceDir), snapshotId + SNAPSHOT_MANIFEST_EXTENSION)

export const blobPathOf = (deviceDir: string, sha256: string) =>
  join(deviceDir, MEDIA_DIR_NAME, sha256)

/** The folder of another computer of the same workspace. */
export const siblingDeviceDir = (deviceDir: string, device: string) =>
  join(dirname(deviceDir), device)

/** Sorted; none for a folder that does not exist. */
export async function listVisibleFolders(parent: string): Promise<string[]> {
  try {
    const entries = await readdir(parent, { withFileTypes: true })
    const folders = entries.filter(entry => entry.isDirectory() && !entry.name.startsWith('.'))
    return folders.map(({ name }) => name).sort()
  } catch (error) {
    if (isNotFoundError(error)) return []
    throw error
  }
}

/**
 * On the next computer, "Larkspine sync" looks like the folder that is asked for. The one around it is meant: a
 * second "Larkspine sync" inside would never meet the other computers. One that holds no workspaces is the writer's own.
 */
export async function toChosenFolder(picked: string): Promise<string> {
  if (basename(picked) !== SYNC_DIR_NAME) return picked
  const names = await listVisibleFolders(picked)
  return names.some(name => uuidSchema.safeParse(name).success) ? dirname(picked) : picked
}

export const listOtherDevices = async (ownDeviceDir: string) =>
  (await listVisibleFolders(dirname(ownDeviceDir))).filter(name => name !== basename(ownDeviceDir))

/** iCloud Drive keeps a file that it has not downloaded under this name. */
export const placeholderPathOf = (path: string) => join(dirname(path), `.${basename(path)}.icloud`)

export const isInSyncFolder = async (path: string) =>
  (await pathExists(path)) || pathExists(placeholderPathOf(path))

/** The name that a download placeholder stands for; any other name as it is. */
export const withoutPlaceholder = (name: string) => /^\.(.+)\.icloud$/.exec(name)?.[1] ?? name
