import { join } from 'node:path'
import { getDatabasePath } from '../db/database-path'
import { WORKSPACE_DB_FILE } from '../storage/setup-record'
import { readWorkspaceUuid } from './restore/workspace-uuid'

/**
 * Whose backup lies in a folder. A workspace created under the name of a lost one inherits its
 * folders, and the backups there may be all that is left of the lost books.
 */
export function readBackupOwner(backupFolder: string): 'own' | 'other' | 'unknown' {
  const uuid = readWorkspaceUuid(join(backupFolder, WORKSPACE_DB_FILE))
  if (uuid === null) return 'unknown'
  return uuid === readWorkspaceUuid(getDatabasePath()) ? 'own' : 'other'
}
