import { readdirSync } from 'node:fs'
import { dirname } from 'node:path'
import { projectsTable } from '@shared/db/schemas/project'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { getDb } from '../db/database'
import { insertProject } from '../db/testing/rows'
import { createTestWorkspace, type TestWorkspace } from '../db/testing/test-workspace'
import { createBackup, listBackups, restoreBackup } from './backups'

let workspace: TestWorkspace
beforeEach(() => {
  workspace = createTestWorkspace()
})
afterEach(() => {
  workspace.close()
  vi.restoreAllMocks()
})

const projectNames = () =>
  getDb()
    .select()
    .from(projectsTable)
    .all()
    .map(({ name }) => name)

const isHidden = (name: string) => name.startsWith('.')

it('brings back what a backup holds, and keeps what it replaced as a backup', async () => {
  insertProject({ name: 'Tides' })
  const { id } = await createBackup('Made by hand', '1.0.0', { kind: 'manual' })
  insertProject({ name: 'Storm' })
  await restoreBackup(id, '1.0.0')
  expect(projectNames()).toEqual(['Tides'])
  const [replaced] = await listBackups()
  await restoreBackup(replaced!.id, '1.0.0')
  expect(projectNames()).toEqual(['Tides', 'Storm'])
  expect(readdirSync(dirname(workspace.databasePath)).filter(isHidden)).toEqual([])
})
