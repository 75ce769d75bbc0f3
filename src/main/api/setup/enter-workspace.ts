import { basename, join } from 'node:path'
import { clearDbInstance } from '@main/db/database'
import { getSetupStore } from '@main/storage/setup-record'
import type { SetupRecord } from '@main/storage/setup-store'
import { debugLogger } from '@main/utils/logger'
import { validateWorkspaceName } from '@shared/storage/workspace-name'
import { findWorkspace } from './find-workspace'
import { resolveTypedFolder } from './typed-folder'
import { createWorkspaceFolder, refuseProgramFolder } from './workspace-folder'

/** What the program around has to do when the writer goes into a workspace. */
export type WorkspaceDoor = {
  /** Fails when the folder holds a database that this program can't open. */
  readonly inspect: (projectPath: string) => void
  /** Stores what the open workspace's page holds; fails when that is not possible. */
  readonly flush: () => Promise<void>
  /** Closes the window of the open workspace, if there is one. */
  readonly leave: () => void
  /** Undoes `leave` after the new workspace could not be made ready. */
  readonly comeBack: (reason: unknown) => Promise<void>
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

/** Makes a new workspace below the chosen folder, or takes the one that already has this name. */
export async function completeSetup(
  parentFolder: string,
  workspaceName: string,
  userName: string,
  door: WorkspaceDoor,
): Promise<void> {
  const projectPath = join(resolveTypedFolder(parentFolder), validateWorkspaceName(workspaceName))
  await refuseProgramFolder(projectPath)
  await goInto({ projectPath, name: userName, theme: 'beta-test', tutorial_completed: false }, door)
}

export async function restoreFromExistingFolder(
  chosenFolder: string,
  door: WorkspaceDoor,
): Promise<RestoredWorkspace> {
  const projectPath = await findWorkspace(resolveTypedFolder(chosenFolder))
  const known = getSetupStore().get('setup')
  const username = known?.name ?? ''
  const theme = known?.theme || 'beta-test'
  await goInto({ projectPath, name: username, theme, tutorial_completed: true }, door)
  return { projectPath, projectName: basename(projectPath), username }
}

type Choice = Omit<SetupRecord, 'setupComplete' | 'joinedAt'>

let entering: Promise<void> | null = null

/** No window may be open meanwhile, and the program must not take that for its end. */
export const isEnteringWorkspace = () => entering !== null

/** A second press while the first still works is the same wish. */
function goInto(choice: Choice, door: WorkspaceDoor): Promise<void> {
  entering ??= change(choice, door).finally(() => {
    entering = null
  })
  return entering
}

/** Either the workspace is ready and remembered, or everything is as it was before. */
async function change(choice: Choice, door: WorkspaceDoor): Promise<void> {
  const store = getSetupStore()
  const before = store.get('setup')
  door.inspect(choice.projectPath)
  await door.flush()
  await createWorkspaceFolder(choice.projectPath)
  door.leave()
  try {
    store.set('setup', { ...choice, setupComplete: true, joinedAt: before?.joinedAt || Date.now() })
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
