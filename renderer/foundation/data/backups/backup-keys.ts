import { keysUnder } from '../keys-under'

export const backupKeys = {
  allBackups: keysUnder('backups'),
  backups: keysUnder('backups', 'list'),
  backupStats: keysUnder('backups', 'stats'),
  backupCopies: keysUnder('backups', 'copies'),
  lostWorkspace: keysUnder('backups', 'lost-workspace'),
  startupBackup: keysUnder('backups', 'startup'),
  reclaimableStorage: keysUnder('backups', 'reclaimable'),
  storageUsage: keysUnder('backups', 'storage-usage'),
}
