/*
 * Checks that a text is found in search and quoted in backlinks by the names its mentions show
 * now, although the text itself stores the name it was written with. The tests share one project,
 * one concept and one chapter that mentions it, made anew before each test. Most follow one path:
 * change a name, run refreshMentions, then compare what search returns. Several run it once more
 * and compare the database's change count, since a run with nothing left to do must write nothing.
 */
import { getQuotedBacklinks } from '@main/api/backlinks/current-quotes'
import { getBacklinks } from '@main/api/backlinks/get-backlinks'
import { addConceptAlias, deleteConceptAlias, updateConceptAlias } from '@main/api/concept/aliases'
import { deleteConcept, renameConcept } from '@main/api/concept/change-concept'
import { createConcept } from '@main/api/concept/create-concept'
import { updateConcept } from '@main/api/concept/write-concept'
import { createNote } from '@main/api/note/change-notes'
import { globalSearchFTS } from '@main/api/search/global-search'
import { deleteSegment, renameSegment } from '@main/api/segment/change-segment'
import { createSegment } from '@main/api/segment/create-segment'
import { updateSegment } from '@main/api/segment/write-segment'
import { restoreDeletedItem } from '@main/api/trash/restore-item'
import {
  clearDbInstance,
  getSqliteConnection,
  readOpenDatabaseChangeCount,
} from '@main/db/database'
import { insertProject } from '@main/db/testing/rows'
import { workspaceForAllTests } from '@main/db/testing/workspace-per-test'
import { doc, paragraph, text, title } from '@shared/content/testing/documents'
import { beforeEach, expect, it } from 'vitest'
import { refreshMentions } from './refresh-mentions'

let projectId: number
let anna: number
let chapter: number
workspaceForAllTests()

/**
 * The label stays 'Anna Maria' whatever the concept is called later, so a result with another name
 * can't have come from the stored text. The given attributes are spread last and replace the
 * defaults. anna is read at the call, so the concept has to exist first.
 */
const mention = (attrs: object) => ({
  type: 'entityMention',
  attrs: { entityType: 'concept', entityId: anna, labelSnapshot: 'Anna Maria', ...attrs },
})
const writeChapter = (attrs: object = {}, words = ' rang the bell.') =>
  updateSegment({
    id: chapter,
    description: doc(title('Ebb'), paragraph(text('Only '), mention(attrs), text(words))),
  })
/**
 * Keeps the order in which the search returns its hits, and the tests that use toEqual depend on
 * it.
 */
const found = (words: string) => globalSearchFTS(projectId, words).map(({ name }) => name)
const quotes = () => getBacklinks(projectId, 'concept', anna).map(({ context }) => context)

// The chapter is written last because its mention needs the id of the concept. With the defaults
// it reads "Only Anna Maria rang the bell." under the title 'Ebb'.
beforeEach(async () => {
  projectId = insertProject().id
  anna = createConcept(projectId, null, 'Anna Maria').id
  chapter = createSegment(projectId).id
  await writeChapter()
})

it('finds and quotes a text by the name that its mentions show after a rename', async () => {
  createNote(projectId, doc(paragraph(text('Ask '), mention({}))))
  expect(found('Maria')).toEqual(['Anna Maria', 'Ebb'])

  await renameConcept(anna, 'Anna')
  const current = ['Only Anna rang the bell.', 'Ask Anna']
  // Asked before the refresh: these quotes have to show the new name at once, while those of
  // getBacklinks are compared only after it.
  const asked = await getQuotedBacklinks(projectId, 'concept', anna)
  expect(asked.map(({ context }) => context)).toEqual(current)
  await refreshMentions()
  expect(quotes()).toEqual(current)
  expect(found('Maria')).toEqual([])
  // The concept is a hit too, though only one of the two words is in its entry, and it comes after
  // the text that has both.
  expect(found('Anna rang')).toEqual(['Ebb', 'Anna'])

  // the text still stores the older name
  const { planning_excerpt } = await writeChapter({}, ' slept.')
  expect(planning_excerpt).toBe('Only Anna slept.')
  expect(found('Maria')).toEqual([])

  await renameConcept(anna, 'Anna Maria')
  await refreshMentions()
  expect(found('Maria slept')).toEqual(['Ebb', 'Anna Maria'])
  const changes = readOpenDatabaseChangeCount()
  await refreshMentions()
  expect(readOpenDatabaseChangeCount()).toBe(changes)
})

