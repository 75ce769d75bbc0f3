/*
 * Exercises imported migration scripts and the debug export against a workspace made for each
 * test. Scripts are written to the project folder as real files and loaded from there, so Node's
 * module handling takes part. Their effects are read back from the database: rows in
 * `custom_themes` show what a script did, and marker rows in `__drizzle_migrations` show that it
 * was recorded.
 */
import { readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Shell } from '@desktop-shell'
import { listBackups } from '@main/backup/backups'
import {
  clearDbInstance,
  getSqliteConnection,
  readOpenDatabaseChangeCount,
  withDatabaseClosed,
} from '@main/db/database'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { debugLogger } from '@main/utils/logger'
import { describe, expect, it } from 'vitest'
import { collectDatabaseExportDiagnostics } from './database-diagnostics'
import { exportDebugLogs } from './export-debug-logs'
import { runImportedMigrationScript } from './run-imported-migration'

const workspace = workspacePerTest()

/**
 * The random slug lets the statement run several times without two rows sharing one. The name
 * 'Secret' is what the export test later looks for in the written file.
 */
const INSERT = `sqlite.exec("INSERT INTO custom_themes (name, slug, tokens) VALUES ('Secret', hex(randomblob(8)), '{}')")`

function script(name: string, source: string) {
  writeFileSync(join(workspace.projectPath, name), source)
  return join(workspace.projectPath, name)
}

/**
 * `from` is pasted into the SQL as it is, so it can carry a WHERE clause, as `markers` does.
 */
const count = (from: string) =>
  getSqliteConnection().prepare(`SELECT count(*) FROM ${from}`).pluck().get()
const markers = () => count("__drizzle_migrations WHERE hash LIKE 'imported_script_migration:%'")

describe('an imported migration script', () => {
  it('runs once after a backup, however quickly it is asked for twice, and counts as a change', async () => {
    const path = script('a.mjs', `export const run = ({ sqlite }) => { ${INSERT} }`)
    // Puts the shared connection to use before its change count is read for the comparison at the
    // end.
    count('projects')
    const changesBefore = readOpenDatabaseChangeCount()
    // Both calls start before either has finished. One has to apply the script and the other has
    // to find its marker; sorting the results makes the check independent of which came first.
    const results = await Promise.all([path, path].map(runImportedMigrationScript))
    expect(results.map(({ alreadyApplied, changes }) => [alreadyApplied, changes]).sort()).toEqual([
      [false, 1],
      [true, 0],
    ])
    expect([count('custom_themes'), markers()]).toEqual([1, 1])
    expect(await listBackups()).toMatchObject([{ description: expect.stringContaining('a.mjs') }])
    expect(readOpenDatabaseChangeCount()).not.toBe(changesBefore)
  })

  it('runs the new text of a file that was changed in place', async () => {
    for (const times of [1, 2]) {
      // Same path, new text: one INSERT in the first round, two in the second. A result of 2 shows
      // that the new text ran and not the module loaded before.
      const path = script(
        'a.cjs',
        `module.exports = ({ sqlite }) => { ${`${INSERT};`.repeat(times)} }`,
      )
      expect((await runImportedMigrationScript(path)).changes).toBe(times)
    }
  })

  it.each([
    [
      `export default async ({ sqlite }) => { ${INSERT}; await 0; ${INSERT} }`,
      'must be synchronous',
    ],
    [
      `export default ({ sqlite, markApplied }) => { markApplied(); ${INSERT}; throw Error('No') }`,
      'No',
    ],
    ['export const other = 1', 'must export a function'],
  ])('leaves neither rows nor a marker when it fails: %s', async (source, message) => {
    // In the first case a row goes in before the promise comes back, and in the second the marker
    // is recorded before the throw. The rollback has to undo both.
    await expect(runImportedMigrationScript(script('a.mjs', source))).rejects.toThrow(message)
    expect([count('custom_themes'), markers()]).toEqual([0, 0])
  })

  it('is refused when it is no script, and while the database is held closed', async () => {
    expect((await runImportedMigrationScript(script('a.txt', ''))).message).toContain('JavaScript')
    // The upper-case ending passes the extension check, so the answer is about the missing file.
    expect((await runImportedMigrationScript('gone.JS')).message).toContain('not found')
    const run = () => runImportedMigrationScript(script('a.mjs', 'export default () => {}'))
    // Here the refusal arrives as a rejection, unlike the two above, which are returned as
    // messages.
    await expect(withDatabaseClosed('it is moved', run)).rejects.toThrow('closed while it is moved')
  })
})

describe('the debug export', () => {
  const savingTo = (filePath?: string) =>
    ({ dialogs: { save: async () => ({ canceled: !filePath, filePath }) } }) as unknown as Shell

  it('holds the entries of one level and facts about the database, but none of its text', async () => {
    await runImportedMigrationScript(
      script('a.mjs', `export default ({ sqlite }) => { ${INSERT} }`),
    )
    debugLogger.clearLogs()
    // JSON has no form for a bigint, so it must have become text by the time the report is
    // serialised.
    debugLogger.warn('file', 'Kept', { inode: 7n })
    debugLogger.error('file', 'Left out')
    // Without a path the fake dialog reports a cancel, and nothing is exported.
    expect(await exportDebugLogs(savingTo(), 'all', {})).toBeNull()
    const path = await exportDebugLogs(
      savingTo(join(workspace.projectPath, 'log.json')),
      'warn',
      {},
    )
    const text = readFileSync(path!, 'utf8')
    const { database_diagnostics: diagnostics, ...report } = JSON.parse(text)
    expect(report).toMatchObject({ count: 1, logs: [{ message: 'Kept', details: { inode: '7' } }] })
    expect(diagnostics.user_database.status).toBe('ok')
    expect(diagnostics.user_database.table_counts[0]).toEqual({ table: 'projects', count: 0 })
    expect(diagnostics.user_database.migration_history[0].created_at_iso).toBeNull()
    expect(text).not.toContain('Secret')
  })

  it('describes a database that is unreadable or gone', async () => {
    // Lets go of the shared connection before its file is overwritten and then removed.
    clearDbInstance()
    writeFileSync(workspace.databasePath, 'no database'.repeat(100))
    expect((await collectDatabaseExportDiagnostics()).status).toBe('error')
    rmSync(workspace.databasePath)
    expect((await collectDatabaseExportDiagnostics()).status).toBe('missing_database')
  })
})
