/*
 * Checks that a text which mentions documents keeps its words when those documents leave the
 * database. Mentions are built by `named` with a stored name, then the documents are renamed,
 * trashed and purged, and `read` turns a text into plain words with the names that are current. As
 * long as a row exists, its name comes from there; once it is gone only the stored one is left, so
 * the purge has to write it in time. Three tests follow fixed stories, and the last compares five
 * texts with a model through random edits.
 */
import {
  createProjectBlock,
  getProjectBlocks,
  updateProjectBlock,
} from '@main/api/block/project-blocks'
import { addConceptAlias } from '@main/api/concept/aliases'
import { deleteConcept, renameConcept } from '@main/api/concept/change-concept'
import { createConcept } from '@main/api/concept/create-concept'
import { getConceptById } from '@main/api/concept/get-concept'
import { updateConcept } from '@main/api/concept/write-concept'
import { getCurrentNames } from '@main/api/entity-links/current-names'
import { createFolder } from '@main/api/folder/create-folder'
import { getFolderById } from '@main/api/folder/get-folder'
import { updateFolder } from '@main/api/folder/update-folder'
import { readCardFaces } from '@main/api/kanban/read-cards'
import { createMap, getMapById } from '@main/api/map/maps'
import { createNote, deleteNote } from '@main/api/note/change-notes'
import { getNoteById } from '@main/api/note/get-notes'
import { updateNote } from '@main/api/note/update-note'
import { deleteSegment, renameSegment } from '@main/api/segment/change-segment'
import { createSegment } from '@main/api/segment/create-segment'
import { getSegmentById } from '@main/api/segment/get-segment'
import { updateSegment } from '@main/api/segment/write-segment'
import { getProjectFiles } from '@main/api/tree/project-files'
import { createType, deleteType } from '@main/api/types/change-type'
import { insertProject } from '@main/db/testing/rows'
import { workspaceForAllTests } from '@main/db/testing/workspace-per-test'
import {
  createDocumentBranch,
  makeDocumentBranchPrimary,
} from '@main/document-history/change-branches'
import { readLiveDocument } from '@main/readable-backup/documents'
import { seededIntegers } from '@shared/calendar/testing/seeded-integers'
import { safeExtractTextFromContent } from '@shared/content/plain-text'
import type { RichContentNode } from '@shared/content/rich-content'
import { doc, paragraph, title } from '@shared/content/testing/documents'
import { expect, it } from 'vitest'
import { permanentlyDeleteItem } from './delete-item-permanently'
import { getDeletedItems } from './list-deleted-items'
import { restoreDeletedItem } from './restore-item'

// The tests share one workspace, so each makes a project of its own and looks only at that.
workspaceForAllTests()

const named = (entityType: string, entityId: number, labelSnapshot: string, alias?: number) => ({
  type: 'entityMention',
  attrs: {
    entityType,
    entityId,
    labelSnapshot,
    ...(alias && { displayMode: 'alias', aliasId: alias }),
  },
})

/**
 * Names are fetched anew on each call, so a rename or a purge shows at once.
 */
const read = (projectId: number, document: unknown) =>
  safeExtractTextFromContent(document, getCurrentNames(projectId)).trim()

