import { basename, join } from 'node:path'
import { clearDbInstance } from '@main/db/database'
import { getSetupStore } from '@main/storage/setup-record'
import type { SetupRecord } from '@main/storage/setup-store'
import { debugLogger } from '@main/utils/logger'
import { findWorkspace } from './find-workspace'
import { createWorkspaceFolder } from './workspace-folder'
import { validateWorkspaceName } from './workspace-name'

/** What the program around has to do when the writer goes into a workspace. */
export type WorkspaceDoor = {
  /** Ends the work in the open workspace, if there is one; fails while a page still holds text. */
  readonly leave: () => Promise<void>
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
  const projectPath = join(parentFolder, validateWorkspaceName(workspaceName))
  await goInto({ projectPath, name: userName, theme: 'beta-test', tutorial_completed: false }, door)
}

export async function restoreFromExistingFolder(
  chosenFolder: string,
  door: WorkspaceDoor,
): Promise<RestoredWorkspace> {
  const projectPath = await findWorkspace(chosenFolder)
  const known = getSetupStore().get('setup')
  const username = known?.name ?? ''
  const theme = known?.theme || 'beta-test'
  await goInto({ projectPath, name: username, theme, tutorial_completed: true }, door)
  return { projectPath, projectName: basename(projectPath), username }
}

type Choice = Omit<SetupRecord, 'setupComplete' | 'joinedAt'>

let entering: Promise<void> | null = null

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
  await door.leave()
  await createWorkspaceFolder(choice.projectPath)
  store.set('setup', { ...choice, setupComplete: true, joinedAt: before?.joinedAt || Date.now() })
  try {
    await door.prepare()
  } catch (error) {
    clearDbInstance()
    if (before) store.set('setup', before)
    else store.delete('setup')
    debugLogger.system('error', 'The workspace could not be set up', error)
    throw error
  }
  await (before?.setupComplete ? door.startAgain() : door.enter())
}
