import { createFolder } from '@main/api/folder/create-folder'
import { deleteFolder } from '@main/api/folder/delete-folder'
import { getFolderById } from '@main/api/folder/get-folder'
import { updateFolder } from '@main/api/folder/update-folder'
import { getDb } from '@main/db/database'
import { insertConcept, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { documentBranchesTable } from '@shared/db/schemas/document-history'
import { entityLabelsJunctionTable, labelsTable } from '@shared/db/schemas/label'
import { notesTable } from '@shared/db/schemas/note'
import { searchIndexTable } from '@shared/db/schemas/search'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import { uuidV7 } from '@shared/utils/uuid-v7'
import { eq } from 'drizzle-orm'
import { beforeEach, describe, expect, it } from 'vitest'
import { fileTree } from './file-tree'
import { moveFileTreeItem } from './move-file-tree-item'
import { moveFolderToFolder } from './move-to-folder'
import { getProjectFiles } from './project-files'
import { getNextPosition, getSiblings } from './sibling-tree'

let projectId: number
workspacePerTest()
beforeEach(() => {
  projectId = insertProject().id
})

const addSegment = (values: Partial<typeof segmentsTable.$inferInsert> = {}) =>
  insertSegment(projectId, values).id

const addFolder = (parentId?: number | null, type?: 'segment' | 'concept') =>
  createFolder(projectId, parentId, type).id

/** "segment 3:1" is segment 3 at position 1. */
const childrenOf = (parentId: number | null) =>
  getSiblings(getDb(), fileTree, projectId, parentId).map(
    ({ itemType, id, position }) => `${itemType} ${id}:${position}`,
  )

const readFolder = (id: number) =>
  getDb().select().from(foldersTable).where(eq(foldersTable.id, id)).get()!

describe('moving in the file tree', () => {
  it('puts an item on the slot that the writer saw and numbers its new list', () => {
    const folder = addFolder()
    const ids = [5, 6, 7].map(position => addSegment({ position }))
    const inside = addSegment({ folder_id: folder, position: 9 })
    expect(moveFileTreeItem('segment', ids[2]!, folder, 0)).toEqual({
      itemType: 'segment',
      id: ids[2],
      parentFolderId: folder,
      index: 0,
      order: [
        { itemType: 'segment', id: ids[2] },
        { itemType: 'segment', id: inside },
      ],
    })
    expect(childrenOf(folder)).toEqual([`segment ${ids[2]}:1`, `segment ${inside}:2`])
    expect(childrenOf(null)).toEqual([
      `folder ${folder}:1`,
      `segment ${ids[0]}:5`,
      `segment ${ids[1]}:6`,
    ])
    expect(moveFileTreeItem('folder', folder, null, 2).index).toBe(1)
    expect(moveFileTreeItem('folder', folder, null).index).toBe(2)
  })

  it('leaves a trashed neighbour where it stood when an item goes just past the next one', () => {
    const [moved, trashed, next] = [1, 2, 3].map(position => addSegment({ position }))
    const setTrashed = (deleted_at: Date | null) =>
      getDb().update(segmentsTable).set({ deleted_at }).where(eq(segmentsTable.id, trashed!)).run()
    setTrashed(new Date())
    moveFileTreeItem('segment', moved!, null, 2)
    setTrashed(null)
    expect(childrenOf(null)).toEqual([
      `segment ${trashed}:1`,
      `segment ${next}:2`,
      `segment ${moved}:3`,
    ])
  })

  it('refuses what cannot be, and leaves the tree as it was', () => {
    const outer = addFolder()
    const inner = addFolder(addFolder(outer))
    const concepts = addFolder(null, 'concept')
    const foreign = createFolder(insertProject().id).id
    const trashed = addFolder()
    deleteFolder(trashed)
    const segment = addSegment()
    const before = childrenOf(null)
    const cases: [() => unknown, string][] = [
      [() => moveFileTreeItem('folder', outer, inner), 'Cannot move a folder into itself or one'],
      [() => moveFileTreeItem('folder', outer, outer), 'Cannot move a folder into itself or one'],
      [() => moveFileTreeItem('segment', segment, concepts), 'Destination folder is not a valid'],
      [() => moveFileTreeItem('segment', segment, foreign), 'Destination folder is not a valid'],
      [() => moveFileTreeItem('segment', segment, trashed), 'Destination folder not found'],
      [() => moveFileTreeItem('folder', trashed, null), 'Cannot move a deleted folder'],
      [() => moveFileTreeItem('folder', concepts, null), 'Only segment folders can be reordered'],
      [() => moveFileTreeItem('segment', 99, null), 'segment not found'],
      [() => moveFolderToFolder(concepts, outer), 'Destination folder is not a valid folder'],
    ]
    for (const [move, message] of cases) expect(move).toThrow(message)
    expect(childrenOf(null)).toEqual(before)
  })

  it('comes to an end on parent links that form a loop', () => {
    const [first, second, free] = [addFolder(), addFolder(), addFolder()] as const
    getDb()
      .update(foldersTable)
      .set({ parent_folder_id: second })
      .where(eq(foldersTable.id, first))
      .run()
    getDb()
      .update(foldersTable)
      .set({ parent_folder_id: first })
      .where(eq(foldersTable.id, second))
      .run()
    expect(moveFileTreeItem('folder', free, first).index).toBe(1)
    expect(deleteFolder(first)).toEqual({ project_id: projectId })
    expect(readFolder(second).deleted_at).not.toBeNull()
  })

  it('puts new items last, also behind what is in the trash', () => {
    expect(getNextPosition(getDb(), fileTree, projectId, null)).toBe(1)
    addSegment({ position: 1, deleted_at: new Date() })
    addSegment({ position: 3 })
    expect(getNextPosition(getDb(), fileTree, projectId, null)).toBe(4)
    addSegment({ position: 1 })
    addSegment()
    addSegment()
    expect(getNextPosition(getDb(), fileTree, projectId, null)).toBe(6)
  })
})

describe('folders', () => {
  it('stand last under their parent, which must be of their type', () => {
    addSegment({ position: 1 })
    const folder = readFolder(addFolder())
    expect(folder).toMatchObject({ name: 'New Folder', folder_type: 'segment', position: 2 })
    expect(folder.color).toMatch(/^#[0-9A-F]{6}$/)
    expect(() => addFolder(folder.id, 'concept')).toThrow(
      'Destination folder is not a valid folder',
    )
    expect(readFolder(addFolder(null, 'concept')).position).toBeNull()
  })

  it('change in the fields that were sent', () => {
    const id = addFolder()
    const changes = { banner_mode: 'custom', banner_image_opacity: 0.7, icon: 'Folder' } as const
    updateFolder({ id, ...changes, description: { type: 'doc' } })
    expect(updateFolder({ id, name: 'Part One', banner_image_opacity: null })).toMatchObject(
      changes,
    )
    expect(updateFolder({ id, banner_mode: null, icon: null, description: null })).toMatchObject({
      name: 'Part One',
      banner_mode: 'project',
      icon: null,
      description: 'null',
    })
    expect(() => updateFolder({ id: 99 })).toThrow('Folder with id 99 not found')
  })

  it('are worked on when they are renamed, not when a section is folded', () => {
    const id = addFolder()
    const longAgo = new Date(1_000_000)
    getDb().update(foldersTable).set({ updated_at: longAgo }).run()
    expect(updateFolder({ id, sidebar_section_order: '{}' }).updated_at).toEqual(longAgo)
    expect(updateFolder({ id, name: 'Part One' }).updated_at).not.toEqual(longAgo)
  })

  it('go to the trash with all that lies in them, at one time', () => {
    const outer = addFolder()
    const inner = addFolder(outer)
    const segments = [addSegment({ folder_id: inner }), addSegment({ folder_id: outer })]
    const outside = addSegment()
    const entries = [...segments, outside].map(entity_id => ({
      project_id: projectId,
      entity_type: 'segment' as const,
      entity_id,
      name: 'Chapter',
    }))
    getDb().insert(searchIndexTable).values(entries).run()
    expect(getFolderById(outer).segments).toMatchObject([{ id: segments[1] }])
    expect(deleteFolder(outer)).toEqual({ project_id: projectId })
    const times = [
      ...getDb().select({ time: foldersTable.deleted_at }).from(foldersTable).all(),
      ...getDb()
        .select({ time: segmentsTable.deleted_at })
        .from(segmentsTable)
        .orderBy(segmentsTable.id)
        .all(),
    ].map(({ time }) => time?.getTime())
    expect(times).toEqual([times[0], times[0], times[0], times[0], undefined])
    expect(getDb().select().from(searchIndexTable).all()).toMatchObject([{ entity_id: outside }])
    expect(deleteFolder(outer)).toEqual({ project_id: projectId })
    expect(deleteFolder(99)).toBeNull()
    expect(() => getFolderById(outer)).toThrow(`Folder with id ${outer} not found`)
  })
})

it('lists all files of a project with their labels, and none from a folder in the trash', async () => {
  const folder = addFolder()
  const trashed = addFolder()
  const segment = addSegment({ folder_id: folder })
  addSegment({ folder_id: trashed })
  getDb()
    .update(foldersTable)
    .set({ deleted_at: new Date() })
    .where(eq(foldersTable.id, trashed))
    .run()
  const label = getDb()
    .insert(labelsTable)
    .values({ project_id: projectId, name: 'Draft' })
    .returning()
    .get()
  getDb()
    .insert(entityLabelsJunctionTable)
    .values({ entity_type: 'segment', entity_id: segment, label_id: label.id })
    .run()
  const note = getDb().insert(notesTable).values({ project_id: projectId }).returning().get()
  const plain = addSegment()
  const owners = [{ segment_id: segment }, { concept_id: insertConcept(projectId).id }]
  for (const owner of owners) {
    getDb()
      .insert(documentBranchesTable)
      .values({ ...owner, uuid: uuidV7(), name: 'Darker', is_primary: false, word_count: 0 })
      .run()
  }
  const files = await getProjectFiles(projectId)
  expect(files.folders).toMatchObject([{ id: folder, labels: [] }])
  expect(files.segments.toSorted((a, b) => a.id - b.id)).toMatchObject([
    {
      id: segment,
      hasAlternateBranches: true,
      labels: [{ label: { name: 'Draft', scope: 'unscoped' } }],
    },
    { id: plain, hasAlternateBranches: false, labels: [] },
  ])
  expect(files.notes).toMatchObject([{ id: note.id, label: `Note #${note.id}` }])
  expect(files.notes[0]).not.toHaveProperty('content')
})
