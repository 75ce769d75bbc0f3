import { mkdirSync, rmSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { createSegment } from '@main/api/segment/create-segment'
import { updateSegment } from '@main/api/segment/write-segment'
import {
  createBackupByHand,
  deleteBackup,
  getLocalBackupCopySettings,
  listBackups,
  restoreBackup,
  storeBackupMedia,
} from '@main/backup/backups'
import { initializeLocalBackupCopyRuntime } from '@main/backup/copies/copy-preferences'
import { takeDailyBackup } from '@main/backup/testing/take-daily-backup'
import { getReclaimableStorage } from '@main/backup/usage/reclaimable-storage'
import { getStorageUsage } from '@main/backup/usage/storage-usage'
import { getDb } from '@main/db/database'
import { getDatabasePath } from '@main/db/database-path'
import { initializeDatabaseRuntime } from '@main/db/database-runtime'
import { openSqliteDatabase, READ_ONLY } from '@main/db/open-database'
import { insertProject } from '@main/db/testing/rows'
import { catchUpReadableBackups } from '@main/readable-backup/catch-up'
import {
  getReadableBackupStatus,
  updateReadableBackupSettings,
} from '@main/readable-backup/requests'
import { runWorker } from '@main/readable-backup/worker'
import { initializeSetupStoreRuntime } from '@main/storage/setup-record'
import { openSetupStore } from '@main/storage/setup-store'
import { titledDoc } from '@shared/content/testing/documents'
import { segmentsTable } from '@shared/db/schemas/segment'

const VERSION = '1.0.0'
const ONE_DAY_MS = 24 * 60 * 60 * 1000
export const BY_HAND = 'Made by hand'
export const ANOTHER = 'Another one'

/** What is asked of backups. Each scene begins in the same workspace, with a sentence just written. */
export const scenes = {
  backUp: () => createBackupByHand(ANOTHER, VERSION),
  /** One too many, so the oldest goes; the newest are copied elsewhere. */
  backUpDaily: async () => {
    await takeDailyBackup(VERSION)
    await storeBackupMedia()
  },
  delete: async () => deleteBackup(await findBackupByHand()),
  restore: async () => restoreBackup(await findBackupByHand(), VERSION),
}

export type SceneName = keyof typeof scenes

/** The book as the backups hold it, and as it went on. */
export const BACKED_UP = ['Tides']
export const WRITTEN_SINCE = ['Tides', 'Storm']

export function openWorkspaceIn(folder: string): void {
  initializeSetupStoreRuntime(openSetupStore(join(folder, 'settings')))
  initializeDatabaseRuntime({
    migrationsFolder: join(process.cwd(), 'migrations'),
    migrationDebugInfo: {},
  })
  initializeLocalBackupCopyRuntime(join(folder, 'user'))
}

/** The picture that the first backups hold. It has its name for a content. */
export const FIRST_PICTURE = 'map.png'

const pictures = () => join(dirname(getDatabasePath()), '1', 'images')

function draw(name: string): void {
  mkdirSync(pictures(), { recursive: true })
  writeFileSync(join(pictures(), name), name)
}

const CHAPTER = 'Ebb'
/** What the readable copy of the chapter says once the book has gone on. */
export const LAST_WORDS = 'Written since.'

const writeChapter = (words: string) =>
  updateSegment({ id: findChapter().id, description: titledDoc(CHAPTER, words) })

const findChapter = () => getDb().select().from(segmentsTable).get()!

export async function writeBookWithBackups(folder: string): Promise<void> {
  const { id: projectId } = insertProject({ name: 'Tides' })
  createSegment(projectId)
  await writeChapter('Backed up.')
  const destinationPath = join(folder, 'copies')
  await updateReadableBackupSettings(projectId, { enabled: true, destinationPath })
  draw(FIRST_PICTURE)
  await createBackupByHand(BY_HAND, VERSION)
  for (let day = 5; day > 0; day -= 1) {
    await takeDailyBackup(VERSION, Date.now() - day * ONE_DAY_MS)
    draw(`day ${day}.png`)
    await storeBackupMedia()
  }
}

/** Somebody opens the workspace and its settings, and writes nothing. */
export async function lookAround(): Promise<void> {
  await catchUpReadableBackups()
  await getLocalBackupCopySettings()
  await getStorageUsage(null)
  await getReclaimableStorage()
  getReadableBackupStatus(findChapter().project_id)
}

/**
 * The book goes on, with another picture. With somebody who reads along, the last words stay in the database's log when the
 * program closes it, and have to be carried with it.
 */
export async function writeOn(isReadAlong: boolean) {
  await writeChapter(LAST_WORDS)
  await runWorker()
  const reader = openSqliteDatabase(getDatabasePath(), READ_ONLY)
  if (isReadAlong) reader.exec('BEGIN; SELECT count(*) FROM projects')
  else reader.close()
  insertProject({ name: 'Storm' })
  rmSync(join(pictures(), FIRST_PICTURE))
  draw('storm.png')
  return () => reader.close()
}

async function findBackupByHand(): Promise<string> {
  const backup = (await listBackups()).find(({ description }) => description === BY_HAND)
  if (!backup) throw new Error('The backup made by hand is not listed')
  return backup.id
}
