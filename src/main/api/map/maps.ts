import { type DatabaseReader, getDb, inTransaction } from '@main/db/database'
import { now } from '@shared/db/columns'
import { imagesTable, mapPinsTable, mapsTable } from '@shared/db/schemas/media'
import { notFound } from '@shared/utils/not-found'
import { and, eq, getTableColumns, isNull } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { trashNotesOfPins } from './notes-of-pins'

type MapFields = {
  readonly name?: string
  readonly description?: string | null
  readonly image_id?: number | null
  readonly editor_state?: string | null
}

type NewMap = Omit<MapFields, 'description'> & {
  readonly project_id: number
  readonly name: string
}

const { id, project_id, name, updated_at } = mapsTable

export const getMaps = (projectId: number) =>
  getDb()
    .select({ id, project_id, name })
    .from(mapsTable)
    .where(eq(project_id, projectId))
    .orderBy(id)
    .all()

export function getMapById(mapId: number) {
  const { uuid: _, ...columns } = getTableColumns(mapsTable)
  const map = getDb()
    .select({
      ...columns,
      image_name: imagesTable.name,
      image_url: imagesTable.url,
      image_thumbnail_url: imagesTable.thumbnail_url,
      image_file_name: imagesTable.file_name,
      image_file_size: imagesTable.file_size,
      image_mime_type: imagesTable.mime_type,
      image_width: imagesTable.width,
      image_height: imagesTable.height,
    })
    .from(mapsTable)
    .leftJoin(
      imagesTable,
      and(eq(imagesTable.id, columns.image_id), isNull(imagesTable.deleted_at)),
    )
    .where(eq(id, mapId))
    .get()
  if (!map) throw notFound(`Map with id ${mapId}`)
  return map
}

export function getMapProjectId(database: DatabaseReader, mapId: number): number {
  const map = database.select({ project_id }).from(mapsTable).where(eq(id, mapId)).get()
  if (!map) throw notFound(`Map with id ${mapId}`)
  return map.project_id
}

export const createMap = (map: NewMap) =>
  inTransaction(transaction => {
    assertImageInProject(transaction, map.image_id, map.project_id)
    const row = transaction.insert(mapsTable).values(map).returning().get()
    touchProjectInDatabase(map.project_id, transaction)
    return row
  })

export const updateMap = (mapId: number, fields: MapFields) =>
  inTransaction(transaction => {
    const projectId = getMapProjectId(transaction, mapId)
    assertImageInProject(transaction, fields.image_id, projectId)
    const row = transaction
      .update(mapsTable)
      .set({ ...fields, updated_at: now })
      .where(eq(id, mapId))
      .returning({ id, project_id, updated_at })
      .get()
    touchProjectInDatabase(projectId, transaction)
    return row
  })

/** Maps have no trash. The pins go with the map; notes that were only there move to the trash. */
export const deleteMap = (mapId: number) =>
  inTransaction(transaction => {
    const projectId = getMapProjectId(transaction, mapId)
    const pins = transaction.select().from(mapPinsTable).where(eq(mapPinsTable.map_id, mapId)).all()
    transaction.delete(mapsTable).where(eq(id, mapId)).run()
    trashNotesOfPins(transaction, projectId, pins)
    touchProjectInDatabase(projectId, transaction)
  })

function assertImageInProject(
  database: DatabaseReader,
  imageId: number | null | undefined,
  projectId: number,
) {
  if (imageId == null) return
  const image = database
    .select({ projectId: imagesTable.project_id })
    .from(imagesTable)
    .where(and(eq(imagesTable.id, imageId), isNull(imagesTable.deleted_at)))
    .get()
  if (image?.projectId !== projectId) throw new Error('Image not found in map project')
}
