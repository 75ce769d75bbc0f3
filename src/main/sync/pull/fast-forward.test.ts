/*
 * Plays several computers in one process, all sharing one sync folder, and checks what pulling,
 * publishing and restoring leave on each. `on` switches the computer that later calls act as, so
 * the order of the calls is the scenario: write, publish, switch, pull, look. A test starts on
 * Attic, with Boat already synced to the same workspace, while other names bring in further
 * computers. The last group spoils a published snapshot in one way at a time and expects Boat to
 * stay as it was.
 */
import {
  cpSync,
  existsSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  truncateSync,
  writeFileSync,
} from 'node:fs'
import { join } from 'node:path'
import type { BackupRecord } from '@main/backup/backup-record'
import { createBackup, listBackups, restoreBackup, restoreFoundBackup } from '@main/backup/backups'
import { takeDailyBackup } from '@main/backup/testing/take-daily-backup'
import { clearDbInstance, getSqliteConnection } from '@main/db/database'
import { catchUpReadableBackups } from '@main/readable-backup/catch-up'
import {
  getReadableBackupStatus,
  updateReadableBackupSettings,
} from '@main/readable-backup/requests'
import { stageDatabase } from '@main/storage/database-swap'
import { getSetupStore } from '@main/storage/setup-record'
import { hashString } from '@main/utils/hash'
import { describe, expect, it, onTestFinished, vi } from 'vitest'
import { blobPathOf } from '../common/folder-layout'
import { readWorkspaceUuid } from '../format/database-facts'
import type { SnapshotManifest } from '../format/manifest'
import { encodePageDelta } from '../format/page-delta'
import { compressZstd } from '../format/zstd'
import { publishWorkspaceSnapshot } from '../publish/publish-pass'
import { recordRecoveryForSync, recordRestoreForSync } from '../state/database-replaced'
import { syncPreference } from '../state/sync-stores'
import { addChapter, listChapters, query, readChapter, writeChapter } from '../testing/chapters'
import {
  deviceDirOf,
  mediaPath,
  publish,
  pull,
  readMedia,
  rewriteManifest,
  snapshotFile,
  writeMedia,
} from '../testing/computers'
import { syncedPairPerTest } from '../testing/synced-pair'
import { adoptPreparedSnapshot } from './install-snapshot'
import { pullWorkspace } from './pull-pass'

// With `spy` the real functions still run, and one test can replace a single call of
// stageDatabase.
vi.mock('@main/storage/database-swap', { spy: true })

const { on, folderOf, syncFolder } = syncedPairPerTest()

/**
 * Drops what the current computer's settings know of sync. Its database and the sync folder stay
 * as they are.
 */
function forgetSync(): void {
  for (const key of ['syncWorkspaces', 'syncEnabledWorkspaces'] as const) {
    getSetupStore().delete(key)
  }
}

/**
 * Matches by prefix, so that files SQLite keeps beside the database, such as a -wal file, go along
 * with it.
 */
const listDatabaseFiles = (folder: string) =>
  readdirSync(folder).filter(name => name.startsWith('larkspine-data.db'))

it('brings text and pictures to a new computer, and then both rest', async () => {
  on('Boat')
  expect(readChapter('Flood')).toEqual(['a: It came back.'])
  expect(readMedia('1/images/map.png')).toBe('map')
  // Boat comes twice, so that it is also asked after Attic's turn. A pull that altered the
  // database in passing would make the next publish differ from 'unchanged', and the computers
  // would go on answering each other.
  for (const name of ['Boat', 'Attic', 'Boat']) {
    on(name)
    expect(await publishWorkspaceSnapshot()).toMatchObject({ status: 'unchanged' })
    expect(await pull()).toMatchObject({ status: 'none', ignored: [] })
  }
})

