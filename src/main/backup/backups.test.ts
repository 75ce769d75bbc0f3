/*
 * Exercises backups from end to end: each test gets a workspace of its own on the disk, acts
 * through the queued functions of `backups.ts`, and then compares what the catalog lists with what
 * lies in the `backups` folder. Many tests harm files first, either the catalog, a backup's folder
 * or the database itself, and check what is made again, kept or refused. Times are passed in where
 * age matters, so no test waits for a day to go by.
 */
import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs'
import { dirname, join } from 'node:path'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { clearDbInstance, getSqliteConnection, inTransaction } from '../db/database'
import { damageTables } from '../db/testing/damage-tables'
import { insertProject } from '../db/testing/rows'
import { createTestWorkspace, type TestWorkspace } from '../db/testing/test-workspace'
import { getBackupId, readBackupId } from './backup-id'
import {
  createBackup,
  createDailyBackupIfDue,
  deleteBackup,
  getBackupStats,
  listBackups,
} from './backups'
import { isDailyBackupDue } from './daily-backups'
import { takeDailyBackup } from './testing/take-daily-backup'

const HOUR = 60 * 60 * 1000

let workspace: TestWorkspace
let dataFolder: string
beforeEach(() => {
  // Damaged files are part of these tests, and what gets logged about them would clutter the
  // output.
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  workspace = createTestWorkspace()
  dataFolder = dirname(workspace.databasePath)
  insertProject({ name: 'Tides' })
})
afterEach(() => {
  workspace.close()
  vi.restoreAllMocks()
})

const backUpByHand = () => createBackup('Made by hand', '1.0.0', { kind: 'manual' })
/**
 * Asks the catalog, while `inBackups` reads the disk. Tests use both, because a record and its
 * folder can part ways.
 */
const listedIds = async () => (await listBackups()).map(({ id }) => id)
const inBackups = () => readdirSync(join(dataFolder, 'backups'))

describe('backup ids', () => {
  // Months count from 0, so this is 31 January. In an id, the colons and the dot of the ISO time
  // become hyphens.
  const time = Date.UTC(2025, 0, 31, 9, 5, 7, 123)
  it.each([
    [{ kind: 'daily', name: 'ignored' }, 'daily-backup-2025-01-31T09-05-07-123Z'],
    [
      { kind: 'update', name: ' Version 2.0 Beta!' },
      'update-backup-version-2.0-beta-2025-01-31T09-05-07-123Z',
    ],
    [
      { kind: 'pre_restore', name: 'x'.repeat(100) },
      `pre-restore-backup-${'x'.repeat(80)}-2025-01-31T09-05-07-123Z`,
    ],
    [{}, 'named-backup-2025-01-31T09-05-07-123Z'],
  ] as const)('of %o', (naming, id) => {
    expect(getBackupId(time, naming)).toBe(id)
    // The `-2` that sets apart two backups of the same millisecond must not be read as part of the
    // time.
    expect(readBackupId(`${id}-2`)).toMatchObject({ timestamp: time })
  })

  it('differ within a millisecond', async () => {
    const options = { kind: 'manual', timestamp: time } as const
    // All three get the same timestamp, so the second and third need a suffix. The list puts the
    // one made last first, hence `-3` at the top.
    for (const _ of [1, 2, 3]) await createBackup('', '1.0.0', options)
    const id = 'manual-backup-2025-01-31T09-05-07-123Z'
    expect(await listedIds()).toEqual([`${id}-3`, `${id}-2`, id])
  })
})

