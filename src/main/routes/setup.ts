import { onboardingTexts } from '@content/english/onboarding'
import type { OpenDialogResult, Shell } from '@desktop-shell'
import {
  completeSetup,
  restoreFromExistingFolder,
  type WorkspaceDoor,
} from '@main/api/setup/enter-workspace'
import { setCurrentProjectId, updateSetupName } from '@main/api/setup/setup-settings'
import { checked } from '@main/ipc/handler-table'
import { getSetupFromStore } from '@main/storage/setup-record'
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
    [folderSchema, z.string(), z.string()],
    (parentFolder, workspaceName, userName) =>
      completeSetup(parentFolder, workspaceName, userName, door),
  ),
  restoreFromExistingFolder: checked([folderSchema], folder =>
    restoreFromExistingFolder(folder, door),
  ),
  getSetup: getSetupFromStore,
  openWorkspaceInFiles: () => shell.openInSystem(getSetupFromStore().projectPath),
  updateSetupName: checked([z.string()], updateSetupName),
  getStartupRecoveryMessage: () => windows.recoveryMessage,
  getStartupStorageAccessBlocked,
})

async function chooseFolder(shell: Shell, windows: AppWindows): Promise<OpenDialogResult> {
  const chosen = testSwitch('LARKSPINE_E2E_OPEN_DIALOG_PATH')
  if (chosen) return { canceled: false, filePaths: [chosen] }
  const title = onboardingTexts.setup.storage.chooseFolder
  return shell.dialogs.open(windows.setup, { title, selects: 'folder' })
}
