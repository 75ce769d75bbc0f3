/*
 * Checks grouping, graph building and orbit layout on one small made-up set of concepts and
 * relationships, without rendering anything. The first two tests share the five relationships
 * below, with concept 1 as the centre. The last one builds its own nodes, because it needs control
 * over their types.
 */
import type { RelationshipType } from '@pages/foundation/data/relationships/relationship-types'
import type { Relationship } from '@pages/foundation/data/relationships/relationships'
import { expect, test } from 'vitest'
import { groupRelationshipsByType } from '../relationship-groups'
import { buildGraph, type GraphNode, relationshipsOf } from './build-graph'
import { assignOrbitAngles, pointOnOrbit } from './orbit-layout'

const concept = (id: number, typeId?: number) =>
  ({ type: 'concept', id, name: `C${id}`, typeId }) as const
const family = {
  id: 1,
  name: 'Family',
  source_label: 'Parent of',
  target_label: 'Child of',
} as RelationshipType
/**
 * Unlike the other type, this one has no target label, so its two directions fall into a single
 * group.
 */
const rival = { id: 2, name: 'Rival', source_label: 'Envies' } as RelationshipType
const relate = (id: number, from: number, type: RelationshipType, to: number) =>
  ({ id, type_id: type.id, source: concept(from), target: concept(to) }) as unknown as Relationship
/**
 * The ids matter to the expectations: 1 and 3 leave the centre, 2 arrives at it, and 4 and 5 join
 * the same two concepts in opposite directions.
 */
const relationships = [
  relate(1, 1, family, 2),
  relate(2, 3, family, 1),
  relate(3, 1, family, 4),
  relate(4, 1, rival, 2),
  relate(5, 2, rival, 1),
]
const types = [family, rival]

test('a type with both labels makes a group for each side, in the stored order', () => {
  // The key ending in 99 matches no group and must do no harm. The single stored item puts
  // relationship 3 ahead of relationship 1, which has no stored position.
  const order = {
    groups: ['mixed:2', 'source:99'].map((group_key, position) => ({ group_key, position })),
    items: [{ group_key: 'source:1', relationship_id: 3, position: 0 }],
  }
  const groups = groupRelationshipsByType(relationships, types, concept(1), order)
  expect(groups.map(group => [group.label, group.relationships.map(({ id }) => id)])).toEqual([
    ['Rival', [4, 5]],
    ['Parent of', [3, 1]],
    ['Child of', [2]],
  ])
  // Without a centre there are no sides to tell apart, so each type forms one group under its own
  // name.
  expect(groupRelationshipsByType(relationships, types, null).map(({ label }) => label)).toEqual([
    'Family',
    'Rival',
  ])
})

test('parallel relationships are one line, and only unrelated mentions are threads', () => {
  // One mention for each outcome: 2 is already related and stays on the relationship orbit, 5
  // becomes a thread, and 6 is turned away by the filter passed below.
  const mentions = [2, 5, 6].map(id => ({
    entity: concept(id),
    outgoing: 1,
    incoming: 0,
    sharedSegments: [],
  }))
  const graph = buildGraph(
    { center: concept(1), relationships, types, mentions },
    ({ entity }) => entity.id !== 6,
  )
  expect(graph.nodes.map(({ entity, orbit }) => `${entity.id} ${orbit}`)).toEqual([
    '1 center',
    '2 relationship',
    '3 relationship',
    '4 relationship',
    '5 mention',
  ])
  expect(graph.links[0]).toMatchObject({
    segments: [{ type: family }, { type: rival }],
    bidirectional: true,
  })
  expect(relationshipsOf(graph, 'concept:3')).toMatchObject([{ label: 'Child of' }])
})

test('the nodes of a type share a sector, which they cannot leave', () => {
  const nodes = [1, 2, 3, 4].map(
    (id): GraphNode => ({ id: `n${id}`, entity: concept(id, id % 2), orbit: 'relationship' }),
  )
  const places = assignOrbitAngles(nodes)
  // Counts in eighths of a full turn. Four nodes get slots of π/2 starting at -π/2, so their
  // middles lie at -π/4, π/4, 3π/4 and 5π/4.
  const inQuarters = (angle = 0) => Math.round((angle / Math.PI) * 4)
  expect(['n2', 'n4', 'n1', 'n3'].map(id => inQuarters(places.get(id)?.angle))).toEqual([
    -1, 1, 3, 5,
  ])
  // This sector is centred on π and reaches 3π/8 to either side. The angle -3 equals about 3.28
  // and lies inside, so it is kept; 0.1 lies outside and moves to the nearer edge, 5π/8.
  const { sector } = places.get('n1')!
  expect(sector?.halfWidth).toBeCloseTo((3 * Math.PI) / 8)
  expect(pointOnOrbit(-3, 10, sector).x).toBeCloseTo(10 * Math.cos(-3))
  expect(pointOnOrbit(0.1, 10, sector).x).toBeCloseTo(10 * Math.cos((5 * Math.PI) / 8))
})
