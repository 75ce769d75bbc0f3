/*
 * Runs whole restores against a SQLite workspace on disk and looks at what is left afterwards:
 * rows, ids, files and the list of backups. Before each test a backup is made between two inserted
 * books, so 'Tides' alone means that the backup is live, and 'Tides' with 'Storm' that the old
 * database is. The workspace, its data folder and the backup record are shared variables, set
 * afresh for each test. Tests of damage change the files by hand first and then go through the
 * same restore call.
 */
import {
  chmodSync,
  cpSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs'
import { dirname, join } from 'node:path'
import { projectsTable } from '@shared/db/schemas/project'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { clearDbInstance, getDb, getSqliteConnection } from '../../db/database'
import { getMigrationsFolder, initializeDatabaseRuntime } from '../../db/database-runtime'
import { openSqliteDatabase, READ_ONLY } from '../../db/open-database'
import { insertProject } from '../../db/testing/rows'
import { createTestWorkspace, type TestWorkspace } from '../../db/testing/test-workspace'
import type { BackupRecord } from '../backup-record'
import { createBackup, listBackups, restoreBackup } from '../backups'

let workspace: TestWorkspace
let dataFolder: string
let backup: BackupRecord
/** The workspace went on after its backup. */
beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  workspace = createTestWorkspace()
  dataFolder = dirname(workspace.databasePath)
  insertProject({ name: 'Tides' })
  backup = await createBackup('Made by hand', '1.0.0', { kind: 'manual' })
  insertProject({ name: 'Storm' })
})
afterEach(() => {
  workspace.close()
  vi.restoreAllMocks()
})

/**
 * The default id is read at each call, so it is that of the backup made for the running test.
 */
const restore = (id = backup.id) => restoreBackup(id, '1.0.0')
const inData = (...names: string[]) => join(dataFolder, ...names)
/**
 * Asks for the connection anew each time, because a restore puts another database in place of the
 * one open before. With pluck, get returns the bare value of the first column and not a row.
 */
const one = (sql: string) => getSqliteConnection().prepare(sql).pluck().get()
const books = () =>
  getDb()
    .select()
    .from(projectsTable)
    .all()
    .map(({ name }) => name)

/**
 * Hidden names are those of half-done work, such as the staged workspace folder, so one that is
 * left over means that a restore didn't clean up after itself.
 */
function expectNothingChanged() {
  expect(books()).toEqual(['Tides', 'Storm'])
  expect(readdirSync(dataFolder).filter(name => name.startsWith('.'))).toEqual([])
}

it('brings back the backup, and the way back with it', async () => {
  const uuid = one('SELECT uuid FROM workspace_identity')
  await restore()
  expect(books()).toEqual(['Tides'])
  const [replaced] = await listBackups()
  expect(replaced).toMatchObject({
    kind: 'pre_restore',
    description: `Automatic backup before restoring backup ${backup.id}`,
  })
  // The automatic backup was taken while both books were live, so restoring it has to undo the
  // first restore completely.
  await restore(replaced?.id)
  expectNothingChanged()
  expect(one('SELECT uuid FROM workspace_identity')).toBe(uuid)
})

it('gives no new book the id of one that the restore took away', async () => {
  const storm = one("SELECT id FROM projects WHERE name = 'Storm'")
  await restore()
  // The backup's own counter stops at 'Tides'. If 'Storm' had id 2, the restored database alone
  // would give 2 out again; with the higher counter carried over, 'Embers' gets 3.
  expect(insertProject({ name: 'Embers' }).id).toBeGreaterThan(Number(storm))
})

it('keeps the name by which other computers know the workspace', async () => {
  // Changed after the backup was made, so backup and live database now differ, and the result
  // shows which of the two uuids won.
  getSqliteConnection().exec(`UPDATE workspace_identity SET uuid = 'newer'`)
  await restore()
  expect(one('SELECT uuid FROM workspace_identity')).toBe('newer')
})

it('gives the workspace back for writing from a write-protected backup', async () => {
  chmodSync(join(backup.path, 'larkspine-data.db'), 0o444)
  await restore()
  // 0o200 is the owner's write bit. The database is copied from a file with mode 0o444, and a copy
  // that kept this mode could not be written to.
  expect(statSync(workspace.databasePath).mode & 0o200).toBe(0o200)
})

