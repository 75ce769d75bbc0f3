import { basename } from 'node:path'
import { getDb } from '@main/db/database'
import { musicTracksTable } from '@shared/db/schemas/music'
import { eq } from 'drizzle-orm'
import { isFile, resolveMusicPath } from './music-folder'
import { packPath, readInstalled, requiredTracks } from './packs/pack-state'
import type { SongFile } from './playlist-folders'

export const readTrackRow = (id: number) =>
  getDb().select().from(musicTracksTable).where(eq(musicTracksTable.id, id)).get()

/** Imported songs and songs of installed collections, by id. Unknown ids are left out. */
export async function findSongFiles(ids: readonly number[]): Promise<SongFile[]> {
  const state = ids.some(id => id < 0) ? await readInstalled() : null
  const packTracks = state && state !== 'damaged' ? requiredTracks(state) : []
  const songs: SongFile[] = []
  for (const id of ids) {
    const row = id > 0 ? readTrackRow(id) : undefined
    const packed = packTracks.find(track => track.id === id)
    if (row) songs.push(await toSongFile(id, row.filename, resolveMusicPath(row.path)))
    if (packed) songs.push(await toSongFile(id, basename(packed.file), packPath(packed.file)))
  }
  return songs
}

/** Null when the id names no song, or its file is missing. */
export const findSongPath = async (id: number) => (await findSongFiles([id]))[0]?.path ?? null

async function toSongFile(id: number, filename: string, path: string | null): Promise<SongFile> {
  return { id, filename, path: path && (await isFile(path)) ? path : null }
}
