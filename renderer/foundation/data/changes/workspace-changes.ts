/*
 * Tells which cached queries go stale after changes that don't belong to one project, such as
 * backups, fonts, themes and logs. No row needs any details of the change.
 */
import { backupKeys } from '../backups/backup-keys'
import { debugKeys } from '../debug/debug-keys'
import { preferenceKeys } from '../preferences/preference-keys'
import { syncKeys } from '../sync/sync-keys'
import { workspaceKeys } from '../workspace/workspace-keys'
import { type ChangeRows, EVERYTHING } from './change-rows'

export const workspaceChanges = {
  backupsChanged: () => [backupKeys.allBackups()],
  customFontsChanged: () => [preferenceKeys.customFonts()],
  customThemesChanged: () => [preferenceKeys.customThemes()],
  /** The database file is another one, as after a restore. */
  databaseReplaced: () => EVERYTHING,
  debugLogsCleared: () => [debugKeys.debugLogs()],
  // Like a replaced database, this names no single queries: the row isn't told what came back.
  removalUndone: () => EVERYTHING,
  /** Snapshots were written, fetched or removed. */
  syncFolderChanged: () => [backupKeys.storageUsage()],
  // Another folder may hold other backups, so their list is read again along with the setup check.
  syncFolderChosen: () => [backupKeys.allBackups(), syncKeys.syncSetupCheck()],
  readableBackupsChanged: () => [backupKeys.readableBackupStatus()],
  tutorialCompleted: () => [workspaceKeys.tutorial()],
} satisfies ChangeRows