it('keeps readable copies on the computer that wants them, and says nothing elsewhere', async () => {
  const [projectId = 0] = query<number>('SELECT id FROM projects')
  const destinationPath = join(folderOf('Attic'), 'copies')
  await updateReadableBackupSettings(projectId, { enabled: true, destinationPath })
  await catchUpReadableBackups()
  for (const name of ['Boat', 'Attic', 'Boat', 'Attic']) {
    on(name)
    await pull()
    await catchUpReadableBackups()
    // Making the copies must not count as a change to the workspace, or each catch-up would cause
    // a new snapshot.
    expect(await publishWorkspaceSnapshot()).toMatchObject({ status: 'unchanged' })
    const enabled = name === 'Attic'
    expect(getReadableBackupStatus(projectId)).toMatchObject({ enabled, lastError: null })
    // Boat turns off what is already off for it. The two turns that follow show that this neither
    // reaches Attic nor gives Boat anything to publish.
    if (!enabled) await updateReadableBackupSettings(projectId, { enabled: false })
  }
})

it('keeps each computer’s folder for readable copies when another one is chosen elsewhere', async () => {
  const [projectId = 0] = query<number>('SELECT id FROM projects')
  const chooseFolder = async (name: string) => {
    on(name)
    await pull()
    const destinationPath = join(folderOf(name), 'copies')
    await updateReadableBackupSettings(projectId, { enabled: true, destinationPath })
    await catchUpReadableBackups()
  }
  for (const name of ['Attic', 'Boat']) await chooseFolder(name)
  // The checks begin once both have chosen, so Attic's folder is looked at after Boat's choice.
  for (const name of ['Attic', 'Boat']) {
    on(name)
    await pull()
    await catchUpReadableBackups()
    expect(getReadableBackupStatus(projectId)).toMatchObject({
      destinationPath: join(folderOf(name), 'copies'),
      lastError: null,
    })
  }
})

it('offers a computer on which something was begun the workspace that the others sync', async () => {
  on('Cabin')
  // The added chapter means that Cabin is no longer untouched. It shares no tip with Attic, so the
  // pull installs nothing and only names the other workspace.
  await addChapter('Slack', 'a: Another book.')
  expect(await pull()).toMatchObject({
    status: 'none',
    devices: [],
    otherWorkspaces: [{ device: 'Attic', projects: ['The Lighthouse'] }],
  })
  // Cabin's own workspace now lies in the folder too, but Attic, which already syncs with Boat, is
  // not offered it.
  await publish()
  on('Attic')
  expect(await pull()).toMatchObject({ devices: [{ name: 'Boat' }], otherWorkspaces: [] })
})

it('passes work back and forth, pointing at blobs instead of copying them', async () => {
  on('Boat')
  await writeChapter('Flood', 'a: From the boat.')
  // The picture came from Attic, so Boat's manifest names Attic as the device that has the blob.
  expect(await publish()).toMatchObject({ formatVersion: 3, media: [{ device: 'Attic' }] })
  on('Attic')
  expect(await pull()).toMatchObject({ status: 'installed', devices: [{ name: 'Boat' }] })
  await writeChapter('Ebb', 'a: From the attic.')
  // Attic counts on in its own line, and the ancestry records that it went on from Boat's
  // snapshot.
  expect(await publish()).toMatchObject({ line: { position: 2 }, ancestry: [{ device: 'Boat' }] })
  expect(readChapter('Flood')).toEqual(['a: From the boat.'])
  expect((await listBackups())[0]).toMatchObject({ kind: 'pre_adopt' })
})

it.each([
  ['the same picture', 'chart.png'],
  ['another picture', 'sketch.png'],
])('comes to rest on three computers when two hold one text and add %s', async (_, onBoat) => {
  // Cabin joins first, so that it already has a tip when the other two part ways.
  on('Cabin')
  await pull()
  for (const [name, picture] of [
    ['Attic', 'chart.png'],
    ['Boat', onBoat],
  ] as const) {
    on(name)
    // The bytes are the same in both cases. Only the file name decides whether the two media lists
    // differ.
    writeMedia(`1/images/${picture}`, 'drawn')
    await publish()
  }
  // Gives each computer one pull and one publish, and collects the distinct statuses in the order
  // in which they first occur.
  const round = async () => {
    const statuses = new Set<string>()
    for (const name of ['Attic', 'Boat', 'Cabin']) {
      on(name)
      statuses.add((await pull()).status).add((await publishWorkspaceSnapshot()).status)
    }
    return [...statuses]
  }
  // Three rounds are allowed for passing the pictures around. In the fourth, all three pulls must
  // say 'none' and all three publishes 'unchanged', since any other answer would add an entry to
  // the set.
  for (let count = 0; count < 3; count += 1) await round()
  expect(await round()).toEqual(['none', 'unchanged'])
  // Cabin was the last in the round, so this reads the copy of a computer that drew nothing
  // itself.
  expect(readMedia(`1/images/${onBoat}`)).toBe('drawn')
})

