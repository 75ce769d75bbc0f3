/*
 * Deletes the folder of another computer after saving any version in it that this one has not
 * loaded. The work runs as one backup operation: the name is checked first, then a waiting version
 * is prepared and set aside, and only then is the folder removed. An error on the way ends as the
 * status "failed".
 */
import { join } from 'node:path'
import { runBackupOperation } from '@main/storage/operation-queue'
import { removePath } from '@main/storage/paths'
import { debugLogger } from '@main/utils/logger'
import { deviceFolderSchema } from '@shared/sync/snapshot-records'
import { listVisibleFolders } from '../common/folder-layout'
import { holdsWorkOf, tipLineage } from '../format/lineage'
import { findFreshSnapshots } from '../format/manifest'
import { setOtherVersionAsideUnsafe } from '../install/pre-adopt-backup'
import { prepareSnapshot } from '../install/prepare-snapshot'
import { readPullSource } from '../pull/pull-source'
import { findWorkspaceSyncDir, getOwnDevice, openSyncFolder } from '../state/sync-folder'

type Removal = 'removed' | 'invalid-name' | 'no-folder' | 'own-device' | 'not-found' | 'failed'

/** Removes another computer's folder from the sync folder. Work that this one has yet to load stays as a backup. */
export const removeSyncDevice = (name: string): Promise<{ status: Removal }> =>
  runBackupOperation(async () => {
    try {
      return { status: await removeDeviceFolder(name) }
    } catch (error) {
      debugLogger.backup('error', 'Failed to remove sync device folder', error)
      return { status: 'failed' }
    }
  })

/**
 * Returning means that the folder may go; throwing stops the removal, since removeDeviceFolder
 * awaits this first.
 */
async function keepWaitingVersion(device: string): Promise<void> {
  const place = await openSyncFolder('read')
  if (place.status !== 'open') throw new Error(`The sync folder is closed: ${place.status}`)
  const { tip, deviceDir, remote } = await readPullSource(place)
  const published = remote.snapshots.filter(snapshot => snapshot.device === device)
  const [waiting] = findFreshSnapshots(tip, published)
  // Nothing needs keeping if no fresh snapshot exists, or if the history of the local tip already
  // holds its work.
  if (!waiting || (tip && holdsWorkOf(tipLineage(tip), waiting))) return
  const preparation = await prepareSnapshot(deviceDir, waiting)
  // A version still arriving could not be saved whole, so the folder stays and the removal can be
  // tried again later.
  if (preparation.status === 'arriving') throw new Error('Its last version has not fully arrived')
  if (!('prepared' in preparation)) return
  await setOtherVersionAsideUnsafe(preparation.prepared)
  // The prepared files were needed only for setting the version aside.
  await removePath(preparation.prepared.dir)
}

async function removeDeviceFolder(name: string): Promise<Removal> {
  // The name becomes part of a path that is deleted, so its form is checked before anything else.
  if (!deviceFolderSchema.safeParse(name).success) return 'invalid-name'
  const folder = findWorkspaceSyncDir()
  if (!folder) return 'no-folder'
  if (name === getOwnDevice()) return 'own-device'
  // By the listed name: where case is ignored, another spelling could mean this computer's folder.
  if (!(await listVisibleFolders(folder)).includes(name)) return 'not-found'
  // This has to precede the deletion, because the waiting version is read from that same folder.
  await keepWaitingVersion(name)
  await removePath(join(folder, name))
  debugLogger.backup('info', 'Removed retired sync device folder', { name, folder })
  return 'removed'
}
