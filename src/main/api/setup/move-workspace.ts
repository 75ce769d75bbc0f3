/*
 * Renames the workspace folder, moves it under another parent, or switches to a different existing
 * one. The first two differ only in how they choose and check the new path; a shared routine then
 * saves open text and hands over to the transfer. Switching moves nothing: it changes the recorded
 * path with the database closed and starts again. All of them run through the backup queue, and
 * their checks come before the flush, so a refused path leaves the workspace as it was.
 */
import { stat } from 'node:fs/promises'
import { basename, dirname, join, resolve, sep } from 'node:path'
import { withDatabaseClosed } from '@main/db/database'
import { runBackupOperation } from '@main/storage/operation-queue'
import { pathExists } from '@main/storage/paths'
import { appDirectoryName, getSetupFromStore, updateSetupRecord } from '@main/storage/setup-record'
import { debugLogger } from '@main/utils/logger'
import { validateWorkspaceName } from '@shared/storage/workspace-name'
import type { WorkspaceDoor } from './enter-workspace'
import { databasePathIn, type OnMoved, transferWorkspaceUnsafe } from './transfer-workspace'
import { refuseProgramFolder } from './workspace-folder'

export type MoveHooks = {
  /** Fails while a page still holds text. */
  readonly flush: () => Promise<void>
  readonly onMoved: OnMoved
}

export const renameWorkspace = (text: string, hooks: MoveHooks) =>
  moveWorkspace(hooks, async oldPath => {
    const name = validateWorkspaceName(text)
    if (name === basename(oldPath)) throw new Error('Workspace already has that name')
    const newPath = join(dirname(oldPath), name)
    // From "Books" to "books", a disk that ignores case would report the workspace itself as a
    // folder in the way, so the check for an existing one is left out.
    const isCaseOnly = name.toLowerCase() === basename(oldPath).toLowerCase()
    if (!isCaseOnly && (await pathExists(newPath))) {
      throw new Error(`A folder named "${name}" already exists in this location`)
    }
    return newPath
  })

export const relocateWorkspace = (destinationParent: string, hooks: MoveHooks) =>
  moveWorkspace(hooks, async oldPath => {
    if (!destinationParent.trim()) throw new Error('Destination folder is required')
    const parent = resolve(destinationParent)
    if (!(await pathExists(parent))) throw new Error(`Destination folder does not exist: ${parent}`)
    if (!(await stat(parent)).isDirectory()) throw new Error('Destination must be a folder')
    const newPath = join(parent, basename(oldPath))
    if (newPath === oldPath) throw new Error('Workspace is already in that location')
    // The separator matters: "/a/Books2/Books" is not inside "/a/Books", though the text begins
    // alike. Choosing "/a/Books/Notes" gives "/a/Books/Notes/Books", which is refused.
    if (newPath.startsWith(oldPath + sep)) {
      throw new Error('Cannot move workspace into one of its own subfolders')
    }
    if (await pathExists(newPath)) {
      throw new Error(`Destination already contains a "${basename(oldPath)}" folder`)
    }
    await refuseProgramFolder(newPath)
    return newPath
  })

/** Queued: a backup or a sync must not lose its folder half-way. */
const moveWorkspace = (hooks: MoveHooks, chooseNewPath: (oldPath: string) => Promise<string>) =>
  runBackupOperation(async () => {
    // Read inside the queued operation, so that a move that waited behind another starts from the
    // path recorded by then.
    const oldPath = resolve(getSetupFromStore().projectPath)
    if (!(await pathExists(oldPath))) {
      throw new Error(`Current workspace path does not exist: ${oldPath}`)
    }
    const newPath = await chooseNewPath(oldPath)
    // Must come before the transfer, which closes the database. If it rejects, nothing has been
    // moved or recorded yet.
    await hooks.flush()
    await transferWorkspaceUnsafe(oldPath, newPath, hooks.onMoved)
    return { oldPath, newPath, workspaceName: basename(newPath) }
  })

type Door = Pick<WorkspaceDoor, 'inspect' | 'flush' | 'startAgain'>

/** Switches to another existing workspace folder and restarts. Nothing is moved. */
export const updateWorkspaceLocation = (folder: string, door: Door) =>
  runBackupOperation(async () => {
    const { projectPath } = getSetupFromStore()
    const paths = { oldPath: resolve(projectPath), newPath: await checkWorkspacePath(folder) }
    // Choosing the current folder again ends here, without a flush or a restart.
    if (paths.newPath === paths.oldPath) return paths
    // Comes before the flush and the change of the record, so an error thrown here leaves the
    // set-up untouched.
    door.inspect(paths.newPath)
    await door.flush()
    // Held until the program ends: the old page must not save by row id into the other workspace.
    await withDatabaseClosed('the workspace changes', async () => {
      updateSetupRecord({ projectPath: paths.newPath })
      debugLogger.system('info', 'Workspace location updated', paths)
      // If the restart fails, the record gets its earlier path back, exactly as it was stored and
      // not in resolved form, and the caller still receives the error.
      await door.startAgain().catch(error => {
        updateSetupRecord({ projectPath })
        throw error
      })
    })
    return paths
  })

async function checkWorkspacePath(folder: string): Promise<string> {
  if (!folder.trim()) throw new Error('Workspace folder is required')
  const path = resolve(folder)
  if (!(await pathExists(path))) throw new Error(`Workspace folder does not exist: ${path}`)
  if (!(await stat(path)).isDirectory()) throw new Error('Workspace path must be a folder')
  if (await pathExists(databasePathIn(path))) return path
  throw new Error(
    `There is no workspace in this folder. Choose the one that “${appDirectoryName}” lies in. How to begin with a backup stands in the help, under “Backups and recovery”.`,
  )
}
