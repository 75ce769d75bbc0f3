import { join } from 'node:path'
import { getDatabasePath } from '../db/database-path'
import { getSetupStore, WORKSPACE_DB_FILE } from '../storage/setup-record'
import { readWorkspaceUuid } from './restore/workspace-uuid'

/**
 * Whose backup lies in a folder. A workspace created under the name of a lost one inherits its
 * folders, and the backups there may be all that is left of the lost books.
 */
export function readBackupOwner(backupFolder: string): 'own' | 'former-self' | 'other' | 'unknown' {
  const uuid = readWorkspaceUuid(join(backupFolder, WORKSPACE_DB_FILE))
  if (uuid === null) return 'unknown'
  const ownUuid = readWorkspaceUuid(getDatabasePath())
  if (uuid === ownUuid) return 'own'
  return ownUuid !== null && readFormerUuids(ownUuid).includes(uuid) ? 'former-self' : 'other'
}

const readFormerUuids = (uuid: string) => getSetupStore().get('formerWorkspaceUuids')?.[uuid] ?? []

/** The backups that a copied workspace brought along go on counting as its own. */
export function recordFormerUuid(uuid: string, former: string): void {
  getSetupStore().set('formerWorkspaceUuids', {
    ...getSetupStore().get('formerWorkspaceUuids'),
    [uuid]: [...readFormerUuids(former), former],
  })
}
