/*
 * Builds the flat list of a project's live concepts, each with its type, one picture, that
 * picture's focal point and its labels. The lookups are filled first, each for the whole project;
 * then a single query reads the concepts, and every row picks its parts from them by id. What a
 * lookup lacks becomes null or an empty list, so a concept isn't dropped for a missing type or
 * picture.
 */
import { getLabelsForEntities } from '@main/api/label/entity-labels'
import { getDb } from '@main/db/database'
import { isLiveConceptOf } from '@main/db/live-rows'
import { hasAlternateDocumentBranches } from '@main/document-history/branches'
import { conceptImagesTable, conceptsTable, entityTypesTable } from '@shared/db/schemas/concept'
import { imagesTable } from '@shared/db/schemas/media'
import { and, eq, isNull } from 'drizzle-orm'

/** What lists and trees show of a concept; its text stays in the database. */
export const listedConceptColumns = {
  id: conceptsTable.id,
  project_id: conceptsTable.project_id,
  type_id: conceptsTable.type_id,
  name: conceptsTable.name,
  position: conceptsTable.position,
  icon: conceptsTable.icon,
  color: conceptsTable.color,
  readonly: conceptsTable.readonly,
  word_count: conceptsTable.word_count,
  exclude_from_word_count: conceptsTable.exclude_from_word_count,
  hasAlternateBranches: hasAlternateDocumentBranches('concept', conceptsTable.id),
  created_at: conceptsTable.created_at,
  updated_at: conceptsTable.updated_at,
  deleted_at: conceptsTable.deleted_at,
}

/** Types and pictures are read once each and joined here: thousands of concepts share a few of them. */
export function getConceptsByProject(projectId: number) {
  const labels = getLabelsForEntities(projectId, 'concept')
  const types = byId(
    getDb().select().from(entityTypesTable).where(eq(entityTypesTable.project_id, projectId)).all(),
  )
  const images = byId(readLiveImages(projectId))
  const focalPoints = readFocalPoints(projectId)
  const { displayed_image_id, picture_id } = conceptsTable
  return getDb()
    .select({ concepts: listedConceptColumns, displayed_image_id, picture_id })
    .from(conceptsTable)
    .where(isLiveConceptOf(projectId))
    .all()
    .map(({ concepts, displayed_image_id, picture_id }) => {
      // The displayed picture goes before `picture_id`. Deleted pictures aren't in the map: if 7
      // is displayed but deleted and `picture_id` is 3, the row shows 3.
      const image = images.get(displayed_image_id) ?? images.get(picture_id) ?? null
      // A focal point belongs to a pair of concept and picture, so the key needs the picture
      // chosen above. Without one it ends in `undefined`, matches no entry, and both positions are
      // null.
      const focalPoint = focalPoints.get(`${concepts.id}:${image?.id}`)
      return {
        concepts,
        concept_types: types.get(concepts.type_id) ?? null,
        concept_image: image,
        concept_image_position_x: focalPoint?.picture_position_x ?? null,
        concept_image_position_y: focalPoint?.picture_position_y ?? null,
        labels: labels.get(concepts.id) ?? [],
      }
    })
}

/**
 * The key type admits null so that nullable columns can be looked up directly; they simply find
 * nothing.
 */
const byId = <Row extends { readonly id: number }>(rows: readonly Row[]) =>
  new Map<number | null, Row>(rows.map(row => [row.id, row]))

function readLiveImages(projectId: number) {
  return getDb()
    .select()
    .from(imagesTable)
    .where(and(eq(imagesTable.project_id, projectId), isNull(imagesTable.deleted_at)))
    .all()
}

/**
 * The project is known through the joined concept. Deleted rows need no filter, as only pairs of
 * live concepts and pictures are looked up.
 */
function readFocalPoints(projectId: number) {
  const entries = getDb()
    .select({ entry: conceptImagesTable })
    .from(conceptImagesTable)
    .innerJoin(conceptsTable, eq(conceptsTable.id, conceptImagesTable.concept_id))
    .where(eq(conceptsTable.project_id, projectId))
    .all()
  return new Map(entries.map(({ entry }) => [`${entry.concept_id}:${entry.image_id}`, entry]))
}
