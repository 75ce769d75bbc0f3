import { getAttributes } from '@main/api/attribute/get-attributes'
import { getActiveConceptAliasesByConceptId } from '@main/api/derived-data/concept-aliases'
import { getDb } from '@main/db/database'
import { readOwner } from '@main/db/owner-row'
import { openDocument } from '@main/document-history/opened-branch'
import { deserialize } from '@shared/content/rich-content'
import { conceptImagesTable } from '@shared/db/schemas/concept'
import { imagesTable } from '@shared/db/schemas/media'
import { and, asc, eq, getTableColumns, isNull } from 'drizzle-orm'
import { bannerOf, type ConceptRow, readConceptRow } from './concept-row'
import { getConceptDates } from './legacy-dates'

/** A concept as its editor opens it: on the branch asked for, or else on the primary one. */
export function getConceptById(id: number, branchId?: number) {
  const row = readConceptRow(id)
  if (!row) return null
  return { ...withDetails(row), ...openDocument({ type: 'concept', id }, row.concept, branchId) }
}

export function getConceptDescription(id: number): unknown {
  return deserialize(readOwner(getDb(), { type: 'concept', id })?.description ?? null)
}

/** The row with everything that its page shows beside the text. */
export function withDetails(row: ConceptRow) {
  const { concept, type, folderColor, image } = row
  return {
    ...concept,
    type,
    folderColor,
    image,
    ...bannerOf(row),
    attributes: getAttributes('concept', concept.id),
    aliases: getActiveConceptAliasesByConceptId(getDb(), concept.id),
    concept_images: readGallery(concept.id),
    dates: getConceptDates(concept.id),
  }
}

/** Each picture with the place on it that this concept's frames show. */
function readGallery(conceptId: number) {
  return getDb()
    .select({
      ...getTableColumns(imagesTable),
      picture_position_x: conceptImagesTable.picture_position_x,
      picture_position_y: conceptImagesTable.picture_position_y,
    })
    .from(conceptImagesTable)
    .innerJoin(imagesTable, eq(imagesTable.id, conceptImagesTable.image_id))
    .where(and(eq(conceptImagesTable.concept_id, conceptId), isNull(imagesTable.deleted_at)))
    .orderBy(asc(conceptImagesTable.position), asc(conceptImagesTable.id))
    .all()
}
