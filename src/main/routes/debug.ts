import type { Shell } from '@desktop-shell'
import { exportDebugLogs } from '@main/api/debug/export-debug-logs'
import {
  type ImportedMigrationResult,
  runImportedMigrationScript,
} from '@main/api/debug/run-imported-migration'
import { getDatabaseRuntime } from '@main/db/database-runtime'
import { checked } from '@main/ipc/handler-table'
import { dialogTexts } from '@main/language-packs/interface-texts'
import type { SpellcheckService } from '@main/spelling/spellcheck-service'
import { debugLogger } from '@main/utils/logger'
import { testSwitch } from '@main/utils/test-switch'
import { z } from 'zod'

const levelSchema = z.enum(['all', 'info', 'warn', 'error', 'success', 'debug']).default('all')

export const createDebugIpcHandlers = (shell: Shell, spelling: SpellcheckService) => ({
  getDebugLogs: () => debugLogger.getLogs(),
  clearDebugLogs: () => debugLogger.clearLogs(),
  exportDebugLogs: checked([levelSchema], level =>
    exportDebugLogs(shell, level, spelling.getSpellcheckDiagnosticsSnapshot()),
  ),
  getMigrationDebugInfo: () => getDatabaseRuntime().migrationDebugInfo,
  runImportedMigrationScript: async (): Promise<ImportedMigrationResult> => {
    const path =
      testSwitch('LARKSPINE_E2E_IMPORTED_MIGRATION_SCRIPT_PATH') ?? (await chooseScript(shell))
    if (!path) return { cancelled: true, message: 'Migration import cancelled.' }
    return runImportedMigrationScript(path)
  },
})

/** Null when the writer cancels, in the file dialog or at the question after it. */
async function chooseScript({ dialogs, focusedWindow }: Shell): Promise<string | null> {
  const { filePaths } = await dialogs.open(focusedWindow, {
    title: dialogTexts().selectMigrationScript,
    selects: 'file',
    filters: [{ name: 'JavaScript', extensions: ['js', 'mjs', 'cjs'] }],
  })
  const [path] = filePaths
  if (!path) return null
  const { runScript } = dialogTexts()
  const button = await dialogs.message(focusedWindow, {
    type: 'warning',
    message: runScript.message,
    detail: `${path}\n\n${runScript.detail}`,
    buttons: [runScript.cancel, runScript.run],
  })
  return button === 1 ? path : null
}
