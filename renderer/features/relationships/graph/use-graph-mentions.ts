import {
  type ConceptRow,
  conceptsById,
  conceptsQueryOptions,
} from '@pages/foundation/data/concepts/concepts'
import {
  type MentionConnection,
  useMentionConnections,
} from '@pages/foundation/data/links/document-links'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { useQuery } from '@tanstack/react-query'
import { useCallback } from 'react'
import type { GraphMention } from './build-graph'

const NONE: readonly GraphMention[] = []

/** The documents that an entity mentions or is mentioned by, concepts with their own and their type's colour. */
export function useGraphMentions(projectId: number, entity: DocumentOwner) {
  const query = useMentionConnections(projectId, entity)
  const connections = query.data
  // Selected, so that a change of any other concept leaves the result, and the graph, as it is.
  const { data } = useQuery({
    ...conceptsQueryOptions(projectId),
    select: useCallback(
      (rows: readonly ConceptRow[]) => connections?.map(connection => toMention(connection, rows)),
      [connections],
    ),
  })
  return { mentions: data ?? NONE, query }
}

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
