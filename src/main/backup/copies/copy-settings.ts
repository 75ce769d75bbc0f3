import { realpath, stat } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { type CloudSyncProvider, detectCloudSyncProviders } from '@shared/storage/cloud-sync-folder'
import { isWritableFolder } from '../../storage/folder-access'
import { pathExists } from '../../storage/paths'
import { getProjectDir } from '../../storage/setup-record'
import { type BackupRecord, isAutomaticDailyBackup } from '../backup-record'
import { listBackupsUnsafe } from '../catalog'
import { listStoredMedia } from '../media/media-store'
import { newestFirst } from '../retention'
import { getWorkspaceCopyFolder } from './copy-folder'
import { findUncopiedMedia } from './copy-media'
import { getCopyPreference, getCopyRoot } from './copy-preferences'

export type CopyProblem = 'folder-unavailable' | 'copy-behind'

export type LocalBackupCopySettings = {
  readonly enabled: boolean
  /** Where the copies of this workspace lie. */
  readonly directory: string | null
  /** The folder that was chosen, or the default one. */
  readonly folder: string | null
  readonly isDefaultFolder: boolean
  /** The writer has chosen a folder that outlasts the drive of the workspace. */
  readonly isOnOtherDrive: boolean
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
  isOnOtherDrive: false,
  cloudProvider: null,
  cloudProviders: [],
  problem: null,
  newestCopyAt: null,
}

/** Pictures that are `beingCopied` right now are no problem. */
export async function getLocalBackupCopySettingsUnsafe({
  beingCopied,
}: {
  readonly beingCopied: boolean
}): Promise<LocalBackupCopySettings> {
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
    isOnOtherDrive:
      chosenFolder !== undefined &&
      (await driveOf(chosenFolder)) !== (await driveOf(await getProjectDir())),
    cloudProvider: cloudProviders[0] ?? null,
    cloudProviders,
    ...(enabled
      ? await stateOfCopies(directory, chosenFolder, beingCopied)
      : { problem: null, newestCopyAt: null }),
  }
}

/** Of a folder that is away, the drive is unknown, and so another one. */
const driveOf = (folder: string) =>
  stat(folder).then(
    ({ dev }) => dev,
    () => null,
  )

/** A link may lead into the folder of a cloud client. */
export async function detectFolderCloudProviders(folder: string): Promise<CloudSyncProvider[]> {
  const named = detectCloudSyncProviders(folder)
  if (!(await pathExists(folder))) return named
  const place = await realpath(folder)
  const found = new Set([...named, ...detectCloudSyncProviders(place)])
  if (found.size === 0 && (await isMarkedBySyncthing(place))) return ['other']
  return [...found]
}

/** Its folders can have any name; the marker lies at the top of what it carries. */
async function isMarkedBySyncthing(folder: string): Promise<boolean> {
  if (await pathExists(join(folder, '.stfolder'))) return true
  return dirname(folder) !== folder && isMarkedBySyncthing(dirname(folder))
}

async function stateOfCopies(
  directory: string,
  chosenFolder: string | undefined,
  beingCopied: boolean,
) {
  const backups = newestFirst((await listBackupsUnsafe()).filter(isAutomaticDailyBackup))
  const copied = await listStoredMedia(directory)
  const hasCopy = async (backup: BackupRecord) =>
    (await pathExists(join(directory, backup.id))) &&
    (beingCopied || (await findUncopiedMedia(backup, copied)).size === 0)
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
