/*
 * Runs publishing and pruning against real files and a real SQLite database, with two computers,
 * Attic and Boat, that share one sync folder. Tests act as Attic until `on('Boat')` switches the
 * side. Most start with `editAndPublish`, which makes sure there is something new to publish, then
 * disturb the folder, the stored state or the clock, and check what the next publish, pull or
 * prune does. Since state and folder are changed separately, the order of steps within a test is
 * what creates each situation.
 */
import { existsSync, readFileSync, renameSync, rmSync, symlinkSync, writeFileSync } from 'node:fs'
import { listBackups, restoreBackup } from '@main/backup/backups'
import { getSqliteConnection } from '@main/db/database'
import { getDatabasePath } from '@main/db/database-path'
import { hashString } from '@main/utils/hash'
import { uuidV7 } from '@shared/utils/uuid-v7'
import { expect, it, onTestFinished } from 'vitest'
import { MAX_HANDOFFS, MEDIA_ORPHAN_GRACE_MS } from '../common/constants'
import { blobPathOf, placeholderPathOf } from '../common/folder-layout'
import { toSnapshotTip } from '../format/manifest'
import { readPresence, writePresenceFile } from '../presence/presence-file'
import { removeSyncDevice } from '../presence/remove-device'
import { hashLiveDatabase } from '../state/live-hash'
import { getSyncStagingDir } from '../state/staging'
import { syncStateStore } from '../state/sync-state'
import { syncPendingPublishStore, syncPresenceTokensStore } from '../state/sync-stores'
import { removeComputer, syncPublisher } from '../sync-services'
import { addChapter, query, readChapter, writeChapter } from '../testing/chapters'
import {
  deviceDirOf,
  listSnapshotFiles,
  mediaPath,
  publish,
  pull,
  rewriteManifest,
  snapshotFile,
  writeMedia,
} from '../testing/computers'
import { syncedPairPerTest } from '../testing/synced-pair'
import { syncThread } from '../worker/sync-thread'
import { pruneSnapshots } from './prune-snapshots'
import { readPublishCache } from './publish-cache'
import { publishWorkspaceSnapshot } from './publish-pass'

const { on, syncFolder } = syncedPairPerTest()

/**
 * Runs on across the tests, so no edit repeats a text that was already published.
 */
let edits = 0
async function editAndPublish() {
  edits += 1
  await writeChapter('Flood', `a: Edit ${edits}.`)
  return publish()
}

/** Large enough for one edit to be a small delta. */
const fillDatabase = (bytes = 500_000) =>
  getSqliteConnection().exec(
    `INSERT INTO projects (name, description) VALUES ('Filler', hex(randomblob(${bytes})))`,
  )

// The five publishes below share one base: the first writes it and the other four each add a
// delta.
it('publishes deltas from the log and across checkpoints, which assemble to the same database', async () => {
  fillDatabase()
  const { database, workspace } = await editAndPublish()
  await editAndPublish()
  // A cursor in the cache shows that the next publish can go on from a position in the write-ahead
  // log.
  expect((await readPublishCache(workspace))?.walCursor).not.toBeNull()
  fillDatabase(20_000)
  await editAndPublish()
  // Truncating the log takes away the position that the cursor points to, so the next delta has to
  // be found without it.
  getSqliteConnection().pragma('wal_checkpoint(TRUNCATE)')
  await editAndPublish()
  const last = await editAndPublish()
  expect(last.database).toMatchObject({ base: database.base, deltas: { length: 4 } })
  const live = { databasePath: getDatabasePath(), stagingDir: getSyncStagingDir() }
  expect(await syncThread.run('hashLive', live)).toBe(last.database.sha256)
  // The limit on serialized bytes may change how the hash is computed, but never its value.
  expect(await syncThread.run('hashLive', { ...live, maxSerializedBytes: 0 })).toBe(
    last.database.sha256,
  )
  // Only the other computer has to assemble the base and its four deltas, so the text is read
  // there.
  on('Boat')
  await pull()
  expect(readChapter('Flood')).toEqual([`a: Edit ${edits}.`])
})

