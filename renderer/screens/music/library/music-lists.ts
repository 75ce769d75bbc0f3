import type { Song } from '@pages/foundation/data/music/music-library'
import type { WindowApi } from '@pages/foundation/data/window-api'
import type { MusicCollection, MusicPlaylist } from '@shared/music/music-records'

type PlaylistData = Awaited<ReturnType<WindowApi['listMusicPlaylists']>>

/** A collection or a playlist. The two other list ids, "all" and "favourites", name neither. */
export type MusicList = {
  readonly id: string
  readonly title: string
  readonly tracks: readonly number[]
  /** The cover that the project chose. */
  readonly imageId: number | null
  readonly collection?: MusicCollection
  readonly playlist?: MusicPlaylist
}

export const playlistListId = (id: number) => `playlist:${id}`

export function buildLists(
  collections: readonly MusicCollection[],
  data: PlaylistData | undefined,
): MusicList[] {
  return [
    ...collections.map(collection => ({
      id: `collection:${collection.id}`,
      title: collection.title,
      tracks: collection.tracks,
      imageId: data?.packImages.find(cover => cover.pack_id === collection.id)?.image_id ?? null,
      collection,
    })),
    ...(data?.playlists ?? []).map(playlist => ({
      id: playlistListId(playlist.id),
      title: playlist.name,
      tracks: playlist.tracks,
      imageId: playlist.image_id,
      playlist,
    })),
  ]
}

/** Ids whose song is not in the library are left out. */
export function songsOfList(list: MusicList, library: readonly Song[]): Song[] {
  const byId = new Map(library.map(song => [song.id, song]))
  return list.tracks.flatMap(id => byId.get(id) ?? [])
}
