/*
 * Runs the kanban handlers together with the label and note handlers against a database, since a
 * column is a label with the kanban scope and text cards are notes. The small helpers create
 * columns and cards and reduce a board to one string of titles per column. Most expectations
 * compare those strings, so 'BCAD' stands for four cards in order and '' for an empty column.
 */
import { getSqliteConnection } from '@main/db/database'
import { insertConcept, insertImage, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { plainTextToDocument } from '@shared/content/plain-text-document'
import { doc, paragraph, text } from '@shared/content/testing/documents'
import type { KanbanBoard } from '@shared/planning/kanban-board'
import { beforeEach, expect, it } from 'vitest'
import { kanbanIpcHandlers as api } from './kanban'
import { labelIpcHandlers as labels } from './label'
import { noteIpcHandlers as notes } from './note'

workspacePerTest()
let projectId: number
beforeEach(() => {
  projectId = insertProject().id
})

const column = (name: string, scope = 'kanban') => labels.createLabel({ projectId, name, scope }).id
/**
 * The plain text ends up as the card's title, which is what lets titles() identify cards by
 * letter.
 */
const card = (labelId: number, text: string) =>
  api.createKanbanCard({ projectId, labelId, content: plainTextToDocument(text) })
const titles = ({ columns }: KanbanBoard) =>
  columns.map(({ cards }) => cards.map(({ title }) => title).join(''))

// A is taken out first, leaving BCD, and the index counts within that: 2 gives BCAD. A negative
// index lands at the front and one past the end lands last.
it.each([
  [2, 'BCAD'],
  [-3, 'ABCD'],
  [Number.MAX_SAFE_INTEGER, 'BCDA'],
])('index %i counts the other cards of the column', (toIndex, order) => {
  const todo = column('Todo')
  const [first] = [...'ABCD'].map(text => card(todo, text))
  // The created card is spread in because it carries the entityType and entityId that the move
  // needs.
  expect(titles(api.moveKanbanCard({ ...first!, toLabelId: todo, toIndex }))).toEqual([order])
})

it('leaves a card that was in two columns in the target only, with its other labels', () => {
  // Later starts with the note scope, because a card keeps just one kanban label when labels are
  // added.
  const [todo, later, done] = [column('Todo'), column('Later', 'note'), column('Done')]
  const note = card(todo, 'A')
  labels.addEntityLabel({ ...note, labelId: later })
  labels.addEntityLabel({ ...note, labelId: column('Mood', 'note') })
  // Turning Later into a column after the fact is what puts the same note in two columns.
  labels.updateLabel(later, { scopes: ['kanban'] })
  expect(titles(api.getKanbanBoard(projectId))).toEqual(['A', 'A', ''])
  // The move clears both former columns, while the Mood label, which is no column, stays on the
  // card.
  const board = api.moveKanbanCard({ ...note, toLabelId: done, toIndex: 0 })
  expect(titles(board)).toEqual(['', '', 'A'])
  expect(board.columns[2]?.cards[0]?.labels.map(({ name }) => name)).toEqual(['Done', 'Mood'])
})

it('leaves a card where it was moved to when its former column comes back from the trash', () => {
  const [todo, done] = [column('Todo'), column('Done')]
  const note = card(todo, 'A')
  // Sets or clears the deletion mark directly, so the label's assignments are left untouched by
  // the test itself.
  const trash = (time: number | null) =>
    getSqliteConnection().prepare('UPDATE labels SET deleted_at = ? WHERE id = ?').run(time, todo)
  trash(1)
  api.moveKanbanCard({ ...note, toLabelId: done, toIndex: 0 })
  trash(null)
  expect(titles(api.getKanbanBoard(projectId))).toEqual(['', 'A'])
})

it('puts cards tagged elsewhere last: by age, with notes in their own order', () => {
  const labelId = column('Todo')
  card(labelId, 'X')
  // These notes get the label through the label handlers, unlike X, which was created on the
  // board.
  const [a, b] = [...'AB'].map(text => notes.createNote(projectId, plainTextToDocument(text)).id)
  const concept = insertConcept(projectId, { name: 'C', created_at: new Date(2000) }).id
  // The times 3 and 1 put the concept, dated two seconds after the epoch, between the two notes.
  // There is no WHERE, so X gets 1 as well and still comes first.
  getSqliteConnection().exec(`UPDATE notes SET created_at = iif(id = ${a}, 3, 1)`)
  labels.addEntityLabel({ entityType: 'concept', entityId: concept, labelId })
  for (const entityId of [a!, b!]) labels.addEntityLabel({ entityType: 'note', entityId, labelId })
  expect(titles(api.getKanbanBoard(projectId))).toEqual(['XACB'])
})

it('shows attachments from both sides, and the picture of an image', () => {
  const labelId = column('Todo')
  const note = card(labelId, 'Fix the ending')
  const segment = insertSegment(projectId)
  // One link has to show twice: the note's card lists the segment, and the segment's card nests
  // the note.
  notes.linkNoteToEntity(note.id, 'segment', segment.id)
  api.addExistingToKanban({ entityType: 'segment', entityId: segment.id, labelId })
  const image = insertImage(projectId)
  const board = api.addExistingToKanban({ entityType: 'image', entityId: image.id, labelId })
  expect(board.columns[0]?.cards).toMatchObject([
    { linkedEntities: [{ entityType: 'segment', name: segment.name }] },
    { nestedNotes: [{ id: note.id }] },
    { thumbnailUrl: image.thumbnail_url },
  ])
})

it('calls everybody by the name of today', () => {
  const entityId = insertConcept(projectId, { name: 'Annabel' }).id
  // The snapshot says Anna while the concept is now called Annabel; the preview has to use the
  // current name.
  const mention = {
    type: 'entityMention',
    attrs: { entityType: 'concept', entityId, labelSnapshot: 'Anna' },
  }
  const description = JSON.stringify(doc(paragraph(text('Only '), mention, text(' slept.'))))
  const { id } = insertSegment(projectId, { description })
  const labelId = column('Todo')
  const board = api.addExistingToKanban({ entityType: 'segment', entityId: id, labelId })
  expect(board.columns[0]?.cards).toMatchObject([{ previewText: 'Only Annabel slept.' }])
})

it('orders columns, ignoring repeated and unknown ids', () => {
  const [a, b, c] = [column('A'), column('B'), column('C')]
  // The repeated c counts once and 99 is skipped. B is not listed, so it follows the listed
  // columns.
  const { columns } = api.reorderKanbanColumns(projectId, [c, c, 99, a])
  expect(columns.map(({ labelId }) => labelId)).toEqual([c, a, b])
})

// A deleted segment, an unsupported type and a label without the kanban scope are each refused
// with their own message.
it('refuses what cannot be on the board, and writes nothing', () => {
  const [todo, mood] = [column('Todo'), column('Mood', 'note')]
  const entityId = insertSegment(projectId, { deleted_at: new Date() }).id
  // Returns a function, so that expect can make the call itself and catch the error. The cast lets
  // 'folder' past the compiler to reach the run-time check.
  const add = (entityType: string) => () =>
    api.addExistingToKanban({ entityType: entityType as 'note', entityId, labelId: todo })
  expect(add('segment')).toThrow('Segment not found')
  expect(add('folder')).toThrow('Unsupported Kanban entity type: folder')
  expect(() => card(mood, 'A')).toThrow('Kanban column tag not found in project')
  // The refused card must not leave its note behind.
  expect(notes.getNotesByProject(projectId)).toEqual([])
})
