/*
 * Runs removals through the ordinary api calls against a real database, often changes something
 * meanwhile, and checks what an undo brings back. The recorded deletions go through removing,
 * whose offer holds the undo id that undoRemoval or endOffer takes later. The tests share
 * projectId, which is set anew before each one. Those about pictures and backups also wait for the
 * operation queue, because files are cleaned up there and not in the transaction of the deletion.
 */
import { setTimeout as sleep } from 'node:timers/promises'
import { addAttribute } from '@main/api/attribute/add-attribute'
import { replaceAttributeGroupType } from '@main/api/attribute/attribute-groups'
import { getAttributes } from '@main/api/attribute/get-attributes'
import { updateAttribute } from '@main/api/attribute/update-attribute'
import { addConceptAlias, deleteConceptAlias } from '@main/api/concept/aliases'
import { deleteConcept } from '@main/api/concept/change-concept'
import { createConcept } from '@main/api/concept/create-concept'
import {
  createCustomTheme,
  deleteCustomTheme,
  listCustomThemes,
} from '@main/api/custom-themes/custom-themes'
import { refreshMentions } from '@main/api/derived-data/refresh-mentions'
import {
  createExternalLink,
  deleteExternalLink,
  getProjectExternalLinks,
} from '@main/api/external-link/external-links'
import { createFolder } from '@main/api/folder/create-folder'
import { deleteFolder } from '@main/api/folder/delete-folder'
import { deleteImage } from '@main/api/image/delete-image'
import { saveImageBytes } from '@main/api/image/save-image-bytes'
import { addEntityLabel, removeEntityLabel } from '@main/api/label/assign-labels'
import { createLabel, deleteLabel, updateLabel } from '@main/api/label/change-labels'
import { getEntityLabels } from '@main/api/label/entity-labels'
import { getProjectLabels } from '@main/api/label/label-records'
import { createMapPin } from '@main/api/map/map-pins'
import { createMap, deleteMap } from '@main/api/map/maps'
import { createNote, deleteNote } from '@main/api/note/change-notes'
import { getNotesByProject } from '@main/api/note/get-notes'
import { deleteProject } from '@main/api/project/delete-project'
import { getAllProjects } from '@main/api/project/list-projects'
import {
  createRelationshipType,
  deleteRelationshipType,
  getRelationshipTypesByProject,
} from '@main/api/relationship/relationship-types'
import { globalSearchFTS } from '@main/api/search/global-search'
import { deleteSegment } from '@main/api/segment/change-segment'
import { createSegment } from '@main/api/segment/create-segment'
import { getSegmentById } from '@main/api/segment/get-segment'
import { updateSegment } from '@main/api/segment/write-segment'
import { getProjectTotalWordCount } from '@main/api/stats/project-word-total'
import { getMonthsByProject } from '@main/api/timeline/calendar-reads'
import { createMonth, deleteMonth, reorderMonths, updateMonth } from '@main/api/timeline/months'
import { permanentlyDeleteItem } from '@main/api/trash/delete-item-permanently'
import type { TrashKind } from '@main/api/trash/list-deleted-items'
import { restoreDeletedItem } from '@main/api/trash/restore-item'
import { conceptTree } from '@main/api/tree/concept-tree'
import { fileTree } from '@main/api/tree/file-tree'
import { getSiblings } from '@main/api/tree/sibling-tree'
import { createType, deleteType } from '@main/api/types/change-type'
import { clearDbInstance, getDb, getSqliteConnection } from '@main/db/database'
import { endOffer } from '@main/db/removal-offers'
import { insertImage, insertProject } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import {
  createDocumentBranch,
  deleteDocumentBranch,
  listLiveBranchNames,
} from '@main/document-history/change-branches'
import { getDocumentHistory } from '@main/document-history/read-history'
import { resolveStoredImagePathSync } from '@main/storage/image-path'
import { finishOperations, runBackupOperation } from '@main/storage/operation-queue'
import { getProjectDirSync } from '@main/storage/setup-record'
import { dialogueAttributionsTable } from '@shared/db/schemas/dialogue'
import { projectsTable } from '@shared/db/schemas/project'
import sharp from 'sharp'
import { beforeEach, expect, test } from 'vitest'
import { removing, undoRemoval } from './removal'

