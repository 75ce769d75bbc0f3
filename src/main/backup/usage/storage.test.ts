/*
 * Checks the sums and the clean-up offers against real files in a temporary workspace that also
 * holds one manual backup. Each test adds files of known size and then compares totals, offered
 * items or the paths handed to a fake trash.
 */
import { mkdirSync, rmSync, symlinkSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { beforeEach, describe, expect, it } from 'vitest'
import { createBackup } from '../backups'
import { initializeLocalBackupCopyRuntime } from '../copies/copy-preferences'
import {
  getReclaimableStorage,
  locateReclaimableItem,
  trashReclaimableStorage,
} from './reclaimable-storage'
import { getStorageUsage } from './storage-usage'

let dataFolder: string
const workspace = workspacePerTest()
beforeEach(async () => {
  dataFolder = dirname(workspace.databasePath)
  initializeLocalBackupCopyRuntime(join(dirname(workspace.projectPath), 'user'))
  await createBackup('Made by hand', '1.0.0', { kind: 'manual' })
})

/**
 * Each "x" takes one byte in UTF-8, so the length of the text is the size on disk. Parent folders
 * are made as needed.
 */
function leave(path: string, bytes: number) {
  const file = join(dataFolder, path)
  mkdirSync(dirname(file), { recursive: true })
  writeFileSync(file, 'x'.repeat(bytes))
}

it('measures each kind of file once, and nothing that lies elsewhere', async () => {
  leave('1/images/map.png', 100)
  leave('music/rain.mp3', 20)
  leave('.sync-tip.json', 3)
  leave('1/old.sqlite', 4)
  // The walk must not follow this link, or the system's files would end up in the sums below.
  symlinkSync('/usr', join(dataFolder, 'link'))
  const { bytes, freeBytes, workspacePath } = await getStorageUsage()
  // Media is 100 + 20 = 120. Other is 3 + 4 = 7, since a stray SQLite file doesn't count as part
  // of the database.
  expect(bytes).toMatchObject({ media: 120, other: 7, backupCopies: 0, sync: 0 })
  expect(bytes.database).toBeGreaterThan(100_000)
  expect(bytes.backups).toBeGreaterThan(100_000)
  expect(freeBytes).toBeGreaterThan(0)
  expect(workspacePath).toBe(dataFolder)
})

describe('files that nobody needs', () => {
  beforeEach(() => {
    leave('backups/put-there-by-hand/larkspine-data.db', 50)
    leave('backups/put-there-by-hand/notes/a.txt', 5)
    leave('backups/damaged-database-2026-12-28/larkspine-data.db', 40)
    leave('1/old.db', 30)
    leave('1/old.db-wal', 3)
    // This file and the three after it must never be offered: a backup folder whose name starts
    // with a dot, the folder of migration backups, a hidden folder, and a picture.
    leave('backups/.manual-backup-1.pending/larkspine-data.db', 9)
    leave('migration-backups/before.db', 9)
    leave('.cache/index.db', 9)
    leave('1/images/map.png', 9)
  })

  it('are offered, the largest first', async () => {
    // A backup folder is one item with all that lies below it, 50 + 5 = 55, and a stray database
    // takes its log along, 30 + 3 = 33. For an array, toMatchObject checks the length too, so an
    // extra item would fail.
    expect(await getReclaimableStorage()).toMatchObject([
      { path: 'backups/put-there-by-hand', reason: 'unlistedBackup', bytes: 55 },
      { path: 'backups/damaged-database-2026-12-28', reason: 'damagedDatabase', bytes: 40 },
      { path: '1/old.db', reason: 'unusedDatabase', bytes: 33 },
    ])
  })

  it('go to the trash when they are still offered, and nothing else does', async () => {
    const trashed: string[] = []
    const moveToTrash = async (path: string) => {
      trashed.push(path)
      rmSync(path, { recursive: true })
    }
    // Only the first path is among the items found; the others name the live database, a place
    // outside the workspace and a picture.
    const wanted = ['1/old.db', 'larkspine-data.db', '../../elsewhere', '1/images/map.png']
    // The result counts items, not files: the database and its log are two moves but one item.
    expect(await trashReclaimableStorage(wanted, moveToTrash)).toBe(1)
    expect(trashed).toEqual([join(dataFolder, '1/old.db'), join(dataFolder, '1/old.db-wal')])
    // Candidates are searched for again on each call, so an item that has just been trashed is
    // unknown here.
    await expect(locateReclaimableItem('1/old.db')).rejects.toThrow('no longer offered')
    expect(await locateReclaimableItem('backups/put-there-by-hand')).toBe(
      join(dataFolder, 'backups', 'put-there-by-hand'),
    )
  })
})
