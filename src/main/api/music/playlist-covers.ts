import { type DatabaseReader, getDb, inTransaction } from '@main/db/database'
import { imagesTable } from '@shared/db/schemas/media'
import { musicPlaylistImagesTable as covers, musicPlaylistsTable } from '@shared/db/schemas/music'
import { projectsTable } from '@shared/db/schemas/project'
import { and, eq, isNull } from 'drizzle-orm'

export function requireProject(database: DatabaseReader, id: number): void {
  const project = database
    .select({ id: projectsTable.id })
    .from(projectsTable)
    .where(eq(projectsTable.id, id))
    .get()
  if (!project) throw new Error('Project unavailable.')
}

export function requirePlaylist(database: DatabaseReader, id: number) {
  const playlist = database
    .select()
    .from(musicPlaylistsTable)
    .where(eq(musicPlaylistsTable.id, id))
    .get()
  if (!playlist) throw new Error('Playlist unavailable.')
  return playlist
}

/** A cover whose image is in the trash counts as none. */
export const readCovers = (projectId: number) =>
  getDb()
    .select({ playlist_id: covers.playlist_id, pack_id: covers.pack_id, image_id: imagesTable.id })
    .from(covers)
    .innerJoin(imagesTable, eq(imagesTable.id, covers.image_id))
    .where(and(eq(covers.project_id, projectId), isNull(imagesTable.deleted_at)))
    .all()

/** Sets one project's cover for a playlist or a collection; a null image clears it. */
export function setMusicPlaylistImage(
  project_id: number,
  playlist_id: number | null,
  pack_id: string | null,
  image_id: number | null,
): void {
  inTransaction(transaction => {
    requireProject(transaction, project_id)
    if ((playlist_id === null) === (pack_id === null))
      throw new Error('Select a playlist or collection.')
    if (playlist_id !== null) requirePlaylist(transaction, playlist_id)
    if (image_id !== null) requireImage(transaction, project_id, image_id)
    const isTarget =
      playlist_id === null ? eq(covers.pack_id, pack_id ?? '') : eq(covers.playlist_id, playlist_id)
    transaction
      .delete(covers)
      .where(and(eq(covers.project_id, project_id), isTarget))
      .run()
    if (image_id !== null)
      transaction.insert(covers).values({ project_id, playlist_id, pack_id, image_id }).run()
  })
}

function requireImage(database: DatabaseReader, projectId: number, id: number): void {
  const image = database.select().from(imagesTable).where(eq(imagesTable.id, id)).get()
  if (image?.project_id !== projectId || image.deleted_at)
    throw new Error('Image unavailable in this project.')
}
