/*
 * Runs backups, the media store and restores against real files in a temporary workspace that is
 * made anew for each test. The tests draw files into the data folder, take backups with chosen
 * ages, and then compare what the store holds, what the backups lack and what a restore brings
 * back. Taking a daily backup only lists the media; a separate call copies them, and some tests
 * look at the state between the two.
 */
import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  utimesSync,
  writeFileSync,
} from 'node:fs'
import { dirname, join } from 'node:path'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { clearDbInstance } from '../../db/database'
import { createTestWorkspace, type TestWorkspace } from '../../db/testing/test-workspace'
import {
  createBackupByHand,
  deleteBackup,
  getLocalBackupCopySettings,
  listBackups,
  restoreBackup,
  storeBackupMedia,
} from '../backups'
import { initializeLocalBackupCopyRuntime } from '../copies/copy-preferences'
import { takeDailyBackup } from '../testing/take-daily-backup'

const ONE_DAY_MS = 24 * 60 * 60 * 1000

let workspace: TestWorkspace
let dataFolder: string
beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  workspace = createTestWorkspace()
  dataFolder = dirname(workspace.databasePath)
  // This folder lies beside the project folder and not in it, so it outlives the test that deletes
  // the whole project.
  initializeLocalBackupCopyRuntime(join(dirname(workspace.projectPath), 'user'))
})
afterEach(() => {
  workspace.close()
  vi.restoreAllMocks()
})

/**
 * The content is the path unless given, so a stored file tells which drawing it came from.
 */
function draw(path: string, content = path) {
  const file = join(dataFolder, path)
  mkdirSync(dirname(file), { recursive: true })
  writeFileSync(file, content)
}

const read = (path: string) => readFileSync(join(dataFolder, path), 'utf8')

/**
 * The age is in days: 2 gives a backup dated 48 hours ago.
 */
async function backUpDay(age: number) {
  const backup = await takeDailyBackup('1.0.0', Date.now() - age * ONE_DAY_MS)
  await storeBackupMedia()
  return backup
}

/**
 * Compares by content, because the stored names are hashes. Their order says nothing either, which
 * is why `stored` sorts.
 */
const mediaIn = (backupsFolder: string) => {
  const store = join(backupsFolder, 'media')
  return readdirSync(store).map(name => readFileSync(join(store, name), 'utf8'))
}
const stored = () => mediaIn(join(dataFolder, 'backups')).sort()
/**
 * One entry per backup, the newest first; null stands for a backup without a usable list.
 */
const missing = async () => (await listBackups()).map(({ missingMedia }) => missingMedia)

it('keeps each picture and song once, and copies only what is new', async () => {
  draw('1/images/map.png')
  // The same content as the first picture, so three files leave two in the store.
  draw('2/images/same map.png', '1/images/map.png')
  draw('music/local/rain.mp3')
  await backUpDay(2)
  expect(stored()).toEqual(['1/images/map.png', 'music/local/rain.mp3'])
  const store = join(dataFolder, 'backups', 'media')
  // Writing or replacing a file changes its ctime, so equal times show that nothing was copied
  // again.
  const timesOf = () => readdirSync(store).map(name => statSync(join(store, name)).ctimeMs)
  const before = timesOf()

  await backUpDay(1)
  expect(timesOf()).toEqual(before)
  draw('1/images/cover.png')
  await backUpDay(0)
  expect(stored()).toHaveLength(3)
  expect(await missing()).toEqual([0, 0, 0])
})

it('brings back a lost workspace with its pictures, from nothing but the copies elsewhere', async () => {
  draw('1/images/map.png')
  draw('1/images/thumbnails/map.png', 'small')
  const { id } = await backUpDay(0)
  // The copies elsewhere have to be in order before the workspace goes, as nothing else is left to
  // restore from.
  expect(await getLocalBackupCopySettings()).toMatchObject({ problem: null })
  clearDbInstance()
  rmSync(workspace.projectPath, { recursive: true })

  expect(await missing()).toEqual([0])
  await restoreBackup(id, '1.0.0')
  expect([read('1/images/map.png'), read('1/images/thumbnails/map.png')]).toEqual([
    '1/images/map.png',
    'small',
  ])
})

it('restores what was deleted or drawn anew since, and can be undone', async () => {
  draw('1/images/gone.png')
  draw('1/images/portrait.png', 'young')
  const backup = await createBackupByHand('Before', '1.0.0')
  rmSync(join(dataFolder, '1/images/gone.png'))
  draw('1/images/portrait.png', 'older')
  draw('1/images/new.png')

  // `new.png` is not in the backup and stays: a restore deletes no pictures.
  await restoreBackup(backup!.id, '1.0.0')
  expect(['gone', 'portrait', 'new'].map(name => read(`1/images/${name}.png`))).toEqual([
    '1/images/gone.png',
    'young',
    '1/images/new.png',
  ])
  // The newest backup is now the one that the first restore took of the state it replaced, and it
  // kept the overwritten portrait.
  await restoreBackup((await listBackups())[0]!.id, '1.0.0')
  expect(read('1/images/portrait.png')).toBe('older')
})

