import { getActiveConceptAliasesByConceptId } from '@main/api/derived-data/concept-aliases'
import { getDb } from '@main/db/database'
import { conceptsTable, entityTypesTable } from '@shared/db/schemas/concept'
import { imagesTable } from '@shared/db/schemas/media'
import { projectsTable } from '@shared/db/schemas/project'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import { and, eq, isNull } from 'drizzle-orm'
import { alias } from 'drizzle-orm/sqlite-core'

/** What a mention of a segment is drawn with; null when it is not there to be mentioned. */
export function getSegmentDisplay(projectId: number, id: number) {
  const row = getDb()
    .select({
      id: segmentsTable.id,
      project_id: segmentsTable.project_id,
      name: segmentsTable.name,
      editor_background_color: segmentsTable.editor_background_color,
      folderColor: foldersTable.color,
    })
    .from(segmentsTable)
    .leftJoin(foldersTable, eq(foldersTable.id, segmentsTable.folder_id))
    .where(
      and(
        eq(segmentsTable.id, id),
        eq(segmentsTable.project_id, projectId),
        isNull(segmentsTable.deleted_at),
      ),
    )
    .get()
  return row ?? null
}

const ownBanner = alias(imagesTable, 'own_banner')
const projectBanner = alias(imagesTable, 'project_banner')

/** What a mention of a concept and its preview are drawn with. Pictures in the trash are not shown. */
export function getConceptDisplay(projectId: number, id: number) {
  const row = readConcept(projectId, id)
  if (!row) return null
  const { concept, type, image, project } = row
  const isProjectBanner = concept.banner_mode === 'project'
  const { banner_position_x, banner_position_y } = isProjectBanner ? project : concept
  return {
    id,
    project_id: projectId,
    name: concept.name,
    color: concept.color,
    type,
    image,
    picture_position_x: concept.picture_position_x,
    picture_position_y: concept.picture_position_y,
    banner_position_x,
    banner_position_y,
    banner_image: isProjectBanner ? row.projectBanner : row.ownBanner,
    aliases: getActiveConceptAliasesByConceptId(getDb(), id).map(({ id, name }) => ({ id, name })),
  }
}

function readConcept(projectId: number, id: number) {
  return getDb()
    .select({
      concept: conceptsTable,
      type: { color: entityTypesTable.color },
      project: projectsTable,
      image: { url: imagesTable.url, thumbnail_url: imagesTable.thumbnail_url },
      ownBanner: { url: ownBanner.url, thumbnail_url: ownBanner.thumbnail_url },
      projectBanner: { url: projectBanner.url, thumbnail_url: projectBanner.thumbnail_url },
    })
    .from(conceptsTable)
    .innerJoin(projectsTable, eq(projectsTable.id, conceptsTable.project_id))
    .leftJoin(entityTypesTable, eq(entityTypesTable.id, conceptsTable.type_id))
    .leftJoin(
      imagesTable,
      and(eq(imagesTable.id, conceptsTable.displayed_image_id), isNull(imagesTable.deleted_at)),
    )
    .leftJoin(
      ownBanner,
      and(eq(ownBanner.id, conceptsTable.banner_image_id), isNull(ownBanner.deleted_at)),
    )
    .leftJoin(
      projectBanner,
      and(eq(projectBanner.id, projectsTable.banner_image_id), isNull(projectBanner.deleted_at)),
    )
    .where(
      and(
        eq(conceptsTable.id, id),
        eq(conceptsTable.project_id, projectId),
        isNull(conceptsTable.deleted_at),
      ),
    )
    .get()
}
