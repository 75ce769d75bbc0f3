/*
 * Merges the links from a document and the links to it into one entry per concept or segment, with
 * a count for each direction. For a concept that has connections, a further query finds the
 * segments that mention it together with others, and these are attached to the matching entries.
 * Two concepts that merely share a segment get no entry from that: it only adds to connections
 * that a direct link has made.
 */
import { getDb } from '@main/db/database'
import type { DocumentKind } from '@shared/content/rich-content'
import { conceptsTable } from '@shared/db/schemas/concept'
import { entityLinksTable } from '@shared/db/schemas/search'
import { segmentsTable } from '@shared/db/schemas/segment'
import { and, asc, eq, isNull } from 'drizzle-orm'
import { alias } from 'drizzle-orm/sqlite-core'
import { getBacklinks } from './get-backlinks'
import { getOutgoingLinks } from './get-outgoing-links'

export type MentionConnection = {
  readonly entityType: DocumentKind
  readonly entityId: number
  readonly entityName: string
  readonly entityIcon: string | null
  readonly entityTypeColor: string | null
  readonly outgoingOccurrenceCount: number
  readonly incomingOccurrenceCount: number
  /** Both directions. */
  readonly occurrenceCount: number
  /** Segments that mention both concepts, with their names by id. */
  readonly sharedSegmentIds?: readonly number[]
  readonly sharedSegmentNames?: Readonly<Record<number, string>>
}

/**
 * One direction of a connection, before merging: one of its two counts is 0.
 */
type Connected = Omit<
  MentionConnection,
  'occurrenceCount' | 'sharedSegmentIds' | 'sharedSegmentNames'
>

/** The concepts and segments that a document mentions or that mention it. */
export function getMentionConnections(
  projectId: number,
  entityType: string,
  entityId: number,
): MentionConnection[] {
  // A map keeps the order of first insertion, so what the document mentions comes first, followed
  // by what only mentions it.
  const connections = new Map<string, MentionConnection>()
  for (const connected of [
    ...readMentioned(projectId, entityType, entityId),
    ...readMentioning(projectId, entityType, entityId),
  ]) {
    // The kind is part of the key because ids are unique only within a table: concept 3 and
    // segment 3 are different entries.
    const key = `${connected.entityType}:${connected.entityId}`
    connections.set(key, withConnection(connections.get(key), connected))
  }
  // Other kinds of document skip the query for shared segments, and so does a concept with nothing
  // to attach them to.
  if (entityType !== 'concept' || connections.size === 0) return [...connections.values()]
  const shared = readSharedSegments(projectId, entityId)
  return [...connections.values()].map(connection => withSharedSegments(connection, shared))
}

function readMentioned(projectId: number, entityType: string, entityId: number): Connected[] {
  // The document is passed as the excluded target as well, so a mention of itself is left out.
  return getOutgoingLinks(projectId, entityType, entityId, entityType, entityId).flatMap(link => {
    // Notes, images and web addresses are no connections. The test also narrows the type to the
    // two kinds allowed.
    if (link.targetType !== 'concept' && link.targetType !== 'segment') return []
    return {
      entityType: link.targetType,
      entityId: link.targetId,
      entityName: link.targetName,
      entityIcon: link.targetIcon,
      entityTypeColor: link.targetTypeColor,
      outgoingOccurrenceCount: link.occurrenceCount,
      incomingOccurrenceCount: 0,
    }
  })
}

function readMentioning(projectId: number, entityType: string, entityId: number): Connected[] {
  return getBacklinks(projectId, entityType, entityId).flatMap(link => {
    // `getBacklinks` has no exclusion of its own, so a document's links to itself are removed
    // here.
    const isItself = link.sourceType === entityType && link.sourceId === entityId
    if (link.sourceType === 'note' || isItself) return []
    return {
      entityType: link.sourceType,
      entityId: link.sourceId,
      entityName: link.sourceName,
      entityIcon: link.sourceIcon,
      entityTypeColor: link.sourceTypeColor,
      outgoingOccurrenceCount: 0,
      incomingOccurrenceCount: link.occurrenceCount,
    }
  })
}

/**
 * Adds one direction to what is known. A segment linked to once that mentions the concept twice
 * starts as 1 + 0 and becomes 1 + 2, in total 3. Name, icon and colour stay those of the first
 * entry.
 */
function withConnection(known: MentionConnection | undefined, next: Connected): MentionConnection {
  const outgoing = (known?.outgoingOccurrenceCount ?? 0) + next.outgoingOccurrenceCount
  const incoming = (known?.incomingOccurrenceCount ?? 0) + next.incomingOccurrenceCount
  return {
    ...(known ?? next),
    outgoingOccurrenceCount: outgoing,
    incomingOccurrenceCount: incoming,
    occurrenceCount: outgoing + incoming,
  }
}

type SharedSegment = { readonly conceptId: number; readonly id: number; readonly name: string }

/** Each live segment that mentions the concept, once for every live concept it mentions. */
function readSharedSegments(projectId: number, conceptId: number): SharedSegment[] {
  // The link table is joined to itself: one side finds the segments that mention the concept, the
  // other lists the concepts those segments mention. That second side also finds the concept
  // itself, which matches no entry because self links were left out before.
  const others = alias(entityLinksTable, 'others')
  // Distinct, so several link rows for the same pair can't list a segment twice.
  return getDb()
    .selectDistinct({
      conceptId: others.target_id,
      id: segmentsTable.id,
      name: segmentsTable.name,
    })
    .from(entityLinksTable)
    .innerJoin(segmentsTable, eq(segmentsTable.id, entityLinksTable.source_id))
    .innerJoin(
      others,
      and(
        eq(others.project_id, projectId),
        eq(others.source_type, 'segment'),
        eq(others.source_id, segmentsTable.id),
        eq(others.target_type, 'concept'),
      ),
    )
    .innerJoin(conceptsTable, eq(conceptsTable.id, others.target_id))
    .where(
      and(
        eq(entityLinksTable.project_id, projectId),
        eq(entityLinksTable.source_type, 'segment'),
        eq(entityLinksTable.target_type, 'concept'),
        eq(entityLinksTable.target_id, conceptId),
        eq(segmentsTable.project_id, projectId),
        isNull(segmentsTable.deleted_at),
        eq(conceptsTable.project_id, projectId),
        isNull(conceptsTable.deleted_at),
      ),
    )
    .orderBy(asc(segmentsTable.id))
    .all()
}

function withSharedSegments(
  connection: MentionConnection,
  shared: readonly SharedSegment[],
): MentionConnection {
  const segments = shared.filter(({ conceptId }) => conceptId === connection.entityId)
  // The kind has to be tested as well as the id, or segment 4 would receive the segments shared
  // with concept 4. Without shared segments both optional fields stay absent.
  if (connection.entityType !== 'concept' || segments.length === 0) return connection
  return {
    ...connection,
    sharedSegmentIds: segments.map(({ id }) => id),
    sharedSegmentNames: Object.fromEntries(segments.map(({ id, name }) => [id, name])),
  }
}
