/*
 * Draws the column of list choices beside the songs: the whole library, the favourites, then the
 * collections and playlists, with a button for a new playlist below. The chosen id belongs to the
 * parent, so a click reports an id and the new filter comes back as a prop. Playlist entries also
 * accept songs dragged from the song list. The dragged id arrives through a ref shared with that
 * list, and the parent does the adding.
 */
import VolumeHighIcon from '@hugeicons/core-free-icons/VolumeHighIcon'
import { useIsMusicBusy } from '@pages/foundation/data/music/music-library'
import {
  useCreatePlaylist,
  type useMusicPlaylists,
} from '@pages/foundation/data/music/music-playlists'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { mergeClassNames } from '@pages/foundation/kit/class-names'
import { Glyph } from '@pages/foundation/kit/glyph'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { MusicPlaylist } from '@shared/music/music-records'
import { type DragEvent, type RefObject, useState } from 'react'
import { useMusicPlayer } from '../player/use-music-player'
import { FetchLibrary } from './fetch-library'
import { type MusicList, playlistListId } from './music-lists'
import { PlaylistNameDialog } from './playlist-name-dialog'

type MusicLibraryFiltersProps = {
  readonly filter: string
  readonly onFilterChange: (filter: string) => void
  readonly songCount: number
  readonly favouriteCount: number
  readonly lists: readonly MusicList[]
  readonly playlistQuery: ReturnType<typeof useMusicPlaylists>
  /**
   * Written by the song rows when a drag starts and ends; null means that no song is being
   * dragged.
   */
  readonly draggedId: RefObject<number | null>
  readonly onAddToPlaylist: (playlist: MusicPlaylist, songId: number) => void
}

export function MusicLibraryFilters(props: MusicLibraryFiltersProps) {
  const { filter, onFilterChange, playlistQuery, draggedId, onAddToPlaylist } = props
  const { t } = useTranslation()
  const { current, queue } = useMusicPlayer()
  const isBusy = useIsMusicBusy()
  // Id of the playlist entry under the dragged song, which gets a ring; null when there is none.
  const [dropTarget, setDropTarget] = useState<string | null>(null)
  // Collections and playlists are counted by their track ids, including ids that have no song in
  // the library. A list of 12 ids with 9 songs present shows 12 here but has 9 rows.
  const entries: { id: string; title: string; count: number; playlist?: MusicPlaylist }[] = [
    { id: 'all', title: t('debug.console.filters.all'), count: props.songCount },
    { id: 'favourites', title: t('music.favourites'), count: props.favouriteCount },
    ...props.lists.map(list => ({ ...list, count: list.tracks.length })),
  ]

  // Spread onto playlist entries alone, so a song can't be dropped on a collection, the favourites
  // or the whole library.
  const dropHandlers = (id: string, playlist: MusicPlaylist) => ({
    onDragOver: (event: DragEvent) => {
      // Returning before preventDefault leaves the entry an invalid drop target, so the browser
      // refuses foreign drags, and songs while music work is running.
      if (draggedId.current === null || isBusy) return
      event.preventDefault()
      // Must agree with the effectAllowed that the song row sets, or the browser refuses the drop.
      event.dataTransfer.dropEffect = 'copy'
      setDropTarget(id)
    },
    onDragLeave: () => setDropTarget(null),
    onDrop: (event: DragEvent) => {
      event.preventDefault()
      // The ref still holds the id here, because dragend, which clears it, fires after drop.
      if (draggedId.current !== null) onAddToPlaylist(playlist, draggedId.current)
      setDropTarget(null)
    },
  })

  return (
    <nav
      aria-label={t('music.libraryFilters')}
      className="flex w-44 flex-none flex-col gap-0.5 overflow-y-auto border-e border-border p-1"
    >
      {playlistQuery.isLoading && (
        <p role="status" className="px-2 text-xs text-muted-foreground">
          {t('music.loadingPlaylists')}
        </p>
      )}
      {playlistQuery.isError && (
        <button
          type="button"
          className="px-2 text-start text-xs text-destructive"
          onClick={() => playlistQuery.refetch()}
        >
          {t('music.playlistsLoadFailed')}
        </button>
      )}
      {entries.map(({ id, title, count, playlist }) => (
        <button
          key={id}
          type="button"
          title={title}
          aria-pressed={id === filter}
          className={mergeClassNames(
            'flex h-7 flex-none items-center gap-1.5 rounded-sm px-2 text-start hover:bg-(--wash) aria-pressed:bg-(--wash) aria-pressed:font-semibold',
            id === dropTarget && 'ring-2 ring-ring',
          )}
          onClick={() => onFilterChange(id)}
          {...(playlist && dropHandlers(id, playlist))}
        >
          <span className="flex-1 truncate">{title}</span>
          {current && queue.source === id && (
            <span role="img" aria-label={t('music.nowPlaying')}>
              <LineIcon icon={VolumeHighIcon} size={14} className="text-primary-text" />
            </span>
          )}
          <span className="text-xs font-normal text-muted-foreground tabular-nums">{count}</span>
        </button>
      ))}
      <NewPlaylistButton onCreated={id => onFilterChange(playlistListId(id))} />
      <div className="mt-auto pt-2">
        <FetchLibrary />
      </div>
    </nav>
  )
}

/**
 * Hands the promise to the dialog, so a failed creation keeps it open. On success an id such as 7
 * becomes the filter "playlist:7", the form that buildLists also uses.
 */
function NewPlaylistButton({ onCreated }: { onCreated: (id: number) => void }) {
  const { t } = useTranslation()
  const create = useCreatePlaylist()
  return (
    <PlaylistNameDialog
      mode="create"
      name=""
      onSave={name => create.mutateAsync(name).then(onCreated)}
    >
      <Button variant="ghost" size="sm" className="flex-none justify-start px-2">
        <Glyph name="plus" />
        {t('music.newPlaylist')}
      </Button>
    </PlaylistNameDialog>
  )
}
