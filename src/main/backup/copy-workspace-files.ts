/*
 * Copies a workspace's data folder into `projects` below a staging folder, and puts the set-up
 * file from the user's home beside it when there is one. A failure part-way rejects and leaves
 * what was already copied for the caller to remove.
 */
import { cp, mkdir, readdir } from 'node:fs/promises'
import { homedir } from 'node:os'
import { join } from 'node:path'
import { DATABASE_RUNTIME_FILES } from '../storage/database-files'
import { pathExists } from '../storage/paths'
import { appDirectoryName } from '../storage/setup-record'
import { BACKUP_DIR_NAME, BACKUP_METADATA_FILE } from './backup-folders'

export const PROJECTS_FOLDER = 'projects'
export const LEGACY_SETUP_FILE = 'setup.json'

/** Early releases kept their set-up in the user's home. */
export const getRootDir = () => join(homedir(), appDirectoryName)

/**
 * Compared with top-level names only; without the backups folder here, each backup would carry the
 * earlier ones.
 */
const leftOut = new Set([BACKUP_DIR_NAME, BACKUP_METADATA_FILE, ...DATABASE_RUNTIME_FILES])

export async function copyWorkspaceFiles(dataFolder: string, staging: string): Promise<void> {
  const projects = join(staging, PROJECTS_FOLDER)
  await mkdir(projects)
  for (const name of await readdir(dataFolder)) {
    if (leftOut.has(name)) continue
    await cp(join(dataFolder, name), join(projects, name), { recursive: true })
  }
  const setupFile = join(getRootDir(), LEGACY_SETUP_FILE)
  if (await pathExists(setupFile)) await cp(setupFile, join(staging, LEGACY_SETUP_FILE))
}