it('names every line that a snapshot builds on, also those that older versions do not read', async () => {
  const { workspace } = await editAndPublish()
  const { tip } = syncStateStore.get(workspace) ?? {}
  // These 80 lines are put straight into the stored tip, so the next publish has to carry them on.
  const ancestry = Array.from({ length: 80 }, () => ({
    device: 'Cabin',
    start: uuidV7(),
    through: 1,
  }))
  syncStateStore.set(workspace, { tip: { ...tip!, ancestry } })
  const { id } = await editAndPublish()
  const file = JSON.parse(readFileSync(snapshotFile('Attic', `${id}.json`), 'utf8'))
  // The field in the raw file is held to MAX_HANDOFFS entries, yet Boat must know all 80 after its
  // pull, so the manifest has to name the rest outside this field.
  expect(file.ancestry).toHaveLength(MAX_HANDOFFS)
  on('Boat')
  await pull()
  expect(syncStateStore.get(workspace)?.tip?.ancestry).toEqual(expect.arrayContaining(ancestry))
})

it('leaves out of a delta what is not committed', async () => {
  fillDatabase()
  const { workspace, database } = await editAndPublish()
  const connection = getSqliteConnection()
  // With a cache of one page SQLite spills changed pages into the log before the commit. Without
  // this the log might hold nothing uncommitted, and the test would prove nothing.
  connection.pragma('cache_size = 1')
  connection.exec('BEGIN')
  fillDatabase(200_000)
  const change = await syncThread.run('capture', {
    databasePath: getDatabasePath(),
    stagingDir: getSyncStagingDir(),
    snapshotId: workspace,
    unchangedSha256: database.sha256,
    chain: await readPublishCache(workspace),
  })
  // Rolled back before the expectation, so a failure leaves no transaction open on the shared
  // connection.
  connection.exec('ROLLBACK')
  expect(change.status).toBe('unchanged')
})

it('starts a new base when the database has shrunk far below the old one', async () => {
  fillDatabase(2_000_000)
  await editAndPublish()
  // Deleting alone would leave free pages in the file. VACUUM gives them back, so the database
  // really becomes smaller than its 4 MB of filler.
  getSqliteConnection().exec('DELETE FROM projects WHERE id > 1; VACUUM')
  expect((await publish()).database).toMatchObject({ deltas: [], sha256: await hashLiveDatabase() })
})

it('lists neither backups, leftovers, hidden files nor links as media', async () => {
  // Each path is refused for a different reason: a backup, a hidden directory, a leftover of the
  // database, and a database file whose extension is in capitals.
  const strays = ['backups/x.png', '.copy-1/x.png', 'larkspine-data.db-wal.left-over', '1/old.DB']
  for (const path of [...strays, '1/a.png.larkspine-sync.pending', '1/a\\b.png'])
    writeMedia(path, 'x')
  // Followed, this link would list the backups a second time under an innocent name.
  symlinkSync(mediaPath('backups'), mediaPath('linked'))
  expect((await editAndPublish()).media.map(({ path }) => path)).toEqual(['1/images/map.png'])
})

it('continues the line after a publish that ended before its tip was stored', async () => {
  const { workspace } = await editAndPublish()
  const before = syncStateStore.get(workspace)!
  const unrecorded = await editAndPublish()
  // Puts back the state that a program leaves when it ends between writing a snapshot and storing
  // its tip: the old tip, plus the id of the pending publish. The next snapshot must name the
  // unrecorded one as its parent, or the line would fork.
  syncStateStore.set(workspace, before)
  syncPendingPublishStore.set(workspace, unrecorded.id)
  expect((await editAndPublish()).parent?.id).toBe(unrecorded.id)
})