it('installs nothing over a save that came after the pull', async () => {
  await writeChapter('Flood', 'a: From the attic.')
  writeMedia('1/images/new.png', 'new')
  await publish()
  on('Boat')
  // Stops at 'ready', with the snapshot prepared but not installed, so that the test can install
  // it by hand.
  const ready = await pull({ installs: false })
  if (ready.status !== 'ready') throw new Error(ready.status)
  // A save that lands while the staged copy is checked, after the decision and the backup.
  vi.mocked(stageDatabase).mockImplementationOnce(async (source, { staged }) => {
    cpSync(source, staged)
    await writeChapter('Ebb', 'a: Typed at the last moment.')
  })
  expect(await adoptPreparedSnapshot(ready.prepared)).toEqual({ status: 'changed-here' })
  expect(readChapter('Ebb')).toEqual(['a: Typed at the last moment.'])
  // The media must wait for the same check as the database, or a refused install would leave a
  // picture that no chapter here knows.
  expect(existsSync(mediaPath('1/images/new.png'))).toBe(false)
})

it('writes only the media that the other computer changed, and keeps what it replaces', async () => {
  for (const name of ['theirs', 'mine', 'gone']) writeMedia(`music/${name}`, 'old')
  await publish()
  on('Boat')
  await pull()
  // Boat does not publish this. The database is unchanged, so the pull may still fast-forward, and
  // only a comparison with the media of the last tip shows that 'mine' was changed here and
  // 'theirs' was not.
  writeMedia('music/mine', 'changed here')
  on('Attic')
  writeMedia('music/theirs', 'changed there')
  rmSync(mediaPath('music/gone'))
  await publish()
  on('Boat')
  await pull()
  expect(['mine', 'theirs'].map(name => readMedia(`music/${name}`))).toEqual([
    'changed here',
    'changed there',
  ])
  expect(existsSync(mediaPath('music/gone'))).toBe(false)
  const [backup] = await listBackups()
  // Files that were overwritten and files that were deleted are kept in separate folders of the
  // backup, each with its old bytes.
  for (const kept of ['replaced-media/music/theirs', 'removed-media/music/gone']) {
    expect(readFileSync(join(backup!.path, kept), 'utf8')).toBe('old')
  }
})

/**
 * A function, because the table below is built before any test has opened a database.
 */
const openWorkspace = () => readWorkspaceUuid(getSqliteConnection())
const nothing = () => {}

// The first function runs just before the restore and the second just after it, both on Attic.
it.each<[string, () => void, () => void]>([
  ['while sync is on', nothing, nothing],
  ['while sync is off', () => syncPreference.setEnabled(openWorkspace(), false), nothing],
  ['after the settings were lost', forgetSync, nothing],
  ['before the settings were lost', nothing, forgetSync],
])(
  'carries the restore of a much smaller backup %s, and says that it was one',
  async (_, before, after) => {
    const small = await createBackup('Small', '1', { kind: 'manual' })
    // Three million random bytes become six million hex characters, so the published database is
    // far larger than the backup that replaces it.
    getSqliteConnection().exec(`UPDATE projects SET description = hex(randomblob(3000000))`)
    await publish()
    before()
    await restoreBackup(small.id, '1', recordRestoreForSync)
    after()
    // Two of the cases leave sync switched off or forgotten, and nothing would be published
    // without this.
    syncPreference.setEnabled(openWorkspace(), true)
    await writeChapter('Flood', 'a: After the restore.')
    await publish()
    // Its writer reads of it first.
    on('Boat')
    // The pass ends at 'ready', so the restore is known before anything on Boat is replaced.
    expect(await pullWorkspace({ canInstall: () => true, prepared: null })).toMatchObject({
      status: 'ready',
      chosen: { device: 'Attic', restoredFrom: small.timestamp },
    })
    // Boat skips the snapshot that brought the restore.
    for (const [words, restore] of [
      ['Later.', { device: 'Attic', restoredFrom: small.timestamp }],
      ['Later still.', undefined],
    ] as const) {
      on('Attic')
      await writeChapter('Flood', `a: ${words}`)
      await publish()
      on('Boat')
      const outcome = await pull()
      // An undefined `restore` passes through the && and so demands that the outcome has none.
      expect('restore' in outcome ? outcome.restore : undefined).toEqual(
        restore && expect.objectContaining(restore),
      )
      expect(readChapter('Flood')).toEqual([`a: ${words}`])
      // never pruned, unlike those that other loads take
      expect((await listBackups()).filter(({ kind }) => kind === 'set_aside')).toHaveLength(1)
    }
  },
)

