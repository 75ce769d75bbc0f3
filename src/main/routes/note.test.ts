/*
 * Tests the note handlers against a real database, calling them through the handler table so that
 * argument checks run too. The later tests follow a note's anchor, the record that ties it to a
 * marked passage, as texts are split, moved, copied or trashed. They compare two things that must
 * agree: the marks inside the saved text and the links and anchors stored for the note.
 */
import { updateConcept } from '@main/api/concept/write-concept'
import { duplicateSegment } from '@main/api/entity/duplicate-entity'
import { updateSegment } from '@main/api/segment/write-segment'
import { splitSegment } from '@main/api/segment-split/split-segment'
import { restoreDeletedItem } from '@main/api/trash/restore-item'
import { getSqliteConnection, readOpenDatabaseChangeCount } from '@main/db/database'
import { insertConcept, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import type { RichContentNode } from '@shared/content/rich-content'
import { anchorMarksIn, isMarkOfAnchor } from '@shared/planning/anchor-marks'
import type { NoteEditorAnchor } from '@shared/planning/note-record'
import { beforeEach, expect, it } from 'vitest'
import { noteIpcHandlers as api } from './note'

workspacePerTest()
let projectId: number
let segmentId: number
// The helpers below read these two IDs, so every test starts with its own project and one segment
// in it.
beforeEach(() => {
  projectId = insertProject().id
  segmentId = insertSegment(projectId).id
})

/**
 * Wraps the given nodes in a single paragraph, the smallest document these tests need.
 */
const docOf = (...content: RichContentNode[]) => ({
  type: 'doc',
  content: [{ type: 'paragraph', content }],
})
const create = (text = 'Idea') => api.createNote(projectId, docOf({ type: 'text', text })).id
const idsOf = (notes: readonly { id: number }[]) => notes.map(({ id }) => id)

/**
 * Links the note to the shared segment, then anchors it there. The block is `b1` on each call, so
 * pinning one note twice hits the same place, and several notes can share the block.
 */
function pin(noteId: number, selectedText = 'words') {
  api.linkNoteToEntity(noteId, 'segment', segmentId)
  const place = { projectId, ownerType: 'segment', ownerId: segmentId, blockId: 'b1' } as const
  return api.createNoteEditorAnchor({ ...place, noteId, anchorType: 'selection', selectedText })
}

it('writes nothing for an update that changes only the order of keys', async () => {
  const id = create()
  const before = readOpenDatabaseChangeCount()
  // Same node as `create` stores, with `text` and `type` swapped. Comparing the raw JSON text
  // would see a difference here, so an unchanged count shows that the contents were compared
  // regardless of key order.
  const content = docOf({ text: 'Idea', type: 'text' })
  api.updateNote(id, { content, completed: false, color: null })
  expect(readOpenDatabaseChangeCount()).toBe(before)
})

it('stores colours as long hex and refuses anything else', async () => {
  const id = create()
  // Each short digit is doubled and put in capitals: a, b, c become AA, BB, CC.
  expect((await api.updateNote(id, { color: '#abc' })).color).toBe('#AABBCC')
  // `completed` rides along with the bad colour, so that the next line can show that a refused
  // update changes nothing, not even its valid fields.
  expect(() => api.updateNote(id, { color: 'red', completed: true })).toThrow('valid hex')
  expect(api.getNoteById(id).completed).toBe(false)
})

it('records what a note mentions', async () => {
  const attrs = { entityType: 'concept', entityId: insertConcept(projectId).id }
  const id = create()
  api.updateNote(id, { content: docOf({ type: 'entityMention', attrs }) })
  // Reads the table itself, as the link is a side effect that the update does not return. The note
  // is the source and the mentioned concept the target.
  const links = getSqliteConnection().prepare('SELECT source_id, target_id FROM entity_links').all()
  expect(links).toEqual([{ source_id: id, target_id: attrs.entityId }])
})

it('moves reordered notes ahead of the others, and refuses notes in the trash', () => {
  const [a, b, c, trashed] = [create(), create(), create(), create()]
  api.deleteNote(trashed)
  // The repeated `c` counts once, at its first place, and `a`, which was not named, follows the
  // named ones: c, b, a.
  expect(idsOf(api.reorderNotes(projectId, [c, b, c]))).toEqual([c, b, a])
  // The message must name the project and then the refused note; `a` is fine and is not listed.
  expect(() => api.reorderNotes(projectId, [a, trashed])).toThrow(`${projectId}: ${trashed}`)
  expect(api.getNoteById(create()).position).toBe(4)
})

it('keeps one anchor a block, and brings a note back from the trash in its place', () => {
  const id = create()
  // The pin with "second" runs first and the plain one after it. Both give the same anchor ID, so
  // the second call updated the anchor instead of adding one, and its "words" is the text expected
  // after the restore below.
  expect(pin(id, 'second')).toMatchObject({ id: pin(id).id })
  expect(api.getNoteById(id).editor_anchor_count).toBe(1)
  api.deleteNote(id)
  // A function, because the anchors are read again once the note is back from the trash.
  const anchors = () => api.getNoteEditorAnchors(projectId, 'segment', segmentId)
  expect([api.getNotesBySegment(segmentId), anchors()]).toEqual([[], []])
  restoreDeletedItem({ entityType: 'note', id })
  expect(api.getNotesBySegment(segmentId)).toMatchObject([{ id, editor_anchor_count: 1 }])
  expect(anchors()).toMatchObject([{ note_id: id, selected_text: 'words' }])
})

it('lets notes follow their passages into the new half of a split segment', async () => {
  // All three notes share block `b1`, so the block alone cannot tell which passage belongs to
  // which note.
  const [stays, cut, moves] = [pin(create()), pin(create()), pin(create())]
  const passage = ({ id, note_id }: NoteEditorAnchor) => ({
    type: 'text',
    text: 'words',
    marks: [{ type: 'noteAnchor', attrs: { anchorId: id, noteId: note_id, blockId: 'b1' } }],
  })
  // This note is in the trash during the split, to show that its link and anchor move even while
  // it is hidden.
  api.deleteNote(moves.note_id)
  // One passage stays left, one is cut through and so appears on both sides, and one is on the
  // right only.
  const { newSegment } = await splitSegment({
    projectId,
    segmentId,
    leftDescription: docOf(passage(stays), passage(cut)),
    rightDescription: docOf(passage(cut), passage(moves)),
  })
  restoreDeletedItem({ entityType: 'note', id: moves.note_id })
  // The note whose passage was cut belongs to both halves, so it is expected in both lists.
  expect(idsOf(api.getNotesBySegment(segmentId))).toEqual([stays.note_id, cut.note_id])
  expect(idsOf(api.getNotesBySegment(newSegment.id))).toEqual([cut.note_id, moves.note_id])
  const anchors = api.getNoteEditorAnchors(projectId, 'segment', newSegment.id)
  // Looks up the anchor behind each mark in the new text. A mark still pointing at an old anchor
  // would find none and give undefined, which fails the comparison.
  const notesOfMarks = anchorMarksIn(newSegment.description as RichContentNode).map(
    mark => anchors.find(anchor => isMarkOfAnchor(mark, anchor))?.note_id,
  )
  expect(notesOfMarks).toEqual([cut.note_id, moves.note_id])
})

/**
 * Without an anchor the words stay the same and only the mark is gone, which is how these tests
 * cut a passage.
 */
const textWith = (anchor?: NoteEditorAnchor) =>
  docOf({
    type: 'text',
    text: 'words',
    ...(anchor && {
      marks: [
        {
          type: 'noteAnchor',
          attrs: { noteId: anchor.note_id, anchorId: anchor.id, blockId: 'b1' },
        },
      ],
    }),
  })

// The two documents are saved separately, so either may be saved first, and the note has to end up
// in the same place both ways.
it.each<[string, readonly ('source' | 'target')[]]>([
  ['cut', ['source', 'target']],
  ['put in', ['target', 'source']],
])(
  'lets a note follow its passage into another document, also when it is %s first',
  async (_how, order) => {
    const anchor = pin(create())
    await updateSegment({ id: segmentId, description: textWith(anchor) })
    const conceptId = insertConcept(projectId).id
    const save = {
      source: (pinned?: NoteEditorAnchor) =>
        updateSegment({ id: segmentId, description: textWith(pinned) }),
      target: (pinned?: NoteEditorAnchor) =>
        updateConcept(conceptId, { description: textWith(pinned) }),
    }
    const places = () => [
      idsOf(api.getNotesBySegment(segmentId)),
      idsOf(api.getNotesByEntity('concept', conceptId)),
      api.getNoteEditorAnchors(projectId, 'concept', conceptId).length,
    ]
    const moved: boolean[] = []
    // The target is saved with the passage and the source without it, one after the other. The
    // first save cannot yet show a move and reports false; the second completes it and reports
    // true.
    for (const side of order)
      moved.push((await save[side](side === 'target' ? anchor : undefined)).notesMoved)
    expect([moved, places()]).toEqual([
      [false, true],
      [[], [anchor.note_id], 1],
    ])
    // and back, as both texts are undone
    for (const side of order) await save[side](side === 'source' ? anchor : undefined)
    expect(places()).toEqual([[anchor.note_id], [], 0])
  },
)

it('leaves a note where its passage was deleted, for undo, though a copy of the text still has the passage', async () => {
  const anchor = pin(create())
  // This copy is inserted as a row, not saved through `updateSegment`, so its text holds the mark
  // without having gone through a save. The other segment belongs to a different project and does
  // get saved with the mark.
  insertSegment(projectId, { description: JSON.stringify(textWith(anchor)) })
  const foreign = insertSegment(insertProject().id).id
  for (const id of [segmentId, foreign]) await updateSegment({ id, description: textWith(anchor) })
  // The passage disappears from the text, yet the anchor must stay with this segment and not go to
  // either of the other two that still show the mark.
  await updateSegment({ id: segmentId, description: textWith() })
  expect(api.getNoteEditorAnchors(projectId, 'segment', segmentId)).toMatchObject([
    { id: anchor.id },
  ])
})

it('leaves a note with its chapter when its passage is cut and put back in a duplicate, and then in the chapter', async () => {
  const anchor = pin(create())
  await updateSegment({ id: segmentId, description: textWith(anchor) })
  const copy = await duplicateSegment(segmentId)
  // The duplicate goes first, with its own stored text, then the original chapter.
  for (const [id, pinned] of [
    [copy.id, JSON.parse(copy.description!)],
    [segmentId, textWith(anchor)],
  ] as const) {
    // Cutting and putting back are separate saves, so there is a moment when the passage is
    // missing from this document but present in the other. That must not be taken for a move.
    await updateSegment({ id, description: textWith() })
    await updateSegment({ id, description: pinned })
  }
  expect(idsOf(api.getNotesBySegment(segmentId))).toEqual([anchor.note_id])
  expect(api.getNotesBySegment(copy.id)).toEqual([])
})
