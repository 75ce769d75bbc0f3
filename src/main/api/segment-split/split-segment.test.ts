import { createFolder } from '@main/api/folder/create-folder'
import { deleteFolder } from '@main/api/folder/delete-folder'
import { createManuscript } from '@main/api/manuscript/change-manuscript'
import { createManuscriptEntry } from '@main/api/manuscript/create-entry'
import { getManuscriptEntries } from '@main/api/manuscript/get-entries'
import { undoRemoval } from '@main/api/removal/removal'
import { moveFileTreeItem } from '@main/api/tree/move-file-tree-item'
import { getDb } from '@main/db/database'
import { insertConcept, insertProject } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { segmentIpcHandlers } from '@main/routes/segment'
import type { RichContentNode } from '@shared/content/rich-content'
import { node, paragraph, text, withAttrs } from '@shared/content/testing/documents'
import { documentRevisionsTable } from '@shared/db/schemas/document-history'
import { entityLinksTable, searchIndexTable } from '@shared/db/schemas/search'
import { segmentsTable } from '@shared/db/schemas/segment'
import { wordCountEventsTable } from '@shared/db/schemas/writing-stats'
import { asc, eq, ne } from 'drizzle-orm'
import { beforeEach, expect, it } from 'vitest'

const {
  createSegment,
  createSegmentFromConceptSelection,
  getSegmentById,
  splitSegment,
  updateSegment,
} = segmentIpcHandlers

let projectId: number
workspacePerTest()
beforeEach(() => {
  projectId = insertProject().id
})

const page = (...content: RichContentNode[]): RichContentNode => ({ type: 'doc', content })
const placeholder: RichContentNode = {
  type: 'entityMention',
  attrs: { entityType: 'segment', entityId: -1, labelSnapshot: '…' },
}
const title = { type: 'entityHeading', content: [text('High Tide')] }

const readRows = () => getDb().select().from(segmentsTable).orderBy(asc(segmentsTable.id)).all()

it('puts the text behind the cursor into a segment of its own, right after this one', async () => {
  const ids = [1, 2, 3].map(() => createSegment(projectId).id)
  const segmentId = ids[1]!
  updateSegment({ id: segmentId, editor_background_color: '#112233', exclude_from_outline: 1 })
  const { branchId, headId } = getSegmentById(segmentId)
  const documentBase = { branchId, headId, editorSessionId: 'pane' }
  const request = {
    projectId,
    segmentId,
    leftDescription: page(title, paragraph(text('The lamp burns.'))),
    rightDescription: page(paragraph(), paragraph(text(`${'x'.repeat(80)}y`))),
    documentBase,
  }
  const { originalSegment, newSegment } = await splitSegment(request)
  expect(readRows().map(({ position }) => position)).toEqual([1, 2, 4, 3])
  expect(newSegment).toMatchObject({
    name: `${'x'.repeat(77)}...`,
    word_count: 1,
    editor_background_color: '#112233',
    exclude_from_outline: 0,
  })
  expect(originalSegment).toMatchObject({
    name: 'High Tide',
    word_count: 3,
    planning_excerpt: 'The lamp burns.',
  })
  expect(originalSegment.headId).not.toBe(headId)
  expect(getDb().select().from(wordCountEventsTable).all()).toEqual([])
  await expect(splitSegment(request)).rejects.toThrow('EDITOR_SAVE_CONFLICT')
  expect(readRows()).toHaveLength(4)
})

it('moves a selection of a concept to the end of the manuscript, and mentions it there', async () => {
  createFolder(projectId)
  deleteFolder(createFolder(projectId).id)
  const concept = insertConcept(projectId, { name: 'Mara' })
  const { newSegment, concept: changed } = await createSegmentFromConceptSelection({
    projectId,
    conceptId: concept.id,
    sourceDescription: page(paragraph(text('See '), placeholder, placeholder)),
    segmentDescription: page(paragraph()),
    name: '  ',
  })
  expect(newSegment).toMatchObject({ name: 'New Segment split', position: 3, folder_id: null })
  expect(changed).toMatchObject({ name: 'Mara', word_count: 6 })
  const mention = { entityId: newSegment.id, labelSnapshot: 'New Segment split' }
  expect(changed.description).toMatchObject({
    content: [{}, { content: [{}, { attrs: mention }, { attrs: mention }] }],
  })
  expect(getDb().select().from(entityLinksTable).all()).toMatchObject([
    { source_id: concept.id, target_id: newSegment.id, occurrence_count: 2 },
  ])
  const entries = getDb().select().from(searchIndexTable).all()
  expect(entries.map(({ name }) => name).sort()).toEqual(['Mara', 'New Segment split'])
  const revisions = getDb()
    .select()
    .from(documentRevisionsTable)
    .where(ne(documentRevisionsTable.origin, 'create'))
    .all()
  expect(revisions).toMatchObject([{ id: changed.headId, origin: 'edit' }])
})