it('says nothing of a restore on which another computer has written on', async () => {
  on('Cabin')
  await pull()
  on('Attic')
  const { id } = await createBackup('Before', '1', { kind: 'manual' })
  // Cabin receives this text, which the backup lacks, so the later restore does take something
  // away from it.
  await writeChapter('Flood', 'a: After the backup.')
  await publish()
  on('Cabin')
  await pull()
  on('Attic')
  await restoreBackup(id, '1', recordRestoreForSync)
  await publish()
  on('Boat')
  expect(await pull()).toHaveProperty('restore')
  // Boat has the restore and builds on it. What Cabin then pulls is Boat's newer work, so the
  // older text arrives without a notice.
  await writeChapter('Ebb', 'a: Written after the restore.')
  await publish()
  on('Cabin')
  expect(await pull()).not.toHaveProperty('restore')
  expect(readChapter('Flood')).toEqual(['a: It came back.'])
})

it('offers a new computer the workspaces in the folder when there are several', async () => {
  on('Other')
  // Makes Other's workspace one of its own. Its project has the same title as Attic's, so the
  // choice has to name the device as well.
  await addChapter('Elsewhere', 'a: Another book.')
  await publish()
  on('New')
  expect(await pull()).toMatchObject({
    status: 'choose-workspace',
    workspaces: [{ device: 'Other', projects: ['The Lighthouse'] }, { device: 'Attic' }],
  })
  // Until a workspace is chosen, New has nothing of its own to publish.
  expect(await publishWorkspaceSnapshot()).toEqual({ status: 'untouched' })
})

it('knows which computer has its latest changes, also after its clock was put back', async () => {
  // Only Date is faked, so real timers still fire and awaited work can end. The new snapshot gets
  // a time before that of the one it follows.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() - 60 * 60 * 1000 })
  onTestFinished(() => void vi.useRealTimers())
  await writeChapter('Flood', 'a: Written an hour ago, it seems.')
  await publish()
  expect(await pull()).toMatchObject({ devices: [{ name: 'Boat', hasYourLatest: false }] })
  on('Boat')
  // Boat has read the newest snapshot but not installed it, so Attic must still be told that Boat
  // lacks its latest changes.
  const waiting = await pull({ installs: false })
  on('Attic')
  expect(await pull()).toMatchObject({ devices: [{ name: 'Boat', hasYourLatest: false }] })
  on('Boat')
  if (waiting.status !== 'ready') throw new Error(waiting.status)
  await adoptPreparedSnapshot(waiting.prepared)
  expect(await pull()).toMatchObject({ status: 'none' })
  on('Attic')
  // Boat published nothing in between. Attic learns of the install from the presence that Boat
  // writes after it.
  expect(await pull()).toMatchObject({ devices: [{ name: 'Boat', hasYourLatest: true }] })
})

it('says of no computer that it stopped syncing because its clock is a year behind', async () => {
  await writeChapter('Flood', 'a: Written today.')
  await publish()
  // Whatever Boat records during its turn is dated 365 days back, while Attic later looks at it
  // with the right clock.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() - 365 * 24 * 60 * 60 * 1000 })
  onTestFinished(() => void vi.useRealTimers())
  on('Boat')
  expect(await pull()).toMatchObject({ status: 'installed' })
  expect(await pull()).toMatchObject({ status: 'none' })
  vi.useRealTimers()
  on('Attic')
  expect(await pull()).toMatchObject({ devices: [{ name: 'Boat', retired: false }] })
})