describe('a current database that no backup can be made of', () => {
  it('is kept aside when it is damaged', async () => {
    clearDbInstance()
    const damaged = 'Dear diary, '.repeat(1000)
    // This is 12,000 bytes of plain text, so the file has content but no SQLite header. The same
    // text must turn up unchanged in the folder for damaged databases.
    writeFileSync(workspace.databasePath, damaged)
    await restore()
    expect(books()).toEqual(['Tides'])
    const folder = readdirSync(inData('backups')).find(name => name.startsWith('damaged-database-'))
    expect(readFileSync(inData('backups', folder!, 'larkspine-data.db'), 'utf8')).toBe(damaged)
    // Just the backup made by hand is listed: the folder with the damaged database doesn't count
    // as a backup.
    expect(await listBackups()).toHaveLength(1)
  })

  // The end of fill is exclusive, so the second case overwrites bytes 44 to 47 of the header and
  // leaves all the tables as they were. The first case ignores the bytes it is given and writes an
  // empty file.
  it.each([
    ['was emptied', () => Buffer.alloc(0)],
    ['has a damaged header', (bytes: Buffer) => bytes.fill(9, 44, 48)],
  ])('keeps nobody from restoring when it %s', async (_, harm) => {
    clearDbInstance()
    writeFileSync(workspace.databasePath, harm(readFileSync(workspace.databasePath)))
    await restore()
    expect(books()).toEqual(['Tides'])
  })

  it('keeps nobody from restoring when it is gone', async () => {
    clearDbInstance()
    rmSync(workspace.databasePath)
    await restore()
    expect(books()).toEqual(['Tides'])
  })
})

describe('changes nothing', () => {
  const inBackup = (...names: string[]) => join(backup.path, ...names)
  const writeManifest = (manifest: object) =>
    writeFileSync(inBackup('backup-manifest.json'), JSON.stringify(manifest))

  it.each([
    [
      'is damaged',
      () => writeFileSync(inBackup('larkspine-data.db'), 'x'.repeat(9000)),
      'integrity check failed for restore',
    ],
    ['has lost its folder', () => rmSync(backup.path, { recursive: true }), 'not found'],
    [
      'has lost its database',
      () => rmSync(inBackup('larkspine-data.db')),
      'has no database snapshot',
    ],
    [
      'has an unreadable mark',
      () => writeFileSync(inBackup('backup-manifest.json'), '{'),
      'manifest is invalid',
    ],
    [
      'has a mark of another release',
      () => writeManifest({ format: 'larkspine-backup', formatVersion: 2, scope: 'database' }),
      'Unsupported backup manifest',
    ],
    [
      'is newer than this program',
      () => {
        // Adds a migration dated 2100 that the program's own migrations folder doesn't hold. The
        // file itself stays sound, so the refusal must come from the schema check and not from the
        // integrity check.
        const connection = openSqliteDatabase(inBackup('larkspine-data.db'))
        connection.exec(
          `INSERT INTO __drizzle_migrations (hash, created_at) VALUES ('later', ${Date.UTC(2100, 0)})`,
        )
        connection.close()
      },
      'newer version of Larkspine',
    ],
  ])('when the backup %s', async (_, harm, message) => {
    harm()
    await expect(restore()).rejects.toThrow(message)
    expectNothingChanged()
    // One entry means that no automatic backup was added: the refusal came before the current
    // database was copied. Where the case removed the backup's folder, the list is empty.
    expect(await listBackups()).toHaveLength(existsSync(backup.path) ? 1 : 0)
  })

  // The added migration fails only after the swap, when the restored database is already installed
  // and being migrated. This drives the rollback, where the cases above stop before anything is
  // moved.
  it('when the restored database cannot be brought up to date', async () => {
    const folder = join(workspace.projectPath, 'migrations')
    cpSync(getMigrationsFolder(), folder, { recursive: true })
    const journal = join(folder, 'meta', '_journal.json')
    const { entries } = JSON.parse(readFileSync(journal, 'utf8'))
    // The date places it after all the existing entries, so it is still to be run on a database
    // that has the others.
    const later = { tag: '9999_later', when: Date.UTC(2100, 0) }
    writeFileSync(journal, JSON.stringify({ entries: [...entries, later] }))
    writeFileSync(join(folder, '9999_later.sql'), 'INSERT INTO nowhere VALUES (1)')
    initializeDatabaseRuntime({ migrationsFolder: folder, migrationDebugInfo: {} })
    // somebody who reads keeps the log of the old database from being written back
    const reader = openSqliteDatabase(workspace.databasePath, READ_ONLY)
    // BEGIN alone takes no snapshot in SQLite; the SELECT starts the read that holds on to the
    // log.
    reader.exec('BEGIN; SELECT * FROM projects')
    insertProject({ name: 'Only in the log' })

    await expect(restore()).rejects.toThrow('no such table: nowhere')
    reader.close()
    expect(books()).toEqual(['Tides', 'Storm', 'Only in the log'])
    // The database and its log must come back as a pair. The third book shows that the log was put
    // back, and this check that it fits the file.
    expect(one('PRAGMA integrity_check')).toBe('ok')
  })

  it('when the writer has gone on meanwhile', async () => {
    // Not awaited on purpose: the writes have to fall between the count taken at the start and the
    // check right before the swap.
    const restoring = restore()
    const writing = setInterval(() => insertProject({ name: 'Written meanwhile' }), 5)
    await expect(restoring.finally(() => clearInterval(writing))).rejects.toThrow(
      'was changed while',
    )
    // How many writes get through in steps of 5 ms varies from run to run, so only the first three
    // books are compared.
    expect(books().slice(0, 3)).toEqual(['Tides', 'Storm', 'Written meanwhile'])
  })
})

