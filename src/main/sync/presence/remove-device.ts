import { join } from 'node:path'
import { runBackupOperation } from '@main/storage/operation-queue'
import { removePath } from '@main/storage/paths'
import { debugLogger } from '@main/utils/logger'
import { deviceFolderSchema } from '@shared/sync/snapshot-records'
import { listVisibleFolders } from '../common/folder-layout'
import { findWorkspaceSyncDir, getOwnDevice } from '../state/sync-folder'

type Removal = 'removed' | 'invalid-name' | 'no-folder' | 'own-device' | 'not-found' | 'failed'

/** Removes another computer's folder from the sync folder. */
export const removeSyncDevice = (name: string): Promise<{ status: Removal }> =>
  runBackupOperation(async () => {
    try {
      return { status: await removeDeviceFolder(name) }
    } catch (error) {
      debugLogger.backup('error', 'Failed to remove sync device folder', error)
      return { status: 'failed' }
    }
  })

async function removeDeviceFolder(name: string): Promise<Removal> {
  if (!deviceFolderSchema.safeParse(name).success) return 'invalid-name'
  const folder = findWorkspaceSyncDir()
  if (!folder) return 'no-folder'
  if (name === getOwnDevice()) return 'own-device'
  // By the listed name: where case is ignored, another spelling could mean this computer's folder.
  if (!(await listVisibleFolders(folder)).includes(name)) return 'not-found'
  await removePath(join(folder, name))
  debugLogger.backup('info', 'Removed retired sync device folder', { name, folder })
  return 'removed'
}
