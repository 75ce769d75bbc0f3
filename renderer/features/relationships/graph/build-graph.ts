import type { DialogueInteractionSummary } from '@pages/foundation/data/dialogue/dialogue-analysis'
import type { RelationshipType } from '@pages/foundation/data/relationships/relationship-types'
import type { Relationship } from '@pages/foundation/data/relationships/relationships'
import { documentKey } from '@shared/documents/document-owner'
import { groupPairs } from '@shared/utils/group-pairs'
import { type EntityLook, lookOfEnd } from '../entity-look'
import { labelOfSide } from '../relationship-groups'

export type Orbit = 'center' | 'relationship' | 'mention'

export type GraphMention = {
  readonly entity: EntityLook
  /** How often the centre mentions the entity, and the entity the centre. */
  readonly outgoing: number
  readonly incoming: number
  /** The segments that mention both. */
  readonly sharedSegments: readonly {
    readonly id: number
    readonly name?: string
    readonly color?: string | null
  }[]
  /** Often mentioned together with the centre, and not related to it. */
  readonly isSuggested?: boolean
  readonly dialogue?: DialogueInteractionSummary
}

export type GraphNode = {
  /** The entity's `documentKey`. */
  readonly id: string
  readonly entity: EntityLook
  readonly orbit: Orbit
  readonly mention?: GraphMention
  /** Within its type, a thread with a lower rank comes first. */
  readonly threadRank?: number
}

export type LinkSegment = { readonly type: RelationshipType; readonly note: string | null }

/** One line: all relationships from one node to another, or the mentions between the two. */
export type GraphLink = {
  readonly id: string
  readonly source: string
  readonly target: string
  readonly kind: 'relationship' | 'mention'
  readonly segments: readonly LinkSegment[]
  /** Another line runs the opposite way. */
  readonly bidirectional: boolean
}

export type Graph = { readonly nodes: readonly GraphNode[]; readonly links: readonly GraphLink[] }

export type GraphSources = {
  /** Null for a collection of relationships that belong to no single entity. */
  readonly center: EntityLook | null
  readonly relationships: readonly Relationship[]
  readonly types: readonly RelationshipType[]
  readonly mentions: readonly GraphMention[]
}

/** Related entities circle on the inner orbit. Those that are only mentioned, the threads, on the outer. */
export function buildGraph(
  sources: GraphSources,
  isThreadShown: (thread: GraphMention) => boolean,
): Graph {
  const { center, relationships, mentions } = sources
  const nodes = new Map<string, GraphNode>()
  const ensureNode = (entity: EntityLook, orbit: Orbit) => {
    const id = documentKey(entity)
    const node = nodes.get(id) ?? { id, entity, orbit }
    nodes.set(id, node)
    return node
  }
  const centerId = center ? ensureNode(center, 'center').id : ''
  for (const end of relationships.flatMap(({ source, target }) => [source, target])) {
    ensureNode(lookOfEnd(end), 'relationship')
  }
  const links = mergeRelationshipLinks(sources)
  for (const [threadRank, mention] of mentions.entries()) {
    const id = documentKey(mention.entity)
    if (id === centerId || !(nodes.has(id) || isThreadShown(mention))) continue
    nodes.set(id, { ...ensureNode(mention.entity, 'mention'), mention, threadRank })
    links.push({
      id: `${id}-mention`,
      source: centerId,
      target: id,
      kind: 'mention',
      segments: [],
      bidirectional: false,
    })
  }
  return { nodes: [...nodes.values()], links }
}

function mergeRelationshipLinks({ relationships, types }: GraphSources): GraphLink[] {
  const typesById = new Map(types.map(type => [type.id, type]))
  const pairs = groupPairs(
    relationships.map(row => [`${documentKey(row.source)}-${documentKey(row.target)}`, row]),
  )
  return [...pairs].map(([id, rows]) => {
    const [source = '', target = ''] = id.split('-')
    const segments = rows.flatMap(({ type_id, notes }) => {
      const type = typesById.get(type_id)
      return type ? { type, note: notes } : []
    })
    return {
      id,
      source,
      target,
      kind: 'relationship',
      segments,
      bidirectional: pairs.has(`${target}-${source}`),
    }
  })
}

export const touches = ({ source, target }: GraphLink, id: string | undefined) =>
  source === id || target === id

/** The relationships of a node, each labelled as it reads from the other end towards the node. */
export function relationshipsOf({ links }: Graph, id: string) {
  return links
    .filter(link => touches(link, id) && link.source !== link.target)
    .flatMap(({ target, segments }) =>
      segments.map(({ type, note }) => ({
        label: labelOfSide(type, target === id ? 'source' : 'target'),
        color: type.color,
        note,
      })),
    )
}
