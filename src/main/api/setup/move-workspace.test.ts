import { existsSync, mkdirSync, readdirSync, readlinkSync, rmSync, symlinkSync } from 'node:fs'
import { rename } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { initializeEditorRecoveryRuntime } from '@main/api/editor-save/recovery-copies'
import { listBackups } from '@main/backup/backups'
import { initializeLocalBackupCopyRuntime } from '@main/backup/copies/copy-preferences'
import { takeDailyBackup } from '@main/backup/testing/take-daily-backup'
import { clearDbInstance, getDb } from '@main/db/database'
import { insertProject } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { updateReadableBackupSettings } from '@main/readable-backup/requests'
import { getReadableBackupSettings } from '@main/readable-backup/settings'
import { getSetupFromStore } from '@main/storage/setup-record'
import { projectsTable } from '@shared/db/schemas/project'
import { beforeEach, expect, it, vi } from 'vitest'
import { relocateWorkspace, renameWorkspace, updateWorkspaceLocation } from './move-workspace'

vi.mock('node:fs/promises', async original => {
  const real = await original<typeof import('node:fs/promises')>()
  return { ...real, rename: vi.fn(real.rename) }
})

const workspace = workspacePerTest()
const hooks = { flush: async () => {}, onMoved: vi.fn() }
const beside = (...names: string[]) => join(dirname(workspace.projectPath), ...names)

beforeEach(() => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue()
  initializeEditorRecoveryRuntime(beside('settings'))
  insertProject()
  mkdirSync(beside('Drive'))
})

function expectWorkspaceAt(path: string) {
  expect(getSetupFromStore().projectPath).toBe(path)
  expect(getDb().select().from(projectsTable).all()).toHaveLength(1)
}

it.each(['Novels', 'books'])('renames the workspace to %s', async name => {
  await renameWorkspace(` ${name} `, hooks)
  expectWorkspaceAt(beside(name))
  expect(hooks.onMoved).toHaveBeenLastCalledWith(workspace.projectPath, beside(name))
})

it('copies to another drive, links as they are, and removes the original last', async () => {
  symlinkSync('Larkspine Rorar', join(workspace.projectPath, 'shortcut'))
  vi.mocked(rename).mockRejectedValueOnce(
    Object.assign(new Error('Other drive'), { code: 'EXDEV' }),
  )
  await relocateWorkspace(beside('Drive'), hooks)
  expectWorkspaceAt(beside('Drive', 'Books'))
  expect(readdirSync(beside('Drive'))).toEqual(['Books'])
  expect(readlinkSync(beside('Drive', 'Books', 'shortcut'))).toBe('Larkspine Rorar')
  expect(existsSync(workspace.projectPath)).toBe(false)
})

it('still has the copies of its backups when it is lost after the move', async () => {
  initializeLocalBackupCopyRuntime(beside('settings'))
  const { id } = await takeDailyBackup('1.0.0')
  await relocateWorkspace(beside('Drive'), hooks)
  clearDbInstance()
  rmSync(beside('Drive'), { recursive: true })
  expect(await listBackups()).toMatchObject([{ id }])
})

it('takes the readable copies along that lie in it', async () => {
  const { id } = insertProject()
  const inside = join(workspace.projectPath, 'Copies')
  await updateReadableBackupSettings(id, { enabled: true, destinationPath: inside })
  await relocateWorkspace(beside('Drive'), hooks)
  const { destinationPath } = getReadableBackupSettings(id)
  expect(destinationPath).toBe(beside('Drive', 'Books', 'Copies'))
})

const unsaved = { ...hooks, flush: () => Promise.reject(new Error('Unsaved text')) }
const door = { inspect: () => {}, flush: hooks.flush, startAgain: async () => {} }

it.each<[string, () => Promise<unknown>]>([
  ['already has that name', () => renameWorkspace('Books', hooks)],
  ['"Drive" already exists', () => renameWorkspace('Drive', hooks)],
  ['not allowed in folder names', () => renameWorkspace('../Up', hooks)],
  ['already in that location', () => relocateWorkspace(beside(), hooks)],
  ['one of its own subfolders', () => relocateWorkspace(dirname(workspace.databasePath), hooks)],
  ['does not exist', () => relocateWorkspace(beside('Nowhere'), hooks)],
  ['Unsaved text', () => relocateWorkspace(beside('Drive'), unsaved)],
  ['no workspace in this folder', () => updateWorkspaceLocation(beside('Drive'), door)],
])('refuses with "%s" and changes nothing', async (message, move) => {
  await expect(move()).rejects.toThrow(message)
  expectWorkspaceAt(workspace.projectPath)
})