it.each([
  ['50 small', 10_000, 50],
  ['10 large', 20_000_000, 10],
])(
  'keeps the newest %s snapshots, the last ones before a long pause, and the one that another computer stands on',
  async (_, size, count) => {
    // Taken before anything else is published, so this is the snapshot on which Boat still stands.
    const [standing] = listSnapshotFiles('Attic').filter(name => name.endsWith('.json'))
    writeFileSync(snapshotFile('Attic', '.cut-short.pending'), '')
    const published = [await editAndPublish()]
    for (let minute = 1; minute <= 60; minute += 1) {
      const previous = published.at(-1)!
      const id = uuidV7()
      const next = {
        ...previous,
        id,
        createdAt: previous.createdAt + (minute === 3 ? 10 * 60 : 1) * 60_000,
        parent: toSnapshotTip(previous).reference,
        line: { ...previous.line, position: previous.line.position + 1 },
        database: {
          ...previous.database,
          base: { file: `${id}.db.zst`, sha256: previous.database.sha256, size },
        },
      }
      rewriteManifest(next, {})
      published.push(next)
    }
    // The newest creation time serves as the present, because these made-up times run almost
    // eleven hours ahead of the real clock.
    await pruneSnapshots(deviceDirOf('Attic'), published.at(-1)!, published.at(-1)!.createdAt)
    const kept = listSnapshotFiles('Attic').filter(name => !name.endsWith('.zst'))
    const expected = [published[2]!, ...published.slice(-count)].map(({ id }) => `${id}.json`)
    expect(kept).toEqual(expect.arrayContaining([standing, ...expected]))
    // The exact length shows that the other snapshots are gone, which the check for contained
    // names cannot.
    expect(kept).toHaveLength(count + 4)
  },
)

it('prunes nothing while a manifest is evicted, and never an evicted file that is named', async () => {
  // An evicted file is modelled by its placeholder alone, with nothing left at the real path.
  const evict = (path: string) => renameSync(path, placeholderPathOf(path))
  const manifest = await editAndPublish()
  const named = [
    snapshotFile('Attic', manifest.database.base.file),
    blobPathOf(deviceDirOf('Attic'), hashString('map')),
  ]
  for (const path of named) evict(path)
  await pruneSnapshots(deviceDirOf('Attic'), manifest, Date.now())
  expect(named.map(path => existsSync(placeholderPathOf(path)))).toEqual([true, true])

  // What an evicted manifest names cannot be read, so any file might still be needed by it and all
  // must stay.
  evict(snapshotFile('Attic', listSnapshotFiles('Attic').find(name => name.endsWith('.json'))!))
  const before = listSnapshotFiles('Attic')
  await pruneSnapshots(deviceDirOf('Attic'), manifest, Date.now())
  expect(listSnapshotFiles('Attic')).toEqual(before)
})

// The grace counts from the pass that first finds the blob unlisted, here at time 0, and not from
// the file's own date, which follows the real clock. The rows must therefore keep their order.
it('removes an unlisted blob only after its grace', async () => {
  const manifest = await editAndPublish()
  const blob = blobPathOf(deviceDirOf('Attic'), hashString('orphan'))
  writeFileSync(blob, 'orphan')
  for (const [now, stays] of [
    [0, true],
    [MEDIA_ORPHAN_GRACE_MS - 1, true],
    [MEDIA_ORPHAN_GRACE_MS, false],
  ] as const) {
    await pruneSnapshots(deviceDirOf('Attic'), manifest, now)
    expect(existsSync(blob)).toBe(stays)
  }
})

it('publishes again what a removed computer’s folder held', async () => {
  on('Boat')
  // The first three are no plain folder names and could lead outside a computer's own folder. The
  // other two are well formed, but name this computer and one that does not exist.
  const refused = ['..', '.', 'a/b', 'Boat', 'Nobody'].map(removeSyncDevice)
  expect((await Promise.all(refused)).map(({ status }) => status)).toEqual([
    'invalid-name',
    'invalid-name',
    'invalid-name',
    'own-device',
    'not-found',
  ])
  expect(await removeSyncDevice('Attic')).toEqual({ status: 'removed' })
  // Boat still stands on a snapshot whose files went with Attic's folder. This is what makes it
  // publish although its own database has not changed.
  expect(await pull()).toMatchObject({ isTipIncomplete: true })
  expect((await publish()).formatVersion).toBe(2)
  expect(existsSync(blobPathOf(deviceDirOf('Boat'), hashString('map')))).toBe(true)
})

