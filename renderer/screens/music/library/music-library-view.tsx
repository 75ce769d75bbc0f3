/*
 * Joins the list column to the songs of the chosen list. The filter id is looked up among the
 * collections and playlists; the rows come from that list, or from the library itself for "all"
 * and "favourites". Changes to a playlist's tracks, whether by drop, menu or remove button, pass
 * through the two functions here, which send the complete new track list.
 */
import { useIsMusicBusy, useMusicLibrary } from '@pages/foundation/data/music/music-library'
import {
  useMusicPlaylists,
  useSetPlaylistTracks,
} from '@pages/foundation/data/music/music-playlists'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { MusicPlaylist } from '@shared/music/music-records'
import { useRef } from 'react'
import { useFavourites } from '../player/player-atoms'
import { MusicLibraryFilters } from './music-library-filters'
import { MusicListHeader } from './music-list-header'
import { buildLists, type MusicList, songsOfList } from './music-lists'
import { MusicSongList } from './music-song-list'

type MusicLibraryViewProps = {
  readonly projectId: number
  /** "all", "favourites", or the id of a list. */
  readonly filter: string
  readonly onFilterChange: (filter: string) => void
}

export function MusicLibraryView({ projectId, filter, onFilterChange }: MusicLibraryViewProps) {
  const { t } = useTranslation()
  const { songs, collections, catalogError } = useMusicLibrary()
  const playlistQuery = useMusicPlaylists(projectId)
  const setTracks = useSetPlaylistTracks()
  const isBusy = useIsMusicBusy()
  const { isFavourite } = useFavourites()
  // A ref and not state: the rows write it and the filters read it inside drag events, so no
  // render is needed.
  const draggedId = useRef<number | null>(null)

  const favourites = songs.filter(isFavourite)
  // Without playlist data this holds the collections alone, so the library can be browsed before
  // the playlists arrive.
  const lists = buildLists(collections, playlistQuery.data)
  const list = lists.find(({ id }) => id === filter)
  // An id that matches nothing, such as that of a deleted playlist, gives no rows and falls
  // through to the empty text.
  const rows = list ? songsOfList(list, songs) : ({ all: songs, favourites }[filter] ?? [])

  // Appends at the end and ignores duplicates: with tracks [4, 9], song 7 sends [4, 9, 7] and song
  // 9 sends nothing. The busy check matters here because a drop can't be disabled like a button.
  const addToPlaylist = ({ id, tracks }: MusicPlaylist, songId: number) => {
    if (!isBusy && !tracks.includes(songId)) setTracks.mutate({ id, tracks: [...tracks, songId] })
  }
  const takeOut = ({ id, tracks }: MusicPlaylist, songId: number) => {
    if (!isBusy) setTracks.mutate({ id, tracks: tracks.filter(track => track !== songId) })
  }

  // The keys remount the header and the rows when the list changes, so an open cover picker or a
  // scroll position doesn't carry over. The "songs of" prefix keeps the two sibling keys apart,
  // since list.id equals the filter.
  return (
    <div className="flex h-full overflow-hidden rounded-md border border-border">
      <MusicLibraryFilters
        {...{ filter, onFilterChange, lists, playlistQuery, draggedId }}
        songCount={songs.length}
        favouriteCount={favourites.length}
        onAddToPlaylist={addToPlaylist}
      />
      <div className="flex min-w-0 flex-1 flex-col">
        {list && (
          <MusicListHeader
            key={list.id}
            {...{ projectId, list }}
            songs={rows}
            onDeleted={() => onFilterChange('all')}
          />
        )}
        {rows.length > 0 ? (
          <MusicSongList
            key={`songs of ${filter}`}
            songs={rows}
            source={filter}
            playlists={playlistQuery.data?.playlists ?? []}
            draggedId={draggedId}
            onAddToPlaylist={addToPlaylist}
            onTakeOut={list?.playlist && (songId => takeOut(list.playlist!, songId))}
          />
        ) : (
          <p className="m-auto p-4 text-center text-muted-foreground">
            {t(emptyText(filter, list))}
          </p>
        )}
        {list && catalogError && (
          <p role="status" className="px-3 py-2 text-xs text-muted-foreground">
            {t('music.downloadsUnavailable')}
          </p>
        )}
      </div>
    </div>
  )
}

/**
 * A known list is empty for a different reason by kind: a playlist needs songs added, a collection
 * needs its files installed. The last text covers ids that match no list.
 */
function emptyText(filter: string, list: MusicList | undefined) {
  if (list) return list.playlist ? 'music.addSongsToPlaylist' : 'music.installCollectionToSeeSongs'
  if (filter === 'all') return 'music.emptyLibrary'
  return filter === 'favourites' ? 'music.emptyFavourites' : 'music.collectionUnavailable'
}
