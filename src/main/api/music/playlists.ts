import { existsSync } from 'node:fs'
import { realpath, rename } from 'node:fs/promises'
import { getDb, inTransaction } from '@main/db/database'
import { removePath } from '@main/storage/paths'
import {
  musicPlaylistTracksTable as members,
  musicPlaylistsTable as playlists,
} from '@shared/db/schemas/music'
import type { MusicPlaylist } from '@shared/music/music-records'
import { eq } from 'drizzle-orm'
import {
  musicFolder,
  reconcileFolder,
  stageForRemoval,
  warnAs,
  withMusicMutation,
} from './music-folder'
import { readCovers, requirePlaylist, requireProject } from './playlist-covers'
import {
  createPlaylistFolder,
  playlistDirectory,
  readPlaylistRows,
  updatePlaylistFiles,
} from './playlist-folders'
import { findSongFiles } from './song-files'

export const listMusicPlaylists = (projectId: number) =>
  withMusicMutation(async () => {
    requireProject(getDb(), projectId)
    const rows = readPlaylistRows()
    await reconcileFolder(musicFolder('playlists'), new Set(rows.map(playlistDirectory)))
    const covers = readCovers(projectId)
    return {
      playlists: rows.map(
        (row): MusicPlaylist => ({
          ...row,
          image_id: covers.find(cover => cover.playlist_id === row.id)?.image_id ?? null,
          tracks: readTrackIds(row.id),
        }),
      ),
      packImages: covers.flatMap(({ pack_id, image_id }) =>
        pack_id ? [{ pack_id, image_id }] : [],
      ),
    }
  })

export const createMusicPlaylist = (name: string) =>
  withMusicMutation(async () => {
    const playlist = inTransaction(tx => tx.insert(playlists).values({ name }).returning().get())
    try {
      await createPlaylistFolder(playlist)
    } catch (error) {
      deletePlaylistRow(playlist.id)
      throw error
    }
    return playlist.id
  })

export const renameMusicPlaylist = (id: number, name: string) =>
  withMusicMutation(async () => {
    const from = playlistDirectory(requirePlaylist(getDb(), id))
    const to = playlistDirectory({ id, name })
    const moves = from !== to && existsSync(from)
    // Where the file system ignores case, a name that differs only in case is the same folder.
    if (moves && existsSync(to) && (await realpath(to)) !== (await realpath(from)))
      throw new Error('Playlist folder already exists.')
    if (moves) await rename(from, to)
    try {
      inTransaction(tx => tx.update(playlists).set({ name }).where(eq(playlists.id, id)).run())
    } catch (error) {
      if (moves) await rename(to, from)
      throw error
    }
  })

export const removeMusicPlaylist = (id: number) =>
  withMusicMutation(async () => {
    const folder = playlistDirectory(requirePlaylist(getDb(), id))
    const staged = await stageForRemoval(folder)
    try {
      deletePlaylistRow(id)
    } catch (error) {
      if (staged) await rename(staged, folder)
      throw error
    }
    if (staged) await removePath(staged).catch(warnAs('Playlist folder cleanup deferred'))
  })

/** A member whose file is missing may stay; a new one must be playable. */
export const setMusicPlaylistTracks = (id: number, trackIds: readonly number[]) =>
  withMusicMutation(async () => {
    const playlist = requirePlaylist(getDb(), id)
    const wanted = [...new Set(trackIds)]
    const before = readTrackIds(id)
    const kept = await findSongFiles(wanted)
    const allowed = new Set([...before, ...kept.filter(song => song.path).map(song => song.id)])
    if (!wanted.every(trackId => allowed.has(trackId))) throw new Error('A song is unavailable.')
    const dropped = await findSongFiles(before.filter(trackId => !wanted.includes(trackId)))
    await updatePlaylistFiles(playlist, { kept, dropped }, () => writeTrackIds(id, wanted))
  })

const readTrackIds = (playlistId: number) =>
  getDb()
    .select({ id: members.track_id })
    .from(members)
    .where(eq(members.playlist_id, playlistId))
    .orderBy(members.position)
    .all()
    .map(member => member.id)

function writeTrackIds(playlist_id: number, trackIds: readonly number[]): void {
  const rows = trackIds.map((track_id, position) => ({ playlist_id, track_id, position }))
  inTransaction(transaction => {
    transaction.delete(members).where(eq(members.playlist_id, playlist_id)).run()
    if (rows.length > 0) transaction.insert(members).values(rows).run()
  })
}

/** Members and covers follow by their foreign keys. */
const deletePlaylistRow = (id: number) =>
  inTransaction(transaction => transaction.delete(playlists).where(eq(playlists.id, id)).run())
