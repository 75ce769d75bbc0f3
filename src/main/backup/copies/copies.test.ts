/*
 * Checks the second set of daily backups, which is kept outside the workspace so that it outlives
 * it. Each test takes backups with made-up dates and then looks into the folder that the settings
 * report. Some delete the whole workspace and go on from the copies, others spoil or move the
 * target folder and check which problem is reported and which preference holds afterwards.
 */
import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs'
import { dirname, join } from 'node:path'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { clearDbInstance } from '../../db/database'
import { runMigrate } from '../../db/migrate'
import { createTestWorkspace, type TestWorkspace } from '../../db/testing/test-workspace'
import * as programFolder from '../../utils/program-folder'
import {
  getLocalBackupCopySettings,
  listBackups,
  restoreBackup,
  setLocalBackupCopyEnabled,
  setLocalBackupCopyFolder,
  syncLocalBackupCopies,
} from '../backups'
import { takeDailyBackup } from '../testing/take-daily-backup'
import { createDeviceFolderName, initializeLocalBackupCopyRuntime } from './copy-preferences'
import { findLostWorkspace } from './lost-workspace'

// With `spy`, the module keeps its real behaviour, yet single exports can be replaced later. ES
// module exports can't be spied on otherwise.
vi.mock('../../utils/program-folder', { spy: true })

const ONE_DAY_MS = 24 * 60 * 60 * 1000

let workspace: TestWorkspace
let dataFolder: string
let outside: string
beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  workspace = createTestWorkspace()
  dataFolder = dirname(workspace.databasePath)
  outside = dirname(workspace.projectPath)
  // Puts the default place for copies below `user`, beside the workspace and not in it, so that
  // deleting the workspace leaves them alone.
  initializeLocalBackupCopyRuntime(join(outside, 'user'))
})
afterEach(() => {
  workspace.close()
  vi.restoreAllMocks()
})

/**
 * Takes backups one day apart, the last dated yesterday: a count of 3 gives three, two and one
 * days ago. The ids come back oldest first.
 */
async function backUpDays(count: number): Promise<string[]> {
  const ids: string[] = []
  for (let day = 0; day < count; day += 1) {
    ids.push((await takeDailyBackup('1.0.0', Date.now() - (count - day) * ONE_DAY_MS)).id)
  }
  return ids
}

async function copies(): Promise<string[]> {
  const { directory } = await getLocalBackupCopySettings()
  // Ids of one kind sort by time, since the time in them runs from year to millisecond.
  // `workspace-path.txt` sorts after every `daily-backup-…`.
  return readdirSync(directory!).sort()
}

describe('copies of daily backups', () => {
  it('are kept outside the workspace, the newest two', async () => {
    const [, second, third] = await backUpDays(3)
    expect(await copies()).toEqual([second, third, 'workspace-path.txt'])
    const settings = await getLocalBackupCopySettings()
    expect(settings).toMatchObject({ enabled: true, isDefaultFolder: true, problem: null })
    const note = readFileSync(join(settings.directory!, 'workspace-path.txt'), 'utf8')
    expect(note).toBe(`${dataFolder}\n`)
  })

  it('outlive their originals', async () => {
    const [first, second] = await backUpDays(2)
    // The original is gone before the sync. Were the copies a plain mirror, its copy would now be
    // removed too.
    rmSync(join(dataFolder, 'backups', first!), { recursive: true })
    await syncLocalBackupCopies()
    expect(await copies()).toEqual([first, second, 'workspace-path.txt'])
  })

  it('of a lost workspace stay when a new one takes its name', async () => {
    const lost = await backUpDays(2)
    clearDbInstance()
    rmSync(workspace.projectPath, { recursive: true })
    expect(await findLostWorkspace()).toBe(dataFolder)
    // Without a workspace, the list offers the copies, newest first.
    expect((await listBackups()).map(({ id }) => id)).toEqual(lost.toReversed())
    await runMigrate({ createWhenMissing: true })
    // The new workspace has the same place and name but makes its own backups. Its oldest of three
    // is rotated out, while both of the lost one stay and don't count towards its two.
    const [, ...own] = await backUpDays(3)
    expect(await copies()).toEqual([...lost, ...own, 'workspace-path.txt'].sort())
  })

  it('stay for five daily backups after a lost workspace went back to one of them', async () => {
    const lost = await backUpDays(2)
    clearDbInstance()
    rmSync(workspace.projectPath, { recursive: true })
    // Goes back to the older of two, so `lost[1]` holds work that the restored workspace lacks. It
    // is still there after four daily backups and gone after the fifth.
    await restoreBackup(lost[0]!, '1.0.0')
    const own = await backUpDays(4)
    expect(await copies()).toEqual([...lost, ...own.slice(-2), 'workspace-path.txt'].sort())
    await backUpDays(1)
    expect(await copies()).not.toContain(lost[1])
  })

  it('are not made while they are switched off, and none is taken away', async () => {
    const [first] = await backUpDays(1)
    await setLocalBackupCopyEnabled(false)
    await backUpDays(2)
    expect(await copies()).toEqual([first, 'workspace-path.txt'])
    // Being switched off is no problem to report, and `newestCopyAt` is null even though a copy
    // still lies there.
    expect(await getLocalBackupCopySettings()).toMatchObject({ problem: null, newestCopyAt: null })
  })

  it('that fail are reported until they arrive, and keep nobody from the backup', async () => {
    const blocker = join(outside, 'user')
    // A file in the place of a parent folder makes every attempt to create the copy folder fail,
    // while the backup inside the workspace succeeds.
    writeFileSync(blocker, 'a file where the folder belongs')
    const [first] = await backUpDays(1)
    expect(existsSync(join(dataFolder, 'backups', first!))).toBe(true)
    expect((await getLocalBackupCopySettings()).problem).toBe('copy-behind')
    rmSync(blocker)
    await syncLocalBackupCopies()
    expect((await getLocalBackupCopySettings()).problem).toBe(null)
  })
})