it('changes no word of a text when somebody or something that it names is deleted', async () => {
  const projectId = insertProject().id
  const crew = createType(projectId, 'Crew').id
  const tom = createConcept(projectId, crew, 'Tom').id
  const bird = createConcept(projectId, null, 'Gull').id
  const byname = addConceptAlias(tom, 'the Mate').id
  const storm = createSegment(projectId).id
  // The second mention stores 'The Mate' though the alias reads 'the Mate': the small letter in
  // the expected words proves that the name was looked up, not taken from the snapshot.
  const line = paragraph(
    named('concept', tom, 'Tom'),
    ' went below. ',
    named('concept', tom, 'The Mate', byname),
    ' had seen ',
    named('segment', storm, 'Storm'),
    ' and ',
    named('concept', bird, 'Gull'),
    '.',
  )
  const [chapter, thrownAway] = [createSegment(projectId).id, createSegment(projectId).id]
  for (const id of [chapter, thrownAway]) {
    await updateSegment({ id, description: doc(title('Ebb'), line) })
  }
  const note = createNote(projectId, doc(line)).id
  // Branched before the renames, so the text of the draft stores the old names too.
  const { branchId } = createDocumentBranch({ type: 'segment', id: chapter }, 'Draft')
  await renameConcept(tom, 'Jack')
  await renameSegment(storm, 'Squall')
  // This one lies in the trash during all the purges and is read again only after its return.
  deleteSegment(thrownAway)

  const texts = () => [
    read(projectId, getSegmentById(chapter).description),
    read(projectId, getSegmentById(chapter, branchId).description),
    read(projectId, getNoteById(note).content),
  ]
  const words = 'Jack went below. the Mate had seen Squall and Gull.'
  expect(texts()).toEqual([words, words, words])

  // Tom gets no delete call of his own, only his type does.
  deleteType(crew)
  deleteSegment(storm)
  deleteConcept(bird)
  expect(texts()).toEqual([words, words, words])

  // The purge returns the documents whose text it rewrote. The chapter is among them because it
  // still stored 'Tom'; there may be others, hence `toContainEqual`.
  const changed = await permanentlyDeleteItem({ entityType: 'concept', id: tom })
  expect(changed).toContainEqual({ type: 'segment', id: chapter })
  await permanentlyDeleteItem({ entityType: 'type', id: crew })
  await permanentlyDeleteItem({ entityType: 'segment', id: storm })
  // her name never changed, so no text is written
  expect(await permanentlyDeleteItem({ entityType: 'concept', id: bird })).toEqual([])
  expect(texts()).toEqual([words, words, words])

  // By now the rows of all three are gone, so these words can only come from the text itself,
  // rewritten while it lay in the trash.
  restoreDeletedItem({ entityType: 'segment', id: thrownAway })
  expect(read(projectId, getSegmentById(thrownAway).description)).toBe(words)
  // Puts the stored text of the draft in the live place, so a name kept in only one of the two
  // would show here.
  await makeDocumentBranchPrimary({ type: 'segment', id: chapter }, branchId)
  expect(texts()).toEqual([words, words, words])
})

// The note stores 'Tom' and is not written again after the rename, so each of the four readers has
// to look the name up.
it('calls a note by the names of today: in the sidebar, on the board, in its readable copy and in the trash', async () => {
  const projectId = insertProject().id
  const tom = createConcept(projectId, null, 'Tom').id
  const note = createNote(projectId, doc(paragraph(named('concept', tom, 'Tom'), ' lies.'))).id
  await renameConcept(tom, 'Jack')
  expect((await getProjectFiles(projectId)).notes).toMatchObject([{ label: 'Jack lies.' }])
  expect(readCardFaces(projectId, 'note', [note])).toMatchObject([{ title: 'Jack lies.' }])
  expect(
    readLiveDocument({ projectId, entityType: 'note', entityId: note, priority: 'dirty' }),
  ).toMatchObject({ title: 'Jack lies.' })
  deleteNote(note)
  expect(getDeletedItems(projectId)).toMatchObject([{ name: 'Jack lies.', summary: 'Jack lies.' }])
})

it('keeps the last name of a place on the maps when it is deleted for good', async () => {
  const projectId = insertProject().id
  const [marsh, fen] = ['Marsh', 'Fen'].map(name => createConcept(projectId, null, name).id)
  // All three regions say 'Marsh', also the one of Fen. That one must stay as it is, while both
  // regions of the marsh, at index 1 and 2, need the new name.
  const regions = [fen, marsh, marsh].map(conceptId => ({ conceptId, label: 'Marsh' }))
  const editor_state = JSON.stringify({ layers: { regions } })
  const map = createMap({ project_id: projectId, name: 'Coast', editor_state }).id
  // Its state is no JSON. The search for regions goes through all maps of the project, and parsing
  // this one unguarded would make the purge fail.
  createMap({ project_id: projectId, name: 'Damaged', editor_state: 'drawing' })
  await renameConcept(marsh!, 'Salt Marsh')
  deleteConcept(marsh!)
  await permanentlyDeleteItem({ entityType: 'concept', id: marsh! })
  const { layers } = JSON.parse(getMapById(map).editor_state!)
  const labels = layers.regions.map(({ label }: { label: string }) => label)
  expect(labels).toEqual(['Marsh', 'Salt Marsh', 'Salt Marsh'])
})

/**
 * What the test expects of a document. The same object stands in `expected` for each mention of
 * it, so setting `name` once changes the expected words in all texts.
 */
type Named = {
  readonly type: 'concept' | 'segment'
  readonly id: number
  name: string
  place: 'book' | 'trash' | 'nowhere'
}

