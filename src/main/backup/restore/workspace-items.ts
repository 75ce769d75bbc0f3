import { cp, mkdtemp, readdir, rename } from 'node:fs/promises'
import { join } from 'node:path'
import { type MovedPath, movedPathFor, restoreOriginalPath } from '../../storage/database-swap'
import { retryFilesystemOperation } from '../../storage/filesystem-retry'
import { pathExists, removePath } from '../../storage/paths'
import { debugLogger } from '../../utils/logger'
import { PROJECTS_FOLDER } from './backup-contents'
import { copyFromBackup, filesInBackup } from './backup-files'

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
    for await (const file of filesInBackup(join(backupFolder, PROJECTS_FOLDER))) {
      if (!(await copyFromBackup(file, folder)))
        throw new Error(`${file.path} of the backup is damaged`)
    }
    const items = (await readdir(folder)).map(name => ({
      ...movedPathFor(dataFolder, name, token),
      source: join(folder, name),
      isMoved: false,
      isTouched: false,
    }))
    return { folder, items }
  } catch (error) {
    await removeStaging(folder)
    throw error
  }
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
