/*
 * Serves the music library: importing and removing tracks, playlists with their images and songs,
 * and installable packs. Requests that change playlists refuse bad input with a message, while
 * some about durations, artwork and the pack list swap it for a fallback value. The shell is
 * passed in because importing by `files` or `folder` needs it.
 */
import type { Shell } from '@desktop-shell'
import { importMusic, insertFiles } from '@main/api/music/import-music'
import { installMusicPack } from '@main/api/music/packs/install-pack'
import { listMusicPacks } from '@main/api/music/packs/list-packs'
import { collectionIdSchema } from '@main/api/music/packs/pack-manifest'
import { removeMusicPack } from '@main/api/music/packs/remove-pack'
import { setMusicPlaylistImage } from '@main/api/music/playlist-covers'
import {
  createMusicPlaylist,
  listMusicPlaylists,
  removeMusicPlaylist,
  renameMusicPlaylist,
  setMusicPlaylistTracks,
} from '@main/api/music/playlists'
import { getMusicTrackArtwork } from '@main/api/music/track-artwork'
import { listMusicTracks, removeMusicTrack, updateMusicDuration } from '@main/api/music/tracks'
import { checked } from '@main/ipc/handler-table'
import { MAX_DROPPED_MUSIC_FILES, MAX_PLAYLIST_NAME_LENGTH } from '@shared/music/music-records'
import { z } from 'zod'

/**
 * One message covers text, fractions, zero and negative numbers alike.
 */
const id = (message: string) => z.int(message).positive(message)
const projectId = id('Project unavailable.')
const playlistId = id('Invalid playlist.')

const badName = `Playlist name must be 1–${MAX_PLAYLIST_NAME_LENGTH} characters.`
/**
 * The name is trimmed before it is measured, so one made of spaces counts as empty and is refused.
 */
const nameSchema = z.string(badName).trim().min(1, badName).max(MAX_PLAYLIST_NAME_LENGTH, badName)

const badDrop = 'Invalid dropped files.'
/**
 * Limits both the length of each path and the number of files. An empty list passes.
 */
const droppedPathsSchema = z
  .array(z.string(badDrop).max(4096, badDrop), badDrop)
  .max(MAX_DROPPED_MUSIC_FILES, badDrop)

const badSongs = 'Invalid songs.'
/**
 * Only zero is ruled out; a negative whole number such as -3 is a valid song ID here, so the
 * stricter `id` helper would refuse songs that this accepts.
 */
const songIdSchema = z.int(badSongs).refine(songId => songId !== 0, badSongs)
/**
 * An empty list is allowed, and so is the same song more than once.
 */
const songIdsSchema = z.array(songIdSchema, badSongs).max(1000, badSongs).readonly()

/** For requests that ignore a bad id: 0 names no song. */
const lenientSongId = z.int().catch(0)

/**
 * A duration that is not a number arrives as -1, and a pack list argument that is not a boolean
 * counts as false. For `setMusicPlaylistImage`, the playlist, collection and image may each be
 * null, but the project may not. Dropped files go straight to `insertFiles`, without the shell.
 */
export const createMusicIpcHandlers = (shell: Shell) => ({
  listMusicTracks,
  importMusic: checked([z.enum(['files', 'folder'], 'Invalid import mode')], mode =>
    importMusic(shell, mode),
  ),
  importDroppedMusic: checked([droppedPathsSchema], insertFiles),
  removeMusicTrack: checked([id('Invalid track')], removeMusicTrack),
  updateMusicDuration: checked([lenientSongId, z.number().catch(-1)], updateMusicDuration),
  getMusicTrackArtwork: checked([lenientSongId], getMusicTrackArtwork),
  listMusicPlaylists: checked([projectId], listMusicPlaylists),
  createMusicPlaylist: checked([nameSchema], createMusicPlaylist),
  renameMusicPlaylist: checked([playlistId, nameSchema], renameMusicPlaylist),
  removeMusicPlaylist: checked([playlistId], removeMusicPlaylist),
  setMusicPlaylistImage: checked(
    [
      projectId,
      playlistId.nullable(),
      collectionIdSchema.nullable(),
      id('Image unavailable in this project.').nullable(),
    ],
    setMusicPlaylistImage,
  ),
  setMusicPlaylistTracks: checked([playlistId, songIdsSchema], setMusicPlaylistTracks),
  listMusicPacks: checked([z.boolean().catch(false)], listMusicPacks),
  installMusicPack: checked([collectionIdSchema], installMusicPack),
  removeMusicPack: checked([collectionIdSchema], removeMusicPack),
})
