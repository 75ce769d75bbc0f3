import { randomUUID } from 'node:crypto'
import { hostname } from 'node:os'
import { join } from 'node:path'
import { toFolderName } from '../../storage/folder-name'
import { getSetupStore } from '../../storage/setup-record'

const LOCAL_BACKUP_COPY_DIR_NAME = 'backup-copies'

let defaultFolder: string | null = null

/** Until start-up has called this there are no copies. */
export function initializeLocalBackupCopyRuntime(userDataFolder: string): void {
  defaultFolder = join(userDataFolder, LOCAL_BACKUP_COPY_DIR_NAME)
}

export type CopyPreference = {
  readonly enabled: boolean
  /** None for the default folder. */
  readonly folder: string | undefined
}

/** Copies are made unless the writer has said no. */
export const getCopyPreference = (): CopyPreference => ({
  enabled: getSetupStore().get('localBackupCopies') ?? true,
  folder: getChosenBackupCopyFolder(),
})

export function setCopyPreference({ enabled, folder }: CopyPreference): void {
  if (!defaultFolder) throw new Error('Backup copies are not available yet')
  const store = getSetupStore()
  store.set('localBackupCopies', enabled)
  if (folder) store.set('localBackupCopyFolder', folder)
  else store.delete('localBackupCopyFolder')
}

export const getChosenBackupCopyFolder = (): string | undefined =>
  getSetupStore().get('localBackupCopyFolder') || undefined

/** The folder that holds the copies of all workspaces; null before start-up. */
export const getCopyRoot = (): string | null =>
  defaultFolder && (getChosenBackupCopyFolder() ?? defaultFolder)

/** This computer's folder in one that several share; none before it was needed. */
export const findBackupCopyDeviceFolder = (): string | undefined =>
  getSetupStore().get('localBackupCopyDeviceFolder') || undefined

/** Named once: a host name changes with the network, and nobody would clear up under the old one. */
export const getBackupCopyDeviceFolder = (): string =>
  findBackupCopyDeviceFolder() ?? rotateBackupCopyDeviceFolder()

export function rotateBackupCopyDeviceFolder(): string {
  const name = createDeviceFolderName(hostname())
  getSetupStore().set('localBackupCopyDeviceFolder', name)
  return name
}

/** Leaves room for the rest of a path, which Windows ends at 260 characters. */
const MAX_DEVICE_HOST_LENGTH = 48

export function createDeviceFolderName(host: string): string {
  const name = toFolderName(host.replace(/\.local$/i, '').slice(0, MAX_DEVICE_HOST_LENGTH))
  return `${name || 'Computer'} (${randomUUID().slice(0, 6)})`
}
