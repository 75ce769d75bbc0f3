/*
 * Lists songs as rows that can be played, paused, dragged to a playlist or changed through their
 * buttons. The virtualizer works out which indexes are in view and where they start; the rows are
 * then placed absolutely inside a list as tall as all songs together. A click either toggles the
 * current song or gives the player a new queue made from the songs shown. Dragging shares the
 * song's id with the filter column through a ref.
 */
import MusicNote03Icon from '@hugeicons/core-free-icons/MusicNote03Icon'
import PauseIcon from '@hugeicons/core-free-icons/PauseIcon'
import PlayIcon from '@hugeicons/core-free-icons/PlayIcon'
import type { Song } from '@pages/foundation/data/music/music-library'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useVirtualizer } from '@tanstack/react-virtual'
import { type RefObject, useRef } from 'react'
import { haveSameIds } from '../player/play-queue'
import { formatSongTime } from '../player/song-time'
import { useMusicPlayer } from '../player/use-music-player'
import { type PlaylistChoice, SongActions } from './song-actions'

/**
 * Pixels, used both for the virtualizer's estimate and as each row's real height. The rows are not
 * measured, so the two must agree: row 10 starts at 360.
 */
const ROW_HEIGHT = 36

type MusicSongListProps = PlaylistChoice & {
  readonly songs: readonly Song[]
  /** The id of the list that is shown. */
  readonly source: string
  readonly draggedId: RefObject<number | null>
}

/** Renders only the rows in view: a folder import has no limit. */
export function MusicSongList({ songs, source, draggedId, ...choice }: MusicSongListProps) {
  const { t } = useTranslation()
  const { current, playing, queue, select, toggle } = useMusicPlayer()
  const scroller = useRef<HTMLDivElement>(null)
  const rows = useVirtualizer({
    count: songs.length,
    getScrollElement: () => scroller.current,
    estimateSize: () => ROW_HEIGHT,
    overscan: 8,
  })
  // Toggles only if the song is current and the queue matches these songs. The same song clicked
  // in a list with other songs starts a new queue, so that playback goes on within the list the
  // user is looking at.
  const activate = (id: number) => {
    const ids = songs.map(song => song.id)
    if (id === current?.id && haveSameIds(ids, queue.ids)) toggle()
    else select(id, ids, source)
  }
  return (
    <div ref={scroller} className="min-h-0 flex-1 overflow-y-auto p-1">
      <ul
        aria-label={t('music.songs')}
        className="relative"
        style={{ height: rows.getTotalSize() }}
      >
        {rows.getVirtualItems().map(({ index, start }) => {
          // The virtualizer counts songs.length, so its indexes stay within the array.
          const song = songs[index]!
          // False for a paused current song too, so its button offers play, and activate then
          // toggles it.
          const isPlaying = playing && song.id === current?.id
          // The position and set size tell assistive technology about rows that are not in the
          // DOM. The data attribute is undefined rather than false, because the styles match its
          // mere presence.
          return (
            <li
              key={song.id}
              aria-posinset={index + 1}
              aria-setsize={songs.length}
              data-playing={isPlaying || undefined}
              className="group absolute inset-x-0 flex items-center gap-2 rounded-sm px-1 hover:bg-(--wash) data-playing:bg-(--wash)"
              style={{ top: start, height: ROW_HEIGHT }}
              draggable={song.available}
              onDragStart={event => {
                event.dataTransfer.effectAllowed = 'copy'
                event.dataTransfer.setData('text/plain', song.title)
                // The id goes through the ref because the browser hides drag data from dragover
                // handlers, which need to know whether a song is being dragged.
                draggedId.current = song.id
              }}
              onDragEnd={() => {
                // Also runs after a cancelled drag; a leftover id would make the filters accept a
                // later foreign drag as this song.
                draggedId.current = null
              }}
            >
              <SongButton {...{ song, isPlaying }} onClick={() => activate(song.id)} />
              <span className="text-xs text-muted-foreground tabular-nums">
                {formatSongTime(song.duration)}
              </span>
              <SongActions song={song} {...choice} />
            </li>
          )
        })}
      </ul>
    </div>
  )
}

type SongButtonProps = {
  readonly song: Song
  readonly isPlaying: boolean
  readonly onClick: () => void
}

function SongButton({ song, isPlaying, onClick }: SongButtonProps) {
  const { t } = useTranslation()
  // The note gives way to the play icon when the whole row is hovered or focused, since the group
  // class sits on the row and not on this button.
  return (
    <button
      type="button"
      aria-label={`${t(isPlaying ? 'common.shared.pause' : 'music.play')} ${song.title}`}
      aria-pressed={isPlaying}
      title={song.available ? song.title : t('music.unavailableFile')}
      disabled={!song.available}
      className="flex min-w-0 flex-1 items-center gap-2 rounded-sm text-start disabled:opacity-45 aria-pressed:font-semibold"
      onClick={onClick}
    >
      <span className="grid size-7 flex-none place-items-center rounded-sm bg-muted text-muted-foreground">
        {isPlaying ? (
          <LineIcon icon={PauseIcon} className="text-primary-text" />
        ) : (
          <>
            <LineIcon
              icon={MusicNote03Icon}
              className="group-focus-within:hidden group-hover:hidden"
            />
            <LineIcon
              icon={PlayIcon}
              className="hidden group-focus-within:block group-hover:block"
            />
          </>
        )}
      </span>
      <span className="truncate">{song.title}</span>
    </button>
  )
}