describe('the folder for copies', () => {
  it('has a place for each computer and workspace', async () => {
    const [first] = await backUpDays(1)
    const chosen = join(outside, 'Dropbox')
    mkdirSync(chosen)
    expect(await setLocalBackupCopyFolder(chosen)).toEqual({ status: 'saved' })
    const { directory, cloudProvider } = await getLocalBackupCopySettings()
    expect(cloudProvider).toBe('dropbox')
    // Below the chosen folder come one level for the computer and one for the workspace, each with
    // a code in brackets. The bare dots stand for the path separator of either platform.
    expect(directory).toMatch(
      /Dropbox.Larkspine daily backups.[^/\\]+ \(\w{6}\).Larkspine Rorar \(\w{8}\)$/,
    )
    expect(await copies()).toContain(first)

    const own = join(chosen, 'Larkspine daily backups')
    // Choosing the inner folder itself must not nest a second one of that name, so the directory
    // stays the same.
    await setLocalBackupCopyFolder(own)
    expect((await getLocalBackupCopySettings()).directory).toBe(directory)
  })

  // The folders are functions because this table is built before `beforeEach` has set `outside`
  // and `dataFolder`. The second case doesn't exist yet, and the third leads into the workspace
  // through a link, so paths must be resolved before they are compared.
  it.each([
    ['not-absolute', () => 'Backups'],
    ['inside-workspace', () => join(dataFolder, 'a', 'new', 'folder')],
    ['inside-workspace', () => join(outside, 'link', 'copies')],
    ['contains-workspace', () => outside],
    ['inside-program', () => join(outside, 'Larkspine', 'versions', 'Copies')],
  ])('is refused: %s', async (reason, folder) => {
    symlinkSync(dataFolder, join(outside, 'link'))
    vi.spyOn(programFolder, 'findReleaseFolder').mockReturnValue(join(outside, 'Larkspine'))
    expect(await setLocalBackupCopyFolder(folder())).toEqual({ status: 'rejected', reason })
    expect((await getLocalBackupCopySettings()).isDefaultFolder).toBe(true)
  })

  it('is not created again when its drive is gone', async () => {
    const drive = join(outside, 'stick')
    mkdirSync(drive)
    await setLocalBackupCopyFolder(drive)
    rmSync(drive, { recursive: true })
    await backUpDays(1)
    // The missing folder makes neither the backup nor this sync throw; it shows up in the settings
    // alone.
    await syncLocalBackupCopies()
    expect(existsSync(drive)).toBe(false)
    expect((await getLocalBackupCopySettings()).problem).toBe('folder-unavailable')
  })

  it('stays the old one when no copy arrives in the new one', async () => {
    await backUpDays(1)
    const file = join(outside, 'file')
    writeFileSync(file, '')
    // Nothing can be created below a plain file, so the first sync fails. The new preference was
    // already stored by then, and has to be replaced by the old one before the error is passed on.
    await expect(setLocalBackupCopyFolder(join(file, 'below'))).rejects.toThrow()
    expect(await getLocalBackupCopySettings()).toMatchObject({
      isDefaultFolder: true,
      enabled: true,
    })
  })
})

// The part after the first name is dropped from `studio-laptop.local`. `con` is a reserved device
// name on Windows and can't name a folder there, hence the underscore.
it.each([
  ['studio-laptop.local', /^studio-laptop \([0-9a-f]{6}\)$/],
  ['con', /^_con \(/],
  ['', /^Computer \(/],
])('names a computer %s', (host, name) => {
  expect(createDeviceFolderName(host)).toMatch(name)
})
