import { getConceptAliases } from '@main/api/concept/aliases'
import { createLabel } from '@main/api/label/change-labels'
import { getEntityLabels } from '@main/api/label/entity-labels'
import { getNotesBySegment } from '@main/api/note/get-notes'
import { getDb } from '@main/db/database'
import { insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { doc, paragraph } from '@shared/content/testing/documents'
import { documentRevisionsTable } from '@shared/db/schemas/document-history'
import { segmentsTable } from '@shared/db/schemas/segment'
import { wordCountEventsTable } from '@shared/db/schemas/writing-stats'
import { beforeEach, expect, it } from 'vitest'
import { importConcept, importSegment } from './import-document'

let projectId: number
workspacePerTest()
beforeEach(() => {
  projectId = insertProject().id
})

const heading = { type: 'entityHeading', content: [{ type: 'text', text: 'The Ebb' }] }

it('takes the title from the text, else from the file, else from the kind', () => {
  const titled = { type: 'doc', content: [heading, paragraph('Two words')] }
  const plain = { type: 'doc', content: [paragraph('One')] }
  expect(importSegment({ projectId, name: 'chapter-1', description: titled })).toMatchObject({
    name: 'The Ebb',
    word_count: 2,
    isPrimaryBranch: true,
  })
  expect(importSegment({ projectId, name: 'chapter-2', description: plain }).name).toBe('chapter-2')
  expect(importSegment({ projectId, name: '', description: plain }).name).toBe('Untitled Segment')
  expect(importConcept({ projectId, name: '' })).toMatchObject({
    name: 'Untitled Concept',
    word_count: 0,
    type_id: null,
  })
})

it('puts each new segment behind the last, and counts no word as written', () => {
  for (const position of [1, 2, 3, 4, 5]) insertSegment(projectId, { position })
  const positions = ['a', 'b', 'c'].map(name => importSegment({ projectId, name }).position)
  expect(positions).toEqual([6, 7, 8])
  expect(getDb().select().from(wordCountEventsTable).all()).toEqual([])
  const revisions = getDb().select().from(documentRevisionsTable).all()
  expect(revisions.map(({ origin }) => origin)).toEqual(['import', 'import', 'import'])
})

it('gives concepts their other names, and shares tags between files', () => {
  createLabel({ projectId, name: 'Sea', scope: 'kanban' })
  const mara = importConcept({ projectId, name: 'Mara', aliases: ['May', 'May'], tags: ['Inn'] })
  const chapters = ['One', 'Two'].map(name =>
    importSegment({ projectId, name, tags: ['inn', 'Sea'] }),
  )
  expect(getConceptAliases(mara.id).map(({ name }) => name)).toEqual(['May'])
  const tagsOf = (type: string, id: number) =>
    getEntityLabels(type, id).map(({ label }) => label.name)
  expect(tagsOf('concept', mara.id)).toEqual(['Inn'])
  for (const { id } of chapters) expect(tagsOf('segment', id)).toEqual(['Inn', 'Sea (tag)'])
})

it('keeps what the head of a file says in a note of its chapter', () => {
  const note = doc(paragraph('pov: Mara'))
  const [first, second] = ['One', 'Two'].map(name => importSegment({ projectId, name, note }))
  expect(getNotesBySegment(first!.id)).toMatchObject([{ content: note }])
  expect(getNotesBySegment(second!.id)).toHaveLength(1)
})

it('leaves nothing of a document that could not be taken in', () => {
  expect(() => importSegment({ projectId: 99, name: 'Lost' })).toThrow()
  expect(getDb().select().from(segmentsTable).all()).toEqual([])
})