workspacePerTest()
let projectId: number
beforeEach(() => {
  projectId = insertProject().id
})

/** Returns what undoes it. */
const remove = (work: () => unknown) => removing(work).offer!.undoId

/**
 * Ending an offer may leave file work in the queue, so this waits for the queue before a test
 * looks at the disk. The tests that pass 0 have already used up their own offers and want the
 * clean-up to run without ending another.
 */
async function cleanUp(endedOffer: number) {
  endOffer(endedOffer)
  await finishOperations()
}

const makePicture = () =>
  sharp({ create: { width: 9, height: 9, channels: 3, background: 'red' } })
    .png()
    .toBuffer()

/**
 * A document of one paragraph with one piece of text. With an address the text carries a link
 * mark; without one the spread of undefined adds no marks key at all.
 */
const saying = (text: string, href?: string) => ({
  type: 'doc',
  content: [
    {
      type: 'paragraph',
      content: [
        { type: 'text', text, ...(href && { marks: [{ type: 'link', attrs: { href } }] }) },
      ],
    },
  ],
})

test('a chapter that comes back is found by its words, and counted', async () => {
  const { id } = createSegment(projectId)
  await updateSegment({ id, description: saying('The bell rang twice'), word_count: 4 })
  const total = getProjectTotalWordCount(projectId)
  const find = () => globalSearchFTS(projectId, 'bell').length
  // Two offers for the same chapter: the first takes it from live to the trash, the second from
  // the trash to nothing.
  const trash = remove(() => deleteSegment(id))
  const purge = remove(() => permanentlyDeleteItem({ entityType: 'segment', id }))
  expect([find(), getProjectTotalWordCount(projectId)]).toEqual([0, 0])
  // The newest goes first: it puts the chapter back into the trash, and only then is there a row
  // that the older undo can take out of it.
  undoRemoval(purge)
  undoRemoval(trash)
  expect([find(), getProjectTotalWordCount(projectId)]).toEqual([1, total])
  expect(total).toBe(4)
})

test('what was written since keeps its newer state', () => {
  const months = ['Thaw', 'Storm', 'Reap'].map(name => createMonth({ projectId, name }).id)
  // One removal that does two things: Thaw goes, and the two that stay swap places. The undo has
  // to bring back a row and an order together.
  const undo = remove(() => {
    deleteMonth(months[0]!)
    reorderMonths(projectId, [months[2]!, months[1]!])
  })
  // Written after the removal, so the name is newer than what the undo recorded. It must survive
  // while the order returns to Thaw, Gale, Reap.
  updateMonth({ id: months[1]!, name: 'Gale' })
  undoRemoval(undo)
  expect(getMonthsByProject(projectId).map(({ name }) => name)).toEqual(['Thaw', 'Gale', 'Reap'])
  expect(getMonthsByProject(projectId)[0]).toMatchObject({ id: months[0], number: 1 })
})

test('who comes back speaks again in a chapter that was written on meanwhile', async () => {
  const { id: speakerConceptId } = createConcept(projectId)
  // Both versions of the speech use the same block id and dialogue id, so the second write changes
  // the same line of dialogue instead of adding another one.
  const speech = (text: string) => {
    const attrs = { dialogueId: 'd', speakerConceptId }
    const content = [{ type: 'text', text, marks: [{ type: 'dialogueSpeaker', attrs }] }]
    return { type: 'doc', content: [{ type: 'paragraph', attrs: { blockId: 'b' }, content }] }
  }
  const { id } = createSegment(projectId)
  await updateSegment({ id, description: speech('“Ring the bell.”') })
  const speakers = () =>
    getDb()
      .select()
      .from(dialogueAttributionsTable)
      .all()
      .map(each => each.speaker_concept_id)
  const undo = remove(() => deleteConcept(speakerConceptId))
  // The chapter is saved while its speaker is deleted. The mark in the text still names the
  // concept, but no attribution is stored for it.
  await updateSegment({ id, description: speech('“Ring the bell twice.”') })
  expect(speakers()).toEqual([])
  // Putting old rows back isn't enough here, because the chapter has been saved since. For a
  // concept that was live before the removal, undoRemoval also calls restoreSpeakerLines, which
  // has to work with the text as it is now.
  undoRemoval(undo)
  expect(speakers()).toEqual([speakerConceptId])
})

