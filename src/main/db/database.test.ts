/*
 * Exercises the shared connection on a real workspace: how transactions undo, how prepared queries
 * pick their database, and how the connection closes, reopens and refuses to open. The tests read
 * back through getDb, which opens the database again when it was closed, so a read after a move or
 * a hold also proves that reopening works.
 */
import { existsSync, renameSync, writeFileSync } from 'node:fs'
import { projectsTable } from '@shared/db/schemas/project'
import { sql } from 'drizzle-orm'
import { describe, expect, it } from 'vitest'
import { initializeSetupStoreRuntime, updateSetupRecord } from '../storage/setup-record'
import {
  getDb,
  getSqliteConnection,
  inTransaction,
  inTransactionOn,
  readOpenDatabase,
  withDatabaseClosed,
} from './database'
import { preparedQuery } from './prepared-query'
import { insertProject } from './testing/rows'
import { workspacePerTest } from './testing/workspace-per-test'

const workspace = workspacePerTest()

const projectNames = () =>
  getDb()
    .select()
    .from(projectsTable)
    .all()
    .map(project => project.name)

describe('a transaction', () => {
  it('that fails undoes everything, parts of others included', () => {
    const rename = (name: string) => getDb().update(projectsTable).set({ name }).run()
    insertProject({ name: 'Tides' })
    expect(() =>
      inTransaction(() => {
        rename('Ebb')
        // The inner call succeeds, but it is only a part of the outer transaction, so the later
        // error takes "Flood" back as well as "Ebb".
        inTransaction(() => rename('Flood'))
        throw new Error('no')
      }),
    ).toThrow('no')
    expect(projectNames()).toEqual(['Tides'])
  })

  it('cannot wait for anything', () => {
    // The insert runs before the async function returns its promise. The driver then refuses the
    // promise and rolls back, which is why no row is left.
    expect(() => inTransaction(async () => insertProject())).toThrow('promise')
    expect(projectNames()).toEqual([])
  })
})

it('runs a prepared query on the database that it is given', () => {
  const names = preparedQuery(database =>
    database.select({ name: projectsTable.name }).from(projectsTable),
  )
  insertProject({ name: 'Tides' })
  expect(names(getDb()).all()).toEqual([{ name: 'Tides' }])
  const copy = `${workspace.databasePath}.copy`
  // The copy is taken before the rename, so the two databases differ: "Tides" in the copy, "Ebb"
  // in the open one. A query that stayed with the database it first ran on would give the wrong
  // name below.
  writeFileSync(copy, getSqliteConnection().serialize())
  getDb().update(projectsTable).set({ name: 'Ebb' }).run()
  expect(inTransactionOn(copy, ({ transaction }) => names(transaction).all())).toEqual([
    { name: 'Tides' },
  ])
  expect(inTransaction(transaction => names(transaction).all())).toEqual([{ name: 'Ebb' }])
})

describe('the shared connection', () => {
  it('is safe against power cuts and enforces references', () => {
    const connection = getSqliteConnection()
    const setting = (name: string) => connection.pragma(name, { simple: true })
    expect([
      setting('journal_mode'),
      setting('wal_autocheckpoint'),
      setting('foreign_keys'),
    ]).toEqual(['wal', 4000, 1])
  })

  it('gives rows as they were asked for, also when the same SQL was run before', () => {
    insertProject({ name: 'Tides' })
    const query = getDb().select({ name: projectsTable.name }).from(projectsTable)
    // The driver keeps the choice between arrays and objects on the prepared statement. With the
    // same SQL text a statement may be reused, so each of the three reads has to set the shape it
    // needs.
    const asText = sql.raw(query.toSQL().sql)
    expect(query.all()).toEqual([{ name: 'Tides' }])
    expect(getDb().all(asText)).toEqual([{ name: 'Tides' }])
    expect(getDb().values(asText)).toEqual([['Tides']])
  })

  it('follows the workspace when it moves', async () => {
    insertProject({ name: 'Tides' })
    const moved = `${workspace.projectPath} moved`
    await withDatabaseClosed('the workspace moves', async () => {
      renameSync(workspace.projectPath, moved)
      updateSetupRecord({ projectPath: moved })
      expect(getDb).toThrow('The project database is closed while the workspace moves')
      // Unlike getDb, this neither throws nor opens anything while the database is held closed.
      expect(readOpenDatabase(() => 1)).toBeUndefined()
    })
    expect(projectNames()).toEqual(['Tides'])
    // Reopening must not have created a new workspace at the old path.
    expect(existsSync(workspace.projectPath)).toBe(false)
  })

  it('stays closed until the last of several holds has ended', async () => {
    // Replaced as soon as withDatabaseClosed is called, because it runs the work up to its first
    // wait before it returns. The first hold then lasts until the test calls endMove.
    let endMove = () => {}
    const move = withDatabaseClosed('the workspace moves', () => {
      return new Promise<void>(resolve => {
        endMove = resolve
      })
    })
    const failure = withDatabaseClosed('the database is being replaced', async () => {
      throw new Error('no space')
    })
    await expect(failure).rejects.toThrow('no space')
    // The failed hold removed only itself, so the message names the one that remains.
    expect(getDb).toThrow('closed while the workspace moves')
    endMove()
    await move
    expect(projectNames()).toEqual([])
  })

  it('does not exist before set-up', () => {
    // With a store that returns nothing there is no project folder, so getDb fails before it
    // reaches any file.
    initializeSetupStoreRuntime({ get: () => undefined, set: () => {}, delete: () => {} })
    expect(getDb).toThrow('Setup is not complete')
  })
})