it('goes on from its tip after losing the application data, and hides its old folder', async () => {
  // The stored tip goes and the device folder gets a new name, but the database stays, and the
  // next snapshot has to follow on from the old ones.
  getSetupStore().delete('syncWorkspaces')
  getSetupStore().set('localBackupCopyDeviceFolder', 'Attic anew')
  await writeChapter('Flood', 'a: After the loss.')
  await publish()
  on('Boat')
  // toMatchObject compares arrays by length too, so the old folder 'Attic' must be missing from
  // the devices.
  expect(await pull()).toMatchObject({ status: 'installed', devices: [{ name: 'Attic anew' }] })
})

it('stays itself when the program ended right after it had stored where the workspace stands', async () => {
  const store = getSetupStore()
  const { set } = store
  // Stores the value first and throws afterwards, so the settings already hold the new standing
  // while nothing that follows in the publish is done.
  const end = vi.spyOn(store, 'set').mockImplementation((key, value) => {
    set.call(store, key, value)
    if (key === 'syncWorkspaces') throw new Error('The program ended')
  })
  await writeChapter('Flood', 'a: Newest.')
  await publishWorkspaceSnapshot()
  end.mockRestore()
  await writeChapter('Flood', 'a: Newest.', 'b: After the start.')
  await publish()
  // The computer must recognise its own unfinished publish and keep its folder, not begin another
  // under a new name.
  expect(store.get('localBackupCopyDeviceFolder')).toBe('Attic')
})

it.each([
  ['is as it was', [], ['a: Newest.']],
  ['was written in', ['a: It came back.', 'b: New.'], ['a: Newest.', 'b: New.']],
])(
  'catches up after an older copy of its workspace was put back, which %s',
  async (_, lines, expected) => {
    const [books, old] = ['Books', 'Old'].map(name => join(folderOf('Attic'), name)) as [
      string,
      string,
    ]
    on('Boat')
    // Keeps the workspace as it was before either computer wrote more. It later takes the place of
    // the newer folder, inside and out.
    cpSync(books, old, { recursive: true })
    await writeChapter('Ebb', 'a: From the boat.')
    await publish()
    on('Attic')
    await pull()
    await writeChapter('Flood', 'a: Newest.')
    await publish()
    on('Boat')
    rmSync(books, { recursive: true })
    renameSync(old, books)
    on('Attic')
    // No lines means that the old copy stays as it is. In the other case line b is added to the
    // old text, and the merge must give 'a: Newest.' from the snapshot and 'b: New.' from here.
    if (lines.length > 0) await writeChapter('Flood', ...lines)
    expect(await pull()).toMatchObject({ status: 'installed', devices: [{ name: 'Boat' }] })
    // Both computers must end with the same text, so neither the old copy nor the catching up may
    // undo Boat's chapter.
    for (const name of ['Attic', 'Boat']) {
      on(name)
      await pull()
      await publishWorkspaceSnapshot()
      expect(readChapter('Ebb')).toEqual(['a: From the boat.'])
      expect(readChapter('Flood')).toEqual(expected)
    }
  },
)

