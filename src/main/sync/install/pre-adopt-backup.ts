import { PRE_ADOPT_BACKUP_DESCRIPTION_PREFIX } from '@main/backup/backup-record'
import { createBackupUnsafe } from '@main/backup/create-backup'
import { prunePreAdoptBackupsUnsafe } from '@main/backup/retention'
import { getAppVersion } from '@main/utils/app-version'
import { warnOnFailure } from '../common/warn-on-failure'

export const createPreAdoptBackupUnsafe = (device: string) =>
  createBackupUnsafe(PRE_ADOPT_BACKUP_DESCRIPTION_PREFIX + device, getAppVersion(), {
    kind: 'pre_adopt',
    name: device,
  })

export const prunePreAdoptBackupsQuietlyUnsafe = () =>
  warnOnFailure('Could not prune pre-adopt backups', prunePreAdoptBackupsUnsafe)