describe('the list of backups', () => {
  it('counts them, and forgets one together with its folder', async () => {
    const first = await backUpByHand()
    const second = await backUpByHand()
    // The total also counts the shared media store, which adds nothing here because this workspace
    // has no pictures or songs.
    expect(await getBackupStats()).toEqual({
      totalBackups: 2,
      totalSize: first.size + second.size,
      oldestBackup: first.timestamp,
      newestBackup: second.timestamp,
    })
    await deleteBackup(first.id)
    expect(await listedIds()).toEqual([second.id])
    expect(inBackups()).toEqual([second.id])
    // The record is gone by now, so the lookup itself fails, before anything on the disk is
    // touched.
    await expect(deleteBackup(first.id)).rejects.toThrow(`Backup ${first.id} not found`)
  })

  it.each([
    ['is missing', (file: string) => rmSync(file)],
    ['is damaged', (file: string) => writeFileSync(file, '{"backups": [{"id": "man')],
    ['is of another form', (file: string) => writeFileSync(file, '{"backups": {}}')],
  ])('is made again from the backups when it %s', async (_, harm) => {
    const byHand = await backUpByHand()
    const daily = await takeDailyBackup('1.0.0')
    harm(join(dataFolder, 'backup-metadata.json'))
    // A rebuilt list has just the folders to go by. Of the manual backup, therefore, no more than
    // id, time and path is compared.
    expect(await listBackups()).toMatchObject([
      { id: daily.id, kind: 'daily', description: 'Automatic daily backup', size: daily.size },
      { id: byHand.id, timestamp: byHand.timestamp, path: byHand.path },
    ])
  })

  it('begins anew when it is damaged and there is no backup', async () => {
    writeFileSync(join(dataFolder, 'backup-metadata.json'), '')
    expect(await listBackups()).toEqual([])
    // The unreadable catalog is moved into `backups` under a new name, not deleted, which is why a
    // folder without backups still holds one entry.
    expect(inBackups()).toEqual([expect.stringMatching(/^backup-metadata.damaged/)])
  })

  it('never leads a deletion out of its folder', async () => {
    const record = { timestamp: 1, version: '1', description: '', size: 1 }
    // Only the last id is the plain name of a folder. `a\b` needs a check of its own: on POSIX a
    // backslash is an ordinary character, so `basename` returns that id unchanged.
    const ids = ['..', '.', '', '../images', 'a/b', 'a\\b', 'daily-backup']
    const backups = ids.map(id => ({ ...record, id, path: '/elsewhere' }))
    writeFileSync(join(dataFolder, 'backup-metadata.json'), JSON.stringify({ backups }))
    mkdirSync(join(dataFolder, 'backups', 'daily-backup'), { recursive: true })
    // The stored path `/elsewhere` is ignored; the path is built anew from the id.
    expect(await listBackups()).toMatchObject([
      { id: 'daily-backup', path: join(dataFolder, 'backups', 'daily-backup') },
    ])
    await expect(deleteBackup('..')).rejects.toThrow('not found')
  })

  it('leaves out what is not on the disk, and has it again once that is back', async () => {
    const [lost, kept] = [await backUpByHand(), await backUpByHand()]
    const away = join(dataFolder, 'away')
    renameSync(lost.path, away)
    expect(await listedIds()).toEqual([kept.id])
    expect(await getBackupStats()).toMatchObject({ totalBackups: 1 })
    // Adding a backup rewrites the catalog while one folder is away. The record of the lost one
    // has to survive that, or it could not come back below.
    const last = await backUpByHand()
    renameSync(away, lost.path)
    expect(await listedIds()).toEqual([last.id, kept.id, lost.id])
  })

  it('of a workspace that is not there brings no folder into being', async () => {
    clearDbInstance()
    rmSync(workspace.projectPath, { recursive: true })
    // Listing builds a catalog in memory, but saves it only if the workspace's folder exists.
    // Otherwise the write could create that folder.
    expect(await listBackups()).toEqual([])
    await expect(backUpByHand()).rejects.toThrow('the database file is missing')
    expect(existsSync(workspace.projectPath)).toBe(false)
  })
})

