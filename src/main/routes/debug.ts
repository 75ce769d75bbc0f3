/*
 * Gives the debug page its logs, the migration details and a way to run a migration script from a
 * file. A log export also takes a fresh spellcheck snapshot.
 */
import type { Shell } from '@desktop-shell'
import { chooseMigrationScript } from '@main/api/debug/choose-migration-script'
import { exportDebugLogs } from '@main/api/debug/export-debug-logs'
import {
  type ImportedMigrationResult,
  runImportedMigrationScript,
} from '@main/api/debug/run-imported-migration'
import { getDatabaseRuntime } from '@main/db/database-runtime'
import { checked } from '@main/ipc/handler-table'
import type { SpellcheckService } from '@main/spelling/spellcheck-service'
import { debugLogger } from '@main/utils/logger'
import { z } from 'zod'

/**
 * The default stands in for undefined only; null or an unknown level is refused.
 */
const levelSchema = z.enum(['all', 'info', 'warn', 'error', 'success', 'debug']).default('all')

export const createDebugIpcHandlers = (shell: Shell, spelling: SpellcheckService) => ({
  // Called on `debugLogger` itself, so the method keeps its `this`.
  getDebugLogs: () => debugLogger.getLogs(),
  clearDebugLogs: () => debugLogger.clearLogs(),
  exportDebugLogs: checked([levelSchema], level =>
    exportDebugLogs(shell, level, spelling.getSpellcheckDiagnosticsSnapshot()),
  ),
  // Read from the runtime at each request, not when the handlers are made.
  getMigrationDebugInfo: () => getDatabaseRuntime().migrationDebugInfo,
  runImportedMigrationScript: async (): Promise<ImportedMigrationResult> => {
    const path = await chooseMigrationScript(shell)
    // Choosing no file is a normal answer, not an error, and no script is run.
    if (!path) return { cancelled: true, message: 'Migration import cancelled.' }
    return runImportedMigrationScript(path)
  },
})