it('puts pictures back, and what they replace into the backup that undoes it', async () => {
  const write = (text: string, ...path: string[]) => {
    mkdirSync(dirname(join(...path)), { recursive: true })
    writeFileSync(join(...path), text)
  }
  const read = (...path: string[]) => readFileSync(inData(...path), 'utf8')
  // Three cases: gone.png is missing from the workspace and comes back, here.png exists there and
  // stays as it is, and cover.png is replaced by the older picture from the backup.
  write('removed', backup.path, 'removed-media', '1', 'gone.png')
  write('older', backup.path, 'removed-media', '1', 'here.png')
  write('old cover', backup.path, 'replaced-media', '1', 'cover.png')
  write('here', dataFolder, '1', 'here.png')
  write('new cover', dataFolder, '1', 'cover.png')

  await restore()
  expect([read('1', 'gone.png'), read('1', 'here.png'), read('1', 'cover.png')]).toEqual([
    'removed',
    'here',
    'old cover',
  ])
  // The newest backup comes first, here the automatic one. It received 'new cover' when the old
  // cover was put back, so restoring it returns that picture.
  await restore((await listBackups())[0]?.id)
  expect(read('1', 'cover.png')).toBe('new cover')
})

it.each([
  ['that lead out of the workspace', 'removed-media/art', 'replaced-media/art/.profile'],
  ['in place of its own folders', 'removed-media', 'replaced-media/.profile'],
  ['in an early backup', 'projects/art', 'replaced-media/art/.profile'],
])('follows no links of a backup that somebody else made, %s', async (_, link, planted) => {
  const home = join(workspace.projectPath, 'home')
  // Each file catches a different mistake: .profile would be overwritten by writing through the
  // link, and diary.txt would be copied into the workspace by reading through it.
  for (const file of [join(home, '.profile'), join(home, 'diary.txt')]) {
    mkdirSync(home, { recursive: true })
    writeFileSync(file, 'mine')
  }
  // Creates only the parent folders, since symlinkSync needs the name of the link itself to be
  // free.
  for (const path of [link, planted])
    mkdirSync(dirname(join(backup.path, path)), { recursive: true })
  symlinkSync(home, join(backup.path, link))
  writeFileSync(join(backup.path, planted), 'theirs')
  if (link.startsWith('projects')) rmSync(join(backup.path, 'backup-manifest.json'))

  await restore()
  expect(books()).toEqual(['Tides'])
  expect(readFileSync(join(home, '.profile'), 'utf8')).toBe('mine')
  // Looks for the link, the planted file and the contents of home anywhere in the workspace. The
  // backups folder is left out because the prepared backup itself lies there.
  const files = readdirSync(dataFolder, { recursive: true, encoding: 'utf8' })
  expect(
    files.filter(file => /art|profile|diary/.test(file) && !file.startsWith('backups')),
  ).toEqual([])
})

it('brings back everything of an early backup that holds the whole workspace', async () => {
  // Rebuilds the early layout: the database lies inside the projects folder among the other files,
  // there is no manifest, and the catalog entry names no scope.
  const projects = join(backup.path, 'projects')
  mkdirSync(join(projects, 'music'), { recursive: true })
  writeFileSync(join(projects, 'music', 'rain.mp3'), 'rain')
  cpSync(join(backup.path, 'larkspine-data.db'), join(projects, 'larkspine-data.db'))
  rmSync(join(backup.path, 'larkspine-data.db'))
  rmSync(join(backup.path, 'backup-manifest.json'))
  const catalog = inData('backup-metadata.json')
  writeFileSync(catalog, readFileSync(catalog, 'utf8').replace('"scope": "database",', ''))
  mkdirSync(inData('music'))
  writeFileSync(inData('music', 'wind.mp3'), 'wind')

  await restore()
  expect(books()).toEqual(['Tides'])
  // A folder is replaced whole and not merged, so wind.mp3, which the backup doesn't know, is
  // gone. The backups folder isn't among the restored items and stays.
  expect(readdirSync(inData('music'))).toEqual(['rain.mp3'])
  expect(existsSync(inData('backups'))).toBe(true)
})