it('takes up after a restart what a crash left undone', async () => {
  await renameConcept(anna, 'Beth')
  // The connection is dropped before the chapter has been indexed anew, so the next search finds
  // the concept alone. What is left to do has to be read from the database.
  clearDbInstance()
  expect(found('Beth')).toEqual(['Beth'])
  await refreshMentions()
  expect(found('Beth')).toEqual(['Beth', 'Ebb'])
})

it('looks once through the texts of a version that did not follow names', async () => {
  const sqlite = getSqliteConnection()
  await renameConcept(anna, 'Anna')
  await refreshMentions()
  // Without the marker, the next run also looks through the texts that are not marked as outdated.
  // The older sentence put into the index gives it something to correct.
  sqlite.exec(`
    DELETE FROM __drizzle_migrations WHERE hash = 'current_names_v1';
    UPDATE search_index SET content_text = 'Only Anna Maria rang the bell.' WHERE name = 'Ebb'`)
  expect(found('Maria')).toEqual(['Ebb'])
  await refreshMentions()
  expect(found('Maria')).toEqual([])
  expect(found('Anna rang')).toEqual(['Ebb', 'Anna'])
  // The first run has recorded the marker, so the second must neither repeat that pass nor write
  // anything else.
  const changes = readOpenDatabaseChangeCount()
  await refreshMentions()
  expect(readOpenDatabaseChangeCount()).toBe(changes)
})

it('follows the aliases that mentions show, and the names of segments', async () => {
  const alias = addConceptAlias(anna, 'the Bellringer')
  const other = createSegment(projectId)
  await updateSegment({
    id: other.id,
    description: doc(
      title('Flood'),
      paragraph(
        mention({ displayMode: 'alias', aliasId: alias.id }),
        text(' in '),
        mention({ entityType: 'segment', entityId: chapter }),
      ),
    ),
  })
  expect(found('Bellringer in Ebb')).toContain('Flood')
  updateConceptAlias(alias.id, { name: 'the Keeper' })
  await renameSegment(chapter, 'Low water')
  await refreshMentions()
  expect(found('Keeper in low')).toContain('Flood')
  deleteConceptAlias(alias.id)
  await refreshMentions()
  // Nothing at all may be left: the alias was in the concept's own entry as well as in the text of
  // 'Flood'. That mention now falls back to the concept's name, as the next search shows.
  expect(found('Keeper')).toEqual([])
  expect(found('Maria in low')).toContain('Flood')
})

it('minds the trash on both sides of a mention', async () => {
  deleteSegment(chapter)
  await renameConcept(anna, 'Beth')
  await refreshMentions()
  expect(found('Beth')).toEqual(['Beth'])
  restoreDeletedItem({ entityType: 'segment', id: chapter })
  // No refresh runs in between, so the restore itself has to index the chapter by the current
  // name.
  expect(found('Beth')).toEqual(['Beth', 'Ebb'])

  deleteConcept(anna)
  await writeChapter()
  // The concept is in the trash, yet its mention still shows 'Beth' and not the stored 'Anna
  // Maria'.
  expect(found('Beth')).toEqual(['Ebb'])
  restoreDeletedItem({ entityType: 'concept', id: anna })
  await refreshMentions()
  expect(found('Beth')).toEqual(['Beth', 'Ebb'])
})

it('comes to rest when two documents in the trash mention each other', async () => {
  const [beth, tom] = ['Beth', 'Tom'].map(name => createConcept(projectId, null, name).id)
  const about = (...ids: unknown[]) =>
    doc(title('One'), paragraph(...ids.map(entityId => mention({ entityId }))))
  await updateConcept(anna, { description: about(beth, tom) })
  await updateConcept(beth!, { description: about(anna) })
  deleteConcept(anna)
  deleteConcept(beth!)
  // Only Anna's text mentions Tom, so the rename gives the refresh a text in the trash to work on.
  // If that work marked the texts that mention Anna, she and Beth could mark each other again with
  // each run.
  await renameConcept(tom!, 'Tobin')
  await refreshMentions()
  const changes = readOpenDatabaseChangeCount()
  await refreshMentions()
  expect(readOpenDatabaseChangeCount()).toBe(changes)
})
