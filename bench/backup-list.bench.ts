/*
 * Times saves of a segment while listBackups runs and divides the longest wait by the median of
 * saves made with nothing beside them. The backup folders and their catalog are written first, so
 * the listing finds them all in place. One save function serves both phases.
 */
import { randomBytes } from 'node:crypto'
import { mkdir } from 'node:fs/promises'
import { join } from 'node:path'
import { getBackupDir } from '@main/backup/backup-folders'
import { listBackups } from '@main/backup/backups'
import { saveBackupMetadata } from '@main/backup/catalog'
import { writeMediaList } from '@main/backup/media/media-list'
import { type Benchmark, median } from './lib/compare'
import { waitForSave, waitsDuring } from './lib/saves-beside'
import { openBook, saveThroughHandler, typeSentences } from './lib/segment-saves'

const BACKUPS = 400
const PICTURES = 3000
const SAVES_ALONE = 200
/** More than there is time for while the backups are listed. */
const SAVES_BESIDE = 2000

/**
 * The longest wait of a save while a long list of backups opens, each of them after a new picture, over a save
 * that has the program to itself.
 */
const benchmark: Benchmark = { limit: 20, measure }
export default benchmark

async function measure() {
  const book = openBook()
  await makeBackups()
  // Both phases draw on this one function, so 200 + 2,000 texts are asked for in advance.
  const save = saveThroughHandler(book, typeSentences(book, 2000, SAVES_ALONE + SAVES_BESIDE))
  const alone: number[] = []
  while (alone.length < SAVES_ALONE) alone.push(await waitForSave(save))
  const start = performance.now()
  const waits = await waitsDuring(listBackups(), save)
  const listMs = performance.now() - start
  book.close()
  // The longest wait is the subject, not a median: a single long block is what a writer would
  // notice. It needs at least one wait, as Math.max of nothing is -Infinity.
  const [longestMs, aloneMs] = [Math.max(...waits), median(alone)]
  return { ratio: longestMs / aloneMs, longestMs, aloneMs, listMs }
}

async function makeBackups(): Promise<void> {
  const backupsFolder = await getBackupDir()
  const files = Array.from({ length: PICTURES + BACKUPS }, (_, at) => ({
    path: `1/images/${at}.png`,
    size: 20_000 + at,
    modifiedAt: at,
    stored: `${randomBytes(32).toString('hex')}.png`,
  }))
  const backups = files.slice(0, BACKUPS).map((_, at) => ({
    ...{ id: `backup-${at}`, path: join(backupsFolder, `backup-${at}`), timestamp: at, size: 1 },
    ...({ version: '1.0.0', description: 'By hand', kind: 'manual', scope: 'database' } as const),
  }))
  for (const [at, { path }] of backups.entries()) {
    await mkdir(path, { recursive: true })
    // Each backup lists one picture more than the one before: backup 0 the first 3,000 files,
    // backup 399 the first 3,399. So no two lists are equal.
    await writeMediaList(path, files.slice(0, PICTURES + at))
  }
  await saveBackupMetadata({ backups, maxBackups: 10, lastBackupDate: BACKUPS })
}
