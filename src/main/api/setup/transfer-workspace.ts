import { rename } from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'
import { moveEditorRecoveries } from '@main/api/editor-save/recovery-copies'
import { moveWorkspaceCopies } from '@main/backup/copies/copy-folder'
import { withDatabaseClosed } from '@main/db/database'
import { moveReadableCopies } from '@main/readable-backup/computer-record'
import { retryFilesystemOperation } from '@main/storage/filesystem-retry'
import { pathExists, removePath } from '@main/storage/paths'
import {
  appDirectoryName,
  getSetupFromStore,
  getSetupStore,
  updateSetupRecord,
  WORKSPACE_DB_FILE,
} from '@main/storage/setup-record'
import type { WorkspaceMove } from '@main/storage/setup-store'
import { debugLogger } from '@main/utils/logger'
import { copyWorkspaceFolder } from './copy-workspace-folder'

/** Lets other areas re-point what they have stored about the folder. */
export type OnMoved = (from: string, to: string) => void

const dataFolderIn = (workspace: string) => join(workspace, appDirectoryName)

export const databasePathIn = (workspace: string) =>
  join(dataFolderIn(workspace), WORKSPACE_DB_FILE)

/**
 * Moves the workspace folder and switches the set-up record, or leaves both as they were. The move is
 * noted first, so that the next start finds the folder if the program ends in between.
 */
export async function transferWorkspaceUnsafe(from: string, to: string, onMoved: OnMoved) {
  const via = join(dirname(to), `.larkspine-rename-${process.pid}-${Date.now()}`)
  const move = { from, via, to, recordedPath: getSetupFromStore().projectPath, isCopy: false }
  const isCopy = await withDatabaseClosed('the workspace moves', async () => {
    try {
      noteMove(move)
      move.isCopy = !(await tryRename(move))
      if (move.isCopy) await copyIntoPlace(move)
      updateSetupRecord({ projectPath: to })
    } catch (error) {
      debugLogger.system('error', 'Workspace move failed', { from, to, error })
      await rollBack(move).catch(failure =>
        debugLogger.system('error', 'Failed to roll back the workspace move', { ...move, failure }),
      )
      throw error
    }
    finishMove(move, onMoved)
    return move.isCopy
  })
  if (isCopy) await removeCopiedSource(from)
  debugLogger.system('success', 'Workspace moved', { from, to, isCopy })
}

const noteMove = (move: WorkspaceMove) => getSetupStore().set('workspaceMove', move)

const isCaseOnly = ({ from, to }: WorkspaceMove) =>
  dirname(from) === dirname(to) && basename(from).toLowerCase() === basename(to).toLowerCase()

async function moveFolder(from: string, to: string): Promise<void> {
  if (await pathExists(to)) {
    throw new Error(`A folder named "${basename(to)}" already exists in this location`)
  }
  await retryFilesystemOperation(() => rename(from, to))
}

/** False when the folder has to be copied: to another drive, or out of a macOS cloud folder. */
async function tryRename(move: WorkspaceMove): Promise<boolean> {
  const { from, via, to } = move
  try {
    // Where case is ignored, the new name is taken until the folder has left the old one.
    if (isCaseOnly(move)) await moveFolder(from, via)
    await moveFolder(isCaseOnly(move) ? via : from, to)
    return true
  } catch (error) {
    const code = error instanceof Error && 'code' in error && error.code
    if (isCaseOnly(move) || (code !== 'EXDEV' && code !== 'EDEADLK')) throw error
    if (!(await pathExists(to))) return false
    const message = `The workspace was only partly moved. Both "${from}" and "${to}" were left in place.`
    throw new Error(message, { cause: error })
  }
}

/** Under a hidden name until it is verified, so that half a copy never blocks the next try. */
async function copyIntoPlace(move: WorkspaceMove): Promise<void> {
  debugLogger.system('warn', 'Rename refused; copying workspace instead', move)
  noteMove(move)
  await copyWorkspaceFolder(move.from, move.via)
  noteMove({ ...move, isVerified: true })
  await moveFolder(move.via, move.to)
}

/** Decides by what lies on the disk, since it also runs at the start after a crash. */
async function rollBack(move: WorkspaceMove): Promise<void> {
  const { from, via, to, isCopy } = move
  if (isCopy) {
    const isCopyInPlace =
      getSetupStore().get('workspaceMove')?.isVerified && !(await pathExists(via))
    await removePath(isCopyInPlace ? to : via)
  } else if (!(await pathExists(databasePathIn(from)))) {
    await moveFolder((await pathExists(via)) ? via : to, from)
  }
  getSetupStore().delete('workspaceMove')
}

/** The record names the new folder; nothing fails the move now. What is left undone, the next start does. */
function finishMove({ from, to, recordedPath }: WorkspaceMove, onMoved: OnMoved): void {
  const followed = [
    () => moveEditorRecoveries(databasePathIn(recordedPath), databasePathIn(to)),
    () => moveWorkspaceCopies(dataFolderIn(recordedPath), dataFolderIn(to)),
    () => moveReadableCopies(recordedPath, to),
    () => onMoved(from, to),
  ].map(tryToFollow)
  if (followed.every(Boolean)) tryToFollow(() => getSetupStore().delete('workspaceMove'))
}

function tryToFollow(step: () => void): boolean {
  try {
    step()
    return true
  } catch (error) {
    debugLogger.system('warn', 'A record could not follow the moved workspace', error)
    return false
  }
}

const removeCopiedSource = (path: string) =>
  removePath(path).catch(error =>
    debugLogger.system('warn', 'Could not remove the original workspace', { path, error }),
  )

/** At the start: finishes a move whose folder has arrived, and undoes any other. Never fails. */
export async function settleInterruptedWorkspaceMove(onMoved: OnMoved): Promise<void> {
  const move = getSetupStore().get('workspaceMove')
  if (!move) return
  try {
    const { projectPath } = getSetupFromStore()
    if (projectPath === move.to) return finishMove(move, onMoved)
    if (projectPath !== move.recordedPath) return getSetupStore().delete('workspaceMove')
    if (!(await hasArrived(move))) return await rollBack(move)
    updateSetupRecord({ projectPath: move.to })
    finishMove(move, onMoved)
  } catch (error) {
    debugLogger.system('error', 'An interrupted workspace move could not be settled', error)
  }
}

async function hasArrived({ from, to, isVerified }: WorkspaceMove): Promise<boolean> {
  if (!(await pathExists(databasePathIn(to)))) return false
  return isVerified === true || !(await pathExists(databasePathIn(from)))
}