it.each<[string, (backup: BackupRecord) => unknown]>([
  [
    'by the program, while the sync folder was away',
    async ({ id }) => {
      // With the folder away, the recovery cannot look up any snapshot while it is being recorded.
      renameSync(syncFolder(), `${syncFolder()} away`)
      await restoreBackup(id, '1', recordRecoveryForSync)
      renameSync(`${syncFolder()} away`, syncFolder())
    },
  ],
  [
    'by hand, as the help says',
    ({ path }) => {
      // Copies the files past the program, so no callback records that the database was replaced.
      for (const name of listDatabaseFiles(path)) cpSync(join(path, name), mediaPath(name))
    },
  ],
])('catches up after a backup took the place of its lost database %s', async (_, putInPlace) => {
  const backup = await createBackup('Yesterday', '1', { kind: 'manual' })
  on('Boat')
  await addChapter('Slack', 'a: From the boat.')
  await publish()
  on('Attic')
  await pull()
  await writeChapter('Flood', 'a: Newest.')
  await publish()
  // The connection has to be closed before its files are deleted and others take their place.
  clearDbInstance()
  for (const name of listDatabaseFiles(mediaPath(''))) rmSync(mediaPath(name))
  await putInPlace(backup)
  // Shows that the old text is really back before the pull has to bring the newer one.
  expect(readChapter('Flood')).toEqual(['a: It came back.'])
  for (const name of ['Attic', 'Boat']) {
    on(name)
    // Getting back a lost database is no wish to return to old text, so it is not announced as a
    // restore, and the newer chapters win on both computers.
    expect(await pull()).not.toHaveProperty('restore')
    await publishWorkspaceSnapshot()
    expect(readChapter('Flood')).toEqual(['a: Newest.'])
    expect(readChapter('Slack')).toEqual(['a: From the boat.'])
  }
})

it('still offers the other copies after a lost workspace went back to one of them', async () => {
  const old = await takeDailyBackup('1', Date.now() - 24 * 60 * 60 * 1000)
  await takeDailyBackup('1')
  await writeChapter('Flood', 'a: Newest.')
  await publish()
  const loseWorkspace = () => {
    clearDbInstance()
    // The whole workspace folder goes, so the copies listed afterwards are ones kept outside it.
    rmSync(mediaPath(''), { recursive: true })
  }
  loseWorkspace()
  const copies = await listBackups()
  expect(copies).toHaveLength(2)
  await restoreBackup(old.id, '1', recordRecoveryForSync)
  loseWorkspace()
  // Going back to the older copy must leave the newer one in the list, in the same order as
  // before.
  expect((await listBackups()).map(({ id }) => id)).toEqual(copies.map(({ id }) => id))
})

it('catches up on a new computer that began with a backup of another one', async () => {
  const backup = await createBackup('Yesterday', '1', { kind: 'manual' })
  await addChapter('Slack', 'a: Since then.')
  await publish()
  on('Cabin')
  clearDbInstance()
  // Cabin's own database makes way, so that the workspace it opens next is the one in Attic's
  // backup.
  rmSync(mediaPath('larkspine-data.db'))
  await restoreFoundBackup(backup, '1', recordRecoveryForSync)
  // The identifier is read after the restore, since sync is switched on for the workspace that the
  // backup brought.
  syncPreference.setEnabled(readWorkspaceUuid(getSqliteConnection()), true)
  expect(await pull()).toMatchObject({ status: 'installed' })
  expect(readChapter('Slack')).toEqual(['a: Since then.'])
  expect(await publishWorkspaceSnapshot()).toMatchObject({ status: 'unchanged' })
})

it('holds sync for a workspace folder that was copied by hand', async () => {
  const copy = join(folderOf('Attic'), 'Copy')
  on('Boat')
  cpSync(join(folderOf('Attic'), 'Books'), copy, { recursive: true })
  on('Attic')
  // Points Attic at the copy, which carries the same workspace identifier as the folder 'Books'
  // but lies at another path. Publishing and pulling both stop there, before two folders can write
  // as one workspace.
  getSetupStore().set('setup', { ...getSetupStore().get('setup')!, projectPath: copy })
  expect(await publishWorkspaceSnapshot()).toEqual({ status: 'workspace-copy' })
  expect(await pull()).toMatchObject({ status: 'workspace-copy' })
})

