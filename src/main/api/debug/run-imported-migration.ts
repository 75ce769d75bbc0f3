/*
 * Runs a JavaScript file as a one-time change to the workspace database.
 * `runImportedMigrationScript` checks the path, hashes the text and queues the work as a backup
 * operation, in which `runOnceUnsafe` looks for the marker, makes a backup, loads the script and
 * applies it. The marker is made from the text and not from the path, so an edited file counts as
 * a new script, and a copy under another name as one that has run.
 */
import { existsSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { basename } from 'node:path'
import { createBackupUnsafe } from '@main/backup/create-backup'
import { getSqliteConnection, noteOutsideChange } from '@main/db/database'
import { hasRecordedMigration } from '@main/db/migration-history'
import { withSqliteDatabase } from '@main/db/open-database'
import { runBackupOperation } from '@main/storage/operation-queue'
import { getAppVersion } from '@main/utils/app-version'
import { hashString } from '@main/utils/hash'
import { debugLogger } from '@main/utils/logger'
import { applyRunner, loadRunner } from './migration-script'

const IMPORTED_MIGRATION_PREFIX = 'imported_script_migration:'

/**
 * A refused path gives a message without `hash`, `alreadyApplied` or `changes`; a script that ran
 * now or earlier gives all three. Failures while running are thrown instead.
 */
export type ImportedMigrationResult = {
  readonly cancelled: boolean
  readonly message: string
  readonly scriptPath?: string
  readonly hash?: string
  readonly alreadyApplied?: boolean
  /** Rows that the script inserted, updated or deleted. */
  readonly changes?: number
}

/** Runs a script of the writer's choice once, in one transaction, after a verified backup. */
export async function runImportedMigrationScript(
  scriptPath: string,
): Promise<ImportedMigrationResult> {
  const chosen = { cancelled: false, scriptPath }
  if (!/\.[mc]?js$/i.test(scriptPath)) {
    const message = 'Imported migrations must be JavaScript files (.js, .mjs, or .cjs).'
    return { ...chosen, message }
  }
  if (!existsSync(scriptPath)) return { ...chosen, message: 'Migration script file was not found.' }
  const hash = hashString(await readFile(scriptPath, 'utf8'))
  const changes = await runBackupOperation(() => runOnceUnsafe(scriptPath, hash)).catch(error => {
    debugLogger.database('error', 'Imported migration script failed', { scriptPath, error })
    throw error
  })
  // Null is kept apart from 0, which stands for a script that ran and changed no rows.
  if (changes === null) {
    const message = 'This imported migration file was already applied.'
    return { ...chosen, hash, alreadyApplied: true, changes: 0, message }
  }
  debugLogger.database('success', 'Imported migration script applied', {
    scriptPath,
    hash,
    changes,
  })
  const message = 'Imported migration executed successfully.'
  return { ...chosen, hash, alreadyApplied: false, changes, message }
}

/** Returns the number of changed rows, or null when this script has run before. */
async function runOnceUnsafe(scriptPath: string, hash: string): Promise<number | null> {
  const marker = `${IMPORTED_MIGRATION_PREFIX}${hash}`
  // Checked before the backup, so a repeated run doesn't make another one. The check inside the
  // immediate transaction is the binding one, as no other connection can write the marker after
  // it.
  if (hasRecordedMigration(getSqliteConnection(), [marker])) return null
  await createBackupUnsafe(
    `Automatic backup before running ${basename(scriptPath)}`,
    getAppVersion(),
  )
  // Loaded before the transaction begins, because the import is asynchronous and the transaction's
  // callback can't wait for it.
  const runner = await loadRunner(scriptPath, hash)
  // A connection of its own, which the script can't keep. The shared one refuses while held closed.
  const changes = withSqliteDatabase(getSqliteConnection().name, { fileMustExist: true }, sqlite =>
    sqlite
      .transaction(() =>
        hasRecordedMigration(sqlite, [marker]) ? null : applyRunner(sqlite, runner, marker),
      )
      .immediate(),
  )
  // The rows went in through a separate connection, so the database module has to be told that
  // something changed.
  noteOutsideChange()
  return changes
}
