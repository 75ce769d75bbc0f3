/*
 * Gathers the latest segments and concepts of a project into one short list. Each kind is read by
 * its own query, already sorted and cut, with what is needed to show it: the folder's color, or
 * the type and picture. The two lists are then merged, sorted again and cut once more.
 */
import { getDb } from '@main/db/database'
import { isDisplayedImage, isLiveConceptOf, isLiveSegmentOf } from '@main/db/live-rows'
import { deserialize } from '@shared/content/rich-content'
import { conceptImagesTable, conceptsTable, entityTypesTable } from '@shared/db/schemas/concept'
import { imagesTable } from '@shared/db/schemas/media'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import { and, desc, eq } from 'drizzle-orm'
import { logProjectAction } from './action-log'

/**
 * The limit holds for each query as well as for the merged list, since all the newest items may be
 * of one kind.
 */
const SHOWN = 3

/** The segments and concepts that the writer changed last, newest first. */
export function getLastEditedItems(projectId: number) {
  // Equal times are ordered by the higher id, as in the queries. Ids of the two kinds are
  // unrelated, so between a segment and a concept this merely keeps the order stable.
  return logProjectAction('getLastEditedItems', { projectId }, () =>
    [...readLastConcepts(projectId), ...readLastSegments(projectId)]
      .sort(
        (a, b) =>
          b.item.updated_at.getTime() - a.item.updated_at.getTime() || b.item.id - a.item.id,
      )
      .slice(0, SHOWN),
  )
}

function readLastSegments(projectId: number) {
  // A segment outside any folder stays in the list, with null as its folderColor.
  return getDb()
    .select({ segment: segmentsTable, folderColor: foldersTable.color })
    .from(segmentsTable)
    .leftJoin(foldersTable, eq(foldersTable.id, segmentsTable.folder_id))
    .where(isLiveSegmentOf(projectId))
    .orderBy(desc(segmentsTable.updated_at), desc(segmentsTable.id))
    .limit(SHOWN)
    .all()
    .map(({ segment, folderColor }) => ({
      kind: 'segment' as const,
      item: { ...segment, description: deserialize(segment.description), folderColor },
    }))
}

function readLastConcepts(projectId: number) {
  // The link is matched by the joined picture's id, so a concept without a picture has none. Where
  // there is a link, both coordinates come from it, even if one is null; otherwise both come from
  // the concept.
  return getDb()
    .select({
      concept: conceptsTable,
      type: entityTypesTable,
      image: imagesTable,
      link: conceptImagesTable,
    })
    .from(conceptsTable)
    .leftJoin(entityTypesTable, eq(entityTypesTable.id, conceptsTable.type_id))
    .leftJoin(imagesTable, isDisplayedImage)
    .leftJoin(
      conceptImagesTable,
      and(
        eq(conceptImagesTable.concept_id, conceptsTable.id),
        eq(conceptImagesTable.image_id, imagesTable.id),
      ),
    )
    .where(isLiveConceptOf(projectId))
    .orderBy(desc(conceptsTable.updated_at), desc(conceptsTable.id))
    .limit(SHOWN)
    .all()
    .map(({ concept, type, image, link }) => ({
      kind: 'concept' as const,
      item: {
        ...concept,
        description: deserialize(concept.description),
        type,
        image,
        picture_position_x: (link ?? concept).picture_position_x,
        picture_position_y: (link ?? concept).picture_position_y,
      },
    }))
}
