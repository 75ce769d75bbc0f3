/*
 * Provokes storage failures on a real database file and checks the error each one ends in. Every
 * test starts on a fresh workspace with one project and hands its work to `failureOf`, which
 * compares the file's bytes before and after. Console errors and warnings are silenced meanwhile.
 */
import { chmodSync, readFileSync, truncateSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { clearDbInstance, getDb, getSqliteConnection, inTransaction } from './database'
import { openSqliteDatabase } from './open-database'
import { isSqliteStorageAccessError, isTransientSqliteError } from './sqlite-errors'
import { insertProject } from './testing/rows'
import { createTestWorkspace, type TestWorkspace } from './testing/test-workspace'

let workspace: TestWorkspace
beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  workspace = createTestWorkspace()
  insertProject()
})
afterEach(() => {
  workspace.close()
  vi.restoreAllMocks()
})

/**
 * A small row might fit into free space on existing pages; 100,000 characters need new ones, which
 * the test of the full disk relies on.
 */
const write = () => inTransaction(() => insertProject({ description: 'x'.repeat(100_000) }))

/** What `work` throws; it must leave the closed file as it found it. */
function failureOf(work: () => unknown): unknown {
  // `work` has to open the database itself, since for `getDb` the opening is what should fail.
  clearDbInstance()
  const before = readFileSync(workspace.databasePath)
  try {
    work()
  } catch (error) {
    clearDbInstance()
    expect(readFileSync(workspace.databasePath).equals(before)).toBe(true)
    return error
  }
  // Stands outside the `try`, so that the `catch` above can't take it for the expected failure.
  throw new Error('Nothing failed')
}

/** No permission stops root, so root steps down for the while. */
function withoutPermissionToWrite(work: () => void) {
  const folder = dirname(workspace.databasePath)
  // `mkdtempSync` makes a folder that its owner alone may enter. Without this, the user that root
  // becomes could not even reach the database.
  for (const path of [workspace.projectPath, dirname(workspace.projectPath)]) chmodSync(path, 0o755)
  chmodSync(workspace.databasePath, 0o444)
  // SQLite puts its journal files beside the database, so the folder is closed to writing too.
  chmodSync(folder, 0o555)
  const isRoot = process.geteuid?.() === 0
  if (isRoot) process.seteuid?.(65534)
  try {
    work()
  } finally {
    // Root comes back first: the other user doesn't own the folder and could not change its mode.
    if (isRoot) process.seteuid?.(0)
    chmodSync(folder, 0o755)
  }
}

describe('the writer reads what happened, and the file is as it was', () => {
  it('when the folder is read-only', () => {
    const error = failureOf(() => withoutPermissionToWrite(getDb))
    expect(error).toMatchObject({
      message: expect.stringContaining('Check that the project folder is not read-only'),
    })
    expect(isSqliteStorageAccessError(error)).toBe(true)
  })

  it('when the disk is full', () => {
    const error = failureOf(() => {
      const connection = getSqliteConnection()
      // Caps this connection at the file's present size, so the next page it needs fails as on a
      // full disk.
      connection.pragma(`max_page_count = ${connection.pragma('page_count', { simple: true })}`)
      write()
    })
    expect(error).toMatchObject({
      message: 'Larkspine could not save because the disk or storage location is full.',
      code: 'SQLITE_FULL',
    })
  })

  it('when another program holds the database locked', () => {
    const error = failureOf(() => {
      const other = openSqliteDatabase(workspace.databasePath)
      // Takes the write lock at once, without writing anything.
      other.exec('BEGIN IMMEDIATE')
      try {
        // Gives up on the lock after a millisecond instead of waiting it out.
        getSqliteConnection().pragma('busy_timeout = 1')
        write()
      } finally {
        other.close()
      }
    })
    expect(error).toMatchObject({
      message: expect.stringContaining('Close other Larkspine windows'),
    })
    expect(isTransientSqliteError(error)).toBe(true)
  })

  // The cut at 6000 bytes falls inside a page, as page sizes are powers of two from 512. SQLite
  // itself takes a file of zero bytes for a new database, so the last case shows that `getDb`
  // refuses it.
  it.each([
    ['is no database', () => writeFileSync(workspace.databasePath, 'Dear diary, '.repeat(100))],
    ['was cut off', () => truncateSync(workspace.databasePath, 6000)],
    ['is empty', () => truncateSync(workspace.databasePath, 0)],
  ])('when the file %s', (_, damage) => {
    clearDbInstance()
    damage()
    expect(failureOf(getDb)).toMatchObject({
      message: expect.stringContaining('Try restoring from a backup'),
    })
  })
})
