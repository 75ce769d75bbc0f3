import {
  type ConceptRow,
  conceptsById,
  conceptsQueryOptions,
} from '@pages/foundation/data/concepts/concepts'
import {
  type DialogueInteractionSummary,
  type OverlapSuggestion,
  useDialogueInteractions,
  useSegmentOverlapSuggestions,
} from '@pages/foundation/data/dialogue/dialogue-analysis'
import {
  type MentionConnection,
  useMentionConnections,
} from '@pages/foundation/data/links/document-links'
import { type DocumentOwner, documentKey } from '@shared/documents/document-owner'
import { useQuery } from '@tanstack/react-query'
import { useCallback } from 'react'
import type { GraphMention } from './build-graph'

const NONE: readonly GraphMention[] = []

/**
 * The threads of an entity: for a concept its dialogue partners and the concepts often mentioned with it,
 * then the documents that it mentions or is mentioned by. The first two are read only while `isShown`.
 */
export function useGraphMentions(projectId: number, entity: DocumentOwner, isShown: boolean) {
  const conceptId = entity.type === 'concept' && isShown ? entity.id : null
  const query = useMentionConnections(projectId, entity)
  const { interactions, query: dialogue } = useDialogueInteractions(projectId, conceptId)
  const { suggestions, query: overlap } = useSegmentOverlapSuggestions(projectId, conceptId)
  const connections = query.data
  // Uses `select`, so that changes to other concepts don't rerender the graph.
  const { data } = useQuery({
    ...conceptsQueryOptions(projectId),
    select: useCallback(
      (rows: readonly ConceptRow[]) => joinThreads(rows, connections, interactions, suggestions),
      [connections, interactions, suggestions],
    ),
  })
  return {
    mentions: data ?? NONE,
    query,
    analyses: [dialogue, overlap],
    isDialogueIncomplete: interactions !== undefined && dialogue.data?.incomplete === true,
  }
}

function joinThreads(
  rows: readonly ConceptRow[],
  connections: readonly MentionConnection[] = [],
  interactions: readonly DialogueInteractionSummary[] = [],
  suggestions: readonly OverlapSuggestion[] = [],
): GraphMention[] {
  const mentions = new Map(
    connections.map(each => toMention(each, rows)).map(each => [documentKey(each.entity), each]),
  )
  const analysed = new Map<string, GraphMention>()
  const add = (id: number, facts: Partial<GraphMention>) => {
    const key = documentKey({ type: 'concept', id })
    const row = conceptsById(rows).get(id)
    if (row)
      analysed.set(key, {
        ...(analysed.get(key) ?? mentions.get(key) ?? unmentioned(row)),
        ...facts,
      })
    mentions.delete(key)
  }
  for (const dialogue of interactions) add(dialogue.otherConceptId, { dialogue })
  for (const { entity, segmentIds, segmentNames, segmentColors } of suggestions) {
    const sharedSegments = segmentIds.map(id => ({
      id,
      name: segmentNames[id],
      color: segmentColors[id],
    }))
    add(entity.id, { isSuggested: true, sharedSegments })
  }
  return [...analysed.values(), ...mentions.values()]
}

const unmentioned = ({ concepts: concept, concept_types: type }: ConceptRow): GraphMention => ({
  entity: {
    type: 'concept',
    id: concept.id,
    name: concept.name,
    icon: concept.icon ?? type?.icon,
    color: concept.color,
    typeColor: type?.color,
    typeId: concept.type_id,
  },
  outgoing: 0,
  incoming: 0,
  sharedSegments: [],
})

function toMention(connection: MentionConnection, rows: readonly ConceptRow[]): GraphMention {
  const { entityType: type, entityId: id, sharedSegmentIds = [], sharedSegmentNames } = connection
  const row = type === 'concept' ? conceptsById(rows).get(id) : undefined
  return {
    entity: {
      type,
      id,
      name: connection.entityName,
      icon: connection.entityIcon,
      color: row?.concepts.color,
      typeColor: row ? row.concept_types?.color : connection.entityTypeColor,
      typeId: row?.concepts.type_id,
    },
    outgoing: connection.outgoingOccurrenceCount,
    incoming: connection.incomingOccurrenceCount,
    sharedSegments: sharedSegmentIds.map(id => ({ id, name: sharedSegmentNames?.[id] })),
  }
}
