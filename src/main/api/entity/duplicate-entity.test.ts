/*
 * Duplicates segments and concepts in a real database and checks what the copy takes over, what it
 * leaves behind and what happens to its neighbours. Each test prepares rows directly, bypassing
 * the usual saving, so that revisions, word counts and search entries found afterwards come from
 * the duplication. The last test looks at the display data of concepts and segments: which images,
 * colours and positions are handed out.
 */
import { getDb } from '@main/db/database'
import { insertConcept, insertImage, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import {
  attributesTable,
  conceptAliasesTable,
  conceptImagesTable,
  conceptsTable,
} from '@shared/db/schemas/concept'
import { documentRevisionsTable } from '@shared/db/schemas/document-history'
import { entityLabelsJunctionTable, labelsTable } from '@shared/db/schemas/label'
import { searchIndexTable } from '@shared/db/schemas/search'
import { segmentsTable } from '@shared/db/schemas/segment'
import { relativeDateAttributesTable } from '@shared/db/schemas/timeline'
import { wordCountEventsTable } from '@shared/db/schemas/writing-stats'
import { asc, eq } from 'drizzle-orm'
import { beforeEach, expect, it } from 'vitest'
import { duplicateConcept, duplicateSegment } from './duplicate-entity'
import { getConceptDisplay, getSegmentDisplay } from './entity-display'

let projectId: number
// The workspace has to be there before the hook below, which already inserts a project.
workspacePerTest()
beforeEach(() => {
  projectId = insertProject().id
})

/**
 * The heading says "Old" whatever the document is called, so a test can tell whether the copy's
 * heading was rewritten to its new name.
 */
const textOf = (text: string) =>
  JSON.stringify({
    type: 'doc',
    content: [
      { type: 'entityHeading', attrs: { level: 1 }, content: [{ type: 'text', text: 'Old' }] },
      { type: 'paragraph', content: [{ type: 'text', text }] },
    ],
  })

it('puts the copy of a segment right behind it, and numbers the others around it', async () => {
  // Positions with a tie, a gap and a null, to show that duplicating puts them in order. The
  // source is the second of the two rows at 2.
  const ids = [1, 2, 2, null, 9].map(position => insertSegment(projectId, { position }).id)
  const source = ids[2]!
  getDb()
    .update(segmentsTable)
    .set({ name: 'Tide', description: textOf('Three wet words'), readonly: 1 })
    .where(eq(segmentsTable.id, source))
    .run()
  const copy = await duplicateSegment(source)
  // Three words are those of the paragraph; the heading is not counted.
  expect(copy).toMatchObject({ name: 'Tide (copy)', position: 4, word_count: 3, readonly: 1 })
  // The heading takes the copy's name in place of "Old" and keeps its attributes.
  expect(copy.description).toContain('"attrs":{"level":1},"content":[{"type":"text","text":"Tide (')
  const order = getDb().select().from(segmentsTable).orderBy(asc(segmentsTable.position)).all()
  // The tie at 2 is settled by age, the copy follows its source at 4, 9 closes up to 5, and the
  // segment without a position goes last, at 6.
  expect(order.map(({ id, position }) => [id, position])).toEqual([
    [ids[0], 1],
    [ids[1], 2],
    [source, 3],
    [copy.id, 4],
    [ids[4], 5],
    [ids[3], 6],
  ])
  // The only revision is the one that opens the copy's history. No word count event is recorded,
  // so copied words do not pass for written ones.
  expect(getDb().select().from(documentRevisionsTable).all()).toMatchObject([{ origin: 'create' }])
  expect(getDb().select().from(wordCountEventsTable).all()).toEqual([])
  await expect(duplicateSegment(99)).rejects.toThrow('segment not found')
})

it('gives the copy of a concept what its source has and the trash does not', async () => {
  // Each kind of belonging gets a live row and, for images and labels, one in the trash, so that a
  // missing filter shows up as an extra row.
  const concept = insertConcept(projectId, { name: 'Mara', description: textOf('A keeper') })
  const other = insertConcept(projectId)
  const owner = { entity_type: 'concept', entity_id: concept.id } as const
  const trashed = { deleted_at: new Date() }
  const images = [insertImage(projectId), insertImage(projectId, trashed)]
  getDb()
    .insert(conceptImagesTable)
    .values(images.map(({ id }) => ({ concept_id: concept.id, image_id: id })))
    .run()
  const labels = [{ name: 'Kept' }, { name: 'Gone', ...trashed }].map(
    label =>
      getDb()
        .insert(labelsTable)
        .values({ project_id: projectId, ...label })
        .returning()
        .get().id,
  )
  getDb()
    .insert(entityLabelsJunctionTable)
    .values(labels.map(label_id => ({ ...owner, label_id })))
    .run()
  getDb().insert(conceptAliasesTable).values({ concept_id: concept.id, name: 'The Lamp' }).run()
  const date = { key: 'Born', value: '', attribute_type: 'date' } as const
  // The first three belong to the concept that is copied, the fourth to another one.
  const [born, fromBorn, fromOther, strange] = getDb()
    .insert(attributesTable)
    .values([
      { ...owner, ...date },
      { ...owner, ...date },
      { ...owner, ...date },
      { ...date, entity_type: 'concept', entity_id: other.id },
    ])
    .returning()
    .all()
  const span = { source_endpoint: 'start', direction: 'after', years: 1 } as const
  // One date counts from a date of the same concept, the other from a foreign one; the copy must
  // redirect the first and leave the second.
  getDb()
    .insert(relativeDateAttributesTable)
    .values([
      { ...span, attribute_id: fromBorn!.id, source_attribute_id: born!.id },
      { ...span, attribute_id: fromOther!.id, source_attribute_id: strange!.id },
    ])
    .run()

  const copy = await duplicateConcept(concept.id)
  // Looks for the copy's id in any column, so that one helper serves tables that name their owner
  // differently.
  const rowsOf = <Row extends object>(rows: readonly Row[]) =>
    rows.filter(row => Object.values(row).includes(copy.id))
  const attributes = getDb()
    .select()
    .from(attributesTable)
    .where(eq(attributesTable.entity_id, copy.id))
    .all()
  expect(attributes).toHaveLength(3)
  // The first two rows are the source's own. In the copied ones the second attribute counts from
  // the first copy, and the third still from the foreign date.
  expect(getDb().select().from(relativeDateAttributesTable).all().slice(2)).toMatchObject([
    { attribute_id: attributes[1]!.id, source_attribute_id: attributes[0]!.id },
    { attribute_id: attributes[2]!.id, source_attribute_id: strange!.id },
  ])
  expect(rowsOf(getDb().select().from(conceptImagesTable).all())).toMatchObject([
    { image_id: images[0]!.id },
  ])
  expect(rowsOf(getDb().select().from(entityLabelsJunctionTable).all())).toMatchObject([
    { label_id: labels[0] },
  ])
  // The copy can be searched at once, by its new name, its text and its copied alias; the heading
  // is not part of the text.
  expect(rowsOf(getDb().select().from(searchIndexTable).all())).toMatchObject([
    { name: 'Mara (copy)', content_text: 'A keeper\nThe Lamp' },
  ])
  expect(getConceptDisplay(projectId, copy.id)).toMatchObject({
    name: 'Mara (copy)',
    aliases: [{ name: 'The Lamp' }],
  })
})

it('draws a mention with what is there to be seen', () => {
  // The displayed image is in the trash and the banner is not, so the one must be left out without
  // the other.
  const banner = insertImage(projectId, { url: 'uploaded-image://own' })
  const trashed = insertImage(projectId, { deleted_at: new Date() })
  const { id } = insertConcept(projectId, {
    displayed_image_id: trashed.id,
    banner_image_id: banner.id,
    banner_position_x: '10',
  })
  expect(getConceptDisplay(projectId, id)).toMatchObject({
    image: null,
    banner_image: { url: 'uploaded-image://own' },
    banner_position_x: '10',
  })
  // In this mode the concept's own banner is not used, and its position goes with it, though both
  // are still stored on the row.
  getDb().update(conceptsTable).set({ banner_mode: 'project' }).run()
  expect(getConceptDisplay(projectId, id)).toMatchObject({
    banner_image: null,
    banner_position_x: null,
  })
  const segment = insertSegment(projectId)
  expect(getSegmentDisplay(projectId, segment.id)).toMatchObject({ folderColor: null })
  // The id exists, but in another project, so it is answered like an unknown one.
  expect(getSegmentDisplay(projectId + 1, segment.id)).toBeNull()
})
