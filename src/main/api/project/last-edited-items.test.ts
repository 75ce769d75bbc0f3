/*
 * Tests that updated_at moves for an item that is edited itself and stays for items that are
 * touched on the way. Before each test a small project is built in which items depend on each
 * other, and its segments and concepts are then set back to one old time. A test makes a change
 * and looks for rows with a later time.
 */
import { renameConcept } from '@main/api/concept/change-concept'
import { createConcept } from '@main/api/concept/create-concept'
import { updateConcept } from '@main/api/concept/write-concept'
import { refreshMentions } from '@main/api/derived-data/refresh-mentions'
import { duplicateSegment } from '@main/api/entity/duplicate-entity'
import { createFolder } from '@main/api/folder/create-folder'
import { deleteFolder } from '@main/api/folder/delete-folder'
import { deleteImage } from '@main/api/image/delete-image'
import { globalSearchFTS } from '@main/api/search/global-search'
import { createSegment } from '@main/api/segment/create-segment'
import { updateSegment } from '@main/api/segment/write-segment'
import { permanentlyDeleteItem } from '@main/api/trash/delete-item-permanently'
import { restoreDeletedItem } from '@main/api/trash/restore-item'
import { moveFileTreeItem } from '@main/api/tree/move-file-tree-item'
import { createType, deleteType } from '@main/api/types/change-type'
import { getDb } from '@main/db/database'
import { insertImage, insertProject } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { doc, paragraph, text, title } from '@shared/content/testing/documents'
import { conceptsTable } from '@shared/db/schemas/concept'
import { segmentsTable } from '@shared/db/schemas/segment'
import { beforeEach, expect, it } from 'vitest'

workspacePerTest()

/**
 * A million milliseconds are exactly 1000 seconds, so nothing is lost where times are kept in
 * whole seconds.
 */
const LONG_AGO = new Date(1_000_000)

let projectId: number
let folder: number
let type: number
let image: number
let [ebb, flood, anna, beth] = [0, 0, 0, 0]

beforeEach(async () => {
  projectId = insertProject().id
  folder = createFolder(projectId).id
  type = createType(projectId, 'People').id
  image = insertImage(projectId).id
  ebb = createSegment(projectId, folder).id
  flood = createSegment(projectId, folder).id
  anna = createConcept(projectId, type, 'Anna').id
  beth = createConcept(projectId, type, 'Beth').id
  // Ebb mentions Anna, and both Ebb and Beth use the picture, so renaming the one or deleting the
  // other reaches into items that weren't edited.
  const mention = { type: 'entityMention', attrs: { entityType: 'concept', entityId: anna } }
  const description = doc(title('Ebb'), paragraph(text('Only '), mention, text(' slept.')))
  await updateSegment({ id: ebb, description, editor_background_image_id: image })
  await updateConcept(beth, { displayed_image_id: image })
  // This comes last, as the writes above set times of their own. Without a condition it reaches
  // every segment and concept.
  for (const table of [segmentsTable, conceptsTable]) {
    getDb().update(table).set({ updated_at: LONG_AGO }).run()
  }
})

/**
 * Segments come before concepts, whichever was changed first.
 */
const listEdited = () =>
  [segmentsTable, conceptsTable].flatMap(table =>
    getDb()
      .select()
      .from(table)
      .all()
      .filter(({ updated_at }) => updated_at > LONG_AGO)
      .map(({ name }) => name),
  )

// Each case has a label, a change and the names that may carry a new time afterwards; an empty
// list means that no segment or concept may.
it.each<[string, () => unknown, string[]]>([
  ['a move', () => moveFileTreeItem('segment', flood, folder, 0), []],
  ['a move out of the folder', () => moveFileTreeItem('segment', ebb, null), []],
  ['a copy', () => duplicateSegment(ebb), ['Ebb (copy)']],
  ['a type for one of the concepts', () => updateConcept(anna, { type_id: null }), ['Anna']],
  ['a name that a text mentions', () => renameConcept(anna, 'Annabel'), ['Annabel']],
  ['a picture that is deleted', () => deleteImage(image), []],
  [
    'a folder that is deleted and restored',
    () => {
      // The segment is restored by a call of its own after its folder, and neither step may count
      // as an edit of it.
      deleteFolder(folder)
      restoreDeletedItem({ entityType: 'folder', id: folder })
      restoreDeletedItem({ entityType: 'segment', id: ebb })
    },
    [],
  ],
  [
    'a type that is deleted for good',
    async () => {
      deleteType(type)
      // Beth is brought back before her type goes for good, so she is a live concept that loses
      // it.
      restoreDeletedItem({ entityType: 'concept', id: beth })
      await permanentlyDeleteItem({ entityType: 'type', id: type })
    },
    [],
  ],
])('marks only what was edited itself: %s', async (_, change, edited) => {
  // Some changes are synchronous and some return a promise; await takes both.
  await change()
  expect(listEdited()).toEqual(edited)
})

it('finds a text with the time of its own last edit, also after a name in it has changed', async () => {
  await renameConcept(anna, 'Annabel')
  // The mention in the text has to be brought up to date first, or the search for the new name
  // might not find Ebb.
  await refreshMentions()
  // The search gives times in seconds, so the old time is compared as 1000. Annabel was renamed
  // and has a newer one, while Ebb keeps it.
  const times = globalSearchFTS(projectId, 'Annabel').map(({ name, updated_at }) => [
    name,
    updated_at === LONG_AGO.getTime() / 1000,
  ])
  expect(times).toEqual([
    ['Annabel', false],
    ['Ebb', true],
  ])
})