it('stores a new picture for each backup that was taken before it was copied', async () => {
  draw('1/images/map.png')
  await takeDailyBackup('1.0.0', Date.now() - ONE_DAY_MS)
  await takeDailyBackup('1.0.0')
  // One pass serves both: the name stored for the newer backup is handed on to the older one,
  // whose list is written too.
  await storeBackupMedia()
  expect(await missing()).toEqual([0, 0])
})

it('removes a picture with the last backup that lists it', async () => {
  draw('1/images/map.png')
  const byHand = await createBackupByHand('Before', '1.0.0')
  // Ages 7 and 6 list the map, 5 to 1 the cover. Of these seven daily backups five remain, so in
  // the end only the one made by hand still needs the map.
  for (let age = 7; age > 5; age -= 1) await backUpDay(age)
  rmSync(join(dataFolder, '1/images/map.png'))
  draw('1/images/cover.png')
  for (let age = 5; age > 0; age -= 1) await backUpDay(age)
  expect(stored()).toEqual(['1/images/cover.png', '1/images/map.png'])
  expect(await missing()).toEqual([0, 0, 0, 0, 0, 0])

  await deleteBackup(byHand!.id)
  expect(stored()).toEqual(['1/images/cover.png'])
})

it('removes nothing while a list cannot be read', async () => {
  draw('1/images/map.png')
  const [first, second] = [await backUpDay(1), await backUpDay(0)]
  rmSync(join(dataFolder, '1/images/map.png'))
  // Broken JSON makes the strict reading throw, and pruning then stops before its first removal.
  writeFileSync(join(first.path, 'backup-media.json'), '{')
  await deleteBackup(second.id)
  expect(stored()).toEqual(['1/images/map.png'])
})

it('says what a backup lacks: one of an earlier release, or one whose picture was never stored', async () => {
  draw('1/images/map.png')
  const early = await takeDailyBackup('1.0.0', Date.now() - ONE_DAY_MS)
  // Without its list, a backup counts as one of the texts alone: null, and not 0 or 1.
  rmSync(join(early.path, 'backup-media.json'))
  await takeDailyBackup('1.0.0')
  expect(await missing()).toEqual([1, null])
  await storeBackupMedia()
  expect(await missing()).toEqual([0, null])
  await restoreBackup(early.id, '1.0.0')
  expect(read('1/images/map.png')).toBe('1/images/map.png')
})

it.each(['cut short', 'damaged'])(
  'never takes a stored picture that was %s for whole',
  async harm => {
    draw('1/images/map.png', 'the map')
    draw('1/images/portrait.png', 'portrait')
    const { id } = await backUpDay(0)
    const store = join(dataFolder, 'backups', 'media')
    for (const name of readdirSync(store)) {
      const content = readFileSync(join(store, name), 'utf8')
      // Cut short, 7 or 8 bytes become 3, which the size gives away. Damaged, the length stays and
      // only the hash differs, so the count of missing media is checked for the first case alone.
      writeFileSync(join(store, name), harm === 'cut short' ? 'the' : content.replaceAll(/./g, '?'))
    }
    if (harm === 'cut short') expect(await missing()).toEqual([2])
    rmSync(join(dataFolder, '1/images/map.png'))
    draw('1/images/portrait.png', 'portrait')
    // Another time than the listed one makes the restore compare hashes. They match, so the
    // portrait stays and its harmed copy is never used.
    utimesSync(join(dataFolder, '1/images/portrait.png'), 1, 1)

    await restoreBackup(id, '1.0.0')
    expect(read('1/images/portrait.png')).toBe('portrait')
    expect(existsSync(join(dataFolder, '1/images/map.png'))).toBe(false)
  },
)

it('stores a picture again whose copy was cut short, here and elsewhere', async () => {
  draw('1/images/map.png', 'the map')
  await backUpDay(0)
  const { directory } = await getLocalBackupCopySettings()
  const stores = [join(dataFolder, 'backups'), directory!]
  for (const place of stores) {
    const [name] = readdirSync(join(place, 'media'))
    // 3 bytes where the list says 7: the file counts as not stored, although its name is there.
    writeFileSync(join(place, 'media', name!), 'the')
  }
  await storeBackupMedia()
  expect(stores.map(mediaIn)).toEqual([['the map'], ['the map']])
})
