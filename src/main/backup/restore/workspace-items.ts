import { cp, mkdtemp, readdir, rename } from 'node:fs/promises'
import { join } from 'node:path'
import { DATABASE_RUNTIME_FILES } from '../../storage/database-files'
import { type MovedPath, movedPathFor, restoreOriginalPath } from '../../storage/database-swap'
import { retryFilesystemOperation } from '../../storage/filesystem-retry'
import { pathExists, removePath } from '../../storage/paths'
import { debugLogger } from '../../utils/logger'
import { getRootDir, LEGACY_SETUP_FILE, PROJECTS_FOLDER } from './early-backup-files'

/** One file or folder of the workspace that a backup brings back. */
type WorkspaceItem = MovedPath & {
  readonly source: string
  isMoved: boolean
  isTouched: boolean
}

/** The files beside the database, read from the backup and ready to be put in place. */
export type StagedWorkspace = {
  readonly folder: string
  readonly items: readonly WorkspaceItem[]
}

/** Reads the whole backup before anything live is touched. */
export async function stageWorkspaceFiles(
  backupFolder: string,
  dataFolder: string,
  token: string,
): Promise<StagedWorkspace> {
  const folder = await mkdtemp(join(dataFolder, `.larkspine-restore-${token}-`))
  try {
    const stage = async (name: string, from: string, home: string): Promise<WorkspaceItem> => {
      const source = join(folder, from, name)
      await cp(join(backupFolder, from, name), source, { recursive: true })
      return { ...movedPathFor(home, name, token), source, isMoved: false, isTouched: false }
    }
    const items: WorkspaceItem[] = []
    for (const name of await projectFilesIn(backupFolder)) {
      items.push(await stage(name, PROJECTS_FOLDER, dataFolder))
    }
    if (await pathExists(join(backupFolder, LEGACY_SETUP_FILE))) {
      items.push(await stage(LEGACY_SETUP_FILE, '', getRootDir()))
    }
    return { folder, items }
  } catch (error) {
    await removeStaging(folder)
    throw error
  }
}

async function projectFilesIn(backupFolder: string): Promise<string[]> {
  const projects = join(backupFolder, PROJECTS_FOLDER)
  if (!(await pathExists(projects))) return []
  const names = await readdir(projects)
  return names.filter(name => !DATABASE_RUNTIME_FILES.includes(name))
}

export async function applyWorkspaceFiles({ items }: StagedWorkspace): Promise<void> {
  for (const item of items) {
    if (await pathExists(item.live)) {
      await retryFilesystemOperation(() => rename(item.live, item.aside))
      item.isMoved = true
    }
    item.isTouched = true
    await cp(item.source, item.live, { recursive: true })
  }
}

/** True when every item is as it was. One that can't be put back doesn't keep the others. */
export async function rollbackWorkspaceFiles({ items }: StagedWorkspace): Promise<boolean> {
  let isComplete = true
  for (const item of items.toReversed()) {
    try {
      if (item.isMoved) await restoreOriginalPath(item)
      else if (item.isTouched) await removePath(item.live)
    } catch (error) {
      debugLogger.backup('error', `Failed to roll back workspace file ${item.live}`, error)
      isComplete = false
    }
  }
  return isComplete
}

/** Keeps what was moved aside when that is the only copy left. */
export async function cleanupWorkspaceRestore(
  { folder, items }: StagedWorkspace,
  mayRemoveOriginals: boolean,
): Promise<void> {
  const temporary = items.flatMap(({ aside, quarantine }) => [aside, quarantine])
  for (const path of mayRemoveOriginals ? temporary : []) {
    await removePath(path).catch(error =>
      debugLogger.backup(
        'warn',
        `Failed to remove temporary workspace restore file ${path}`,
        error,
      ),
    )
  }
  await removeStaging(folder)
}

const removeStaging = (folder: string) =>
  removePath(folder).catch(error =>
    debugLogger.backup('warn', 'Failed to remove staged workspace restore files', error),
  )
