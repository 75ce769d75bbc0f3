import { restoreDeletedItem } from '@main/api/trash/restore-item'
import { getDb } from '@main/db/database'
import { insertConcept, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { conceptIpcHandlers } from '@main/routes/concept'
import { relationshipIpcHandlers as api } from '@main/routes/relationship'
import { wordCountEventsTable } from '@shared/db/schemas/writing-stats'
import { beforeEach, expect, it } from 'vitest'

workspacePerTest()

let projectId: number
let typeId: number
let mara: number
let ilse: number
beforeEach(() => {
  projectId = insertProject().id
  typeId = api.createRelationshipType(projectId, 'Family').id
  mara = insertConcept(projectId).id
  ilse = insertConcept(projectId, { name: 'Ilse' }).id
})

const concept = (id: number) => ({ type: 'concept', id }) as const
const relate = (notes?: string) =>
  api.addRelationship('concept', mara, 'concept', ilse, typeId, notes).id
const events = () => getDb().select().from(wordCountEventsTable).all()

it('relates every source to every target, or none when one end is foreign', () => {
  const scene = { type: 'segment', id: insertSegment(projectId).id } as const
  const request = { projectId, typeId, sources: [concept(mara), concept(ilse)] }
  const foreign = concept(insertConcept(insertProject().id).id)
  expect(() => api.addRelationships({ ...request, targets: [scene, foreign] })).toThrow(
    'must belong',
  )
  api.addRelationships({ ...request, targets: [scene, scene] })
  expect(api.getEntityRelationships('segment', scene.id)).toMatchObject([
    { source: { name: 'Mara' } },
    { source: { name: 'Ilse' } },
  ])
})

it('counts the words of notes as writing', () => {
  const id = relate('They never speak')
  api.updateRelationship(id, { notes: 'They often write' })
  api.updateRelationship(id, { notes: 'Estranged' })
  expect(events()).toMatchObject([
    { net_words: 3, title_snapshot: 'Mara -> Ilse (Family)', parent_entity_id: mara },
    { net_words: -2 },
  ])
})

it('hides a relationship while one end is in the trash, and changes nothing then', () => {
  const id = relate('Sisters')
  conceptIpcHandlers.deleteConcept(mara)
  expect(api.getProjectRelationships(projectId)).toEqual([])
  expect(() => api.updateRelationship(id, { notes: 'Rivals' })).toThrow('concept not found')
  restoreDeletedItem({ entityType: 'concept', id: mara })
  expect(api.getEntityRelationships('concept', ilse)).toMatchObject([{ notes: 'Sisters' }])
})

it('trashes a type with its relationships, keeps its name taken and restores both', () => {
  relate()
  api.deleteRelationshipType(typeId)
  expect(api.getEntityRelationships('concept', mara)).toEqual([])
  for (const name of ['Family', 'family'])
    expect(() => api.createRelationshipType(projectId, name)).toThrow(
      'Relationship type name must be unique.',
    )
  restoreDeletedItem({ entityType: 'relationshipType', id: typeId })
  expect(api.getEntityRelationships('concept', mara)).toHaveLength(1)
})

it('stores the order of groups and of live relationships', () => {
  const [a, b] = [relate(), relate()]
  const { groups } = api.reorderRelationshipGroups('concept', mara, [' source:1 ', 'source:1', ''])
  expect(groups).toEqual([{ group_key: 'source:1', position: 0 }])
  api.reorderRelationshipItems('concept', mara, 'source:1', [b, 999, b, a])
  api.deleteRelationship(b)
  expect(api.getRelationshipOrder('concept', mara).items).toMatchObject([
    { relationship_id: a, position: 1 },
  ])
})
