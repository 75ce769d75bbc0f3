import { existsSync } from 'node:fs'
import { beginWorkspaceBeside, type WorkspaceDoor } from '@main/api/setup/enter-workspace'
import { updateWorkspaceLocation } from '@main/api/setup/move-workspace'
import { databasePathIn } from '@main/api/setup/transfer-workspace'
import { getSqliteConnection } from '@main/db/database'
import { toFolderName } from '@main/storage/folder-name'
import { readWorkspaceUuid } from '../format/database-facts'
import { syncStateStore } from '../state/sync-state'
import { syncPreference, syncWorkspaceFolderStore } from '../state/sync-stores'
import { syncPuller } from '../sync-services'

const MAX_NAME_LENGTH = 60

/**
 * Opens a workspace that other computers sync, on one where something was begun already. That stays in its
 * own folder. The new one is empty until the start that follows loads the shared books into it. Whoever
 * goes back and forth finds the one that was made the first time, with its backups.
 */
export async function openSharedWorkspace(uuid: string, door: WorkspaceDoor): Promise<void> {
  const folder = syncWorkspaceFolderStore.get(uuid)
  if (folder && existsSync(databasePathIn(folder))) {
    await updateWorkspaceLocation(folder, door)
    return
  }
  const shared = syncPuller.getStatus().otherWorkspaces.find(each => each.uuid === uuid)
  if (!shared) throw new Error('The sync folder no longer holds this workspace')
  const { device, projects } = shared
  const name = toFolderName((projects?.[0] ?? '').slice(0, MAX_NAME_LENGTH)) || toFolderName(device)
  const prepare = async () => {
    await door.prepare()
    const ownUuid = readWorkspaceUuid(getSqliteConnection())
    syncStateStore.set(ownUuid, { tip: null, join: uuid })
    syncPreference.setEnabled(ownUuid, true)
  }
  await beginWorkspaceBeside(name, { ...door, prepare })
}
