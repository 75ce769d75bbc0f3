import { addConceptAlias } from '@main/api/concept/aliases'
import { deleteConcept, renameConcept } from '@main/api/concept/change-concept'
import { createConcept } from '@main/api/concept/create-concept'
import { withCurrentNames } from '@main/api/entity-links/current-names'
import { createNote } from '@main/api/note/change-notes'
import { getNoteById } from '@main/api/note/get-notes'
import { deleteSegment, renameSegment } from '@main/api/segment/change-segment'
import { createSegment } from '@main/api/segment/create-segment'
import { getSegmentById } from '@main/api/segment/get-segment'
import { updateSegment } from '@main/api/segment/write-segment'
import { createType, deleteType } from '@main/api/types/change-type'
import { getDb } from '@main/db/database'
import { insertProject } from '@main/db/testing/rows'
import { workspaceForAllTests } from '@main/db/testing/workspace-per-test'
import {
  createDocumentBranch,
  makeDocumentBranchPrimary,
} from '@main/document-history/change-branches'
import { safeExtractTextFromContent } from '@shared/content/plain-text'
import { doc, paragraph, title } from '@shared/content/testing/documents'
import { expect, it } from 'vitest'
import { permanentlyDeleteItem } from './delete-item-permanently'
import { restoreDeletedItem } from './restore-item'

workspaceForAllTests()

it('changes no word of a text when somebody or something that it names is deleted', async () => {
  const projectId = insertProject().id
  const crew = createType(projectId, 'Crew').id
  const tom = createConcept(projectId, crew, 'Tom').id
  const bird = createConcept(projectId, null, 'Gull').id
  const byname = addConceptAlias(tom, 'the Mate').id
  const storm = createSegment(projectId).id
  const named = (entityType: string, entityId: number, labelSnapshot: string, alias?: number) => ({
    type: 'entityMention',
    attrs: {
      entityType,
      entityId,
      labelSnapshot,
      ...(alias && { displayMode: 'alias', aliasId: alias }),
    },
  })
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
  const { branchId } = createDocumentBranch({ type: 'segment', id: chapter }, 'Draft')
  await renameConcept(tom, 'Jack')
  await renameSegment(storm, 'Squall')
  deleteSegment(thrownAway)

  const read = (document: unknown) =>
    safeExtractTextFromContent(withCurrentNames(getDb(), projectId, document)).trim()
  const texts = () => [
    read(getSegmentById(chapter).description),
    read(getSegmentById(chapter, branchId).description),
    read(getNoteById(note).content),
  ]
  const words = 'Jack went below. the Mate had seen Squall and Gull.'
  expect(texts()).toEqual([words, words, words])

  deleteType(crew)
  deleteSegment(storm)
  deleteConcept(bird)
  expect(texts()).toEqual([words, words, words])

  const changed = await permanentlyDeleteItem({ entityType: 'concept', id: tom })
  expect(changed).toContainEqual({ type: 'segment', id: chapter })
  await permanentlyDeleteItem({ entityType: 'type', id: crew })
  await permanentlyDeleteItem({ entityType: 'segment', id: storm })
  // her name never changed, so no text is written
  expect(await permanentlyDeleteItem({ entityType: 'concept', id: bird })).toEqual([])
  expect(texts()).toEqual([words, words, words])

  restoreDeletedItem({ entityType: 'segment', id: thrownAway })
  expect(read(getSegmentById(thrownAway).description)).toBe(words)
  await makeDocumentBranchPrimary({ type: 'segment', id: chapter }, branchId)
  expect(texts()).toEqual([words, words, words])
})
