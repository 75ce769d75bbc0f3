/*
 * Looks up the labels, dates and images of many segments at once, one query per table instead of
 * one per segment. The results are maps from segment id, in which a segment without any rows has
 * no entry, so a caller has to supply its own empty list or zero. For images two sources of links
 * are joined first and the image rows are read afterwards in one go.
 */
import { getDb } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { entityLabelsJunctionTable, labelsTable } from '@shared/db/schemas/label'
import { imagesTable } from '@shared/db/schemas/media'
import { entityLinksTable } from '@shared/db/schemas/search'
import { segmentImagesTable } from '@shared/db/schemas/segment'
import { conceptDatesTable, timelineDateSegmentsTable } from '@shared/db/schemas/timeline'
import { groupPairs } from '@shared/utils/group-pairs'
import { and, asc, count, eq, isNull } from 'drizzle-orm'

/**
 * Labels follow the position they have on the segment, with the id of the link settling ties. The
 * inner join and the check on deleted_at drop links whose label is gone.
 */
export function getPlanningLabelsBySegment(segmentIds: readonly number[]) {
  const rows = getDb()
    .select({
      entity_id: entityLabelsJunctionTable.entity_id,
      label: {
        id: labelsTable.id,
        project_id: labelsTable.project_id,
        name: labelsTable.name,
        color: labelsTable.color,
      },
    })
    .from(entityLabelsJunctionTable)
    .innerJoin(labelsTable, eq(labelsTable.id, entityLabelsJunctionTable.label_id))
    .where(
      and(
        eq(entityLabelsJunctionTable.entity_type, 'segment'),
        isOneOf(entityLabelsJunctionTable.entity_id, segmentIds),
        isNull(labelsTable.deleted_at),
      ),
    )
    .orderBy(asc(entityLabelsJunctionTable.position), asc(entityLabelsJunctionTable.id))
    .all()
  return groupPairs(rows.map(({ entity_id, label }) => [entity_id, label] as const))
}

/** How many dated events each segment tells of. */
export function getDateCounts(segmentIds: readonly number[]): ReadonlyMap<number, number> {
  // The join is there for the check on deleted_at: links to a deleted date would otherwise still
  // be counted.
  const { segment_id, date_id } = timelineDateSegmentsTable
  const rows = getDb()
    .select({ segment_id, dates: count() })
    .from(timelineDateSegmentsTable)
    .innerJoin(conceptDatesTable, eq(conceptDatesTable.id, date_id))
    .where(and(isOneOf(segment_id, segmentIds), isNull(conceptDatesTable.deleted_at)))
    .groupBy(segment_id)
    .all()
  return new Map(rows.map(({ segment_id, dates }) => [segment_id, dates]))
}

/** The live images that each segment shows in its text, then those attached to it, each once. */
export function getSegmentGraphImages(projectId: number, segmentIds: readonly number[]) {
  const shown = getDb()
    .select({ segmentId: entityLinksTable.source_id, imageId: entityLinksTable.target_id })
    .from(entityLinksTable)
    .where(
      and(
        eq(entityLinksTable.project_id, projectId),
        eq(entityLinksTable.source_type, 'segment'),
        eq(entityLinksTable.target_type, 'image'),
        isOneOf(entityLinksTable.source_id, segmentIds),
      ),
    )
    .orderBy(asc(entityLinksTable.id))
    .all()
  const attached = getDb()
    .select({ segmentId: segmentImagesTable.segment_id, imageId: segmentImagesTable.image_id })
    .from(segmentImagesTable)
    .where(isOneOf(segmentImagesTable.segment_id, segmentIds))
    .orderBy(asc(segmentImagesTable.position), asc(segmentImagesTable.id))
    .all()
  // The order matters, since a repeated image keeps its first place. With 7 and 3 in the text and
  // 3 and 5 attached, the list becomes 7, 3, 5.
  const links = [...shown, ...attached]
  const images = readImages(
    projectId,
    links.map(({ imageId }) => imageId),
  )
  // Remembers which pairs are attachments, because the joined list no longer tells. In the example
  // 3 and 5 are references and 7 is not, although 3 is in the text as well.
  const references = new Set(attached.map(({ segmentId, imageId }) => `${segmentId}:${imageId}`))
  const idsBySegment = groupPairs(links.map(({ segmentId, imageId }) => [segmentId, imageId]))
  // An id without a live image in this project is dropped here. A segment that loses all its
  // images this way keeps an entry with an empty list.
  return new Map(
    [...idsBySegment].map(([segmentId, imageIds]) => [
      segmentId,
      [...new Set(imageIds)]
        .flatMap(id => images.get(id) ?? [])
        .map(image => ({ ...image, isReference: references.has(`${segmentId}:${image.id}`) })),
    ]),
  )
}

/**
 * Also holds the attachments to the project, as their own query selects by segment alone. Ids may
 * repeat in the input; the map has one image for each.
 */
function readImages(projectId: number, imageIds: readonly number[]) {
  const rows = getDb()
    .select({
      id: imagesTable.id,
      name: imagesTable.name,
      thumbnail_url: imagesTable.thumbnail_url,
      url: imagesTable.url,
      width: imagesTable.width,
      height: imagesTable.height,
    })
    .from(imagesTable)
    .where(
      and(
        eq(imagesTable.project_id, projectId),
        isNull(imagesTable.deleted_at),
        isOneOf(imagesTable.id, imageIds),
      ),
    )
    .all()
  return new Map(rows.map(image => [image.id, image]))
}