test('a text is found again by an alias that comes back', async () => {
  const { id: entityId } = createConcept(projectId)
  const { id: aliasId } = addConceptAlias(entityId, 'the Captain')
  // The mention holds the id of the alias and not its words, so "Captain" stands nowhere in the
  // text of the chapter itself. A search can find the chapter only through the alias.
  const attrs = { entityType: 'concept', entityId, displayMode: 'alias', aliasId }
  const content = [{ type: 'paragraph', content: [{ type: 'entityMention', attrs }] }]
  const { id } = createSegment(projectId)
  await updateSegment({ id, description: { type: 'doc', content } })
  // The concept may turn up by its own alias as well, so only hits of the type segment count.
  const findText = () =>
    globalSearchFTS(projectId, 'captain').some(({ type }) => type === 'segment')
  expect(findText()).toBe(true)
  const undo = remove(() => deleteConceptAlias(aliasId))
  await refreshMentions()
  expect(findText()).toBe(false)
  undoRemoval(undo)
  // The undo merely schedules a refresh of the mentions. Running it here makes sure that the index
  // is up to date before the search.
  await refreshMentions()
  expect(findText()).toBe(true)
})

test('what was made anew meanwhile stays beside what comes back', () => {
  const [, reap] = ['Thaw', 'Reap'].map(name => createMonth({ projectId, name }))
  const undoMonth = remove(() => deleteMonth(reap!.id))
  // Storm takes number 2, which Reap had. When Reap returns it gets 2 back and Storm moves on to
  // 3.
  createMonth({ projectId, name: 'Storm' })
  const tag = createLabel({ projectId, name: 'Plot' }).id
  const undoTag = remove(() => deleteLabel(tag))
  // Differs from the deleted label in case alone, which is enough to count as the same name. Here
  // the one that returns gives way and becomes "Plot (2)", while the newer keeps its name.
  createLabel({ projectId, name: 'plot' })
  undoRemoval(undoMonth)
  undoRemoval(undoTag)
  const months = getMonthsByProject(projectId).map(({ name, number }) => `${name} ${number}`)
  expect(months).toEqual(['Thaw 1', 'Reap 2', 'Storm 3'])
  expect(getProjectLabels(projectId).map(({ name }) => name)).toEqual(['Plot (2)', 'plot'])
})

test('a value that became a date since comes back beside it', () => {
  const mara = { type: 'concept', id: createConcept(projectId, null, 'Mara').id } as const
  addAttribute(mara, 'Born', 'in the great frost')
  const retype = () => replaceAttributeGroupType(mara, 'Born', 'date', true)
  // Undone at once, with nothing written between. The second run then has to work on a value that
  // has already been taken away and brought back.
  undoRemoval(remove(retype))
  const undo = remove(retype)
  const [born] = getAttributes('concept', mara.id)
  // With a year filled in, the date is newer than the removal and must stay. The old text can't
  // take its place again, so it returns in a group of its own, "Born (2)".
  updateAttribute(born!.id, { start_year: 1204 })
  undoRemoval(undo)
  // Shows the text of a value where it has one and the year otherwise, so that both kinds fit in
  // one comparison.
  const values = getAttributes('concept', mara.id).map(({ key, value, start_year }) => [
    key,
    value || start_year,
  ])
  expect(values).toEqual([
    ['Born (2)', 'in the great frost'],
    ['Born', 1204],
  ])
})

test('a tag taken off comes back beside the others, also where several are columns of the board', () => {
  const scene = { entityType: 'segment', entityId: createSegment(projectId).id }
  const [draft, plot] = ['Draft', 'Plot'].map(name => {
    const labelId = createLabel({ projectId, name, scopes: ['segment'] }).id
    return { ...scene, labelId }
  })
  // Both tags are on the scene before they gain the kanban scope, so the scene stands in two
  // columns of the board at once. Draft must come back without pushing Plot out.
  for (const tag of [draft!, plot!]) {
    addEntityLabel(tag)
    updateLabel(tag.labelId, { scopes: ['segment', 'kanban'] })
  }
  const names = () => getEntityLabels('segment', scene.entityId).map(({ label }) => label.name)
  const { offer } = removing(() => removeEntityLabel(draft!))
  expect(offer).toMatchObject({ kind: 'assignedLabel', name: 'Draft' })
  expect(names()).toEqual(['Plot'])
  undoRemoval(offer!.undoId)
  expect(names()).toEqual(['Draft', 'Plot'])
})

