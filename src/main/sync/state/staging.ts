import { join } from 'node:path'
import { readDirNames } from '@main/storage/folder-access'
import { removePath } from '@main/storage/paths'
import { UUID_PATTERN } from '@shared/sync/snapshot-records'

let stagingDir: string | null = null

export function initializeSyncRuntime(userDataFolder: string): void {
  stagingDir = join(userDataFolder, 'sync-staging')
}

/** Holds what sync keeps on this computer. Nothing in it travels. */
export function getSyncStagingDir(): string {
  if (!stagingDir) throw new Error('Sync runtime has not been initialized')
  return stagingDir
}

const capturedFile = new RegExp(String.raw`^${UUID_PATTERN}\.db`)

/** Removes the database copies of captures that were cut short. Inside the operation queue only. */
export async function removeLeftoverCapturesUnsafe(): Promise<void> {
  const folder = getSyncStagingDir()
  for (const name of await readDirNames(folder)) {
    if (capturedFile.test(name)) await removePath(join(folder, name))
  }
}
