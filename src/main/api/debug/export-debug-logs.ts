/*
 * Writes a JSON report to a place the writer picks, made of log entries, the spellcheck
 * diagnostics handed in by the caller and the state of the database. The logs are fetched before
 * the save dialog opens and the database facts after it, so a cancel costs no database read.
 */
import type { Shell } from '@desktop-shell'
import { chooseSavePath } from '@main/api/export/save-dialog'
import { dialogTexts } from '@main/language-packs/interface-texts'
import { writeFileAtomic } from '@main/storage/atomic-write'
import { debugLogger, type LogLevel } from '@main/utils/logger'
import { collectDatabaseExportDiagnostics } from './database-diagnostics'

/** Saves the log with the diagnostics that support asks for. Returns the path, or null on cancel. */
export async function exportDebugLogs(
  shell: Pick<Shell, 'dialogs'>,
  level: LogLevel | 'all',
  spellcheckDiagnostics: object,
) {
  const logs = level === 'all' ? debugLogger.getLogs() : debugLogger.getLogsByLevel(level)
  // One timestamp serves both the report and the file name. Colons and dots become hyphens there,
  // so 03:04:05.678Z turns into 03-04-05-678Z.
  const exportedAt = new Date().toISOString()
  const filePath = await chooseSavePath(shell, {
    title: dialogTexts().exportDebugLogs,
    fileName: `larkspine-debug-logs-${exportedAt.replace(/[:.]/g, '-')}.json`,
    filters: [{ name: 'JSON', extensions: ['json'] }],
  })
  if (!filePath) return null
  const database = await collectDatabaseExportDiagnostics()
  const report = {
    exported_at: exportedAt,
    level,
    count: logs.length,
    spellcheck_diagnostics: spellcheckDiagnostics,
    database_diagnostics: { user_database: database },
    logs,
  }
  await writeFileAtomic(filePath, JSON.stringify(report, null, 2))
  // The results for unfinished setup, a missing file and an error lack this key, so they are
  // logged as 'unavailable'.
  const hasDatabaseDiagnostics = 'integrity_check' in database
  debugLogger.system('info', 'Debug logs exported', {
    filePath,
    level,
    count: logs.length,
    hasDatabaseDiagnostics,
    databaseIntegrityStatus: hasDatabaseDiagnostics ? database.status : 'unavailable',
  })
  return filePath
}
