import { randomUUID } from 'node:crypto'
import { constants, existsSync } from 'node:fs'
import { copyFile, lstat, rename, rm } from 'node:fs/promises'
import { extname, join } from 'node:path'
import { getDb } from '@main/db/database'
import { removePath } from '@main/storage/paths'
import { musicPlaylistsTable, musicPlaylistTracksTable } from '@shared/db/schemas/music'
import { cutToBytes } from '@shared/storage/file-name'
import { eq } from 'drizzle-orm'
import { createMusicFolder, musicFolder, warnAs } from './music-folder'

/*
 * Each playlist is also a folder of song copies that the writer can open elsewhere. Only files with the
 * exact name of a copy are touched: the writer may keep others there.
 */

type Playlist = Pick<typeof musicPlaylistsTable.$inferSelect, 'id' | 'name'>
type SongName = { readonly id: number; readonly filename: string }
/** `path` is null while the song's file is missing. */
export type SongFile = SongName & { readonly path: string | null }

// biome-ignore lint/suspicious/noControlCharactersInRegex: no file name may hold them
const FORBIDDEN = /[<>:"/\\|?*\u0000-\u001f]/g
const MAX_FOLDER_NAME_LENGTH = 70
/** Leaves room within 255 bytes for an id in front, and for the suffix of a staged removal. */
const MAX_NAME_BYTES = 190

export const readPlaylistRows = () =>
  getDb().select().from(musicPlaylistsTable).orderBy(musicPlaylistsTable.id).all()

export function playlistDirectory({ id, name }: Playlist): string {
  const cleaned = [...name.replace(FORBIDDEN, '-')].slice(0, MAX_FOLDER_NAME_LENGTH).join('')
  const fitting = cutToBytes(cleaned, MAX_NAME_BYTES).replace(/[. ]+$/, '')
  return join(musicFolder('playlists'), `${id}-${fitting || 'Playlist'}`)
}

function copyPath(playlist: Playlist, { id, filename }: SongName): string {
  const cleaned = filename.replace(FORBIDDEN, '-')
  const extension = extname(cleaned)
  const stem = cutToBytes(cleaned.slice(0, cleaned.length - extension.length), MAX_NAME_BYTES)
  return join(playlistDirectory(playlist), `${id}-${stem}${extension}`)
}

const isRealFolder = async (path: string) => (await lstat(path).catch(() => null))?.isDirectory()

export async function createPlaylistFolder(playlist: Playlist): Promise<void> {
  const folder = playlistDirectory(playlist)
  if (!existsSync(folder)) await createMusicFolder(folder)
  if (!(await isRealFolder(folder))) throw new Error('Invalid playlist folder.')
}

/** Copies only what the folder lacks. When a copy or `save` fails, the folder is left as it was. */
export async function updatePlaylistFiles(
  playlist: Playlist,
  { kept, dropped }: { kept: readonly SongFile[]; dropped: readonly SongName[] },
  save: () => void,
): Promise<void> {
  await createPlaylistFolder(playlist)
  const added: SongName[] = []
  try {
    for (const song of kept) if (await addCopy(playlist, song)) added.push(song)
    save()
  } catch (error) {
    await removeCopies(playlist, added)
    throw error
  }
  await removeCopies(playlist, dropped).catch(warnAs('Could not clean up playlist song copies'))
}

export async function addTrackToPlaylistFolders(song: SongFile): Promise<void> {
  const members = musicPlaylistTracksTable
  const holders = getDb()
    .select({ id: musicPlaylistsTable.id, name: musicPlaylistsTable.name })
    .from(musicPlaylistsTable)
    .innerJoin(members, eq(members.playlist_id, musicPlaylistsTable.id))
    .where(eq(members.track_id, song.id))
    .all()
  for (const playlist of holders) {
    await createPlaylistFolder(playlist)
    await addCopy(playlist, song)
  }
}

export async function removeTrackFromPlaylistFolders(song: SongName): Promise<void> {
  for (const playlist of readPlaylistRows()) {
    if (await isRealFolder(playlistDirectory(playlist))) await removeCopies(playlist, [song])
  }
}

/** Returns whether a copy was made. It gets its name only when it is whole. */
async function addCopy(playlist: Playlist, song: SongFile): Promise<boolean> {
  const target = copyPath(playlist, song)
  if (!song.path || existsSync(target)) return false
  const temporary = join(musicFolder('playlists'), `.playlist-${randomUUID()}`)
  try {
    await copyFile(song.path, temporary, constants.COPYFILE_FICLONE)
    await rename(temporary, target)
    return true
  } finally {
    await removePath(temporary)
  }
}

async function removeCopies(playlist: Playlist, songs: readonly SongName[]): Promise<void> {
  for (const song of songs) await rm(copyPath(playlist, song), { force: true })
}
