import { getDb } from '@main/db/database'
import { isDisplayedImage } from '@main/db/live-rows'
import { conceptsTable, entityTypesTable } from '@shared/db/schemas/concept'
import { imagesTable } from '@shared/db/schemas/media'
import { projectsTable } from '@shared/db/schemas/project'
import { foldersTable } from '@shared/db/schemas/segment'
import { and, eq, isNull } from 'drizzle-orm'
import { alias } from 'drizzle-orm/sqlite-core'

export type ConceptRow = NonNullable<ReturnType<typeof readConceptRow>>

const ownBanner = alias(imagesTable, 'own_banner')
const projectBanner = alias(imagesTable, 'project_banner')

/** A concept, in the trash or not, with all that it is drawn with. Pictures in the trash are not shown. */
export function readConceptRow(id: number) {
  return getDb()
    .select({
      concept: conceptsTable,
      type: entityTypesTable,
      folderColor: foldersTable.color,
      image: imagesTable,
      ownBanner,
      projectBanner,
      projectBannerPosition: {
        banner_position_x: projectsTable.banner_position_x,
        banner_position_y: projectsTable.banner_position_y,
      },
    })
    .from(conceptsTable)
    .innerJoin(projectsTable, eq(projectsTable.id, conceptsTable.project_id))
    .leftJoin(entityTypesTable, eq(entityTypesTable.id, conceptsTable.type_id))
    .leftJoin(foldersTable, eq(foldersTable.id, conceptsTable.folder_id))
    .leftJoin(imagesTable, isDisplayedImage)
    .leftJoin(
      ownBanner,
      and(eq(ownBanner.id, conceptsTable.banner_image_id), isNull(ownBanner.deleted_at)),
    )
    .leftJoin(
      projectBanner,
      and(eq(projectBanner.id, projectsTable.banner_image_id), isNull(projectBanner.deleted_at)),
    )
    .where(eq(conceptsTable.id, id))
    .get()
}

/** The picture above a concept: its own, or the one of its book. */
export function bannerOf({ concept, ...row }: ConceptRow) {
  const isOfProject = concept.banner_mode === 'project'
  const { banner_position_x, banner_position_y } = isOfProject ? row.projectBannerPosition : concept
  return {
    banner_mode: normalizeBannerMode(concept.banner_mode),
    banner_image: isOfProject ? row.projectBanner : row.ownBanner,
    banner_position_x,
    banner_position_y,
  }
}

/** Rows of older versions may hold other modes; they all showed the concept's own picture. */
function normalizeBannerMode(mode: string) {
  return mode === 'hidden' || mode === 'project' ? mode : 'custom'
}