test('a branch comes back beside another that has its name by now', () => {
  const scene = { type: 'segment', id: createSegment(projectId).id } as const
  const { branchId } = createDocumentBranch(scene, 'Ending')
  const undo = remove(() => deleteDocumentBranch(scene, branchId))
  // The same name but for its case. The branch that returns becomes "Ending 2", and the newer one
  // is left alone.
  createDocumentBranch(scene, 'ending')
  undoRemoval(undo)
  const branches = listLiveBranchNames(getDb(), scene).map(({ name }) => name)
  expect(branches).toEqual(['Primary', 'Ending 2', 'ending'])
})

test('a theme and a relationship type come back beside another that has their name by now', () => {
  const dusk = { name: 'Dusk', tokens: {} }
  const theme = createCustomTheme(dusk).id
  const undoTheme = remove(() => deleteCustomTheme(theme))
  // Made from the same name, so it takes the slug "dusk" that the deleted theme had. The older
  // theme returns as "dusk-2".
  createCustomTheme(dusk)
  const type = createRelationshipType(projectId, { name: 'Rival' }).id
  // Moved to the trash without an offer; the recorded removal below is just the step from the
  // trash to nothing.
  deleteRelationshipType(type)
  const undoType = remove(() => permanentlyDeleteItem({ entityType: 'relationshipType', id: type }))
  // Takes the name while the older type is gone. For this table makeRoom asks for a free name even
  // if the returning row is still deleted, so the name is settled before the type leaves the
  // trash.
  createRelationshipType(projectId, { name: 'rival' })
  undoRemoval(undoTheme)
  undoRemoval(undoType)
  // The undo reaches back only to the state before the purge, which is in the trash, so the type
  // has to be restored as well.
  restoreDeletedItem({ entityType: 'relationshipType', id: type })
  expect(listCustomThemes().map(({ slug }) => slug)).toEqual(['dusk-2', 'dusk'])
  const types = getRelationshipTypesByProject(projectId).map(({ name }) => name)
  expect(types).toEqual(['Rival (2)', 'rival'])
})

test('a web link that was made anew meanwhile becomes one with what comes back', () => {
  // The address is the same on every call; the notes differ, which shows later whose text was
  // kept.
  const link = (note: string) =>
    createExternalLink({ projectId, url: 'https://tides.test/', title: 'Tides', note }).id
  const id = link('For the storm')
  const undo = remove(() => deleteExternalLink(id))
  link('By month')
  undoRemoval(undo)
  // One link is left. It has the id of the deleted one, and both notes stand in it, the older
  // first.
  expect(getProjectExternalLinks(projectId)).toMatchObject([
    { id, title: 'Tides', note: 'For the storm\nBy month' },
  ])
})

test('a text that lost a link has it again as a new revision, unless somebody wrote on', async () => {
  const write = async (id: number, text: string) =>
    updateSegment({ id, description: saying(text, 'https://tides.test/') })
  const [left, edited] = [createSegment(projectId).id, createSegment(projectId).id]
  for (const id of [left, edited]) await write(id, 'Tides')
  // With pluck, get returns the bare id instead of a row object.
  const link = getSqliteConnection().prepare('SELECT id FROM project_external_links').pluck().get()
  const textOf = (id: number) => JSON.stringify(getSegmentById(id).description)
  const countRevisions = () => getDocumentHistory({ type: 'segment', id: left }).revisions.length
  // Taken before the link goes. The removal adds one revision to this text and the undo another,
  // so the count at the end is two higher.
  const [before, revisions] = [textOf(left), countRevisions()]

  const undo = remove(() => deleteExternalLink(Number(link)))
  expect(textOf(left)).not.toContain('tides.test')
  // Written after the removal, so this text no longer equals what the removal left. The undo
  // compares the two and keeps its hands off, or it would overwrite the new words.
  await updateSegment({ id: edited, description: saying('Ebb and flow') })
  undoRemoval(undo)
  expect(textOf(left)).toBe(before)
  expect(textOf(edited)).toContain('Ebb and flow')
  // sync takes a text without its last revision for an older one
  expect(countRevisions()).toBe(revisions + 2)
})

