/*
 * Builds the query keys for backup data. They all start with 'backups', and `allBackups` has
 * nothing after it, so as a prefix it covers the others.
 */
import { type Id, keysUnder } from '../keys-under'

export const backupKeys = {
  allBackups: keysUnder('backups'),
  backups: keysUnder('backups', 'list'),
  backupStats: keysUnder('backups', 'stats'),
  backupCopies: keysUnder('backups', 'copies'),
  readableBackupStatus: keysUnder<[projectId: Id]>('backups', 'readable'),
  lostWorkspace: keysUnder('backups', 'lost-workspace'),
  formerWorkspace: keysUnder('backups', 'former-workspace'),
  startupBackup: keysUnder('backups', 'startup'),
  reclaimableStorage: keysUnder('backups', 'reclaimable'),
  storageUsage: keysUnder('backups', 'storage-usage'),
}
