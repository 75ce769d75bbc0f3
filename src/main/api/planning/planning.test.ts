/*
 * Checks the plan of a project and of a folder against a workspace database filled by small
 * helpers. A test adds folders, segments and relationships to the project in `projectId`, reads an
 * outline, a folder's planning or its counted text, and compares the tree, figures or text that
 * come back. Segment names mostly double as their text, so one short word can be followed into
 * both tree and excerpt. The cases keep two marks apart: left out of the outline, and left out of
 * the word count.
 */
import { renameConcept } from '@main/api/concept/change-concept'
import { createConcept } from '@main/api/concept/create-concept'
import { updateConcept } from '@main/api/concept/write-concept'
import { createFolder } from '@main/api/folder/create-folder'
import { getFolderTextStatsContent } from '@main/api/folder/text-stats-content'
import { updateFolder } from '@main/api/folder/update-folder'
import { updateSegment } from '@main/api/segment/write-segment'
import { getDb } from '@main/db/database'
import { insertConcept, insertImage, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { doc, paragraph, text, title } from '@shared/content/testing/documents'
import { entityNotesJunctionTable, notesTable } from '@shared/db/schemas/note'
import { relationshipsTable, relationshipTypesTable } from '@shared/db/schemas/relationship'
import { foldersTable, segmentImagesTable, segmentsTable } from '@shared/db/schemas/segment'
import { eq } from 'drizzle-orm'
import { beforeEach, describe, expect, it } from 'vitest'
import { getFolderPlanning } from './folder-planning'
import type { FolderNode } from './planning-graph'
import { getProjectOutline } from './project-outline'

let projectId: number
workspacePerTest()
beforeEach(() => {
  projectId = insertProject().id
})

type SegmentValues = Partial<typeof segmentsTable.$inferInsert>

const textOf = (text: string) =>
  JSON.stringify({
    type: 'doc',
    content: [{ type: 'paragraph', content: [{ type: 'text', text }] }],
  })

/**
 * Ten words unless a test says otherwise, so two segments give 20. The values come last in the
 * spread and replace the name, text or count set before them.
 */
const addSegment = (name: string, values: SegmentValues = {}) =>
  insertSegment(projectId, { name, description: textOf(name), word_count: 10, ...values }).id

const addFolder = (parent: number | null = null) => createFolder(projectId, parent).id

/**
 * Turns a tree into nested arrays: a segment becomes its name, a folder the array of what it
 * holds. `top` beside a folder with `shown` reads ['top', ['shown']], which compares order and
 * depth at once.
 */
const namesIn = (node: FolderNode): unknown[] =>
  node.children.map(child => (child.type === 'folder' ? namesIn(child) : child.name))

/**
 * Each call makes a type of its own, with a random name to tell it from the others of the test,
 * and one relationship of that type. The casts only satisfy the column types: an end may be a
 * concept as well.
 */
function relate(source: readonly [string, number], target: readonly [string, number], label = '') {
  const type = getDb()
    .insert(relationshipTypesTable)
    .values({ project_id: projectId, name: `Type ${Math.random()}`, source_label: label })
    .returning()
    .get()
  getDb()
    .insert(relationshipsTable)
    .values({
      type_id: type.id,
      source_type: source[0] as 'segment',
      source_id: source[1],
      target_type: target[0] as 'segment',
      target_id: target[1],
    })
    .run()
  return type
}

describe('the outline of a project', () => {
  it('leaves out what the writer keeps out of it, and all below', async () => {
    const part = addFolder()
    const hidden = addFolder(part)
    const below = addFolder(hidden)
    updateFolder({ id: hidden, exclude_from_outline: 1 })
    // Kept out of the word count, yet the outline's total takes its words too: 10 for `shown` and
    // 10 for `top` make the 20 below.
    addSegment('shown', { folder_id: part, position: 9, exclude_from_word_count: 1 })
    addSegment('below', { folder_id: below })
    addSegment('top')
    addSegment('kept out', { exclude_from_outline: 1 })
    const { graphRoot, metrics } = await getProjectOutline(projectId)
    expect(namesIn(graphRoot)).toEqual(['top', ['shown']])
    expect(graphRoot).toMatchObject({ id: 0, name: 'The Lighthouse', excerpt: 'top shown' })
    expect(metrics).toMatchObject({ segmentCount: 2, folderCount: 1, wordCount: 20 })
  })

  it('keeps nothing from the page of a folder that it leaves out itself', async () => {
    const old = addFolder()
    const drafts = addFolder(old)
    // The page of a folder disregards this mark on the folder itself and on those above it, or
    // `old` and `drafts` would come out empty. A marked folder further down is still dropped, so
    // `kept out` does not appear.
    updateFolder({ id: old, exclude_from_outline: 1 })
    updateFolder({ id: addFolder(old), name: 'kept out', exclude_from_outline: 1 })
    addSegment('first draft', { folder_id: drafts, position: 1 })
    addSegment('second draft', { folder_id: old, position: 9 })
    const shownOn = async (id: number) => namesIn((await getFolderPlanning(id)).graphRoot)
    expect(await shownOn(old)).toEqual([['first draft'], 'second draft'])
    expect(await shownOn(drafts)).toEqual(['first draft'])
  })

  it('works out missing excerpts once, without calling the segments edited', async () => {
    // The old date makes an edit visible: a write that also set updated_at to the present would
    // fail the last check.
    const old = new Date(0)
    for (let index = 0; index < 60; index += 1) addSegment(`${index}`, { updated_at: old })
    const { graphRoot } = await getProjectOutline(projectId)
    expect(graphRoot.children[59]).toMatchObject({ excerpt: '59' })
    const rows = getDb().select().from(segmentsTable).all()
    expect(rows.every(row => row.planning_excerpt === row.name)).toBe(true)
    expect(rows.every(row => row.updated_at.getTime() === 0)).toBe(true)
  })

  it('counts tasks and shows images and relations of each segment', async () => {
    const [first, second] = [addSegment('first'), addSegment('second')] as const
    const notes = getDb()
      .insert(notesTable)
      .values([{ completed: true }, {}].map(values => ({ project_id: projectId, ...values })))
      .returning()
      .all()
    const links = notes.map(({ id }) => ({ entity_type: 'segment', entity_id: first, note_id: id }))
    getDb().insert(entityNotesJunctionTable).values(links).run()
    const image = insertImage(projectId)
    getDb().insert(segmentImagesTable).values({ segment_id: first, image_id: image.id }).run()
    const concept = insertConcept(projectId, { description: textOf('Keeper of the light') })
    // Four relationships: the two with the concept list it once, under the type of the first, and
    // the one from `first` to itself is listed once, not at both ends. The figure in the metrics
    // counts relationships, so it stays 4.
    const firstType = relate(['segment', first], ['concept', concept.id])
    relate(['concept', concept.id], ['segment', first])
    relate(['segment', first], ['segment', second])
    relate(['segment', first], ['segment', first])
    const { graphRoot, metrics } = await getProjectOutline(projectId)
    expect(metrics).toMatchObject({ todoTotal: 2, todoCompleted: 1, relationshipCount: 4 })
    expect(graphRoot.children[0]).toMatchObject({
      taskTotal: 2,
      taskCompleted: 1,
      images: [{ id: image.id }],
      relatedConcepts: [
        { id: concept.id, excerpt: 'Keeper of the light', relationship_name: firstType.name },
      ],
      relatedSegments: [{ target_segment_id: second }, { target_segment_id: first }],
    })
    expect(graphRoot.children[1]).toMatchObject({ relatedSegments: [{ source_segment_id: first }] })
  })

  it('calls everybody by the name of today in its excerpts', async () => {
    const anna = createConcept(projectId, null, 'Anna').id
    const beth = createConcept(projectId, null, 'Beth').id
    const mention = { type: 'entityMention', attrs: { entityType: 'concept', entityId: anna } }
    const description = doc(title('Ebb'), paragraph(text('Only '), mention, text(' slept.')))
    const segment = addSegment('Ebb')
    await updateSegment({ id: segment, description })
    await updateConcept(beth, { description })
    relate(['segment', segment], ['concept', beth])
    // The mention stores an id and no name, and nothing else is written before the outline is
    // read, so the new name can reach the excerpts only through this rename.
    await renameConcept(anna, 'Annabel')
    const { graphRoot } = await getProjectOutline(projectId)
    const excerpt = 'Only Annabel slept.'
    expect(graphRoot.children).toMatchObject([{ excerpt, relatedConcepts: [{ excerpt }] }])
    // from which an open outline takes it
    expect(await updateConcept(beth, { description })).toMatchObject({ planning_excerpt: excerpt })
  })

  it('ends on folders that lie in each other, and on a project that is not there', async () => {
    const [first, second] = [addFolder(), addFolder()] as const
    addSegment('lost', { folder_id: first })
    // Each folder becomes the parent of the other, straight in the table. A walk up or down that
    // did not remember where it had been would never end.
    for (const [id, parent] of [
      [first, second],
      [second, first],
    ] as const) {
      getDb()
        .update(foldersTable)
        .set({ parent_folder_id: parent })
        .where(eq(foldersTable.id, id))
        .run()
    }
    expect((await getProjectOutline(projectId)).metrics.segmentCount).toBe(1)
    // The way down from `first` reaches `second` and stops there: `first` is not listed again
    // inside it, which leaves the empty array.
    expect(namesIn((await getFolderPlanning(first)).graphRoot)).toEqual(['lost', []])
    expect(await getFolderTextStatsContent(first)).toBe('lost')
    // A project without a row is no error: its outline is empty and carries the fallback name.
    expect((await getProjectOutline(99)).graphRoot).toMatchObject({ name: 'Outline', children: [] })
  })
})

describe('the planning of a folder', () => {
  it('sees each relationship from the segments of the folder', async () => {
    const folder = addFolder()
    addFolder(addFolder(folder))
    const [first, second] = ['first', 'second'].map(name =>
      addSegment(name, { folder_id: folder }),
    ) as [number, number]
    const gone = insertConcept(projectId, { deleted_at: new Date() })
    relate(['segment', first], ['segment', second], 'leads to')
    relate(['segment', first], ['concept', gone.id], 'misses')
    relate(['segment', first], ['segment', first], 'repeats')
    const planning = await getFolderPlanning(folder)
    const entries = planning.segments.map(({ relationships }) =>
      relationships.map(
        ({ direction, label, counterpart_name }) => `${direction} ${label} ${counterpart_name}`,
      ),
    )
    expect(entries[0]).toEqual([
      'outgoing leads to second',
      'outgoing misses Unknown',
      'outgoing repeats first',
    ])
    // `leads to` belongs to the source end. The type is given no target label, so the incoming
    // side shows the name of the type instead.
    expect(entries[1]).toEqual([expect.stringMatching(/^incoming Type .* first$/)])
    // Three relationships give four entries: the one from `first` to `second` is seen from both
    // ends, the one from `first` to itself once. Groups differ by more than the counterpart's
    // name, since `first` has two: `repeats` from itself and the incoming entry of `second`.
    expect(planning.aggregates.relationships.total).toBe(4)
    expect(planning.aggregates.relationships.groups.map(group => group.counterpartName)).toEqual([
      'first',
      'first',
      'second',
      'Unknown',
    ])
    expect(planning.childFolders).toMatchObject([{ directChildCount: 1 }])
    await expect(getFolderPlanning(99)).rejects.toThrow('Folder not found')
  })
})

it('reads the counted text below a folder in the order of the plan', async () => {
  const outer = addFolder()
  const inner = addFolder(outer)
  const description = JSON.stringify(doc(paragraph('second'), paragraph('third')))
  addSegment('', { folder_id: outer, position: 2, description })
  addSegment('  first\n words ', { folder_id: inner })
  addSegment('not in the outline', {
    folder_id: outer,
    position: 3,
    exclude_from_outline: 1,
    word_count: 4,
  })
  addSegment('not counted', { folder_id: inner, exclude_from_word_count: 1, word_count: 2 })
  // The text of `inner` comes ahead of the segments at positions 2 and 3. Being left out of the
  // outline does not matter here, being left out of the word count does, so `not counted` is
  // absent and the sum is 10 + 10 + 4.
  const counted = 'first words\n\nsecond\n\nthird\n\nnot in the outline'
  expect(await getFolderTextStatsContent(outer)).toBe(counted)
  expect((await getFolderPlanning(outer)).wordCount).toBe(24)
  // on its own page, a folder counts also when it is left out of the project's total
  for (const id of [outer, inner]) updateFolder({ id, exclude_from_word_count: 1 })
  expect(await getFolderTextStatsContent(inner)).toBe('first words')
  // Seen from `outer`, the mark on `inner` removes its text and its ten words, while the mark on
  // `outer` itself has no effect: 24 - 10 = 14.
  expect(await getFolderTextStatsContent(outer)).toBe('second\n\nthird\n\nnot in the outline')
  expect((await getFolderPlanning(outer)).wordCount).toBe(14)
})
