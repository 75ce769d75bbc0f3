/*
 * Gives a song's row its buttons: add to a playlist, show credits, mark as favourite and remove.
 * Playlist changes go up through callbacks, while favourites and removal from the library are
 * handled here. The remove button has two meanings: inside a playlist it takes the song out at
 * once, elsewhere it first asks and then deletes the song from the library.
 */
import FavouriteIcon from '@hugeicons/core-free-icons/FavouriteIcon'
import InformationCircleIcon from '@hugeicons/core-free-icons/InformationCircleIcon'
import { openExternalLink } from '@pages/foundation/data/links/external-links'
import { type Song, useRemoveSong } from '@pages/foundation/data/music/music-library'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { Link } from '@pages/foundation/kit/link'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { MusicPlaylist, PackTrack } from '@shared/music/music-records'
import { useState } from 'react'
import { useFavourites } from '../player/player-atoms'

export type PlaylistChoice = {
  /**
   * Needs all playlists and not just the shown one: they fill the menu and are counted for the
   * removal question.
   */
  readonly playlists: readonly MusicPlaylist[]
  readonly onAddToPlaylist: (playlist: MusicPlaylist, songId: number) => void
  /** In a playlist: takes a song out of it, and leaves it in the library. */
  readonly onTakeOut?: (songId: number) => void
}

/** The buttons at the end of a song's row. */
export function SongActions({ song, playlists, ...on }: PlaylistChoice & { song: Song }) {
  const { t } = useTranslation()
  const favourites = useFavourites()
  const remove = useRemoveSong()
  const { id, title } = song
  const isFavourite = favourites.isFavourite(song)
  // Mounts the question on demand, so a long list doesn't carry a dialog for each row.
  const [isAsking, setIsAsking] = useState(false)
  // Number of playlists that hold this song. Above 0, the question uses the text that mentions
  // them, with this count.
  const listCount = playlists.filter(({ tracks }) => tracks.includes(id)).length
  // Hidden by opacity, so the buttons keep their space and can still take keyboard focus, which
  // reveals them. They also stay visible while a popup is open, while the song plays, and on
  // devices without hover. A built-in song gets a remove button inside a playlist but not
  // elsewhere, so it can't be deleted from the library here. After confirming, onSettled closes
  // the question on failure as well as success.
  return (
    <div className="flex w-30 flex-none items-center justify-end opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 group-data-playing:opacity-100 has-data-popup-open:opacity-100 [@media(hover:none)]:opacity-100">
      <DropdownMenu>
        <DropdownMenuTrigger
          render={
            <Button variant="ghost" size="iconXs" aria-label={t('music.songActions', { title })} />
          }
        >
          <Glyph name="plus" />
        </DropdownMenuTrigger>
        <DropdownMenuContent side="left" className="max-w-64">
          <DropdownMenuLabel>{t('music.addToPlaylist')}</DropdownMenuLabel>
          {playlists.map(playlist => (
            <DropdownMenuItem
              key={playlist.id}
              disabled={!song.available || playlist.tracks.includes(id)}
              onClick={() => on.onAddToPlaylist(playlist, id)}
            >
              <span className="truncate">{playlist.name}</span>
            </DropdownMenuItem>
          ))}
          {playlists.length === 0 && (
            <DropdownMenuItem disabled>{t('music.noPlaylists')}</DropdownMenuItem>
          )}
        </DropdownMenuContent>
      </DropdownMenu>
      {song.builtin && <SongCredits track={song.builtin} />}
      <Button
        variant="ghost"
        size="iconXs"
        aria-label={t(isFavourite ? 'music.removeFromFavourites' : 'music.addToFavourites', {
          title,
        })}
        aria-pressed={isFavourite}
        onClick={() => favourites.toggle(song)}
      >
        <LineIcon
          icon={FavouriteIcon}
          size={14}
          className={isFavourite ? 'fill-current' : undefined}
        />
      </Button>
      {(on.onTakeOut || !song.builtin) && (
        <Button
          variant="ghost"
          size="xs"
          aria-label={t('music.removeTrack', { title })}
          disabled={remove.isPending}
          onClick={() => (on.onTakeOut ? on.onTakeOut(id) : setIsAsking(true))}
        >
          {t('common.remove')}
        </Button>
      )}
      {isAsking && (
        <DeleteConfirmDialog
          open
          onOpenChange={setIsAsking}
          title={t('music.removeSongQuestion', { title })}
          description={t(listCount > 0 ? 'music.removeSongFromLists' : 'music.removeSong', {
            count: listCount,
          })}
          confirmText={t('common.remove')}
          loading={remove.isPending}
          onConfirm={() => remove.mutate(id, { onSettled: () => setIsAsking(false) })}
        />
      )}
    </div>
  )
}

/**
 * Rendered for built-in songs alone, whose track record carries the attribution, the changes made
 * and the licence. The same label names both the icon button and the popover, as neither has a
 * visible title. Both links open through openExternalLink instead of navigating the app's own
 * window.
 */
function SongCredits({ track }: { track: PackTrack }) {
  const { t } = useTranslation()
  const label = t('music.creditsAndLicense', { title: track.title })
  return (
    <Popover>
      <PopoverTrigger render={<Button variant="ghost" size="iconXs" aria-label={label} />}>
        <LineIcon icon={InformationCircleIcon} size={14} />
      </PopoverTrigger>
      <PopoverContent side="left" aria-label={label}>
        <p>{track.attribution}</p>
        <p className="text-muted-foreground">{track.changes}</p>
        <p className="flex gap-4 underline">
          <Link onClick={() => openExternalLink(track.sourceUrl)}>{t('music.originalSource')}</Link>
          <Link onClick={() => openExternalLink(track.licenseUrl)}>{track.license}</Link>
        </p>
      </PopoverContent>
    </Popover>
  )
}