describe('daily backups', () => {
  // Now is hour 24. Timestamp 1 is one millisecond short of a day and not due, while 0 is exactly
  // a day old and due. Hour 25 lies ahead of the clock, and the backup from hour 23 is due for its
  // version alone.
  it.each([
    ['none yet', undefined, true],
    ['nearly a day old', { version: '1.0.0', timestamp: 1 }, false],
    ['a day old', { version: '1.0.0', timestamp: 0 }, true],
    ['dated in the future', { version: '1.0.0', timestamp: 25 * HOUR }, true],
    ['of another version', { version: '0.9.0', timestamp: 23 * HOUR }, true],
  ])('%s', (_, newest, isDue) => {
    const record = newest && { id: '', description: '', size: 0, path: '', ...newest }
    expect(isDailyBackupDue(record, '1.0.0', 24 * HOUR)).toBe(isDue)
  })

  it('keep the newest five, and touch no others', async () => {
    const byHand = await backUpByHand()
    const taken: string[] = []
    for (let day = 0; day < 7; day += 1) {
      // Runs from seven days ago to one day ago. `unshift` puts the newest first, in the order of
      // the list, so `slice(0, 5)` is what should remain.
      taken.unshift((await takeDailyBackup('1.0.0', Date.now() - (7 - day) * 24 * HOUR)).id)
    }
    expect(await listedIds()).toEqual([...taken.slice(0, 5), byHand.id])
    expect(inBackups()).toHaveLength(6)
  })

  it('go on after one was taken with the clock ahead', async () => {
    const ahead = await takeDailyBackup('1.0.0', Date.now() + 9000 * HOUR)
    // The times are 123, 98, 73, 48 and 23 hours ago. Steps of 25 hours make each one due, and the
    // last is still under a day old when the next call asks with the present time.
    for (let day = 5; day > 0; day -= 1) {
      expect(
        await createDailyBackupIfDue('1.0.0', Date.now() - day * 25 * HOUR + 2 * HOUR),
      ).not.toBe(null)
    }
    expect(await createDailyBackupIfDue('1.0.0')).toBe(null)
    // Five later backups have pushed it out, although its timestamp is the highest. Sorting by
    // time alone would have kept it and dropped a real one.
    expect(await listedIds()).not.toContain(ahead.id)
  })

  it('clear up what a killed one left behind', async () => {
    const leave = (name: string, text: string) => {
      const folder = join(dataFolder, 'backups', name)
      mkdirSync(folder, { recursive: true })
      writeFileSync(join(folder, 'larkspine-data.db'), text)
    }
    // Two leftovers claim the name `daily-backup`. The one with the higher number gets it back,
    // and the other goes, as does the half-made `.pending` folder.
    leave('.daily-backup-1.previous', 'older')
    leave('.daily-backup-2.previous', 'newest')
    leave('.manual-backup-2025-1.pending', 'half')
    const { id } = await takeDailyBackup('1.0.0')
    expect(inBackups().sort()).toEqual(['daily-backup', id])
    expect(
      readFileSync(join(dataFolder, 'backups', 'daily-backup', 'larkspine-data.db'), 'utf8'),
    ).toBe('newest')
  })
})

it.each([
  ['damaged', 'Dear diary, '.repeat(1000)],
  ['emptied', ''],
])('a database that is %s is not backed up', async (_, bytes) => {
  clearDbInstance()
  writeFileSync(workspace.databasePath, bytes)
  await expect(backUpByHand()).rejects.toThrow('integrity check failed for source')
  // The `backups` folder itself exists by now, but the failed attempt has left nothing in it.
  expect(inBackups()).toEqual([])
})

it('a damaged search index is rebuilt before the backup', async () => {
  insertProject({ description: 'x'.repeat(100_000) })
  getSqliteConnection().exec('DELETE FROM projects')
  damageTables(workspace.databasePath, 'search_index_fts_*')
  inTransaction(() => insertProject())
  const { id } = await backUpByHand()
  expect(await listedIds()).toEqual([id])
  // No expectation follows: the test passes if this write to the live database doesn't throw.
  inTransaction(() => insertProject())
})
