import { withDatabaseClosed } from '../../db/database'
import { setupDatabaseWithMigrations } from '../../db/migrate'
import { verifyDatabase } from '../../db/worker/database-thread'
import {
  type DatabaseSwap,
  installStagedDatabase,
  makeSwapToken,
  planDatabaseSwap,
  putDatabaseBack,
  stageDatabase,
} from '../../storage/database-swap'
import { flushFile, pathExists, removePath } from '../../storage/paths'
import { getProjectDir } from '../../storage/setup-record'
import { debugLogger } from '../../utils/logger'
import {
  applyWorkspaceFiles,
  cleanupWorkspaceRestore,
  rollbackWorkspaceFiles,
  type StagedWorkspace,
  stageWorkspaceFiles,
} from './workspace-items'

export type DatabaseReplacement = {
  /** The database file to copy. */
  readonly source: string
  /** A backup whose files beside the database come back too. */
  readonly workspaceBackup?: string | undefined
  /** Changes the copy before it goes live. */
  readonly adapt?: ((stagedPath: string) => void) | undefined
  /** The last word, at the moment when the live database closes: whatever it throws stops the swap. */
  readonly beforeSwap?: () => void
  /** Takes over what the live database was, in place of its removal. */
  readonly keepReplaced?: (swap: DatabaseSwap) => Promise<void>
}

/** The workspace is neither as it was nor replaced; the message says where the original lies. */
export class IncompleteRollbackError extends Error {
  constructor(places: string, cause: unknown) {
    super(
      `Restore failed and rollback could not complete. Original data was preserved at: ${places}`,
      { cause },
    )
  }
}

/** Replaces the live database by a copy of another. Either all of that happens or nothing. */
export async function replaceDatabaseAtomically(replacement: DatabaseReplacement): Promise<void> {
  const dataFolder = await getProjectDir()
  const token = makeSwapToken()
  const swap = planDatabaseSwap(dataFolder, token)
  const { workspaceBackup, keepReplaced = removeReplaced } = replacement
  let workspace: StagedWorkspace | undefined
  let isUndone = true
  try {
    workspace = workspaceBackup
      ? await stageWorkspaceFiles(workspaceBackup, dataFolder, token)
      : undefined
    await prepare(swap, replacement)
    await install(swap, replacement)
    if (workspace) await applyWorkspaceFiles(workspace)
  } catch (error) {
    debugLogger.backup('error', 'Database restore failed; rolling back', error)
    isUndone = await undo(swap, workspace)
    if (!isUndone) throw await incompleteRollback(swap, workspace, error)
    throw error
  } finally {
    if (workspace) await cleanupWorkspaceRestore(workspace, isUndone)
    await removeStaged(swap)
  }
  await keepReplaced(swap)
}

async function prepare(swap: DatabaseSwap, { source, adapt }: DatabaseReplacement): Promise<void> {
  await stageDatabase(source, swap)
  await verifyDatabase(swap.staged, 'restore')
  adapt?.(swap.staged)
  await flushFile(swap.staged)
}

async function install(
  swap: DatabaseSwap,
  { source, beforeSwap }: DatabaseReplacement,
): Promise<void> {
  beforeSwap?.()
  await withDatabaseClosed('the database is being replaced', () => installStagedDatabase(swap))
  setupDatabaseWithMigrations({ verifiedStartupBackupPath: source })
}

/** False when something of the old state could not be put back. */
async function undo(swap: DatabaseSwap, workspace: StagedWorkspace | undefined): Promise<boolean> {
  const isWorkspaceBack = workspace ? await rollbackWorkspaceFiles(workspace) : true
  if (swap.moved.length === 0 && !swap.isInstalled) return isWorkspaceBack
  try {
    await withDatabaseClosed('the database is being rolled back', () => putDatabaseBack(swap))
    return isWorkspaceBack
  } catch (error) {
    debugLogger.backup('error', 'Failed to roll back database restore', error)
    return false
  }
}

async function incompleteRollback(
  swap: DatabaseSwap,
  workspace: StagedWorkspace | undefined,
  cause: unknown,
): Promise<Error> {
  const left: string[] = []
  for (const { aside } of [...swap.moved, ...(workspace?.items ?? [])]) {
    if (await pathExists(aside)) left.push(aside)
  }
  const places = left.join(', ') || 'unknown path'
  return new IncompleteRollbackError(places, cause)
}

async function removeStaged({ staged }: DatabaseSwap): Promise<void> {
  try {
    for (const suffix of ['', '-wal', '-shm']) await removePath(staged + suffix)
  } catch (error) {
    debugLogger.backup('warn', 'Failed to remove temporary restore database', error)
  }
}

async function removeReplaced({ moved }: DatabaseSwap): Promise<void> {
  for (const { aside } of moved) {
    await removePath(aside).catch(error =>
      debugLogger.backup('warn', `Failed to remove old database runtime file ${aside}`, error),
    )
  }
}
