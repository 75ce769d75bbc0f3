import { basename, dirname, join } from 'node:path'
import { CHOSEN_BACKUP_COPY_DIR_NAME } from '@main/backup/copies/copy-folder'
import {
  getBackupCopyDeviceFolder,
  getChosenBackupCopyFolder,
} from '@main/backup/copies/copy-preferences'
import { getSqliteConnection } from '@main/db/database'
import { isReadableFolder, isWritableFolder } from '@main/storage/folder-access'
import { toFolderName } from '@main/storage/folder-name'
import { uuidSchema } from '@shared/sync/snapshot-records'
import type { FolderProblem } from '@shared/sync/sync-status'
import { SYNC_DIR_NAME } from '../common/constants'
import { readWorkspaceUuid } from '../format/database-facts'
import { recoverSyncState } from './sync-state'
import { findOpenWorkspaceUuid } from './sync-stores'
import { checkWorkspaceFolder } from './workspace-copy'

/** A workspace, and this computer's folder for it in the sync folder. */
export type SyncPlace = { readonly workspaceUuid: string; readonly deviceDir: string }

export type ClosedSyncFolder = { readonly status: FolderProblem | 'workspace-copy' }

export const getOwnDevice = () => toFolderName(getBackupCopyDeviceFolder())

/** The sync folder lies beside the daily copies, never inside them. */
function getWorkspaceSyncDir(chosenFolder: string, workspaceUuid: string): string {
  if (!uuidSchema.safeParse(workspaceUuid).success) {
    throw new Error('The workspace has no valid sync identity')
  }
  const isCopies = basename(chosenFolder) === CHOSEN_BACKUP_COPY_DIR_NAME
  const root = isCopies ? dirname(chosenFolder) : chosenFolder
  return join(root, SYNC_DIR_NAME, workspaceUuid.toLowerCase())
}

/** The folder that the computers of the open workspace share; null while none is chosen. */
export function findWorkspaceSyncDir(): string | null {
  const chosenFolder = getChosenBackupCopyFolder()
  const uuid = findOpenWorkspaceUuid()
  return chosenFolder && uuid ? getWorkspaceSyncDir(chosenFolder, uuid) : null
}

/** The chosen folder is never created: no sync client would carry what lands in its stand-in. */
export async function openSyncFolder(
  access: 'read' | 'write',
): Promise<ClosedSyncFolder | ({ readonly status: 'open' } & SyncPlace)> {
  const chosenFolder = getChosenBackupCopyFolder()
  if (!chosenFolder) return { status: 'no-folder' }
  const isAvailable = access === 'read' ? isReadableFolder : isWritableFolder
  if (!(await isAvailable(chosenFolder))) return { status: 'folder-unavailable' }
  const workspaceUuid = readWorkspaceUuid(getSqliteConnection())
  if (!checkWorkspaceFolder(workspaceUuid)) return { status: 'workspace-copy' }
  await recoverSyncState(workspaceUuid)
  const deviceDir = join(getWorkspaceSyncDir(chosenFolder, workspaceUuid), getOwnDevice())
  return { status: 'open', workspaceUuid, deviceDir }
}
