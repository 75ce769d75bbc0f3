import { existsSync } from 'node:fs'
import { dirname, join, resolve } from 'node:path'
import { isDeepStrictEqual } from 'node:util'
import { appDirectoryName, getProjectDirSync, WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import type { WorkspaceCopy } from '@shared/sync/sync-status'
import { syncStatusChanges } from '../common/status-changes'
import { syncWorkspaceFolderStore } from './sync-stores'

let copy: WorkspaceCopy | null = null

export const workspaceCopyState = {
  get: () => copy,
  set(next: WorkspaceCopy | null): void {
    if (isDeepStrictEqual(copy, next)) return
    copy = next
    syncStatusChanges.notify()
  },
}

export const readWorkspaceFolder = () => resolve(dirname(getProjectDirSync()))

/**
 * Whether sync may go on. A workspace folder copied or moved outside the program keeps its identity,
 * and only the writer can tell which of the two happened.
 */
export function checkWorkspaceFolder(uuid: string): boolean {
  const folder = readWorkspaceFolder()
  const syncedFrom = syncWorkspaceFolderStore.get(uuid)
  if (syncedFrom === undefined) syncWorkspaceFolderStore.set(uuid, folder)
  if (syncedFrom === undefined || syncedFrom === folder) {
    workspaceCopyState.set(null)
    return true
  }
  const originalRemains = existsSync(join(syncedFrom, appDirectoryName, WORKSPACE_DB_FILE))
  workspaceCopyState.set({ syncedFrom, originalRemains })
  return false
}
