import { existsSync } from 'node:fs'
import { basename, dirname, join } from 'node:path'
import type { BackupRecord } from '@main/backup/backup-record'
import { clearDbInstance } from '@main/db/database'
import {
  appDirectoryName,
  getSetupFromStore,
  getSetupStore,
  WORKSPACE_DB_FILE,
} from '@main/storage/setup-record'
import type { SetupRecord } from '@main/storage/setup-store'
import { debugLogger } from '@main/utils/logger'
import { validateWorkspaceName } from '@shared/storage/workspace-name'
import { findWorkspaces } from './find-workspace'
import { type BackupOffer, findOffered, offerBackupsIn, offerBackupsOf } from './offered-backups'
import { offerWorkspaces, type WorkspaceOffer } from './offered-workspaces'
import { databasePathIn } from './transfer-workspace'
import { resolveTypedFolder } from './typed-folder'
import { createWorkspaceFolder, refuseProgramFolder } from './workspace-folder'

/** What the program around has to do when the writer goes into a workspace. */
export type WorkspaceDoor = {
  /** Fails when the folder holds a database that this program can't open. */
  readonly inspect: (projectPath: string) => void
  /** Why a workspace did not open, in the writer's words. */
  readonly explain: (error: unknown) => string
  /** Stores what the open workspace's page holds; fails when that is not possible. */
  readonly flush: () => Promise<void>
  /** Closes the window of the open workspace, if there is one. */
  readonly leave: () => void
  /** Undoes `leave` after the new workspace could not be made ready. */
  readonly comeBack: (reason: unknown) => Promise<void>
  /** Puts a backup into the workspace that the set-up record names. */
  readonly restore: (backup: BackupRecord) => Promise<void>
  /** Brings the database of the workspace up to date, and makes it when it is new. */
  readonly prepare: () => Promise<void>
  /** Shows the workspace in place of the set-up. */
  readonly enter: () => Promise<void>
  /** The same when another workspace was open: whatever still knows that one must end. */
  readonly startAgain: () => Promise<void>
}

export type RestoredWorkspace = {
  readonly projectPath: string
  readonly projectName: string
  readonly username: string
}

/**
 * Makes a new workspace below the chosen folder, or takes the one that already has this name. With the
 * path of an offered backup, the new one begins as that.
 */
export async function completeSetup(
  parentFolder: string,
  workspaceName: string,
  userName: string,
  door: WorkspaceDoor,
  backupPath?: string,
): Promise<void> {
  const projectPath = join(resolveTypedFolder(parentFolder), validateWorkspaceName(workspaceName))
  await refuseProgramFolder(projectPath)
  const backup = backupPath && findOffered(backupPath).backup
  if (backup && existsSync(databasePathIn(projectPath))) {
    throw new Error(`There is already a workspace called “${basename(projectPath)}” here.`)
  }
  const choice = { projectPath, name: userName, theme: 'beta-test', tutorial_completed: !!backup }
  await goInto(choice, door, backup || undefined)
}

/**
 * Opens the workspace in the folder. Returns the choice where there are several, and the backups found there
 * where there is none that opens.
 */
export async function restoreFromExistingFolder(
  chosenFolder: string,
  door: WorkspaceDoor,
): Promise<RestoredWorkspace | WorkspaceOffer | BackupOffer> {
  const folder = resolveTypedFolder(chosenFolder)
  const [projectPath, ...others] = await findWorkspaces(folder)
  if (projectPath && others.length > 0) return offerWorkspaces([projectPath, ...others])
  if (!projectPath) {
    const offer = await offerBackupsIn(folder)
    if (offer) return offer
    throw new Error(
      `No workspace data found under the selected folder. Expected to find "${WORKSPACE_DB_FILE}" somewhere inside a "${appDirectoryName}" folder. If your cloud service is still copying, try again later. If you used sync, begin a new workspace, and switch sync on there: it brings your books.`,
    )
  }
  try {
    return await reopen(projectPath, door)
  } catch (error) {
    const offer = await offerBackupsOf(projectPath, door.explain(error))
    if (offer) return offer
    throw error
  }
}

/** Puts an offered backup in place of the workspace that it lies in. */
export async function restoreDamagedWorkspace(backupPath: string, door: WorkspaceDoor) {
  const { backup, projectPath } = findOffered(backupPath)
  if (!projectPath) throw new Error('This backup needs a new workspace.')
  return reopen(projectPath, door, backup)
}

async function reopen(
  projectPath: string,
  door: WorkspaceDoor,
  backup?: BackupRecord,
): Promise<RestoredWorkspace> {
  const known = getSetupStore().get('setup')
  const username = known?.name ?? ''
  const theme = known?.theme || 'beta-test'
  await goInto({ projectPath, name: username, theme, tutorial_completed: true }, door, backup)
  return { projectPath, projectName: basename(projectPath), username }
}

/** Begins another workspace beside the open one, which stays as it is. */
export async function beginWorkspaceBeside(wantedName: string, door: WorkspaceDoor): Promise<void> {
  const open = getSetupFromStore()
  const folder = dirname(open.projectPath)
  const number = (taken: number) => (taken === 1 ? wantedName : `${wantedName} ${taken}`)
  let taken = 1
  while (existsSync(join(folder, number(taken)))) taken += 1
  const projectPath = join(folder, validateWorkspaceName(number(taken)))
  await goInto({ projectPath, name: open.name, theme: open.theme, tutorial_completed: true }, door)
}

type Choice = Omit<SetupRecord, 'setupComplete' | 'joinedAt'>

let entering: Promise<void> | null = null

/** No window may be open meanwhile, and the program must not take that for its end. */
export const isEnteringWorkspace = () => entering !== null

/** A second press while the first still works is the same wish. */
function goInto(choice: Choice, door: WorkspaceDoor, backup?: BackupRecord): Promise<void> {
  entering ??= change(choice, door, backup).finally(() => {
    entering = null
  })
  return entering
}

/** Either the workspace is ready and remembered, or everything is as it was before. */
async function change(choice: Choice, door: WorkspaceDoor, backup?: BackupRecord): Promise<void> {
  const store = getSetupStore()
  const before = store.get('setup')
  if (!backup) door.inspect(choice.projectPath)
  await door.flush()
  await createWorkspaceFolder(choice.projectPath)
  door.leave()
  try {
    store.set('setup', { ...choice, setupComplete: true, joinedAt: before?.joinedAt || Date.now() })
    if (backup) await door.restore(backup)
    await door.prepare()
  } catch (error) {
    clearDbInstance()
    if (before) store.set('setup', before)
    else store.delete('setup')
    debugLogger.system('error', 'The workspace could not be set up', error)
    await door.comeBack(error)
    throw error
  }
  await (before?.setupComplete ? door.startAgain() : door.enter())
}
