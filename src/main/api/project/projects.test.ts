/*
 * Exercises the life of a project against a real database: creating, changing, listing, ordering
 * and deleting it, mostly through the functions themselves and now and then through the IPC
 * handlers. Each test starts from an empty workspace, inserts the rows it needs and then looks
 * either at what the function returns or at the raw rows left behind. Deleting has two stages,
 * hiding the book and removing its rows in a queue, so tests that look for leftovers wait for the
 * queue first.
 */
import { getProjectTotalWordCount } from '@main/api/stats/project-word-total'
import { getWorkspaceProfileImages } from '@main/api/workspace-profile/profile'
import { getWorkspaceProfileStats } from '@main/api/workspace-profile/profile-stats'
import { getDb, readOpenDatabaseChangeCount } from '@main/db/database'
import { insertConcept, insertImage, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { projectIpcHandlers } from '@main/routes/project'
import { finishOperations, runBackupOperation } from '@main/storage/operation-queue'
import { attributesTable, conceptsTable } from '@shared/db/schemas/concept'
import { manuscriptsTable } from '@shared/db/schemas/manuscript'
import { imagesTable } from '@shared/db/schemas/media'
import { projectsTable, seriesTable } from '@shared/db/schemas/project'
import { relationshipGroupOrderTable } from '@shared/db/schemas/relationship'
import { segmentsTable } from '@shared/db/schemas/segment'
import { relativeDateAttributesTable } from '@shared/db/schemas/timeline'
import { eq, sql } from 'drizzle-orm'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { createProject } from './create-project'
import { deleteProject } from './delete-project'
import { getProjectById } from './get-project'
import { getLastEditedItems } from './last-edited-items'
import { getAllProjects, getArchivedProjects } from './list-projects'
import type { ProjectChanges } from './project-changes'
import { updateProject } from './update-project'

/**
 * The handler, not the function of the same name: it also refuses repeated IDs, which the order
 * test relies on.
 */
const { reorderProjects } = projectIpcHandlers

workspacePerTest()
// Errors and warnings on the console are swallowed, as many tests provoke failures on purpose; the
// hook below puts the real console back.
beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
afterEach(() => {
  vi.restoreAllMocks()
})

/**
 * Reads the stored columns as they are, without the parsing that a project record goes through, so
 * that a description can be compared as JSON text.
 */
const readRow = (id: number) =>
  getDb().select().from(projectsTable).where(eq(projectsTable.id, id)).get()!

describe('createProject', () => {
  it('puts an empty book behind the last one of the library, under one of six skies', async () => {
    // The live book at 4 counts and the archived one at 90 doesn't, so the new books get 5 and 6.
    insertProject({ library_position: 4 })
    insertProject({ library_position: 90, archived: 1 })
    const first = await createProject()
    const second = await createProject(null)
    expect([first.library_position, second.library_position]).toEqual([5, 6])
    expect(first).toMatchObject({
      name: 'New Project',
      description: [],
      icon: 'BookOpenText',
      shelf_id: null,
      banner_position_x: '50',
      feature_flags: { timeline: true, kanban: false },
    })
    const { projects } = await getProjectById(first.id)
    expect(projects.banner_image).toMatchObject({ project_id: first.id, width: 1728, height: 972 })
    const images = getDb()
      .select()
      .from(imagesTable)
      .where(eq(imagesTable.project_id, first.id))
      .all()
    // One picture for each sky belongs to the new project, though only one of them is its banner.
    expect(images).toHaveLength(6)
  })

  it('has its words counted, so that whoever only looks at it changes nothing', async () => {
    const { id } = await createProject()
    // The count is taken after creating and compared after reading. Had the total not been stored
    // yet, working it out on the first read would show up as a write.
    const changes = readOpenDatabaseChangeCount()
    expect(getProjectTotalWordCount(id)).toBe(0)
    expect(readOpenDatabaseChangeCount()).toBe(changes)
  })

  it('leaves nothing behind when the shelf is not there', async () => {
    await expect(createProject(7)).rejects.toThrow('Shelf 7 not found.')
    // The handler checks its argument before any promise exists, so it throws at once, whereas the
    // missing shelf above comes as a rejection.
    expect(() => projectIpcHandlers.createProject(2.5)).toThrow('Shelf must be a positive integer.')
    expect(await getAllProjects()).toEqual([])
  })
})

describe('updateProject', () => {
  // The cast lets a case send keys and values that the type forbids. Each case gets a fresh
  // project, so no case sees what another stored.
  const update = async (changes: Record<string, unknown>) => {
    const { id } = insertProject()
    await updateProject({ id, ...changes } as ProjectChanges)
    return readRow(id)
  }

  // Pairs of what is sent and what the row then holds. The last pair sends columns that a page may
  // not change: they are dropped without an error and the row keeps its defaults. A null name
  // keeps the old one, while an undefined start date is stored as null.
  it.each<[Record<string, unknown>, Record<string, unknown>]>([
    [{ color: '#abc' }, { color: '#AABBCC' }],
    [{ color: ' #abcd ' }, { color: '#AABBCCDD' }],
    [{ color: '' }, { color: null }],
    [
      { spine_width: 36, spine_height: 280 },
      { spine_width: 36, spine_height: 280 },
    ],
    [{ analytics_start_date: '2024-02-29' }, { analytics_start_date: '2024-02-29' }],
    [{ analytics_start_date: undefined }, { analytics_start_date: null }],
    [
      { name: null, description: undefined },
      { name: 'The Lighthouse', description: null },
    ],
    [{ description: { type: 'doc' } }, { description: '{"type":"doc"}' }],
    [{ appearance_mode: 'system' }, { appearance_mode: 'system' }],
    [
      { shelf_id: 3, library_position: 8, uuid: 'x' },
      { shelf_id: null, library_position: 0 },
    ],
  ])('stores %j as %j', async (changes, expected) => {
    expect(await update(changes)).toMatchObject(expected)
  })

  // A key that is present but undefined is refused for the spine's width, unlike for the start
  // date above. 2023-02-29 has the right shape and fails only at the calendar check, so it gets a
  // different message from 'soon'.
  it.each<[Record<string, unknown>, string]>([
    [{ color: 'abc' }, 'Project color must be a valid hex color.'],
    [{ spine_width: undefined }, 'spine_width must be an integer between 36 and 100.'],
    [{ spine_width: 35.5 }, 'spine_width must be an integer between 36 and 100.'],
    [{ archived: 2 }, 'archived must be 0 or 1.'],
    [{ spine_variant: 'paper' }, 'spine_variant must be a supported book design.'],
    [{ cover_mark: 'diamond' }, 'cover_mark must be a supported book ornament.'],
    [{ analytics_start_date: '2023-02-29' }, 'analytics_start_date must be a valid calendar date.'],
    [{ analytics_start_date: 'soon' }, 'analytics_start_date must be YYYY-MM-DD or null.'],
    [{ appearance_dark_theme: '' }, 'appearance_dark_theme must be a theme ID or null.'],
  ])('refuses %j', async (changes, message) => {
    const { id } = insertProject()
    // A valid name travels with the bad value, so that the check below can tell a refused update
    // from one that was written in part.
    const refused = updateProject({ id, name: 'Changed', ...changes } as ProjectChanges)
    await expect(refused).rejects.toThrow(message)
    expect(readRow(id).name).toBe('The Lighthouse')
  })

  // The sent switches replace the stored ones as a whole and aren't merged with them: `map` was
  // stored as false, isn't named, and comes back as true.
  it('switches modules that the page did not name back to their defaults', async () => {
    const { id } = insertProject({ feature_flags: '{"map":false}' })
    const { projects } = await updateProject({ id, feature_flags: { kanban: true } })
    expect(projects.feature_flags).toMatchObject({ kanban: true, map: true })
  })

  it('moves a book to the end of the archive and of the library, once', async () => {
    // The archive ends at 3 and the library at 5, so the book should get 4 on entering the one and
    // 6 on coming back to the other.
    insertProject({ archived: 1, archive_position: 3 })
    insertProject({ library_position: 5 })
    const { id } = insertProject({ library_position: 1 })
    await updateProject({ id, archived: 1 })
    // The same update again isn't a move. If it were treated as one, the book would be given a
    // place at the end a second time and lose its 4.
    await updateProject({ id, archived: 1 })
    expect(readRow(id)).toMatchObject({ archive_position: 4, library_position: 1 })
    await updateProject({ id, archived: 0 })
    // Each move writes only the position in the list being joined; the archive position of 4 stays
    // although the book has left.
    expect(readRow(id)).toMatchObject({ archive_position: 4, library_position: 6 })
  })

  it('takes the writing days and the place of a background from a page', async () => {
    const { id } = insertProject()
    const changes = {
      writing_days_mask: '1111100',
      target_deadline_date: '2027-03-01',
      graph_image_position_x: 30,
      chronology_image_position_y: 62.5,
    }
    // Goes through the handler, so that its own checks of the input have to let these fields pass
    // as well.
    await projectIpcHandlers.updateProject({ id, ...changes })
    expect(readRow(id)).toMatchObject(changes)
  })

  it('says which project is missing', async () => {
    await expect(updateProject({ id: 9 })).rejects.toThrow('Project with id 9 not found')
  })
})

describe('the library', () => {
  it('lists books by position with their counts, banner and the first cover that can be shown', async () => {
    // The second book is inserted first, so that an order by ID would give the wrong result.
    const second = insertProject({ name: 'Second', library_position: 1 })
    const first = insertProject({ name: 'First' })
    insertSegment(first.id)
    // A segment in the trash, which must not count: the book is expected to have one segment.
    insertSegment(first.id, { deleted_at: new Date() })
    const image = { project_id: first.id, name: 'Cover', url: 'u', file_name: 'f' }
    const [trashed, noThumbnail, shown] = getDb()
      .insert(imagesTable)
      .values([
        { ...image, thumbnail_url: 't', deleted_at: new Date() },
        { ...image, thumbnail_url: '' },
        { ...image, thumbnail_url: 't' },
      ])
      .returning()
      .all()
    // Four manuscripts in order of position: without a cover, with a trashed one, with one that
    // lacks a thumbnail, and with a usable one. The first three must be passed over, so the cover
    // comes from position 3.
    const covers = [null, trashed!.id, noThumbnail!.id, shown!.id]
    const rows = covers.map((cover_image_id, position) => ({
      project_id: first.id,
      name: 'Draft',
      cover_image_id,
      position,
    }))
    getDb().insert(manuscriptsTable).values(rows).run()
    await updateProject({ id: first.id, banner_image_id: shown!.id })
    const projects = await getAllProjects()
    expect(projects.map(({ id }) => id)).toEqual([first.id, second.id])
    expect(projects[0]).toMatchObject({ segmentCount: 1, conceptCount: 0 })
    expect(projects[0]?.shelf_cover?.imageId).toBe(shown!.id)
    expect(projects[0]?.banner_image).toEqual(shown)
    expect(projects[1]).toMatchObject({ segmentCount: 0, shelf_cover: null, banner_image: null })
  })

  it('takes an order only when it is whole, and does not call the books edited', async () => {
    // The epoch can't be mistaken for the present, so any touch of `updated_at` while ordering
    // would be seen.
    const old = new Date(0)
    const ids = [0, 1, 2].map(
      library_position => insertProject({ library_position, updated_at: old }).id,
    )
    const archived = insertProject({ archived: 1 }).id
    const whole = 'Project order must contain every project in the library.'
    // The first order is one book short. The next has the right length but holds an archived book
    // in place of a live one, so comparing lengths alone would let it through.
    expect(() => reorderProjects(ids.slice(1), false)).toThrow(whole)
    expect(() => reorderProjects([...ids.slice(1), archived], false)).toThrow(whole)
    const unique = 'Project order must contain unique project IDs.'
    // An empty order gets the message about unique IDs, not the one about a whole library.
    expect(() => reorderProjects([], false)).toThrow(unique)
    expect(() => reorderProjects([ids[0]!, ids[0]!], false)).toThrow(unique)
    // Copied before reversing, since `reverse` changes the array in place and `ids` is needed
    // again below.
    reorderProjects([...ids].reverse(), false)
    const projects = await getAllProjects()
    expect(projects.map(({ id }) => id)).toEqual([...ids].reverse())
    expect(projects[0]?.updated_at).toEqual(old)
    expect((await getArchivedProjects()).map(({ id }) => id)).toEqual([archived])
  })
})

it('lists the last edited items of both kinds, the concept first when all is equal', async () => {
  const { id } = insertProject()
  const at = (seconds: number) => ({ updated_at: new Date(seconds * 1000) })
  insertSegment(id, at(50))
  insertSegment(id, at(10))
  insertConcept(id, at(50))
  insertConcept(id, at(70))
  // Four items exist and three come back: the concept at 70 seconds, then the concept and the
  // segment that tie at 50. The segment at 10 falls off the end.
  const items = await getLastEditedItems(id)
  expect(items.map(({ kind, item }) => [kind, item.id])).toEqual([
    ['concept', 2],
    ['concept', 1],
    ['segment', 1],
  ])
})

it('deletes a project with all that hangs on it and closes the gap in its series', async () => {
  // Three books stand at 0, 1 and 2. Once the middle one is gone, the third has to move from 2 to
  // 1.
  const series = getDb().insert(seriesTable).values({ name: 'Tides' }).returning().get()
  const books = [0, 1, 2].map(series_position =>
    insertProject({ series_id: series.id, series_position }),
  )
  const [first, second, third] = books.map(({ id }) => id) as [number, number, number]
  const concept = insertConcept(second)
  const date = { entity_type: 'concept', key: 'Born', value: '', attribute_type: 'date' } as const
  // Two equal date attributes on the same concept; the second is then tied to the first, a
  // reference that would block deleting them in the wrong order.
  const [source, relative] = getDb()
    .insert(attributesTable)
    .values([date, date].map(values => ({ ...values, entity_id: concept.id })))
    .returning()
    .all()
  getDb()
    .insert(relativeDateAttributesTable)
    .values({
      attribute_id: relative!.id,
      source_attribute_id: source!.id,
      source_endpoint: 'start',
      direction: 'after',
      days: 1,
    })
    .run()
  getDb()
    .insert(relationshipGroupOrderTable)
    .values({ entity_type: 'concept', entity_id: concept.id, group_key: 'type:1', position: 0 })
    .run()
  expect(await deleteProject(second)).toMatchObject([{ id: second }])
  // Deleting again finds no book and returns an empty list instead of throwing.
  expect(await deleteProject(second)).toEqual([])
  // The rows go in queued work, so looking at the tables before it is finished could still find
  // them.
  await finishOperations()
  expect(getDb().select().from(attributesTable).all()).toEqual([])
  expect(getDb().select().from(relationshipGroupOrderTable).all()).toEqual([])
  expect(getDb().select().from(conceptsTable).all()).toEqual([])
  expect([readRow(first), readRow(third)].map(row => row.series_position)).toEqual([0, 1])
  // SQLite returns one row for each reference that points nowhere, so an empty list means that
  // none was left dangling.
  expect(getDb().all(sql`PRAGMA foreign_key_check`)).toEqual([])
})

it('shows nothing of a deleted project whose rows wait for a backup to end', async () => {
  // A placeholder until the backup operation runs and puts its `resolve` here; the promise stays
  // open, and holds up the queue, until the test calls it.
  let endBackup = () => {}
  runBackupOperation(
    () =>
      new Promise<void>(resolve => {
        endBackup = resolve
      }),
  )
  const { id } = insertProject()
  insertSegment(id)
  insertImage(id)
  await deleteProject(id)
  // Shows that the removal really is waiting. Without this the checks below could pass merely
  // because the rows were already gone.
  expect(getDb().select().from(segmentsTable).all()).toHaveLength(1)
  expect([await getAllProjects(), await getArchivedProjects()]).toEqual([[], []])
  expect(getWorkspaceProfileStats(2026)).toMatchObject({ totalProjects: 0, segments: 0 })
  expect(getWorkspaceProfileImages()).toEqual([])
  await expect(getProjectById(id)).rejects.toThrow('not found')
  // An update must not bring the book back either: `archived: 0` would otherwise turn it into a
  // live one again.
  await expect(updateProject({ id, archived: 0 })).rejects.toThrow('not found')

  endBackup()
  // With the backup over, the waiting removal gets its turn, and the segment that was still there
  // is deleted.
  await finishOperations()
  expect(getDb().select().from(segmentsTable).all()).toEqual([])
})