describe('a snapshot that is not what it should be', () => {
  // The last file needed to assemble the database: the newest delta, or the base when there are no
  // deltas.
  const fileOf = ({ database }: SnapshotManifest) =>
    snapshotFile('Attic', (database.deltas.at(-1) ?? database.base).file)

  /** Replaces the database files by ones that match their listed hashes. */
  function forge(manifest: SnapshotManifest, forged: { base?: Buffer; delta?: Buffer }) {
    // The entry's hash and size are taken from the bytes just written, so the file passes as
    // complete and the refusal has to come from its content.
    const list = (kind: string, bytes: Buffer) => {
      const file = `${manifest.id}.${kind}.zst`
      writeFileSync(snapshotFile('Attic', file), bytes)
      return { file, sha256: hashString(bytes), size: bytes.length }
    }
    const base = forged.base ? list('db', forged.base) : manifest.database.base
    // The published deltas are dropped in either case, so a replaced base stands alone and a
    // replaced delta follows directly on the published base.
    const deltas = forged.delta ? [list('delta', forged.delta)] : []
    rewriteManifest(manifest, { database: { ...manifest.database, base, deltas } })
  }

  const withMediaAt = (path: string) => (manifest: SnapshotManifest) =>
    rewriteManifest(manifest, { media: [{ ...manifest.media[0], path }] })
  // 256 MiB of zeros pack into a very small file. As a function it costs memory only in the cases
  // that use it.
  const bomb = () => compressZstd(Buffer.alloc(256 * 1024 * 1024))
  // The three refusals differ in what they report. A manifest that breaks the rules is listed as
  // ignored, files that are cut short or do not match count as still arriving and are not listed,
  // and a database that fails when it is put together is invalid.
  const ignored = { status: 'none', ignored: [expect.stringMatching(/^Attic\/.*\.json$/)] }
  const arriving = { status: 'none', ignored: [] }
  const invalid = { status: 'invalid' }

  // Each case changes one thing in an otherwise good snapshot. The delta that claims terabytes has
  // no pages at all, but announces 2 ** 31 pages of 65536 bytes, which is 2 ** 47 bytes or 128
  // TiB, so it must be refused by its header before room is made for it.
  it.each<[string, (manifest: SnapshotManifest) => void, object]>([
    ['names a path outside', withMediaAt('../escaped.png'), ignored],
    ['names an absolute path', withMediaAt('/tmp/escaped.png'), ignored],
    ['names the database', withMediaAt('larkspine-data.db'), ignored],
    ['names a backup', withMediaAt('Backups/x.png'), ignored],
    [
      'hands off to a folder outside',
      all => rewriteManifest(all, { ancestry: [{ device: '../..', start: all.id, through: 1 }] }),
      ignored,
    ],
    [
      'skips a position',
      all => rewriteManifest(all, { line: { ...all.line, position: 9 } }),
      ignored,
    ],
    [
      'has half a manifest',
      all => truncateSync(snapshotFile('Attic', `${all.id}.json`), 99),
      arriving,
    ],
    ['has half a database file', all => truncateSync(fileOf(all), 9), arriving],
    [
      'has a picture with other bytes',
      () => writeFileSync(blobPathOf(deviceDirOf('Attic'), hashString('new')), 'old'),
      arriving,
    ],
    ['has a base that unpacks without end', all => forge(all, { base: bomb() }), invalid],
    ['has a delta that unpacks without end', all => forge(all, { delta: bomb() }), invalid],
    [
      'has a delta that claims terabytes',
      all =>
        forge(all, { delta: encodePageDelta({ pageSize: 65536, pageCount: 2 ** 31, pages: [] }) }),
      invalid,
    ],
    [
      'assembles to another hash',
      all => rewriteManifest(all, { database: { ...all.database, sha256: hashString('') } }),
      invalid,
    ],
    ['understates its schema', all => rewriteManifest(all, { schemaVersion: 1 }), invalid],
    [
      'has a newer schema',
      all => rewriteManifest(all, { schemaVersion: all.schemaVersion + 1 }),
      { status: 'needs-update' },
    ],
  ])('is never installed: one that %s', async (_, spoil, expected) => {
    await addChapter('Slack', 'a: Still water.')
    writeMedia('1/images/new.png', 'new')
    // The spoiling comes after the publish and before Boat first looks, so Boat never sees the
    // good version.
    spoil(await publish())
    on('Boat')
    expect(await pull()).toMatchObject(expected)
    expect(listChapters()).toEqual(['Ebb', 'Flood'])
    // The good picture is checked as well: media must not be written for a snapshot whose database
    // is then refused.
    for (const path of ['../escaped.png', '1/images/new.png']) {
      expect(existsSync(mediaPath(path))).toBe(false)
    }
  })
})