// Both functions take an undo id, so the same steps can check an offer that lapses and one that is
// used.
test.each([
  ['nobody took up', endOffer],
  ['was taken up', undoRemoval],
])('the files of pictures stay until the last offer %s', async (_, endLast) => {
  const { id, url } = await saveImageBytes({ projectId, bytes: await makePicture() })
  const hasFile = () => resolveStoredImagePathSync(url, getProjectDirSync()) !== null
  // A picture whose deletion was undone is in use again, so the clean-up that follows must leave
  // its file alone.
  undoRemoval(remove(() => deleteImage(id)))
  await cleanUp(0)
  expect(hasFile()).toBe(true)

  const thaw = createMonth({ projectId, name: 'Thaw' })
  const picture = remove(() => deleteImage(id))
  const month = remove(() => deleteMonth(thaw.id))
  // The picture's own offer is over, but the one for the month is still open. Files stay as long
  // as any offer does, whatever it is about.
  await cleanUp(picture)
  expect(hasFile()).toBe(true)
  // Now no offer is left. Even where the month comes back, the picture stays deleted, so its file
  // goes.
  endLast(month)
  await finishOperations()
  expect(hasFile()).toBe(false)
})

test('what is deleted while an older clean-up waits for a backup comes back whole', async () => {
  const { id, url } = await saveImageBytes({ projectId, bytes: await makePicture() })
  const other = insertImage(projectId).id
  const [old, tide] = [insertProject().id, insertProject().id]
  const older = remove(() => deleteProject(old))
  const olderPicture = remove(() => deleteImage(other))
  // Holds up the queue for 50 ms and isn't awaited, so that the clean-ups of the two offers ended
  // next have to wait behind it.
  void runBackupOperation(() => sleep(50))
  endOffer(older)
  endOffer(olderPicture)
  // Deleted while the older clean-ups are still waiting. When those run at last, they must not
  // take what belongs to these new offers.
  const undos = [remove(() => deleteProject(tide)), remove(() => deleteImage(id))]
  await finishOperations()
  // forEach passes the index and the array too, but undoRemoval reads just the id. The second
  // clean-up then proves that the project and the file are in use again.
  undos.forEach(undoRemoval)
  await cleanUp(0)
  expect((await getAllProjects()).map(project => project.id)).toContain(tide)
  expect(resolveStoredImagePathSync(url, getProjectDirSync())).not.toBeNull()
})

test('who closes the program after a deletion that leaves nothing behind waits for no backup', async () => {
  const note = createNote(projectId, saying('Ask Rook about the tide.'))
  // Empties the queue of anything that making the note put there, so that the backup below is what
  // could cause a wait.
  await finishOperations()
  let isBackedUp = false
  const backup = runBackupOperation(async () => {
    await sleep(50)
    isBackedUp = true
  })
  endOffer(remove(() => deleteNote(note.id)))
  // Has to return before the 50 ms are over. If the deleted note had queued a clean-up behind the
  // backup, the flag would be true by now.
  await finishOperations()
  expect(isBackedUp).toBe(false)
  // Lets the backup end within this test instead of running on into the next.
  await backup
})

test('an undo says so when the book is gone', () => {
  const undo = remove(() => deleteProject(projectId))
  // Deletes the rows directly, past any recording, so the undo has no project row left to change
  // back.
  getDb().delete(projectsTable).run()
  expect(() => undoRemoval(undo)).toThrow('can no longer be brought back')
})

test('a note that stood on a map only is in the trash without it, and comes back with it', () => {
  const note = createNote(projectId, saying('Here be tides')).id
  const map = createMap({ project_id: projectId, name: 'Coast' }).id
  createMapPin({ map_id: map, pin_type: 'note', ref_id: note, x: '1', y: '1' })
  const { offer } = removing(() => deleteMap(map))
  // The pin goes along with the map, and the note that stood nowhere else is counted apart, as
  // something that went to the trash.
  expect(offer).toMatchObject({ name: 'Coast', along: [{ kind: 'pin' }], notesInTrash: 1 })
  expect(getNotesByProject(projectId)).toEqual([])
  undoRemoval(offer!.undoId)
  expect(getNotesByProject(projectId)).toHaveLength(1)
})

