/*
 * Serves the requests about readable backups: settings, status, running one now, and choosing the
 * folder. The handlers come from a function because the folder dialog needs the shell; the others
 * need only a checked id, plus the changes when settings are updated.
 */
import type { OpenDialogResult, Shell } from '@desktop-shell'
import { checked } from '@main/ipc/handler-table'
import { interfaceTexts } from '@main/language-packs/interface-texts'
import { forgetLeftCopies } from '@main/readable-backup/computer-record'
import {
  getReadableBackupStatus,
  runReadableBackupNow,
  updateReadableBackupSettings,
} from '@main/readable-backup/requests'
import { getReadableBackupSettings } from '@main/readable-backup/settings'
import { testSwitch } from '@main/utils/test-switch'
import { z } from 'zod'
import { positiveIdSchema } from './arguments'

const ONE_DAY_MS = 24 * 60 * 60 * 1000

/**
 * A value may be missing or null; other keys are dropped. The delay runs from 0 to 86,400,000 ms,
 * both included.
 */
const changesSchema = z.object({
  enabled: z.boolean().nullish(),
  destinationPath: z.string().max(4096).nullish(),
  markdownEnabled: z.boolean().nullish(),
  docxEnabled: z.boolean().nullish(),
  debounceMs: z.int().min(0).max(ONE_DAY_MS).nullish(),
})

export const createReadableBackupIpcHandlers = (shell: Shell) => ({
  getReadableBackupSettings: checked([positiveIdSchema], getReadableBackupSettings),
  getReadableBackupStatus: checked([positiveIdSchema], getReadableBackupStatus),
  updateReadableBackupSettings: checked(
    [positiveIdSchema, changesSchema],
    updateReadableBackupSettings,
  ),
  runReadableBackupNow: checked([positiveIdSchema], runReadableBackupNow),
  forgetLeftReadableCopies: checked([positiveIdSchema], forgetLeftCopies),
  chooseReadableBackupDirectory: () => chooseDirectory(shell),
})

async function chooseDirectory(shell: Shell): Promise<OpenDialogResult> {
  // With the switch set, the answer has the shape of a real dialog result with one folder, and no
  // window opens.
  const chosen = testSwitch('LARKSPINE_E2E_OPEN_DIALOG_PATH')
  if (chosen) return { canceled: false, filePaths: [chosen] }
  // The window and the title are read at the moment of asking, not when the handlers are created.
  return shell.dialogs.open(shell.focusedWindow, {
    title: interfaceTexts().common.readableBackups,
    selects: 'folder',
  })
}
