import { backupKeys } from '../backups/backup-keys'
import { workspaceKeys } from '../workspace/workspace-keys'
import { type ChangeRows, EVERYTHING } from './change-rows'

export const workspaceChanges = {
  backupsChanged: () => [backupKeys.allBackups()],
  /** The database file is another one, as after a restore. */
  databaseReplaced: () => EVERYTHING,
  tutorialCompleted: () => [workspaceKeys.tutorial()],
} satisfies ChangeRows
