/*
 * Checks what happens around a copy that is still being written: the source changes or is deleted,
 * the program ends, or an insert fails. `beginCopy` stops each time at a point where some rows of
 * the copy are in the database and others are not. The tests then compare either the copy with the
 * source as it was, or the row counts of all tables with those from before.
 */
import { renameSync } from 'node:fs'
import { createTemplateProject } from '@main/api/template-project/create-template-project'
import { getWorkspaceProfileStats } from '@main/api/workspace-profile/profile-stats'
import { copyDatabaseFile } from '@main/db/copy-database'
import { clearDbInstance, getDb, getSqliteConnection } from '@main/db/database'
import { insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { finishOperations } from '@main/storage/operation-queue'
import { schema_exports } from '@shared/db/schema'
import { segmentsTable } from '@shared/db/schemas/segment'
import { eq, getTableName } from 'drizzle-orm'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { deleteProject } from '../delete-project'
import { getAllProjects, getArchivedProjects } from '../list-projects'
import { removeUnfinishedProjects } from '../unfinished-projects'
import { duplicateProject } from './duplicate-project'
import { fillEveryTable } from './testing/fill-every-table'

const workspace = workspacePerTest()
let projectId: number
beforeEach(async () => {
  projectId = (await createTemplateProject()).id
  fillEveryTable(projectId)
  // so many that others have their turns before all are copied
  for (let count = 0; count < 300; count += 1) insertSegment(projectId, { name: 'Before' })
})
afterEach(() => {
  vi.restoreAllMocks()
})

/**
 * Looks every millisecond, so as to catch the copy while it is still partly written.
 */
const PATIENTLY = { interval: 1, timeout: 60_000 }

/**
 * Counts the tables that a copy leaves out as well, so a stray row in one of them shows too.
 */
const countRows = () =>
  Object.fromEntries(
    Object.values(schema_exports)
      .map(table => getTableName(table))
      .map(table => [
        table,
        getSqliteConnection().prepare(`SELECT count(*) FROM ${table}`).pluck().get(),
      ]),
  )

/**
 * The source is the only other project here, so these are the segments of the copy.
 */
const segmentsOfOthers = () =>
  getDb()
    .select()
    .from(segmentsTable)
    .all()
    .filter(({ project_id }) => project_id !== projectId)

/** Lets a copy begin, and comes back when part of it is written. */
async function beginCopy() {
  const copying = duplicateProject(projectId)
  await vi.waitFor(() => expect(segmentsOfOthers()).not.toEqual([]), PATIENTLY)
  // The promise is wrapped in an object because an async function that returned it bare would
  // settle only when the copy had finished.
  return { copying }
}

it('copies a book as it was, whatever becomes of it meanwhile', async () => {
  const { length } = getDb().select().from(segmentsTable).all()
  const { copying } = await beginCopy()
  // Proves that the copy is still under way; otherwise the changes below would come too late to
  // test anything.
  expect(segmentsOfOthers().length).toBeLessThan(length)
  // The unfinished project must show neither in the library nor in the archive, and its rows must
  // not count in the statistics.
  expect(await getAllProjects()).toHaveLength(1)
  expect(await getArchivedProjects()).toEqual([])
  expect(getWorkspaceProfileStats(2026)).toMatchObject({ totalProjects: 1, segments: length })

  // Renames, adds and deletes while the copy is running. The copy must end with `length` segments,
  // none of them called 'After'.
  getDb()
    .update(segmentsTable)
    .set({ name: 'After' })
    .where(eq(segmentsTable.project_id, projectId))
    .run()
  insertSegment(projectId, { name: 'After' })
  await deleteProject(projectId)
  const { id } = await copying
  await finishOperations()
  expect((await getAllProjects()).map(project => project.id)).toEqual([id])
  expect(segmentsOfOthers()).toHaveLength(length)
  expect(segmentsOfOthers().filter(({ name }) => name === 'After')).toEqual([])
})

it('leaves nothing of a copy that the end of the program cut short', async () => {
  const rows = countRows()
  const asKilled = `${workspace.databasePath}.killed`
  const { copying } = await beginCopy()
  // The file as it is at this moment stands for what a killed program leaves. The real copy then
  // runs to its end, and the saved file takes the place of its result.
  await copyDatabaseFile(workspace.databasePath, asKilled)
  await copying
  // The connection has to go before the file is exchanged, so that the next query opens the one
  // put in its place.
  clearDbInstance()
  renameSync(asKilled, workspace.databasePath)
  // Without rows of the partial copy in the file, the removal below would have nothing to prove.
  expect(segmentsOfOthers()).not.toEqual([])

  removeUnfinishedProjects()
  await finishOperations()
  expect(countRows()).toEqual(rows)
})

it('leaves nothing of a copy that failed', async () => {
  const rows = countRows()
  // The copy runs until it reaches this table, when rows of earlier ones are already committed, so
  // there is something to clear away. The trigger's message is the error the caller gets.
  getSqliteConnection().exec(`
    CREATE TRIGGER refuse BEFORE INSERT ON segment_images BEGIN SELECT RAISE(ABORT, 'No'); END`)
  vi.spyOn(console, 'error').mockImplementation(() => {})
  await expect(duplicateProject(projectId)).rejects.toThrow('No')
  await finishOperations()
  expect(countRows()).toEqual(rows)
})
