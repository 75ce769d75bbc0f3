/*
 * Creates the template project for real in a test workspace and reads the result back from tables,
 * documents and files. Row counts and joins go through raw SQL, while document content goes
 * through the same schema parser for concepts and segments. The failure test looks at both the
 * database and the folder on disk.
 */
import { readdirSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { listOutdatedSources } from '@main/api/entity-links/outdated-links'
import { getProjectOutline } from '@main/api/planning/project-outline'
import { getLastEditedItems } from '@main/api/project/last-edited-items'
import { getDb, getSqliteConnection } from '@main/db/database'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { projectIpcHandlers } from '@main/routes/project'
import { resolveStoredImagePathSync } from '@main/storage/image-path'
import { deserialize, type RichContentNode } from '@shared/content/rich-content'
import { parseRichContent } from '@shared/content/schema/rich-content-schema'
import { conceptsTable } from '@shared/db/schemas/concept'
import { imagesTable } from '@shared/db/schemas/media'
import { segmentsTable } from '@shared/db/schemas/segment'
import { afterEach, expect, it, vi } from 'vitest'
import { createTemplateProject } from './create-template-project'

const workspace = workspacePerTest()
afterEach(() => {
  vi.restoreAllMocks()
})

/**
 * The table name is put into the SQL text because a parameter can't stand for one, so pass only
 * names written in this file. `pluck` makes `get` return the bare number.
 */
const countRows = (table: string) =>
  getSqliteConnection().prepare<[], number>(`SELECT count(*) FROM ${table}`).pluck().get()

/**
 * `raw` yields each row as an array in the order of the SELECT, which is what the expectations
 * list.
 */
const rowsOf = (sql: string) => getSqliteConnection().prepare<[], unknown[]>(sql).raw().all()

it('makes a whole story', async () => {
  const project = await createTemplateProject()
  expect(project).toMatchObject({
    name: 'Larkspine Template Story',
    shelf_id: null,
    library_position: 0,
    banner_image: { mime_type: 'image/webp', width: 1728 },
  })
  // Keys are table names and are queried as such below. The 0 for word_count_events matters as
  // much as the rest: the template's text must not pass for words the user wrote.
  const counts = {
    folders: 4,
    entity_types: 6,
    concepts: 10,
    segments: 10,
    relationship_types: 3,
    relationships: 8,
    labels: 9,
    label_scopes_junction: 9,
    notes: 5,
    manuscripts: 2,
    manuscript_sections: 6,
    manuscript_entries: 11,
    time_system_settings: 1,
    months: 12,
    eras: 2,
    weekdays: 7,
    seasons: 4,
    attributes: 40,
    images: 10,
    concept_images: 10,
    maps: 1,
    map_pins: 1,
    search_index: 20,
    dialogue_attributions: 20,
    document_branches: 20,
    document_revisions: 20,
    word_count_events: 0,
  }
  const found = Object.keys(counts).map(table => [table, countRows(table)])
  expect(Object.fromEntries(found)).toEqual(counts)
})

it('writes documents that every editor opens, with speakers and mentions', async () => {
  const project = await createTemplateProject()
  const documents = [
    ...getDb().select().from(conceptsTable).all(),
    ...getDb().select().from(segmentsTable).all(),
  ]
  for (const { description } of documents) {
    expect(() => parseRichContent(deserialize(description))).not.toThrow()
  }
  const scenes = getDb().select().from(segmentsTable).all()
  const lengths = scenes.map(({ description }) => {
    const { content } = deserialize(description) as RichContentNode
    return content?.length
  })
  expect(lengths).toEqual(Array(10).fill(3))
  const speakers = rowsOf(`
    SELECT group_concat(concepts.name, ' and ') FROM dialogue_attributions
    JOIN concepts ON concepts.id = speaker_concept_id GROUP BY segment_id`).flat()
  // Two speakers per scene are joined into one string, and the five pairs come round twice: the
  // sixth scene has the pair of the first.
  const pairs = [
    'God 01 and Herald 01',
    'God 02 and Character 01',
    'Herald 01 and Character 02',
    'Character 01 and God 01',
    'Character 02 and God 02',
  ]
  expect(speakers).toEqual([...pairs, ...pairs])
  const offered = await getLastEditedItems(project.id)
  expect(offered.map(({ item }) => item.name)).toEqual(['Scene 01', 'Scene 02', 'Scene 03'])
  const { graphRoot } = await getProjectOutline(project.id)
  expect(graphRoot.children.map(({ name }) => name)).toEqual([
    'Thread One',
    'Thread Two',
    'Drafts and Ideas',
    'Scene 10',
  ])
})

it('leaves no text to be indexed anew, which every computer that syncs would do', async () => {
  await createTemplateProject()
  // Without any links, an empty list of outdated sources would prove little.
  expect(countRows('entity_links')).toBeGreaterThan(0)
  expect(listOutdatedSources()).toEqual([])
})

it('gives dates their era and pictures their files', async () => {
  await createTemplateProject()
  const eras = rowsOf(`
    SELECT eras.name, min(start_year), max(start_year), count(*) FROM attributes
    JOIN eras ON eras.id = start_era_id GROUP BY eras.id`)
  // The inner join leaves the attributes that have a start era, 9 + 11 = 20 of the 40. The ranges
  // must not overlap: the first era's dates end at 1448, the second's begin at 1450.
  expect(eras).toEqual([
    ['Age of Embers', 1200, 1448, 9],
    ['Age of Renewal', 1450, 1454, 11],
  ])
  // Finds days beyond the length of their month. SQLite's two-argument max is null if either value
  // is, so without the coalesce a date that has no end day would drop out of the check.
  const beyondMonth = rowsOf(`
    SELECT * FROM attributes JOIN months ON months.number = start_month
    WHERE max(start_day, coalesce(end_day, 0)) > days_in_month`)
  expect(beyondMonth).toEqual([])
  const folder = dirname(workspace.databasePath)
  const images = getDb().select().from(imagesTable).all()
  for (const { url, thumbnail_url } of images) {
    expect(resolveStoredImagePathSync(url, folder)).not.toBeNull()
    expect(resolveStoredImagePathSync(thumbnail_url, folder)).not.toBeNull()
  }
  expect(images.filter(({ file_name }) => file_name.startsWith('template-'))).toHaveLength(4)
})

it('leaves nothing behind when it fails', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  // Two failures at different depths: the missing shelf rejects the promise of the creation
  // itself, while 2.5 is refused by the route handler, which throws at once and so needs no
  // `rejects`.
  await expect(createTemplateProject(7)).rejects.toThrow('Shelf 7 not found.')
  expect(() => projectIpcHandlers.createTemplateProject(2.5)).toThrow(
    'Shelf must be a positive integer.',
  )
  expect(countRows('projects')).toBe(0)
  const folder = dirname(workspace.databasePath)
  // Names containing .db belong to the database; anything else here would be left over from the
  // failed creation.
  expect(readdirSync(join(folder)).filter(name => !name.includes('.db'))).toEqual([])
})
