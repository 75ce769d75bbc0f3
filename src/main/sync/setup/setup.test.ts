/*
 * Tests that sync refuses unsuitable folders, goes on after a copied workspace folder is settled,
 * and closes its presence when switched off, using real folders of the computers Attic and Boat. A
 * case changes the setup record or the files, calls the setup functions, and looks at the returned
 * status, the stored preference or the presence file.
 */
import { cpSync, mkdirSync } from 'node:fs'
import { basename, dirname, join } from 'node:path'
import { listBackups } from '@main/backup/backups'
import { takeDailyBackup } from '@main/backup/testing/take-daily-backup'
import { getSqliteConnection } from '@main/db/database'
import { getSetupStore } from '@main/storage/setup-record'
import { afterEach, expect, it } from 'vitest'
import { toChosenFolder } from '../common/folder-layout'
import { readWorkspaceUuid } from '../format/database-facts'
import { readPresence } from '../presence/presence-file'
import { writeWorkspacePresence } from '../presence/write-presence'
import { publishWorkspaceSnapshot } from '../publish/publish-pass'
import { findWorkspaceSyncDir } from '../state/sync-folder'
import { syncPreference } from '../state/sync-stores'
import { syncPuller } from '../sync-services'
import { deviceDirOf, pull } from '../testing/computers'
import { syncedPairPerTest } from '../testing/synced-pair'
import { setSyncEnabled, turnOnSync } from './sync-switch'
import { chooseWorkspaceToJoin, resolveWorkspaceCopy } from './workspace-questions'

const { on, folderOf, syncFolder } = syncedPairPerTest()

/** What a request sets off ends before its computer is put away. */
afterEach(async () => {
  await syncPuller.settleBeforeQuit(10_000)
  await writeWorkspacePresence()
})

const openUuid = () => readWorkspaceUuid(getSqliteConnection())

function openWorkspaceIn(projectPath: string): void {
  getSetupStore().set('setup', { ...getSetupStore().get('setup')!, projectPath })
}

const workspace = () => join(folderOf('Attic'), 'Books')

// The table is built before any test runs, so folders are looked up inside functions that the test
// calls later.
it.each<[string, () => void, () => string | undefined, object]>([
  [
    'a workspace in a cloud folder',
    () => openWorkspaceIn(join(folderOf('Attic'), 'Dropbox', 'Books')),
    () => {
      // turnOnSync asks for a folder only when none is chosen, so being asked here throws and
      // fails the test.
      throw new Error('No folder would make it safe')
    },
    { status: 'workspace-in-cloud-folder', provider: 'dropbox' },
  ],
  [
    'a workspace that Syncthing carries',
    () => void mkdirSync(join(folderOf('Attic'), '.stfolder')),
    () => undefined,
    { status: 'workspace-in-cloud-folder', provider: 'other' },
  ],
  [
    'no folder',
    () => getSetupStore().delete('localBackupCopyFolder'),
    () => undefined,
    { status: 'canceled' },
  ],
  [
    'a folder around its data',
    () => getSetupStore().delete('localBackupCopyFolder'),
    workspace,
    { status: 'folder-rejected', reason: 'contains-workspace' },
  ],
  [
    'a folder that was chosen long ago around the workspace',
    () => getSetupStore().set('localBackupCopyFolder', folderOf('Attic')),
    () => undefined,
    { status: 'folder-overlaps-workspace' },
  ],
])('is not turned on with %s', async (_, prepare, pick, refusal) => {
  // Switched off before the attempt, so that false at the end means the refusal left the
  // preference alone.
  syncPreference.setEnabled(openUuid(), false)
  prepare()
  expect(await turnOnSync(async () => pick())).toEqual(refusal)
  expect(syncPreference.isEnabled()).toBe(false)
})

it('goes through the folder around its own when the writer picks that one', async () => {
  const own = dirname(findWorkspaceSyncDir() ?? '')
  expect(await toChosenFolder(own)).toBe(syncFolder())
  // An empty folder of the same name: the name alone must not send the choice to its parent.
  const madeByHand = join(folderOf('Boat'), basename(own))
  mkdirSync(madeByHand)
  expect(await toChosenFolder(madeByHand)).toBe(madeByHand)
})

// With 'moved' the identity stays, so the copied database has nothing new to publish. With
// 'separate' it gets a new uuid, under which nothing was published yet.
it.each([
  ['moved', 'unchanged', true],
  ['separate', 'published', false],
] as const)('goes on with a workspace folder that was %s', async (choice, status, isSame) => {
  const uuid = openUuid()
  const backUpDaily = (daysAgo: number) =>
    takeDailyBackup('1.0.0', Date.now() - daysAgo * 24 * 60 * 60 * 1000)
  await backUpDaily(6)
  const copy = join(folderOf('Attic'), 'Copy')
  // The copy's database carries the same identity while sync has another folder on record for it,
  // which the pull must notice.
  cpSync(workspace(), copy, { recursive: true })
  openWorkspaceIn(copy)
  on('Attic')
  expect(await pull()).toMatchObject({ status: 'workspace-copy' })
  expect(await resolveWorkspaceCopy(choice)).toBe('resolved')
  expect(await publishWorkspaceSnapshot()).toMatchObject({ status })
  expect(openUuid() === uuid).toBe(isSame)
  expect(await resolveWorkspaceCopy(choice)).toBe('nothing-to-resolve')
  for (const daysAgo of [5, 4, 3, 2, 1]) await backUpDaily(daysAgo)
  // Six backups were asked for, from six days ago to yesterday, and five stay listed whether or
  // not the identity changed in between.
  expect(await listBackups()).toHaveLength(5)
})

it('is open for the other computers only while it syncs', async () => {
  const readOpenSince = async () => (await readPresence(deviceDirOf('Attic')))?.openSince
  await writeWorkspacePresence()
  expect(await readOpenSince()).toEqual(expect.any(Number))
  await setSyncEnabled(false)
  // setSyncEnabled starts the presence write without waiting for it, so the file is polled until
  // openSince is null.
  await expect.poll(readOpenSince).toBeNull()
})

it('joins no workspace that was not offered', () => {
  expect(chooseWorkspaceToJoin(openUuid())).toBe('not-offered')
})
