import { cpSync, existsSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { DATA_MIGRATION_MARKERS } from './data-migrations'
import {
  clearDbInstance,
  getDb,
  getSqliteConnection,
  readOpenDatabaseChangeCount,
} from './database'
import { getMigrationsFolder, initializeDatabaseRuntime } from './database-runtime'
import { hasPendingMigrations, runMigrate } from './migrate'
import { insertProject, insertSegment } from './testing/rows'
import { createTestWorkspace, type TestWorkspace } from './testing/test-workspace'

let workspace: TestWorkspace
beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  workspace = createTestWorkspace()
})
afterEach(() => {
  workspace.close()
  vi.restoreAllMocks()
})

const one = (sql: string) => getSqliteConnection().prepare(sql).pluck().get()

/** The shipped migrations and one of a later release. */
function shipLaterMigration(sql: string) {
  const folder = join(workspace.projectPath, 'migrations')
  cpSync(getMigrationsFolder(), folder, { recursive: true })
  const journalFile = join(folder, 'meta', '_journal.json')
  const journal = JSON.parse(readFileSync(journalFile, 'utf8'))
  journal.entries.push({ tag: '9999_later', when: Date.UTC(2100, 0) })
  writeFileSync(journalFile, JSON.stringify(journal))
  writeFileSync(join(folder, '9999_later.sql'), sql)
  initializeDatabaseRuntime({ migrationsFolder: folder, migrationDebugInfo: {} })
}

describe('a new workspace', () => {
  beforeEach(() => {
    clearDbInstance()
    rmSync(dirname(workspace.databasePath), { recursive: true })
  })

  it('is made by set-up alone, with every older migration behind it', async () => {
    await expect(runMigrate()).rejects.toThrow('could not open the project database')
    expect(existsSync(dirname(workspace.databasePath))).toBe(false)

    await runMigrate({ createWhenMissing: true })
    const markers = getSqliteConnection()
      .prepare('SELECT hash FROM __drizzle_migrations WHERE created_at = 0 ORDER BY id')
      .pluck()
      .all()
    expect(markers).toEqual(DATA_MIGRATION_MARKERS)
    expect(one('SELECT uuid FROM workspace_identity WHERE id = 1')).toMatch(/^[0-9a-f-]{36}$/)
    expect(await hasPendingMigrations()).toBe(false)
  })

  it('is not made where an interrupted restore has left one aside', async () => {
    await runMigrate({ createWhenMissing: true })
    insertProject()
    clearDbInstance()
    const aside = join(dirname(workspace.databasePath), '.larkspine-data.db.7-100-a.previous')
    renameSync(workspace.databasePath, aside)
    await runMigrate({ createWhenMissing: true })
    expect(one('SELECT count(*) FROM projects')).toBe(1)
  })

  it('is not written over by what a lost one left behind', async () => {
    await runMigrate({ createWhenMissing: true })
    insertProject()
    const log = readFileSync(`${workspace.databasePath}-wal`)
    clearDbInstance()
    rmSync(workspace.databasePath)
    writeFileSync(`${workspace.databasePath}-wal`, log)

    await runMigrate({ createWhenMissing: true })
    expect(one('SELECT count(*) FROM projects')).toBe(0)
    expect(one('PRAGMA integrity_check')).toBe('ok')
  })
})

describe('a current workspace', () => {
  it('is not changed by another run', async () => {
    insertSegment(insertProject().id)
    clearDbInstance()
    await runMigrate()
    expect(readOpenDatabaseChangeCount()).toBe(0)
    expect(await hasPendingMigrations()).toBe(false)
  })

  it('counts a migration as done whatever line ends its file had', async () => {
    const file = join(getMigrationsFolder(), '0000_workspace.sql')
    shipLaterMigration('SELECT 1')
    await runMigrate()
    const later = join(getMigrationsFolder(), '0000_workspace.sql')
    writeFileSync(later, readFileSync(file, 'utf8').replaceAll('\n', '\r\n'))
    expect(await hasPendingMigrations()).toBe(false)
    clearDbInstance()
    expect(getDb).not.toThrow()
  })
})

describe('a schema migration', () => {
  const rebuildProjects = `CREATE TABLE new_projects AS SELECT * FROM projects;
    DROP TABLE projects;
    ALTER TABLE new_projects RENAME TO projects;
    CREATE UNIQUE INDEX projects_id ON projects (id);`

  it('rebuilds a table and keeps the rows that refer to it', async () => {
    insertSegment(insertProject().id)
    shipLaterMigration(rebuildProjects)
    expect(await hasPendingMigrations()).toBe(true)
    await runMigrate()
    expect(one('SELECT count(*) FROM segments')).toBe(1)
    expect(one('PRAGMA foreign_keys')).toBe(1)
    expect(await hasPendingMigrations()).toBe(false)
  })

  it.each([
    ['breaks references', 'DELETE FROM projects;', 'would break references'],
    ['fails half-way', `DELETE FROM segments; INSERT INTO nowhere VALUES (1);`, 'no such table'],
  ])('that %s changes nothing', async (_, sql, message) => {
    insertSegment(insertProject().id)
    shipLaterMigration(sql)
    await expect(runMigrate()).rejects.toThrow(message)
    expect(one('SELECT count(*) FROM segments')).toBe(1)
    expect(one('SELECT count(*) FROM projects')).toBe(1)
    expect(await hasPendingMigrations()).toBe(true)
  })

  it('of a newer release makes the workspace unreadable to this one, and untouched', async () => {
    const shipped = getMigrationsFolder()
    shipLaterMigration('CREATE TABLE later (id integer);')
    await runMigrate()
    clearDbInstance()
    const before = readFileSync(workspace.databasePath)

    initializeDatabaseRuntime({ migrationsFolder: shipped, migrationDebugInfo: {} })
    await expect(runMigrate()).rejects.toThrow('newer version of Larkspine')
    expect(getDb).toThrow('newer version of Larkspine')
    expect(readFileSync(workspace.databasePath).equals(before)).toBe(true)
  })
})

it('asks for a backup when the migrations or the file cannot be read', async () => {
  clearDbInstance()
  writeFileSync(workspace.databasePath, 'not a database, but long enough to be looked at as one')
  expect(await hasPendingMigrations()).toBe(true)
  initializeDatabaseRuntime({ migrationsFolder: null, migrationDebugInfo: {} })
  expect(await hasPendingMigrations()).toBe(true)
  await expect(runMigrate()).rejects.toThrow('migrations were not found')
})
