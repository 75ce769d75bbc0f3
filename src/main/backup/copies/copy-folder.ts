import { existsSync, renameSync } from 'node:fs'
import { mkdir } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { toFolderName } from '../../storage/folder-name'
import { createFolderBelow, pathExists } from '../../storage/paths'
import { getProjectDir } from '../../storage/setup-record'
import { hashString } from '../../utils/hash'
import {
  getBackupCopyDeviceFolder,
  getChosenBackupCopyFolder,
  getCopyRoot,
} from './copy-preferences'

export const CHOSEN_BACKUP_COPY_DIR_NAME = 'Larkspine daily backups'

/** Where this computer keeps the copies of this workspace; null before start-up. */
export async function getWorkspaceCopyFolder(): Promise<string | null> {
  const root = getCopyRoot()
  return root && copyFolderOf(await getProjectDir(), root)
}

/** The copies are found by the workspace's path: left behind, they would not be offered when it is lost. */
export function moveWorkspaceCopies(fromDataFolder: string, toDataFolder: string): void {
  const root = getCopyRoot()
  if (!root) return
  const from = copyFolderOf(fromDataFolder, root)
  const to = copyFolderOf(toDataFolder, root)
  if (existsSync(from) && !existsSync(to)) renameSync(from, to)
}

/** For a computer that goes on under another name: nobody would offer or clear up what it left under the old one. */
export function moveDeviceCopies(fromDevice: string): void {
  const chosen = getChosenBackupCopyFolder()
  if (!chosen) return
  const from = deviceFolderIn(chosen, fromDevice)
  const to = deviceFolderIn(chosen, getBackupCopyDeviceFolder())
  if (existsSync(from) && !existsSync(to)) renameSync(from, to)
}

function copyFolderOf(dataFolder: string, root: string): string {
  const digest = hashString(dataFolder)
  if (!getChosenBackupCopyFolder()) return join(root, digest.slice(0, 24))
  const copies = deviceFolderIn(root, getBackupCopyDeviceFolder())
  return join(copies, `${toFolderName(basename(dataFolder))} (${digest.slice(0, 8)})`)
}

/** Others share the chosen folder: each computer clears up in its own, each workspace in its own. */
function deviceFolderIn(chosen: string, device: string): string {
  const isCopies = basename(chosen) === CHOSEN_BACKUP_COPY_DIR_NAME
  const copies = isCopies ? chosen : join(chosen, CHOSEN_BACKUP_COPY_DIR_NAME)
  return join(copies, toFolderName(device))
}

/** Never creates the folder that the writer chose: it may lie on a drive that is unplugged. */
export async function createCopyFolder(folder: string): Promise<void> {
  const chosen = getChosenBackupCopyFolder()
  if (chosen) await createFolderBelow(chosen, folder)
  else await mkdir(folder, { recursive: true })
}

export async function isChosenCopyFolderMissing(): Promise<boolean> {
  const chosen = getChosenBackupCopyFolder()
  return chosen !== undefined && !(await pathExists(chosen))
}
