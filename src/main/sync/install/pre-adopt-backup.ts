import {
  PRE_ADOPT_BACKUP_DESCRIPTION_PREFIX,
  SET_ASIDE_OTHER_BACKUP_DESCRIPTION_PREFIX,
  SET_ASIDE_OWN_BACKUP_DESCRIPTION_PREFIX,
} from '@main/backup/backup-record'
import { createBackupUnsafe } from '@main/backup/create-backup'
import { listBackupMedia } from '@main/backup/media/list-backup-media'
import { prunePreAdoptBackupsUnsafe } from '@main/backup/retention'
import { getAppVersion } from '@main/utils/app-version'
import type { SnapshotTip } from '@shared/sync/snapshot-records'
import type { InstalledRestore } from '@shared/sync/sync-status'
import { warnOnFailure } from '../common/warn-on-failure'
import { findNewRestore, listNewlySetAside } from '../format/lineage'
import { keepMediaOfSetAsideVersion } from '../media/install-media'
import { getOwnDevice } from '../state/sync-folder'
import { syncStateStore } from '../state/sync-state'
import type { PreparedSnapshot } from './prepare-snapshot'

/**
 * Keeps the version that another computer's takes the place of. After a choice or a restore there, the
 * writer is told, and work may lie nowhere else: that backup is never pruned.
 */
export async function backUpReplacedVersionUnsafe(workspace: string, next: SnapshotTip) {
  const { device } = next.reference
  const tip = syncStateStore.get(workspace)?.tip
  const setAside = tip && listNewlySetAside(tip, next)[0]
  const decision = setAside
    ? { device: setAside.chosenOn, restoredFrom: null }
    : tip && findNewRestore(tip, next)
  const backup = decision
    ? await setOwnVersionAsideUnsafe(decision.device)
    : await createPreAdoptBackupUnsafe(device)
  // Where another computer wrote on after the restore, going back would take that away everywhere.
  const isShown = decision && (setAside || device === decision.device)
  const restore: InstalledRestore | null = isShown
    ? {
        device: decision.device,
        restoredFrom: decision.restoredFrom,
        previousVersionBackupId: backup.id,
        replacedAt: backup.timestamp,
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

/** Keeps a version of another computer that nobody goes on with. */
export async function setOtherVersionAsideUnsafe({
  manifest: { device },
  databasePath: sourceDatabasePath,
  media,
}: PreparedSnapshot): Promise<void> {
  const description = SET_ASIDE_OTHER_BACKUP_DESCRIPTION_PREFIX + device
  const details = { kind: 'set_aside', name: device, sourceDatabasePath } as const
  const backup = await createBackupUnsafe(description, getAppVersion(), details)
  await keepMediaOfSetAsideVersion(media, backup.path)
  await listBackupMedia(backup.path)
}

export const prunePreAdoptBackupsQuietlyUnsafe = () =>
  warnOnFailure('Could not prune pre-adopt backups', prunePreAdoptBackupsUnsafe)