test('what comes back before the folder that it lay in stands at the top level', () => {
  const addFolder = (parentId?: number) => createFolder(projectId, parentId).id
  const part = addFolder()
  // The folder part holds first, second and inner, and inner holds third.
  const inner = addFolder(part)
  const [first, second, third] = [part, part, inner].map(id => createSegment(projectId, id).id)
  const shownIn = (id: number | null) =>
    getSiblings(getDb(), fileTree, projectId, id).map(item => item.id)
  // Three offers, from the inside out. By the time part is deleted, second and inner have already
  // gone, so its own offer covers first but neither of those.
  const undoSecond = remove(() => deleteSegment(second!))
  const undoInner = remove(() => deleteFolder(inner))
  const undoPart = remove(() => deleteFolder(part))
  // Undone in the order of deletion, so second and inner come back while part is still missing.
  // Each moves to the top level, and third returns inside inner.
  undoRemoval(undoSecond)
  undoRemoval(undoInner)
  expect([shownIn(null), shownIn(inner)]).toEqual([[second, inner], [third]])
  // The return of part brings first with it, but doesn't pull second and inner back in from the
  // top level.
  undoRemoval(undoPart)
  expect(shownIn(part)).toEqual([first])
})

test('what was restored before its folder comes back to the trash keeps its place', () => {
  const part = createFolder(projectId).id
  const scene = createFolder(projectId, part).id
  const chapters = [scene, part].map(id => createSegment(projectId, id).id)
  // Takes the folder to the trash with all that is in it, without an offer; the recorded removal
  // is the purge after it.
  deleteFolder(part)
  const undo = remove(() => permanentlyDeleteItem({ entityType: 'folder', id: part }))
  // With their folders gone for good, the chapters have no place to return to and stand at the top
  // level.
  for (const id of chapters) restoreDeletedItem({ entityType: 'segment', id })
  const order = () => getSiblings(getDb(), fileTree, projectId, null).map(({ id }) => id)
  const before = order()
  // Brings the folder back as it was before the purge, which is in the trash. The chapters were
  // restored since, so neither their place nor their order may change.
  undoRemoval(undo)
  expect(order()).toEqual(before)
})

test('a text comes back though its folder, its type or its tag has been deleted for good since', async () => {
  const folder = createFolder(projectId).id
  const chapter = createSegment(projectId, folder).id
  await updateSegment({ id: chapter, description: saying('The bell rang twice') })
  const label = createLabel({ projectId, name: 'Bells', scopes: ['segment'] }).id
  addEntityLabel({ entityType: 'segment', entityId: chapter, labelId: label })
  const type = createType(projectId, 'Bells').id
  const bell = createConcept(projectId, type).id
  deleteFolder(folder)
  deleteLabel(label)
  deleteType(type)
  const purge = (entityType: TrashKind, id: number) =>
    remove(() => permanentlyDeleteItem({ entityType, id }))
  // The chapter and the concept are purged first, so their recorded rows still point to the
  // folder, the tag and the type that are purged after them.
  const undos = [purge('segment', chapter), purge('concept', bell)]
  purge('folder', folder)
  purge('label', label)
  purge('type', type)
  // These rows now refer to things that no longer exist. The undo must still succeed instead of
  // failing as a whole over a missing folder, tag or type.
  for (const undo of undos) undoRemoval(undo)
  for (const item of [
    { entityType: 'segment', id: chapter },
    { entityType: 'concept', id: bell },
  ] as const)
    restoreDeletedItem(item)
  expect(JSON.stringify(getSegmentById(chapter))).toContain('The bell rang twice')
  // Having lost the folder and the type, both must show at the top level of their trees, one item
  // in each.
  const shown = [fileTree, conceptTree].map(tree => getSiblings(getDb(), tree, projectId, null))
  expect(shown.flat().map(({ id }) => id)).toEqual([chapter, bell])
})

test('another database, as after a restore, has other rows under the same ids', () => {
  const { id } = createMonth({ projectId, name: 'Thaw' })
  const undo = remove(() => deleteMonth(id))
  // The offer remembers the connection it was recorded on. The undo asks for the current one,
  // which is another after this, and is refused before any row is touched.
  clearDbInstance()
  expect(() => undoRemoval(undo)).toThrow('This can no longer be undone.')
})
