import { realpath } from 'node:fs/promises'
import { join } from 'node:path'
import { type CloudSyncProvider, detectCloudSyncProviders } from '@shared/storage/cloud-sync-folder'
import { isWritableFolder } from '../../storage/folder-access'
import { pathExists } from '../../storage/paths'
import { type BackupRecord, isAutomaticDailyBackup } from '../backup-record'
import { listBackupsUnsafe } from '../catalog'
import { newestFirst } from '../retention'
import { getWorkspaceCopyFolder } from './copy-folder'
import { getCopyPreference, getCopyRoot } from './copy-preferences'

export type CopyProblem = 'folder-unavailable' | 'copy-behind'

export type LocalBackupCopySettings = {
  readonly enabled: boolean
  /** Where the copies of this workspace lie. */
  readonly directory: string | null
  /** The folder that was chosen, or the default one. */
  readonly folder: string | null
  readonly isDefaultFolder: boolean
  readonly cloudProvider: CloudSyncProvider | null
  readonly cloudProviders: readonly CloudSyncProvider[]
  readonly problem: CopyProblem | null
  /** When the newest backup was taken that has a copy. */
  readonly newestCopyAt: number | null
}

const notYetAvailable: LocalBackupCopySettings = {
  enabled: false,
  directory: null,
  folder: null,
  isDefaultFolder: true,
  cloudProvider: null,
  cloudProviders: [],
  problem: null,
  newestCopyAt: null,
}

export async function getLocalBackupCopySettingsUnsafe(): Promise<LocalBackupCopySettings> {
  const folder = getCopyRoot()
  const directory = await getWorkspaceCopyFolder()
  if (!folder || !directory) return notYetAvailable
  const { enabled, folder: chosenFolder } = getCopyPreference()
  const cloudProviders = await detectFolderCloudProviders(folder)
  return {
    enabled,
    directory,
    folder,
    isDefaultFolder: !chosenFolder,
    cloudProvider: cloudProviders[0] ?? null,
    cloudProviders,
    ...(enabled
      ? await stateOfCopies(directory, chosenFolder)
      : { problem: null, newestCopyAt: null }),
  }
}

/** A link may lead into the folder of a cloud client. */
export async function detectFolderCloudProviders(folder: string): Promise<CloudSyncProvider[]> {
  const named = detectCloudSyncProviders(folder)
  if (!(await pathExists(folder))) return named
  return [...new Set([...named, ...detectCloudSyncProviders(await realpath(folder))])]
}

async function stateOfCopies(directory: string, chosenFolder: string | undefined) {
  const backups = newestFirst((await listBackupsUnsafe()).filter(isAutomaticDailyBackup))
  const hasCopy = ({ id }: BackupRecord) => pathExists(join(directory, id))
  const newestCopied = await findAsync(backups, hasCopy)
  return {
    problem: await findCopyProblem(backups, hasCopy, chosenFolder),
    newestCopyAt: newestCopied?.timestamp ?? null,
  }
}

async function findCopyProblem(
  backups: readonly BackupRecord[],
  hasCopy: (backup: BackupRecord) => Promise<boolean>,
  chosenFolder: string | undefined,
): Promise<CopyProblem | null> {
  if (chosenFolder && !(await isWritableFolder(chosenFolder))) return 'folder-unavailable'
  const newest = await findAsync(backups, ({ path }) => pathExists(path))
  return newest && !(await hasCopy(newest)) ? 'copy-behind' : null
}

async function findAsync<Item>(
  items: readonly Item[],
  isFound: (item: Item) => Promise<boolean>,
): Promise<Item | undefined> {
  for (const item of items) if (await isFound(item)) return item
  return undefined
}
