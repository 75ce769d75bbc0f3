import { existsSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { debugLogger } from '../utils/logger'
import { isCheckout } from '../utils/test-switch'
import type { DatabaseRuntime } from './database-runtime'

/** The schema migrations that ship with the program, or where they were looked for in vain. */
export function findSchemaMigrations(programFolder: string): DatabaseRuntime {
  const folder = join(programFolder, 'migrations')
  const migrationDebugInfo = {
    isDev: isCheckout(),
    processCwd: process.cwd(),
    appPath: programFolder,
    __dirname: dirname(fileURLToPath(import.meta.url)),
    possiblePaths: { program: folder },
  }
  if (existsSync(join(folder, 'meta', '_journal.json'))) {
    return { migrationsFolder: folder, migrationDebugInfo }
  }
  const message = 'The schema migrations were not found where they belong'
  debugLogger.database('warn', message, { checkedPaths: migrationDebugInfo.possiblePaths })
  return { migrationsFolder: null, migrationDebugInfo }
}
