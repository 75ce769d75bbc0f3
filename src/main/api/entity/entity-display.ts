import { bannerOf, readConceptRow } from '@main/api/concept/concept-row'
import { getActiveConceptAliasesByConceptId } from '@main/api/derived-data/concept-aliases'
import { getDb } from '@main/db/database'
import type { imagesTable } from '@shared/db/schemas/media'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { and, eq, sql } from 'drizzle-orm'

/** What a mention of a segment is drawn with. In the trash it keeps its name: a deletion changes no text. */
export function getSegmentDisplay(projectId: number, id: number) {
  const row = getDb()
    .select({
      id: segmentsTable.id,
      project_id: segmentsTable.project_id,
      name: segmentsTable.name,
      editor_background_color: segmentsTable.editor_background_color,
      folderColor: foldersTable.color,
      isInTrash: sql`${segmentsTable.deleted_at} IS NOT NULL`.mapWith(Boolean),
    })
    .from(segmentsTable)
    .leftJoin(foldersTable, eq(foldersTable.id, segmentsTable.folder_id))
    .where(and(eq(segmentsTable.id, id), eq(segmentsTable.project_id, projectId)))
    .get()
  return row ?? null
}

/** What a mention of a concept and its preview are drawn with. */
export function getConceptDisplay(projectId: number, id: number) {
  const row = readConceptRow(id)
  if (!row || row.concept.project_id !== projectId) return null
  const { concept, type, image } = row
  const { banner_image, banner_position_x, banner_position_y } = bannerOf(row)
  return {
    id,
    project_id: projectId,
    name: concept.name,
    isInTrash: concept.deleted_at !== null,
    color: concept.color,
    type: type && { color: type.color },
    image: image && toDisplayedImage(image),
    picture_position_x: concept.picture_position_x,
    picture_position_y: concept.picture_position_y,
    banner_position_x,
    banner_position_y,
    banner_image: banner_image && toDisplayedImage(banner_image),
    aliases: getActiveConceptAliasesByConceptId(getDb(), id).map(({ id, name }) => ({ id, name })),
  }
}

/** The displays of all mentions of a text in one request, in the order asked for. */
export const getEntityDisplays = (projectId: number, entities: readonly DocumentOwner[]) =>
  entities.map(({ type, id }) =>
    type === 'concept' ? getConceptDisplay(projectId, id) : getSegmentDisplay(projectId, id),
  )

const toDisplayedImage = ({ url, thumbnail_url }: typeof imagesTable.$inferSelect) => ({
  url,
  thumbnail_url,
})
