/*
 * Reduces a full story to the nodes and lines to be drawn. Links are filtered first, because the
 * surroundings of chosen concepts are found through the links that remain. Nodes come next, then
 * links that lost an end are dropped, and only then can orphans be recognised. The surviving links
 * are finally merged per direction and kind.
 */
import type { GraphFilters, GraphSettings } from '@shared/planning/graph-preferences'
import { groupPairs } from '@shared/utils/group-pairs'
import { matchesGraphSearch } from './node-matching'
import type {
  LinkSegment,
  ShownStory,
  Story,
  StoryGraphLink,
  StoryGraphNode,
} from './story-graph-model'

export type StorySelection = Pick<
  GraphSettings,
  'showConcepts' | 'showSegments' | 'showRelationships' | 'showMentions' | 'filters'
>

/** An empty list of a filter allows everything. */
const allows = (chosen: readonly string[], ...values: readonly (string | undefined)[]) =>
  chosen.length === 0 || chosen.some(value => values.includes(value))

/** What is left of a story after the display switches and the filters. */
export function selectShownStory(story: Story, selection: StorySelection): ShownStory {
  const { filters } = selection
  // Mentions ignore the relationship types. A relationship without a type name fails as soon as
  // one type is chosen.
  const allowedLinks = story.links.filter(({ kind, typeName }) =>
    kind === 'mention'
      ? selection.showMentions
      : selection.showRelationships && allows(filters.relationshipTypes, typeName),
  )
  const around = aroundChosenConcepts(story.nodes, allowedLinks, filters)
  const nodes = story.nodes.filter(
    node => isNodeAllowed(node, selection) && (!around || around.has(node.key)),
  )
  const keys = new Set(nodes.map(({ key }) => key))
  // A link from a node to itself is dropped here, so it doesn't save its node from being an
  // orphan.
  const links = allowedLinks.filter(
    ({ source, target }) => source !== target && keys.has(source) && keys.has(target),
  )
  const linked = new Set(links.flatMap(({ source, target }) => [source, target]))
  return {
    nodes: nodes.filter(({ key }) => filters.showOrphans || linked.has(key)),
    links: mergeStoryGraphLinks(links),
  }
}

function isNodeAllowed(node: StoryGraphNode, { filters, ...show }: StorySelection): boolean {
  const isKindShown =
    node.entityType === 'concept'
      ? show.showConcepts && allows(filters.types, node.typeName)
      : show.showSegments
  return (
    isKindShown && allows(filters.tags, ...node.tags) && matchesGraphSearch(node, filters.query)
  )
}

/** The keys of the chosen concepts and their neighbours; nothing when none is chosen. */
function aroundChosenConcepts(
  nodes: readonly StoryGraphNode[],
  links: readonly LinkSegment[],
  { concepts }: GraphFilters,
) {
  // Concepts and segments are numbered separately, so the id alone could pick a segment.
  const isChosen = ({ entityType, id }: StoryGraphNode) =>
    entityType === 'concept' && concepts.includes(String(id))
  const chosen = nodes.filter(isChosen).map(({ key }) => key)
  // Ids that match no node also end here. An empty set would be truthy for the caller and hide
  // every node.
  if (chosen.length === 0) return undefined
  const ends = links.map(({ source, target }) => [source, target])
  // Compares with `chosen` alone, so it reaches direct neighbours and goes no further.
  return new Set([...chosen, ...ends.filter(pair => pair.some(key => chosen.includes(key))).flat()])
}

function mergeStoryGraphLinks(links: readonly LinkSegment[]): StoryGraphLink[] {
  const merged = groupPairs(links.map(link => [`${link.source}-${link.target}-${link.kind}`, link]))
  return [...merged.values()].map(relationshipSegments => {
    const { source, target, kind } = relationshipSegments[0]!
    const bidirectional = merged.has(`${target}-${source}-${kind}`)
    return { source, target, kind, relationshipSegments, bidirectional }
  })
}
