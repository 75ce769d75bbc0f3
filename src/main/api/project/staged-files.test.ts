/*
 * Checks that a failed copy leaves neither a project nor pictures behind, using a real folder and
 * database.
 */
import { readdirSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { getDb } from '@main/db/database'
import { insertProject } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { projectsTable } from '@shared/db/schemas/project'
import { expect, it } from 'vitest'
import { createProjectWithFiles, withStagedFiles } from './staged-files'

const workspace = workspacePerTest()

it('takes back the project and the files already moved when one file cannot follow', async () => {
  const dataFolder = dirname(workspace.databasePath)
  const copying = withStagedFiles(dataFolder, async staged => {
    writeFileSync(join(staged.folder, 'images', 'map.png'), 'map')
    // Only `map.png` exists. A Map keeps its insertion order, so that file is moved before
    // `lost.png` fails, and there is something to take back.
    staged.places.set('map', 'images/map.png').set('lost', 'images/lost.png')
    return createProjectWithFiles(staged, dataFolder, () => insertProject().id)
  })
  await expect(copying).rejects.toThrow('ENOENT')
  expect(getDb().select().from(projectsTable).all()).toEqual([])
  // Searches the whole data folder, which covers both the staging folder and the new project's
  // own.
  const files = readdirSync(dataFolder, { recursive: true, encoding: 'utf8' })
  expect(files.filter(name => name.endsWith('.png'))).toEqual([])
})