/** A seed that ever failed belongs here for good. */
it.each([1, 2, 3, 4, 5, 6])('keeps every word through random edits, seed %i', async seed => {
  // All choices draw from this one sequence, so a seed replays the same run until a draw is added,
  // removed or moved.
  const between = seededIntegers(seed)
  const oneOf = <Item>(items: readonly Item[]) => items[between(0, items.length - 1)]!
  const projectId = insertProject().id
  const texts = makeTexts(projectId)
  const expected = texts.map((): (string | Named)[] => [])
  // The null is a missing type for a concept and a missing folder for a segment.
  const cast = [1, 2, 3, 4, 5, 6].map((): Named => {
    const type = oneOf(['concept', 'segment'] as const)
    const make = type === 'concept' ? createConcept : createSegment
    return { type, id: make(projectId, null).id, name: '', place: 'book' }
  })
  const actions = {
    async write(someone: Named, step: number) {
      const mention = named(someone.type, someone.id, someone.name)
      const at = between(0, texts.length - 1)
      // Read afresh, because a purge may have written names into the text; putting back an older
      // copy would undo that.
      const { content = [] } = (texts[at]!.read() ?? doc()) as RichContentNode
      const line = paragraph(`${step} `, mention, ' spoke.')
      await texts[at]!.write(doc(...(content as RichContentNode[]), line))
      // Step 7 with someone called 'Jack 3' is expected as '7 Jack 3 spoke.' The object is pushed
      // in place of its name, so later renames count.
      expected[at]!.push(String(step), someone, 'spoke.')
    },
    async rename(someone: Named, step: number) {
      // The step makes a new name differ from the one before, so an outdated name cannot pass for
      // the current one.
      someone.name = `${oneOf(['Jack', 'Low Water', 'Éowyn'])} ${step}`
      await (someone.type === 'concept' ? renameConcept : renameSegment)(someone.id, someone.name)
    },
    delete(someone: Named) {
      const remove = someone.type === 'concept' ? deleteConcept : deleteSegment
      remove(someone.id)
      someone.place = 'trash'
    },
    restore(someone: Named) {
      restoreDeletedItem({ entityType: someone.type, id: someone.id })
      someone.place = 'book'
    },
    async purge(someone: Named) {
      await permanentlyDeleteItem({ entityType: someone.type, id: someone.id })
      // The object keeps its name, which is now the last one: the texts must go on showing it.
      someone.place = 'nowhere'
    },
  }
  // An action listed twice is drawn twice as often: half of the draws in the book write, and one
  // in three in the trash purges. Someone in the trash is neither mentioned anew nor renamed.
  const possible = {
    book: ['write', 'write', 'rename', 'delete'],
    trash: ['restore', 'restore', 'purge'],
    nowhere: [],
  } as const

  // The model starts with an empty name, whatever the new row is called; a first rename brings the
  // two together.
  for (const each of cast) await actions.rename(each, 0)
  for (let step = 1; step <= 60; step += 1) {
    const someone = oneOf(cast)
    // For those who are gone the list is empty, so the draw gives undefined and the step changes
    // nothing.
    const action = oneOf<keyof typeof actions | undefined>(possible[someone.place])
    if (action) await actions[action](someone, step)
    // Breaks between paragraphs become one space, like the gaps between the expected words. All
    // texts are compared after each step, so a failure points to the step that caused it.
    const shown = texts.map(text => read(projectId, text.read()).replace(/\s+/g, ' '))
    const nameOf = (word: string | Named) => (typeof word === 'string' ? word : word.name)
    expect(shown).toEqual(expected.map(words => words.map(nameOf).join(' ')))
  }
  // A run in which nobody was purged would prove nothing about last names, so such a seed fails.
  expect(cast.map(({ place }) => place)).toContain('nowhere')
})

/** One text of each kind that can mention somebody. */
function makeTexts(projectId: number) {
  const chapter = createSegment(projectId).id
  const person = createConcept(projectId, null, 'Narrator').id
  const note = createNote(projectId, doc()).id
  const folder = createFolder(projectId).id
  const block = createProjectBlock({ projectId, name: 'Oath', contentJson: doc() }).id
  return [
    {
      read: () => getSegmentById(chapter).description,
      write: (description: RichContentNode) => updateSegment({ id: chapter, description }),
    },
    {
      read: () => getConceptById(person)!.description,
      write: (description: RichContentNode) => updateConcept(person, { description }),
    },
    {
      read: () => getNoteById(note).content,
      write: (content: RichContentNode) => updateNote(note, { content }),
    },
    {
      read: () => getFolderById(folder).description,
      write: (description: RichContentNode) => updateFolder({ id: folder, description }),
    },
    {
      // The project has only this one block, so the first is the one written below.
      read: () => getProjectBlocks(projectId)[0]!.content_json,
      write: (contentJson: RichContentNode) => updateProjectBlock(block, { contentJson }),
    },
  ]
}
