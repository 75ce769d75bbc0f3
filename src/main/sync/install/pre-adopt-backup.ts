import {
  PRE_ADOPT_BACKUP_DESCRIPTION_PREFIX,
  SET_ASIDE_OWN_BACKUP_DESCRIPTION_PREFIX,
} from '@main/backup/backup-record'
import { createBackupUnsafe } from '@main/backup/create-backup'
import { prunePreAdoptBackupsUnsafe } from '@main/backup/retention'
import { getAppVersion } from '@main/utils/app-version'
import type { InstalledRestore } from '@shared/sync/sync-status'
import { warnOnFailure } from '../common/warn-on-failure'
import { findNewlySetAside, findNewRestore } from '../format/lineage'
import { type SnapshotManifest, toSnapshotTip } from '../format/manifest'
import { getOwnDevice } from '../state/sync-folder'
import { syncStateStore } from '../state/sync-state'

/**
 * Keeps the version that another computer's takes the place of. After a choice or a restore there, the
 * writer is told, and work may lie nowhere else: that backup is never pruned.
 */
export async function backUpReplacedVersionUnsafe(manifest: SnapshotManifest) {
  const tip = syncStateStore.get(manifest.workspace)?.tip
  const next = toSnapshotTip(manifest)
  const setAside = tip && findNewlySetAside(tip, next)
  const decision = setAside
    ? { device: setAside.chosenOn, restoredFrom: null }
    : tip && findNewRestore(tip, next)
  const backup = decision
    ? await setOwnVersionAsideUnsafe(decision.device)
    : await createPreAdoptBackupUnsafe(manifest.device)
  const restore: InstalledRestore | null = decision
    ? {
        device: decision.device,
        restoredFrom: decision.restoredFrom,
        previousVersionBackupId: backup.id,
      }
    : null
  return { backupPath: backup.path, restore }
}

const createPreAdoptBackupUnsafe = (device: string) =>
  createBackupUnsafe(PRE_ADOPT_BACKUP_DESCRIPTION_PREFIX + device, getAppVersion(), {
    kind: 'pre_adopt',
    name: device,
  })

export const setOwnVersionAsideUnsafe = (chosenDevice: string) =>
  createBackupUnsafe(SET_ASIDE_OWN_BACKUP_DESCRIPTION_PREFIX + chosenDevice, getAppVersion(), {
    kind: 'set_aside',
    name: getOwnDevice(),
  })

export const prunePreAdoptBackupsQuietlyUnsafe = () =>
  warnOnFailure('Could not prune pre-adopt backups', prunePreAdoptBackupsUnsafe)
