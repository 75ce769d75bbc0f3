/*
 * Compares createBackup with a bare SQLite copy of the same workspace: check the source, write it
 * to a second file, check that file.
 */
import { rmSync } from 'node:fs'
import { createBackup } from '@main/backup/backups'
import { openSqliteDatabase } from '@main/db/open-database'
import { openBigWorkspace } from './lib/big-workspace'
import { type Benchmark, compare } from './lib/compare'

/** A verified backup of 50 MB, over the same with SQLite's own commands and nothing around them. */
const benchmark: Benchmark = { limit: 1.1, measure }
export default benchmark

async function measure() {
  const workspace = openBigWorkspace(50)
  const copy = `${workspace.databasePath}.copy`
  // Hands back the open connection, so the caller has to close it.
  const check = (path: string) => {
    const connection = openSqliteDatabase(path, { readonly: true })
    connection.pragma('integrity_check')
    return connection
  }
  const measured = await compare({
    subject: () => createBackup('Benchmark', '1.0.0', { kind: 'manual' }),
    baseline: () => {
      // VACUUM INTO refuses a target that already has content, so the last round's copy goes
      // first; force covers the first round, which has none.
      rmSync(copy, { force: true })
      const connection = check(workspace.databasePath)
      connection.prepare('VACUUM INTO ?').run(copy)
      connection.close()
      check(copy).close()
    },
    rounds: 10,
  })
  workspace.close()
  return measured
}