it('prints a passage from the middle of a chapter in its place, and what followed it after it', async () => {
  const [segmentId, next] = [1, 2].map(() => createSegment(projectId).id) as [number, number]
  const book = createManuscript(projectId, 'Tides').id
  for (const segment_id of [segmentId, next])
    createManuscriptEntry({ manuscript_id: book, entry_type: 'segment', segment_id, title: 'One' })
  await splitSegment({
    projectId,
    segmentId,
    leftDescription: page(title, paragraph(text('First.'))),
    rightDescription: page(paragraph(text('Second.'))),
    restDescription: page(paragraph(text('Third.'))),
    name: 'The crossing',
  })
  const printed = getManuscriptEntries(book).map(({ segmentId }) => segmentId!)
  const texts = printed.map(id => getSegmentById(id).description as RichContentNode)
  expect(texts.slice(0, 3).map(({ content }) => content?.at(-1))).toMatchObject([
    paragraph(text('First.')),
    paragraph(text('Second.')),
    paragraph(text('Third.')),
  ])
  expect(printed[3]).toBe(next)
  const rows = readRows().sort((one, other) => one.position! - other.position!)
  expect(rows.map(({ id }) => id)).toEqual(printed)
  expect(rows.map(({ name }) => name)).toEqual([
    'High Tide',
    'The crossing',
    'Third.',
    expect.any(String),
  ])
})

it('keeps both halves in each book: a heading becomes the title, any other text goes on without one', async () => {
  const segmentId = createSegment(projectId).id
  const nora = insertConcept(projectId, { name: 'Nora' })
  const books = [1, 2].map(() => createManuscript(projectId, 'Tides'))
  for (const { id: manuscript_id } of books)
    for (const title of ['Ebb', 'Flood']) {
      const segment_id = title === 'Ebb' ? segmentId : createSegment(projectId).id
      createManuscriptEntry({ manuscript_id, entry_type: 'segment', segment_id, title })
    }
  const split = async (...content: RichContentNode[]) =>
    (
      await splitSegment({
        projectId,
        segmentId,
        leftDescription: page(title),
        rightDescription: page(...content),
      })
    ).newSegment
  const mention = withAttrs(
    { entityType: 'concept', entityId: nora.id, labelSnapshot: 'Mara' },
    node('entityMention'),
  )
  const heading = withAttrs({ level: 2 }, node('heading', mention, text(' returns')))
  const chapter = await split(heading, paragraph(text('She rang.')))
  const scene = await split(
    paragraph(mention, text(' went'), text('[3]', 'superscript'), text(' down.')),
  )
  expect(chapter).toMatchObject({
    name: 'Nora returns',
    description: { content: [{ type: 'entityHeading' }, paragraph(text('She rang.'))] },
  })
  expect(scene.name).toBe('Nora went down.')
  for (const { id } of books)
    expect(
      getManuscriptEntries(id).map(({ segmentId, showTitle }) => [segmentId, showTitle]),
    ).toEqual([
      [segmentId, 1],
      [scene.id, 0],
      [chapter.id, 1],
      [expect.any(Number), 1],
    ])
})

it('is undone as long as nobody has written in either half', async () => {
  const [segmentId, next] = [1, 2].map(() => createSegment(projectId).id) as [number, number]
  const book = createManuscript(projectId, 'Tides').id
  for (const segment_id of [segmentId, next])
    createManuscriptEntry({ manuscript_id: book, entry_type: 'segment', segment_id, title: 'One' })
  const [first, second] = ['First.', 'Second.'].map(words => paragraph(text(words)))
  await updateSegment({ id: segmentId, description: page(title, first!, second!), word_count: 4 })
  const read = () => [
    readRows().map(({ updated_at: _, ...row }) => row),
    getManuscriptEntries(book).map(({ segmentId }) => segmentId),
    getDb().select().from(searchIndexTable).all().length,
  ]
  const split = () =>
    splitSegment({
      projectId,
      segmentId,
      leftDescription: page(title, first!),
      rightDescription: page(second!),
    })
  const before = read()
  undoRemoval((await split()).undoId)
  expect(read()).toEqual(before)

  const moved = await split()
  moveFileTreeItem('segment', moved.newSegment.id, null)
  undoRemoval(moved.undoId)
  expect(readRows().map(({ id }) => id)).toEqual([segmentId, next])

  const { undoId, newSegment } = await split()
  await updateSegment({ id: newSegment.id, description: page(title, second!, first!) })
  const written = read()
  expect(() => undoRemoval(undoId)).toThrow('One of the texts has been changed since.')
  expect(read()).toEqual(written)
})

it('refuses what must not be split, and makes nothing', async () => {
  const segmentId = createSegment(projectId).id
  const request = { projectId, segmentId, leftDescription: page(), rightDescription: page() }
  await expect(splitSegment({ ...request, segmentId: 99 })).rejects.toThrow('Segment not found')
  await expect(splitSegment({ ...request, projectId: 99 })).rejects.toThrow(
    'Segment does not belong to the active project',
  )
  const broken = { ...request, rightDescription: { type: 'paragraph' } }
  expect(() => splitSegment(broken)).toThrow('Invalid new segment content')
  getDb().update(segmentsTable).set({ readonly: 1 }).where(eq(segmentsTable.id, segmentId)).run()
  await expect(splitSegment(request)).rejects.toThrow('Cannot split a readonly segment')
  expect(readRows()).toHaveLength(1)
})
