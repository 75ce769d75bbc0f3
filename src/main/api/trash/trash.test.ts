import { getProjectExternalLinks } from '@main/api/external-link/external-links'
import { createFolder } from '@main/api/folder/create-folder'
import { deleteFolder } from '@main/api/folder/delete-folder'
import { importConcept, importSegment } from '@main/api/import/import-document'
import { getKanbanBoard } from '@main/api/kanban/get-board'
import { addEntityLabel } from '@main/api/label/assign-labels'
import { getProjectLabelUsage } from '@main/api/label/label-records'
import { createNote, deleteNote, linkNoteToEntity } from '@main/api/note/change-notes'
import { getNoteById, getNotesByEntity } from '@main/api/note/get-notes'
import { createNoteEditorAnchor } from '@main/api/note/note-anchors'
import { deleteSegment } from '@main/api/segment/change-segment'
import { fileTree } from '@main/api/tree/file-tree'
import { getSiblings } from '@main/api/tree/sibling-tree'
import { getDb, inTransaction } from '@main/db/database'
import { insertConcept, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import {
  attributesTable,
  conceptAliasesTable,
  conceptsTable,
  entityTypesTable,
} from '@shared/db/schemas/concept'
import { dialogueAttributionsTable } from '@shared/db/schemas/dialogue'
import { labelScopesJunctionTable, labelsTable } from '@shared/db/schemas/label'
import { mapPinsTable, mapsTable } from '@shared/db/schemas/media'
import { notesTable } from '@shared/db/schemas/note'
import { projectsTable } from '@shared/db/schemas/project'
import { relationshipsTable, relationshipTypesTable } from '@shared/db/schemas/relationship'
import { entityLinksTable, searchIndexTable } from '@shared/db/schemas/search'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import { relativeDateAttributesTable } from '@shared/db/schemas/timeline'
import { eq, sql } from 'drizzle-orm'
import { beforeEach, describe, expect, it } from 'vitest'
import { updateExternalLinks } from '../external-link-index/update-external-links'
import { permanentlyDeleteItem } from './delete-item-permanently'
import { changeLabel, takeLabelOff, trashLabel } from './leave-board'
import { getDeletedItems } from './list-deleted-items'
import { restoreDeletedItem } from './restore-item'

let project_id: number
workspacePerTest()
beforeEach(() => {
  project_id = insertProject().id
})

const early = new Date(1_000_000)
const late = new Date(2_000_000)

const read = <Table extends typeof segmentsTable | typeof foldersTable | typeof conceptsTable>(
  table: Table,
  id: number,
) =>
  getDb()
    .select()
    .from(table as typeof segmentsTable)
    .where(eq(table.id, id))
    .get()

const addType = (values: Partial<typeof entityTypesTable.$inferInsert> = {}) =>
  getDb()
    .insert(entityTypesTable)
    .values({ project_id, name: 'People', ...values })
    .returning()
    .get().id

describe('restoring', () => {
  it('puts a segment where the writer can see it', () => {
    const outer = createFolder(project_id).id
    const inner = createFolder(project_id, outer).id
    const ids = [0, 1].map(() => insertSegment(project_id, { folder_id: inner }).id) as [
      number,
      number,
    ]
    deleteFolder(outer)
    restoreDeletedItem({ entityType: 'segment', id: ids[0] })
    expect(read(segmentsTable, ids[0])).toMatchObject({ deleted_at: null, folder_id: null })
    restoreDeletedItem({ entityType: 'folder', id: outer })
    restoreDeletedItem({ entityType: 'segment', id: ids[1] })
    expect(read(segmentsTable, ids[1])).toMatchObject({ deleted_at: null, folder_id: inner })
  })

  it('puts a folder at the top while the one around it is in the trash', async () => {
    const outer = createFolder(project_id).id
    const inner = createFolder(project_id, outer).id
    deleteFolder(outer)
    restoreDeletedItem({ entityType: 'folder', id: inner })
    expect(getSiblings(getDb(), fileTree, project_id, null)).toMatchObject([{ id: inner }])
    await permanentlyDeleteItem({ entityType: 'folder', id: outer })
    expect(read(foldersTable, inner)).toMatchObject({ deleted_at: null })
  })

  it('keeps the type of a concept while that type is in the trash', () => {
    const type_id = addType({ deleted_at: late })
    const { id } = insertConcept(project_id, { type_id, deleted_at: early })
    restoreDeletedItem({ entityType: 'concept', id })
    expect(read(conceptsTable, id)).toMatchObject({ deleted_at: null, type_id })
  })

  it('leaves a note in the trash while no page would show it', async () => {
    const [scene, other] = [insertSegment(project_id).id, insertSegment(project_id).id]
    const { id } = createNote(project_id, null)
    const restore = () => restoreDeletedItem({ entityType: 'note', id }).missing
    for (const segment of [scene, other]) linkNoteToEntity(id, 'segment', segment)
    deleteNote(id)
    deleteSegment(scene)
    expect(restore()).toBeUndefined()
    deleteNote(id)
    deleteSegment(other)
    expect(restore()).toBe('inTrash')
    for (const segment of [scene, other])
      await permanentlyDeleteItem({ entityType: 'segment', id: segment })
    expect(restore()).toBe('gone')
    expect(getNoteById(id).deleted_at).not.toBeNull()
  })

  it('lets a segment of plain text be found again', () => {
    const { id } = insertSegment(project_id, { description: 'Low tide', deleted_at: early })
    restoreDeletedItem({ entityType: 'segment', id })
    expect(getDb().select().from(searchIndexTable).all()).toMatchObject([
      { content_text: 'Low tide' },
    ])
  })

  it('lets a document be found again, a concept by its other names too', () => {
    const concept = importConcept({ projectId: project_id, name: 'Mara' })
    getDb().insert(conceptAliasesTable).values({ concept_id: concept.id, name: 'The Keeper' }).run()
    getDb().delete(searchIndexTable).run()
    getDb().update(conceptsTable).set({ deleted_at: early }).run()
    restoreDeletedItem({ entityType: 'concept', id: concept.id })
    expect(getDb().select().from(searchIndexTable).all()).toMatchObject([
      { entity_id: concept.id, name: 'Mara', content_text: 'The Keeper' },
    ])
  })

  it('gives a concept back the lines of a segment that was saved without it', () => {
    const speaker = insertConcept(project_id).id
    const attrs = { dialogueId: 'd', speakerConceptId: speaker }
    const marks = [{ type: 'dialogueSpeaker', attrs }]
    const speech = { type: 'text', text: '“Ring the bell.”', marks }
    const block = { type: 'paragraph', attrs: { blockId: 'b' }, content: [speech] }
    const description = { type: 'doc', content: [block] } as const
    const speakers = () =>
      getDb()
        .select({ id: dialogueAttributionsTable.speaker_concept_id })
        .from(dialogueAttributionsTable)
        .all()
    getDb().update(conceptsTable).set({ deleted_at: early }).run()
    importSegment({ projectId: project_id, name: 'Ebb', description })
    expect(speakers()).toEqual([])
    restoreDeletedItem({ entityType: 'concept', id: speaker })
    expect(speakers()).toEqual([{ id: speaker }])
  })

  it('brings back with a type what was thrown away with it, and nothing else', () => {
    const root = addType({ deleted_at: late })
    const type = addType({ parent_type_id: root, deleted_at: early })
    const below = addType({ parent_type_id: type, deleted_at: early })
    const inBelow = insertConcept(project_id, { type_id: below, deleted_at: early }).id
    const alone = insertConcept(project_id, { type_id: type, deleted_at: late }).id
    restoreDeletedItem({ entityType: 'type', id: type })
    const types = getDb().select().from(entityTypesTable).all()
    expect(types).toMatchObject([
      { id: root, deleted_at: late },
      { id: type, deleted_at: null, parent_type_id: null },
      { id: below, deleted_at: null, parent_type_id: type },
    ])
    expect(read(conceptsTable, inBelow)).toMatchObject({ deleted_at: null, type_id: below })
    expect(read(conceptsTable, alone)?.deleted_at).toEqual(late)
  })

  it('brings back the relationships of a type', () => {
    const type = getDb()
      .insert(relationshipTypesTable)
      .values({ project_id, name: 'Keeper of', deleted_at: early })
      .returning()
      .get()
    const ends = { type_id: type.id, source_id: 1, target_id: 2 }
    getDb()
      .insert(relationshipsTable)
      .values([
        { ...ends, deleted_at: early },
        { ...ends, deleted_at: late },
      ])
      .run()
    restoreDeletedItem({ entityType: 'relationshipType', id: type.id })
    const times = getDb()
      .select()
      .from(relationshipsTable)
      .all()
      .map(row => row.deleted_at)
    expect(times).toEqual([null, late])
  })

  it('gives a label another name when its own is taken', () => {
    const label = { project_id, name: 'Draft' }
    const trashed = getDb()
      .insert(labelsTable)
      .values({ ...label, deleted_at: early })
      .returning()
      .get()
    getDb().insert(labelsTable).values(label).run()
    const { name } = restoreDeletedItem({ entityType: 'label', id: trashed.id })
    expect(name).toBe('Draft (2)')
    expect(
      getDb()
        .select()
        .from(labelsTable)
        .all()
        .map(({ name }) => name),
    ).toEqual(['Draft (2)', 'Draft'])
  })

  it.each([
    ['segment', 'Segment not found'],
    ['concept', 'Concept not found'],
    ['type', 'Type not found'],
    ['relationshipType', 'Relationship type not found'],
    ['note', 'Note not found'],
    ['folder', 'Folder not found'],
    ['label', 'Tag not found'],
    ['chapter', 'Unsupported entity type: chapter'],
  ])('says when a %s is missing; removing it is no failure', async (kind, message) => {
    const item = { entityType: kind as 'segment', id: 99 }
    expect(() => restoreDeletedItem(item)).toThrow(message)
    if (kind !== 'chapter') await permanentlyDeleteItem(item)
  })
})

it('lists the trash, the last thrown away first', () => {
  const deleted_at = early
  const text = {
    type: 'doc',
    content: [{ type: 'paragraph', content: [{ type: 'text', text: 'Low tide' }] }],
  }
  const note = getDb().insert(notesTable).values({ project_id, deleted_at }).returning().get()
  insertSegment(project_id, { name: '', description: JSON.stringify(text), deleted_at })
  insertConcept(project_id, { deleted_at: late })
  insertConcept(project_id)
  expect(getDeletedItems(project_id)).toMatchObject([
    { type: 'concept', name: 'Mara', summary: null, meta: { type_icon: null } },
    {
      type: 'segment',
      name: 'Untitled Segment',
      summary: null,
      deleted_at: early.toISOString(),
    },
    { type: 'note', name: `Note #${note.id}`, summary: null },
  ])
})

describe('notes that stand only on the board', () => {
  const addColumn = (name: string) => {
    const values = { project_id, name }
    const { id } = getDb().insert(labelsTable).values(values).returning().get()
    getDb().insert(labelScopesJunctionTable).values({ label_id: id, scope: 'kanban' }).run()
    return id
  }
  const addCard = (labelId: number) => {
    const { id: entityId } = createNote(project_id, null)
    addEntityLabel({ entityType: 'note', entityId, labelId })
    return entityId
  }
  const isInTrash = (id: number) => getNoteById(id).deleted_at !== null
  const notesOnBoard = () =>
    getKanbanBoard(project_id).columns.flatMap(({ cards }) => cards.map(({ entityId }) => entityId))
  const switchBoard = (kanban: boolean) =>
    getDb()
      .update(projectsTable)
      .set({ feature_flags: JSON.stringify({ kanban }) })
      .run()
  beforeEach(() => void switchBoard(true))

  it('go to the trash with their card, and come back to its place', () => {
    const labelId = addColumn('Ideas')
    const [card, shared] = [addCard(labelId), addCard(labelId)]
    linkNoteToEntity(shared, 'segment', insertSegment(project_id).id)
    const takeOff = (entityId: number) => takeLabelOff({ entityType: 'note', entityId, labelId })
    expect([takeOff(card), takeOff(shared)]).toEqual([
      { isNoteTrashed: true },
      { isNoteTrashed: false },
    ])
    expect([isInTrash(card), isInTrash(shared), notesOnBoard()]).toEqual([true, false, []])
    restoreDeletedItem({ entityType: 'note', id: card })
    expect(notesOnBoard()).toEqual([card])

    // a tag that is no column shows no note, so the note stands nowhere before and after
    const plain = getDb().insert(labelsTable).values({ project_id, name: 'Sea' }).returning().get()
    const loose = createNote(project_id, null).id
    addEntityLabel({ entityType: 'note', entityId: loose, labelId: plain.id })
    takeLabelOff({ entityType: 'note', entityId: loose, labelId: plain.id })
    expect(isInTrash(loose)).toBe(false)
  })

  it('go to the trash with the tag of their column, and come back with it', async () => {
    const column = addColumn('Ideas')
    const [card, older, shared] = [addCard(column), addCard(column), addCard(column)]
    linkNoteToEntity(shared, 'segment', insertSegment(project_id).id)
    getDb().update(notesTable).set({ deleted_at: early }).where(eq(notesTable.id, older)).run()
    trashLabel(column)
    expect([card, older, shared].map(isInTrash)).toEqual([true, true, false])
    const [label, note] = ['label', 'note'].map(type =>
      getDeletedItems(project_id).find(item => item.type === type),
    )
    expect(note).toMatchObject({ deleted_at: label!.deleted_at, meta: { column_id: column } })
    restoreDeletedItem({ entityType: 'label', id: column })
    expect([card, older, shared].map(isInTrash)).toEqual([false, true, false])
    expect(notesOnBoard()).toEqual([card, shared])
  })

  it('go to the trash when their column becomes a plain tag, and wait there until it is one again', () => {
    const column = addColumn('Ideas')
    const [card, shared] = [addCard(column), addCard(column)]
    linkNoteToEntity(shared, 'segment', insertSegment(project_id).id)
    expect(changeLabel(column, { name: 'Thoughts' })).toMatchObject({ trashedNotes: 0 })
    switchBoard(false)
    expect(changeLabel(column, { name: 'Ideas' })).toMatchObject({ trashedNotes: 0 })
    expect(changeLabel(column, { scopes: ['segment'] })).toMatchObject({ trashedNotes: 1 })
    expect([card, shared].map(isInTrash)).toEqual([true, false])
    expect(restoreDeletedItem({ entityType: 'note', id: card }).missing).toBe('gone')
    expect(isInTrash(card)).toBe(true)
    switchBoard(true)
    changeLabel(column, { scopes: ['kanban'] })
    expect(restoreDeletedItem({ entityType: 'note', id: card }).missing).toBeUndefined()
    expect(notesOnBoard()).toEqual([card, shared])
  })

  it('go to the trash with their tag while the board is off, too', () => {
    const column = addColumn('Ideas')
    const card = addCard(column)
    switchBoard(false)
    trashLabel(column)
    expect(isInTrash(card)).toBe(true)
    restoreDeletedItem({ entityType: 'label', id: column })
    switchBoard(true)
    expect(notesOnBoard()).toEqual([card])
  })

  it('are not left behind where a tag of an older version is deleted for good', async () => {
    const column = addColumn('Ideas')
    const card = addCard(column)
    getDb().update(labelsTable).set({ deleted_at: early }).run()
    await permanentlyDeleteItem({ entityType: 'label', id: column })
    expect(isInTrash(card)).toBe(true)
  })
})

describe('deleting for good', () => {
  it('finds the notes in the trash that no page shows any more', async () => {
    const [scene, other] = [insertSegment(project_id).id, insertSegment(project_id).id]
    const [lost, shared, pinned, card] = [0, 1, 2, 3].map(() => createNote(project_id, null).id)
    for (const note of [lost, shared, pinned, card]) linkNoteToEntity(note!, 'segment', scene)
    linkNoteToEntity(shared!, 'segment', other)
    const map = getDb().insert(mapsTable).values({ project_id, name: 'Bay' }).returning().get()
    getDb()
      .insert(mapPinsTable)
      .values({ map_id: map.id, x: '1', y: '1', pin_type: 'note', ref_id: pinned! })
      .run()
    const label = getDb()
      .insert(labelsTable)
      .values({ project_id, name: 'Ideas' })
      .returning()
      .get()
    getDb().insert(labelScopesJunctionTable).values({ label_id: label.id, scope: 'kanban' }).run()
    addEntityLabel({ entityType: 'note', entityId: card!, labelId: label.id })
    const board = (kanban: boolean) =>
      getDb()
        .update(projectsTable)
        .set({ feature_flags: JSON.stringify({ kanban }) })
        .run()
    const notesInTrash = () =>
      getDeletedItems(project_id).flatMap(({ type, id }) => (type === 'note' ? [id] : []))
    const deleteForGood = async (id: number) => {
      deleteSegment(id)
      await permanentlyDeleteItem({ entityType: 'segment', id })
    }

    board(true)
    await deleteForGood(scene)
    expect(notesInTrash()).toEqual([lost])
    expect(getDeletedItems(project_id)).toMatchObject([{ meta: { has_place: false } }])
    linkNoteToEntity(card!, 'segment', other)
    board(false)
    await deleteForGood(other)
    expect(notesInTrash()).toEqual(expect.arrayContaining([lost, shared, card]))
    expect(getNoteById(pinned!).deleted_at).toBeNull()
  })

  it('leaves what was restored meanwhile', async () => {
    const item = {
      entityType: 'segment',
      id: insertSegment(project_id, { deleted_at: early }).id,
    } as const
    restoreDeletedItem(item)
    await permanentlyDeleteItem(item)
    expect(read(segmentsTable, item.id)).toMatchObject({ deleted_at: null })
  })

  it('takes a document with its attributes, links, history and search entry', async () => {
    const concept = importConcept({ projectId: project_id, name: 'Mara' })
    const mention = {
      type: 'entityMention',
      attrs: { entityType: 'concept', entityId: concept.id, labelSnapshot: 'Mara' },
    }
    const description = { type: 'doc', content: [{ type: 'paragraph', content: [mention] }] }
    const segment = importSegment({ projectId: project_id, name: 'Tide', description })
    getDb()
      .insert(attributesTable)
      .values({ entity_type: 'segment', entity_id: segment.id, key: 'Status', value: 'Draft' })
      .run()
    expect(getDb().select().from(entityLinksTable).all()).toHaveLength(1)
    deleteSegment(segment.id)
    await permanentlyDeleteItem({ entityType: 'segment', id: segment.id })
    expect(read(segmentsTable, segment.id)).toBeUndefined()
    expect(getDb().select().from(entityLinksTable).all()).toEqual([])
    expect(getDb().select().from(attributesTable).all()).toEqual([])
    expect(getDb().select().from(searchIndexTable).all()).toMatchObject([
      { entity_type: 'concept' },
    ])
    expect(
      getDb().all(sql`SELECT segment_id FROM document_branches WHERE segment_id IS NOT NULL`),
    ).toEqual([])
  })

  it('takes a document or folder off its labels and notes', async () => {
    const label = getDb()
      .insert(labelsTable)
      .values({ project_id, name: 'Draft' })
      .returning()
      .get()
    const folder = createFolder(project_id).id
    const segment = insertSegment(project_id, { deleted_at: early }).id
    const inner = createFolder(project_id, folder).id
    addEntityLabel({ entityType: 'folder', entityId: inner, labelId: label.id })
    addEntityLabel({ entityType: 'segment', entityId: segment, labelId: label.id })
    const note = createNote(project_id, null)
    linkNoteToEntity(note.id, 'segment', segment)
    createNoteEditorAnchor({
      projectId: project_id,
      ownerType: 'segment',
      ownerId: segment,
      noteId: note.id,
      anchorType: 'text',
      blockId: 'a',
    })
    expect(getProjectLabelUsage(project_id)).toMatchObject([{ usage_count: 1 }])
    deleteFolder(folder)
    await permanentlyDeleteItem({ entityType: 'folder', id: folder })
    await permanentlyDeleteItem({ entityType: 'segment', id: segment })
    expect(getProjectLabelUsage(project_id)).toEqual([])
    expect(getNoteById(note.id)).toMatchObject({ editor_anchor_count: 0 })
    expect(getNotesByEntity('segment', segment)).toEqual([])
  })

  it('takes a document with its relationships, at whichever end it stands', async () => {
    const type_id = getDb()
      .insert(relationshipTypesTable)
      .values({ project_id, name: 'Keeper of' })
      .returning()
      .get().id
    const [mara, ilse, tobin] = [1, 2, 3].map(() => insertConcept(project_id).id) as number[]
    const segment = insertSegment(project_id).id
    expect(segment).toBe(mara)
    getDb()
      .insert(relationshipsTable)
      .values([
        { type_id, source_id: mara!, target_id: ilse! },
        { type_id, source_id: tobin!, target_id: mara!, deleted_at: early },
        { type_id, source_id: ilse!, target_id: tobin!, notes: 'Sisters' },
        { type_id, source_id: ilse!, target_type: 'segment', target_id: segment, notes: 'Hers' },
      ])
      .run()
    getDb()
      .update(conceptsTable)
      .set({ deleted_at: early })
      .where(eq(conceptsTable.id, mara!))
      .run()
    await permanentlyDeleteItem({ entityType: 'concept', id: mara! })
    const kept = getDb().select().from(relationshipsTable).all()
    expect(kept.map(({ notes }) => notes)).toEqual(['Sisters', 'Hers'])
  })

  it('takes a note with the links that its text made', async () => {
    const link = { type: 'link', attrs: { href: 'https://example.com/tides' } }
    const text = { type: 'text', text: 'tides', marks: [link] }
    const content = { type: 'doc', content: [{ type: 'paragraph', content: [text] }] }
    const { id } = getDb()
      .insert(notesTable)
      .values({ project_id, content: JSON.stringify(content) })
      .returning()
      .get()
    inTransaction(tx => updateExternalLinks(tx, project_id, { type: 'note', id }, content))
    expect(getProjectExternalLinks(project_id)).toMatchObject([{ usage_count: 1 }])
    getDb().update(notesTable).set({ deleted_at: early }).run()
    await permanentlyDeleteItem({ entityType: 'note', id })
    expect(getProjectExternalLinks(project_id)).toMatchObject([{ usage_count: 0 }])
  })

  it('freezes a date elsewhere that counts from one of the item', async () => {
    const [first, second] = [insertConcept(project_id).id, insertConcept(project_id).id]
    const date = { entity_type: 'concept', key: 'Born', value: '', attribute_type: 'date' } as const
    const [source, relative] = getDb()
      .insert(attributesTable)
      .values([first, second].map(entity_id => ({ ...date, entity_id })))
      .returning()
      .all()
    const span = { source_endpoint: 'start', direction: 'after', days: 1 } as const
    getDb()
      .insert(relativeDateAttributesTable)
      .values({ attribute_id: relative!.id, source_attribute_id: source!.id, ...span })
      .run()
    getDb().update(conceptsTable).set({ deleted_at: early }).run()
    await permanentlyDeleteItem({ entityType: 'concept', id: first! })
    // The source never had a day, so there is none to keep.
    expect(getDb().select().from(attributesTable).all()).toMatchObject([
      { id: relative!.id, start_year: null },
    ])
    expect(getDb().select().from(relativeDateAttributesTable).all()).toEqual([])
  })

  it('keeps the concepts and subtypes of a type', async () => {
    const type = addType({ deleted_at: early })
    const below = addType({ parent_type_id: type })
    const concept = insertConcept(project_id, { type_id: type }).id
    await permanentlyDeleteItem({ entityType: 'type', id: type })
    expect(getDb().select().from(entityTypesTable).all()).toMatchObject([
      { id: below, parent_type_id: null },
    ])
    expect(read(conceptsTable, concept)).toMatchObject({ type_id: null })
  })
})
