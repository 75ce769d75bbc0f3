/*
 * Suggests who may speak in a segment. Concept ids come from three places: the speeches stored for
 * the segment, its relationships and the mentions in it. A map from id to reason merges them, so a
 * concept found in several places appears once. The three readers don't check whether a concept is
 * in the trash; readConcepts does so at the end, and adds what is needed to display each one.
 * Nothing is written.
 */
import { getDb } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { isDisplayedImage } from '@main/db/live-rows'
import { conceptsTable, entityTypesTable } from '@shared/db/schemas/concept'
import { dialogueAttributionsTable } from '@shared/db/schemas/dialogue'
import { imagesTable } from '@shared/db/schemas/media'
import { relationshipsTable } from '@shared/db/schemas/relationship'
import { entityLinksTable } from '@shared/db/schemas/search'
import { segmentsTable } from '@shared/db/schemas/segment'
import { byName } from '@shared/utils/by-name'
import { and, asc, eq, isNull, or } from 'drizzle-orm'

type Reason = 'Mentioned' | 'Relationship' | 'Recent speaker'

/** The concepts most likely to speak in a segment, each with the first reason that holds. */
export function getDialogueSpeakerCandidates(projectId: number, segmentId: number) {
  // Refuses 0, negative numbers, fractions and NaN before any query runs.
  if (![projectId, segmentId].every(id => Number.isSafeInteger(id) && id > 0)) {
    throw new Error('Invalid dialogue candidate scope')
  }
  // A segment in the trash or in another project is an error, not an empty list. readRelated
  // relies on this check, as it doesn't filter by project itself.
  assertLiveSegment(projectId, segmentId)
  // A Map keeps the last value given for a key, so the strongest reason has to come last. If
  // concept 7 has spoken here and is also mentioned, it is first set to 'Recent speaker' and then
  // to 'Mentioned'.
  const reasons = new Map<number, Reason>([
    ...readSpeakers(projectId, segmentId).map(id => [id, 'Recent speaker'] as const),
    ...readRelated(segmentId).map(id => [id, 'Relationship'] as const),
    ...readMentioned(projectId, segmentId).map(id => [id, 'Mentioned'] as const),
  ])
  // The reason is there for each concept, because readConcepts returns only rows whose id is among
  // the keys of the map.
  return readConcepts(projectId, [...reasons.keys()]).map(concept => ({
    ...concept,
    reason: reasons.get(concept.id)!,
  }))
}

function assertLiveSegment(projectId: number, segmentId: number): void {
  const segment = getDb()
    .select({ id: segmentsTable.id })
    .from(segmentsTable)
    .where(
      and(
        eq(segmentsTable.id, segmentId),
        eq(segmentsTable.project_id, projectId),
        isNull(segmentsTable.deleted_at),
      ),
    )
    .get()
  if (!segment) throw new Error('Segment not found in project')
}

/**
 * Reads the stored links, not the text, so it is as current as the last update of the links.
 */
function readMentioned(projectId: number, segmentId: number): number[] {
  return getDb()
    .select({ id: entityLinksTable.target_id })
    .from(entityLinksTable)
    .where(
      and(
        eq(entityLinksTable.project_id, projectId),
        eq(entityLinksTable.source_type, 'segment'),
        eq(entityLinksTable.source_id, segmentId),
        eq(entityLinksTable.target_type, 'concept'),
      ),
    )
    .all()
    .map(({ id }) => id)
}

/**
 * A relationship can be stored in either direction. The conditions let through only rows with the
 * segment at one end and a concept at the other, so the end that is not a source concept must be a
 * target concept.
 */
function readRelated(segmentId: number): number[] {
  const { source_type, source_id, target_type, target_id, deleted_at } = relationshipsTable
  const isFromSegment = and(eq(source_type, 'segment'), eq(source_id, segmentId))
  const isToSegment = and(eq(target_type, 'segment'), eq(target_id, segmentId))
  return getDb()
    .select()
    .from(relationshipsTable)
    .where(
      and(
        or(
          and(isFromSegment, eq(target_type, 'concept')),
          and(isToSegment, eq(source_type, 'concept')),
        ),
        isNull(deleted_at),
      ),
    )
    .all()
    .map(each => (each.source_type === 'concept' ? each.source_id : each.target_id))
}

/**
 * A speaker has a row for each speech, hence the distinct select. No date is looked at: any speech
 * stored for this segment counts as recent.
 */
function readSpeakers(projectId: number, segmentId: number): number[] {
  return getDb()
    .selectDistinct({ id: dialogueAttributionsTable.speaker_concept_id })
    .from(dialogueAttributionsTable)
    .where(
      and(
        eq(dialogueAttributionsTable.project_id, projectId),
        eq(dialogueAttributionsTable.segment_id, segmentId),
      ),
    )
    .all()
    .map(({ id }) => id)
}

/**
 * The left joins keep a concept whose type is missing or in the trash, or that has no picture to
 * display; those fields are then null. As sorting is stable, concepts that byName treats as equal
 * stay in the order of their ids. The thumbnail is preferred, and the full image is used when
 * there is none.
 */
function readConcepts(projectId: number, ids: readonly number[]) {
  return getDb()
    .select({
      id: conceptsTable.id,
      name: conceptsTable.name,
      imagePositionX: conceptsTable.picture_position_x,
      imagePositionY: conceptsTable.picture_position_y,
      conceptColor: conceptsTable.color,
      type: entityTypesTable,
      image: imagesTable,
    })
    .from(conceptsTable)
    .leftJoin(
      entityTypesTable,
      and(
        eq(entityTypesTable.id, conceptsTable.type_id),
        eq(entityTypesTable.project_id, projectId),
        isNull(entityTypesTable.deleted_at),
      ),
    )
    .leftJoin(imagesTable, and(isDisplayedImage, eq(imagesTable.project_id, projectId)))
    .where(
      and(
        eq(conceptsTable.project_id, projectId),
        isNull(conceptsTable.deleted_at),
        isOneOf(conceptsTable.id, ids),
      ),
    )
    .orderBy(asc(conceptsTable.id))
    .all()
    .sort(byName)
    .map(({ type, image, ...concept }) => ({
      ...concept,
      typeName: type?.name ?? null,
      typeColor: type?.color ?? null,
      imageUrl: image && (image.thumbnail_url || image.url),
    }))
}
