/*
 * Describes the state of the workspace database as an object with a status, going from unfinished
 * setup through a missing file to the description that the database thread reads.
 */
import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { readDatabaseDescription } from '@main/db/worker/database-thread'
import { checkSetup, getProjectDir, WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import { messageOf } from '@shared/utils/message-of'

/** Never fails: the export is wanted most when the database can't be opened. */
export async function collectDatabaseExportDiagnostics() {
  // Declared outside the `try` so that a failure can still report the path, or null if it came
  // before the path was known.
  let path: string | null = null
  try {
    if (!checkSetup()) return { status: 'setup_incomplete', path } as const
    path = join(await getProjectDir(), WORKSPACE_DB_FILE)
    if (!existsSync(path)) return { status: 'missing_database', path } as const
    return await readDatabaseDescription(path)
  } catch (error) {
    return { status: 'error', path, error: messageOf(error) } as const
  }
}