it('publishes what only a removed computer held, also when the program ends right after', async () => {
  on('Boat')
  syncPublisher.start()
  onTestFinished(syncPublisher.stop)
  await syncPublisher.publishPending()
  const hasPicture = () => existsSync(blobPathOf(deviceDirOf('Boat'), hashString('map')))
  // Before the removal Boat relies on the copy in Attic's folder, so the picture found later can
  // only come from the publish before quitting.
  expect(hasPicture()).toBe(false)
  await removeComputer('Attic')
  await syncPublisher.publishBeforeQuit(10_000)
  expect(hasPicture()).toBe(true)
})

it('keeps as a backup what a removed computer wrote and nobody has loaded', async () => {
  on('Boat')
  await addChapter('Slack', 'a: Written last on the boat.')
  await publish()
  on('Attic')
  // Attic has not pulled since Boat wrote, so the removal would delete the only copy of this
  // chapter.
  expect(await removeSyncDevice('Boat')).toEqual({ status: 'removed' })
  const [kept] = await listBackups()
  expect(kept).toMatchObject({ kind: 'set_aside' })
  await restoreBackup(kept!.id, '1')
  expect(readChapter('Slack')).toEqual(['a: Written last on the boat.'])
})

it('publishes again when the folder went back to an older state', async () => {
  const { id } = await editAndPublish()
  expect(await pull()).toMatchObject({ isTipIncomplete: false })
  // Only the manifest goes. The stored tip still names it, so the next snapshot keeps it as parent
  // and the line stays whole.
  rmSync(snapshotFile('Attic', `${id}.json`))
  expect(await pull()).toMatchObject({ isTipIncomplete: true })
  expect((await publish()).parent?.id).toBe(id)
  expect(await pull()).toMatchObject({ isTipIncomplete: false })
})

it('moves to a new folder when a clone writes into its own, but not after failed writes', async () => {
  const presence = (await readPresence(deviceDirOf('Attic')))!
  const [uuid = ''] = query<string>('SELECT uuid FROM workspace_identity')
  // Tokens that were recorded but never reached the folder, as after failed writes. The presence
  // file there still names this writer, so it is no sign of a clone.
  for (let count = 0; count < 20; count += 1) {
    syncPresenceTokensStore.record(uuid, 'Attic', `unwritten-${count}`, presence.writer)
  }
  expect((await editAndPublish()).device).toBe('Attic')
  await writePresenceFile(deviceDirOf('Attic'), { ...presence, writer: 'the clone' })
  const moved = await editAndPublish()
  expect(moved.device).not.toBe('Attic')
  expect(moved.ancestry).toMatchObject([{ device: 'Attic' }])
  expect(await pull()).toMatchObject({ devices: [{ name: 'Boat' }] })
  // After the move the old folder is left out of the devices until its presence is later than the
  // move, hence a time just ahead of now. From then on Attic is another computer.
  const lastSeen = Date.now() + 1
  await writePresenceFile(deviceDirOf('Attic'), { ...presence, writer: 'the clone', lastSeen })
  expect(await pull()).toMatchObject({ devices: [{ name: 'Attic' }, { name: 'Boat' }] })
})

// A missing folder may be on a drive that is not connected. Creating it anew would start a second,
// empty one in its place.
it('does not make a sync folder that is gone', async () => {
  rmSync(syncFolder(), { recursive: true })
  expect(await publishWorkspaceSnapshot()).toEqual({ status: 'folder-unavailable' })
  expect(existsSync(syncFolder())).toBe(false)
})
