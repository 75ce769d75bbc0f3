/*
 * Copies a database while rows keep being inserted into it, and expects the copy to hold just what
 * was there at the start.
 */
import { expect, it } from 'vitest'
import { copyDatabaseFile } from './copy-database'
import { READ_ONLY, withSqliteDatabase } from './open-database'
import { insertProject } from './testing/rows'
import { createTestWorkspace } from './testing/test-workspace'

it('copies a database as it was at one moment, however much is written meanwhile', async () => {
  const workspace = createTestWorkspace()
  // The row must be big enough for several steps: with 4096-byte pages it fills about 2,930, or
  // six steps of 512.
  insertProject({ description: 'x'.repeat(12_000_000) })
  let written = 0
  const copy = `${workspace.databasePath}.copy`
  const copying = copyDatabaseFile(workspace.databasePath, copy)
  const write = () => {
    insertProject()
    written += 1
    next = setImmediate(write)
  }
  let next = setImmediate(write)
  await copying.finally(() => clearImmediate(next))

  const count = withSqliteDatabase(copy, READ_ONLY, connection =>
    connection.prepare('SELECT count(*) FROM projects').pluck().get(),
  )
  // Without this, the test would also pass if no write had got in during the copy.
  expect(written).toBeGreaterThan(1)
  expect(count).toBe(1)
  workspace.close()
})
