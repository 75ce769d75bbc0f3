import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { debugLogger } from '../utils/logger'
import type { DatabaseRuntime } from './database-runtime'

/** The schema migrations that ship with the program, or where they were looked for in vain. */
export function findSchemaMigrations(programFolder: string): DatabaseRuntime {
  const folder = join(programFolder, 'migrations')
  const migrationDebugInfo = {
    processCwd: process.cwd(),
    appPath: programFolder,
    possiblePaths: { program: folder },
  }
  if (existsSync(join(folder, 'meta', '_journal.json'))) {
    return { migrationsFolder: folder, migrationDebugInfo }
  }
  const message = 'The schema migrations were not found where they belong'
  debugLogger.database('warn', message, { checkedPaths: migrationDebugInfo.possiblePaths })
  return { migrationsFolder: null, migrationDebugInfo }
}
