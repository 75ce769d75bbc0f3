/*
 * Builds the table of requests behind setup: picking a folder, creating, restoring, renaming and
 * moving the workspace, and reading the startup state. A dialog request only returns the picked
 * path, and the page sends that path back in a second request which does the work. Arguments go
 * through `checked` with a zod schema before an operation sees them. Operations that enter a
 * workspace receive the caller's `door`, while renaming and relocating get hooks made from it and
 * run with sync paused.
 */
import type { OpenDialogResult, Shell } from '@desktop-shell'
import {
  completeSetup,
  restoreDamagedWorkspace,
  restoreFromExistingFolder,
  type WorkspaceDoor,
} from '@main/api/setup/enter-workspace'
import {
  relocateWorkspace,
  renameWorkspace,
  updateWorkspaceLocation,
} from '@main/api/setup/move-workspace'
import { setCurrentProjectId, updateSetupName } from '@main/api/setup/setup-settings'
import { checked } from '@main/ipc/handler-table'
import { interfaceTexts } from '@main/language-packs/interface-texts'
import { getSetupFromStore } from '@main/storage/setup-record'
import { syncWorkspaceFolderStore } from '@main/sync/state/sync-stores'
import { withSyncPaused } from '@main/sync/sync-services'
import { testSwitch } from '@main/utils/test-switch'
import type { AppWindows } from '@main/windows/app-windows'
import { z } from 'zod'
import { positiveIdSchema } from './arguments'

export type SetupRouteOptions = {
  readonly shell: Shell
  readonly windows: AppWindows
  readonly door: WorkspaceDoor
  readonly getStartupStorageAccessBlocked: () => boolean
}

/**
 * Refuses an empty path here, whereas the requests with a plain `z.string()` let one through to
 * their operation.
 */
const folderSchema = z.string().min(1)

export const createSetupIpcHandlers = ({
  shell,
  windows,
  door,
  getStartupStorageAccessBlocked,
}: SetupRouteOptions) => ({
  getCurrentProjectId: getSetupFromStore,
  setCurrentProjectId: checked([positiveIdSchema.nullable()], setCurrentProjectId),
  openSetupDialog: () => chooseFolder(shell, windows),
  completeSetup: checked(
    [folderSchema, z.string(), z.string(), z.string().optional()],
    (parentFolder, workspaceName, userName, backupPath) =>
      completeSetup(parentFolder, workspaceName, userName, door, backupPath),
  ),
  restoreFromExistingFolder: checked([folderSchema], folder =>
    restoreFromExistingFolder(folder, door),
  ),
  restoreDamagedWorkspace: checked([z.string()], backupPath =>
    restoreDamagedWorkspace(backupPath, door),
  ),
  getSetup: getSetupFromStore,
  openWorkspaceRelocationDialog: () => chooseDestination(shell),
  renameWorkspace: checked([z.string()], name =>
    withSyncPaused(() => renameWorkspace(name, moveHooks(door))),
  ),
  relocateWorkspace: checked([z.string()], parent =>
    withSyncPaused(() => relocateWorkspace(parent, moveHooks(door))),
  ),
  updateWorkspaceLocation: checked([z.string()], folder => updateWorkspaceLocation(folder, door)),
  // The path is read from the setup record on each call, so after a move this opens the folder
  // recorded at that moment.
  openWorkspaceInFiles: () => shell.openInSystem(getSetupFromStore().projectPath),
  updateSetupName: checked([z.string()], updateSetupName),
  // Read when the page asks, not when the table is built. Without a recovery the answer is null,
  // not undefined.
  getStartupRecoveryMessage: () => windows.recovery?.message ?? null,
  getStartupRecoveryReason: () => windows.recovery?.reason ?? null,
  getStartupStorageAccessBlocked,
})

/**
 * `move` is passed on without its store, so it has to work without `this`.
 */
const moveHooks = ({ flush }: WorkspaceDoor) => ({ flush, onMoved: syncWorkspaceFolderStore.move })

async function chooseDestination(shell: Shell): Promise<OpenDialogResult> {
  // A test can answer the dialog in advance: a switch value of "/tmp/new" returns `filePaths:
  // ['/tmp/new']` in the shape of a confirmed dialog, and no dialog opens. An empty value falls
  // through to the real dialog.
  const chosen = testSwitch('LARKSPINE_E2E_WORKSPACE_RELOCATION_DIALOG_PATH')
  if (chosen) return { canceled: false, filePaths: [chosen] }
  const title = interfaceTexts().setup.storage.chooseFolder
  return shell.dialogs.open(shell.focusedWindow, { title, selects: 'folder' })
}

async function chooseFolder(shell: Shell, windows: AppWindows): Promise<OpenDialogResult> {
  const chosen = testSwitch('LARKSPINE_E2E_OPEN_DIALOG_PATH')
  if (chosen) return { canceled: false, filePaths: [chosen] }
  const title = interfaceTexts().setup.storage.chooseFolder
  // Attached to the setup window, while the relocation dialog belongs to whichever window has the
  // focus.
  return shell.dialogs.open(windows.setup, { title, selects: 'folder' })
}
