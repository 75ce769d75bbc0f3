/*
 * Runs migrations and the daily checks against a workspace on disk and looks at which backups are
 * there afterwards. Each test starts with five recent backups, whose ids, newest first, are kept
 * in earlier as the measure of what was added, removed or left alone.
 */
import { cpSync, readFileSync, renameSync, rmSync, truncateSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { createBackupByHand, listBackups } from '@main/backup/backups'
import { takeDailyBackup } from '@main/backup/testing/take-daily-backup'
import { clearDbInstance, getSqliteConnection } from '@main/db/database'
import { getMigrationsFolder, initializeDatabaseRuntime } from '@main/db/database-runtime'
import { READ_ONLY, withSqliteDatabase } from '@main/db/open-database'
import { tableExists } from '@main/db/schema-queries'
import { createTestWorkspace, type TestWorkspace } from '@main/db/testing/test-workspace'
import { getAppVersion } from '@main/utils/app-version'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import {
  getDailyBackupError,
  migrateWithBackup,
  pauseDailyBackupChecks,
  startDailyBackupChecks,
} from './daily-backups'

let workspace: TestWorkspace
let earlier: string[]

beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  workspace = createTestWorkspace()
  // Made from the oldest, five seconds back, to the newest, one second back. Five is also what
  // rotation leaves in the first test: the new one and four of these.
  for (let age = 5; age > 0; age -= 1)
    await takeDailyBackup(getAppVersion(), Date.now() - age * 1000)
  earlier = await listedIds()
})
afterEach(() => {
  workspace.close()
  vi.restoreAllMocks()
})

const listedIds = async () => (await listBackups()).map(({ id }) => id)

/**
 * Copies the real migrations and adds one more to the journal. Its date, the start of 2100, puts
 * it after those already applied, and the name of its SQL file has to match the tag.
 */
function shipMigration(sql: string) {
  const folder = join(workspace.projectPath, 'migrations')
  cpSync(getMigrationsFolder(), folder, { recursive: true })
  const journal = join(folder, 'meta', '_journal.json')
  const { entries } = JSON.parse(readFileSync(journal, 'utf8'))
  const later = { tag: '9999_later', when: Date.UTC(2100, 0) }
  writeFileSync(journal, JSON.stringify({ entries: [...entries, later] }))
  writeFileSync(join(folder, '9999_later.sql'), sql)
  initializeDatabaseRuntime({ migrationsFolder: folder, migrationDebugInfo: {} })
}

it('backs up the old schema before a migration, although no backup is due', async () => {
  shipMigration('CREATE TABLE later (id)')
  await migrateWithBackup()
  const [newest, ...others] = await listBackups()
  expect(others.map(({ id }) => id)).toEqual(earlier.slice(0, 4))
  const snapshot = join(newest!.path, 'larkspine-data.db')
  expect(withSqliteDatabase(snapshot, READ_ONLY, old => tableExists(old, 'later'))).toBe(false)
})

it('removes no backup in a launch whose migration fails', async () => {
  shipMigration('INSERT INTO nowhere VALUES (1)')
  await expect(migrateWithBackup()).rejects.toThrow('no such table')
  // The backup is added before the migration runs, but rotation comes after it. So there are six
  // here: the new one and all five earlier ones.
  expect((await listedIds()).slice(1)).toEqual(earlier)
})

it('tells of a backup that fails while the program is open, until there is a newer one', async () => {
  // Only the interval and the clock are faked; other timers stay real, so the file work that is
  // awaited can finish.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] })
  await migrateWithBackup()
  startDailyBackupChecks()
  const backups = join(dirname(workspace.databasePath), 'backups')
  renameSync(backups, `${backups}-away`)
  // A plain file under the name of the backup folder makes the next daily backup fail.
  writeFileSync(backups, 'a file in the way')
  vi.advanceTimersByTime(25 * 60 * 60 * 1000)
  await expect.poll(getDailyBackupError, { timeout: 20_000 }).toBeTruthy()
  pauseDailyBackupChecks()

  rmSync(backups)
  renameSync(`${backups}-away`, backups)
  // A backup made by hand clears the error as well, since any backup newer than the failure
  // counts.
  await createBackupByHand('Made by hand', '1.0.0')
  expect(await getDailyBackupError()).toBeNull()
  vi.useRealTimers()
})

it('makes the backup of a day that begins while the computer sleeps', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] })
  await migrateWithBackup()
  const [newest] = await listedIds()
  startDailyBackupChecks()
  // Moves the clock without firing timers, as sleep does. The next five seconds trigger the wake
  // check, which sees a gap of 25 hours, far above its 30 seconds, while the hourly timer isn't
  // due yet.
  vi.setSystemTime(Date.now() + 25 * 60 * 60 * 1000)
  vi.advanceTimersByTime(5000)
  // The former newest backup in second place means that exactly one was added.
  await expect.poll(async () => (await listedIds())[1], { timeout: 20_000 }).toBe(newest)
  pauseDailyBackupChecks()
  vi.useRealTimers()
})

it('refuses an emptied database before it touches the backups', async () => {
  // Drops the open connection, so the emptied file has to be opened anew.
  clearDbInstance()
  truncateSync(workspace.databasePath)
  await expect(migrateWithBackup()).rejects.toThrow('Try restoring from a backup')
  expect(await listedIds()).toEqual(earlier)
})

it('refuses a foreign workspace before it touches the backups', async () => {
  // In SQL, || joins text: the row with id 1 gets 'other1', which matches no shipped migration.
  getSqliteConnection().exec(`UPDATE __drizzle_migrations SET hash = 'other' || id`)
  clearDbInstance()
  await expect(migrateWithBackup()).rejects.toThrow('was not written by this version')
  expect(await listedIds()).toEqual(earlier)
})
