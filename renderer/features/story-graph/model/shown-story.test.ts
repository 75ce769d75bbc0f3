/*
 * Runs one small fixture story through the filters and the line merging, and checks which nodes
 * and links are left. `show` lays a few filter fields over the default preferences and hides
 * segments unless told otherwise, so most cases see only the four concepts. The grouping tests
 * call `primaryGroupOf` directly, with groups reduced to the fields that it reads.
 */
import {
  DEFAULT_GRAPH_PREFERENCES,
  type GraphFilters,
  type GraphGroup,
} from '@shared/planning/graph-preferences'
import { expect, it } from 'vitest'
import { primaryGroupOf } from './node-matching'
import { selectShownStory } from './shown-story'
import type { LinkSegment, Story, StoryGraphNode } from './story-graph-model'

const concept = (
  id: number,
  name: string,
  typeName: string,
  ...tags: string[]
): StoryGraphNode => ({
  key: name,
  entityType: 'concept',
  id,
  name,
  typeName,
  tags,
})

const related = (source: string, target: string, typeName: string): LinkSegment => ({
  source,
  target,
  kind: 'relationship',
  typeName,
})

/**
 * Oda and the segment One share the id 1; only their keys tell them apart. Bell's sole link is the
 * mention from One, so it becomes an orphan as soon as segments are hidden.
 */
const story: Story = {
  nodes: [
    concept(1, 'Oda', 'Person', 'Main cast'),
    concept(2, 'Pell', 'Person'),
    concept(3, 'Harbour', 'Place'),
    concept(4, 'Bell', 'Relic'),
    { key: 'One', entityType: 'segment', id: 1, name: 'One', tags: [] },
  ],
  links: [
    related('Oda', 'Pell', 'Knows'),
    related('Oda', 'Pell', 'Employs'),
    related('Pell', 'Oda', 'Knows'),
    related('Pell', 'Harbour', 'Lives in'),
    { source: 'One', target: 'Bell', kind: 'mention', occurrenceCount: 2 },
  ],
}

const show = (filters: Partial<GraphFilters>, showSegments = false) =>
  selectShownStory(story, {
    ...DEFAULT_GRAPH_PREFERENCES,
    showSegments,
    filters: { ...DEFAULT_GRAPH_PREFERENCES.filters, ...filters },
  })

// In `tag: -` both terms still lack a value, so nothing is filtered out. `colour` is no known key,
// so `ell` is looked for in name, type and tags. Choosing concept 3 brings Pell along through
// "Lives in".
it.each<[Partial<GraphFilters>, string]>([
  [{ query: 'tag: -' }, 'Oda Pell Harbour Bell'],
  [{ query: 'TYPE:per -tag:"main cast"' }, 'Pell'],
  [{ query: 'colour:ell' }, 'Pell Bell'],
  [{ query: 'id:3' }, 'Harbour'],
  [{ types: ['Place', 'Relic'] }, 'Harbour Bell'],
  [{ tags: ['Main cast'] }, 'Oda'],
  [{ concepts: ['3'] }, 'Pell Harbour'],
  [{ showOrphans: false }, 'Oda Pell Harbour'],
  [{ showOrphans: false, relationshipTypes: ['Lives in'] }, 'Pell Harbour'],
])('the filters %j leave %s', (filters, names) => {
  expect(show(filters).nodes.map(({ name }) => name)).toEqual(names.split(' '))
})

it('draws one line for each direction and kind, and mentions only with their segments', () => {
  const lines = (showSegments: boolean) =>
    show({}, showSegments).links.map(link => [link.relationshipSegments.length, link.bidirectional])
  // Oda to Pell merges "Knows" and "Employs" into one line of 2, and Pell's "Knows" back makes
  // both lines bidirectional.
  expect(lines(false)).toEqual([
    [2, true],
    [1, true],
    [1, false],
  ])
  expect(lines(true)).toHaveLength(4)
})

it('puts a concept into the first group that it matches; a blank group has no members', () => {
  const groups = [
    ['name', ' '],
    ['tag', 'MAIN'],
    ['type', 'person'],
  ].map(
    ([matcherKey, matcherValue]) => ({ id: matcherKey, matcherKey, matcherValue }) as GraphGroup,
  )
  const ids = story.nodes.slice(0, 3).map(node => primaryGroupOf(node, groups)?.id)
  expect(ids).toEqual(['tag', 'type', undefined])
})

it('leaves a concept in the group of its own type when that of another is a part of the name', () => {
  const groups = ['Elves', 'Dark Elves'].map(
    matcherValue => ({ matcherKey: 'type', matcherValue }) as GraphGroup,
  )
  const groupOf = (type: string) => primaryGroupOf(concept(5, 'Ilva', type), groups)?.matcherValue
  // "Half-Elves" has no group of its own, so the partial match with "Elves" counts.
  expect(['Elves', 'Dark Elves', 'Half-Elves'].map(groupOf)).toEqual([
    'Elves',
    'Dark Elves',
    'Elves',
  ])
})
