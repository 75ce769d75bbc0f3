/*
 * Shows the top of a collection or playlist: its cover, title and description, the actions that
 * suit its kind, and buttons to play or shuffle it. Playing hands the ids of the shown songs to
 * the player together with the list's id as the source, by which the filter column marks the list
 * that is playing. The cover is the image chosen in the project, or else the collection's own
 * picture.
 */
import Image01Icon from '@hugeicons/core-free-icons/Image01Icon'
import InformationCircleIcon from '@hugeicons/core-free-icons/InformationCircleIcon'
import PlayIcon from '@hugeicons/core-free-icons/PlayIcon'
import RefreshIcon from '@hugeicons/core-free-icons/RefreshIcon'
import ShuffleIcon from '@hugeicons/core-free-icons/ShuffleIcon'
import { ImageSelectorDialog } from '@pages/features/images/image-selector-dialog'
import { useProjectImages } from '@pages/foundation/data/images/project-images'
import { openExternalLink } from '@pages/foundation/data/links/external-links'
import type { Song } from '@pages/foundation/data/music/music-library'
import { useSetListCover } from '@pages/foundation/data/music/music-playlists'
import { cssUrl } from '@pages/foundation/format/numbers'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { AUDIO_SCHEME } from '@shared/music/music-records'
import { useSetAtom } from 'jotai'
import { useState } from 'react'
import { shuffleAtom } from '../player/player-atoms'
import { useMusicPlayer } from '../player/use-music-player'
import { CollectionDownloadButton, PlaylistButtons } from './list-actions'
import type { MusicList } from './music-lists'

type CoverProps = { readonly projectId: number; readonly list: MusicList }
type HeaderProps = CoverProps & { readonly songs: readonly Song[]; readonly onDeleted: () => void }

export function MusicListHeader({ projectId, list, songs, onDeleted }: HeaderProps) {
  const { t } = useTranslation()
  const { select } = useMusicPlayer()
  const setShuffle = useSetAtom(shuffleAtom)
  // Unavailable songs can't be the starting point, but their ids still go into the queue below,
  // which keeps it equal to the rows shown.
  const playable = songs.filter(song => song.available)
  const play = (shuffle: boolean) => {
    // Math.random stays below 1, so the index stays in range: with 3 playable songs, 0.5 gives 1.5
    // and so index 1. Plain play takes index 0, the first available song, which need not be the
    // first row.
    const first = playable[shuffle ? Math.floor(Math.random() * playable.length) : 0]
    setShuffle(shuffle)
    select(
      first?.id,
      songs.map(song => song.id),
      list.id,
    )
  }
  // Disables both play buttons, so play isn't reached from them with an empty array.
  const cannotPlay = playable.length === 0
  return (
    <header className="flex-none">
      <ListCover {...{ projectId, list }} />
      <div className="flex items-center gap-1 px-3 py-2">
        <div className="min-w-0 flex-1">
          <h2 className="truncate font-serif text-lg" title={list.title}>
            {list.title}
          </h2>
          <p className="line-clamp-2 text-xs text-muted-foreground">
            {list.collection?.description ?? t('music.yourSongs')}
          </p>
        </div>
        {list.collection && <CollectionDownloadButton collection={list.collection} />}
        {list.playlist && <PlaylistButtons playlist={list.playlist} onDeleted={onDeleted} />}
        <Button
          size="iconSm"
          tooltip={t('music.play')}
          disabled={cannotPlay}
          onClick={() => play(false)}
        >
          <LineIcon icon={PlayIcon} />
        </Button>
        <Button
          variant="ghost"
          size="iconSm"
          tooltip={t('music.shuffle')}
          disabled={cannotPlay}
          onClick={() => play(true)}
        >
          <LineIcon icon={ShuffleIcon} />
        </Button>
      </div>
    </header>
  )
}

/**
 * The const assertion keeps the literal types, which a plain object would widen to string when
 * spread into Button.
 */
const COVER_BUTTON = {
  variant: 'outline',
  size: 'iconSm',
  className: 'rounded-full bg-popover',
} as const

function ListCover({ projectId, list: { imageId, collection, playlist } }: CoverProps) {
  const { t } = useTranslation()
  const [isPicking, setIsPicking] = useState(false)
  // A list is either a playlist or a collection, so one of the two ids is null and the other says
  // whose cover is set.
  const { mutate: setCover } = useSetListCover(
    projectId,
    playlist?.id ?? null,
    collection?.id ?? null,
  )
  // Passes null in place of the project id when no cover was chosen. The result is also undefined
  // while the images load, or if the chosen one is not among them.
  const chosen = useProjectImages(imageId && projectId).data?.find(image => image.id === imageId)
  // Falls back to the collection's picture under the app's own scheme: an image "dawn.jpg" ends in
  // "://cover/dawn.jpg". A playlist has no such picture, so it shows the plain background.
  const cover = chosen?.url ?? (collection?.image && `${AUDIO_SCHEME}://cover/${collection.image}`)
  // The empty object lets a playlist, which has no collection, pass through with both values
  // undefined.
  const { imageAttribution: attribution, imageSourceUrl } = collection ?? {}
  // The restore button goes by imageId and not by the image found, so a choice whose image is
  // missing can still be undone. The credit belongs to the collection's picture and is hidden
  // while a chosen image covers it.
  return (
    <div
      className="flex h-24 items-start justify-end gap-1 bg-muted bg-cover bg-center p-2"
      style={{ backgroundImage: cover ? cssUrl(cover) : undefined }}
    >
      <ImageSelectorDialog
        useDialog
        projectId={projectId}
        open={isPicking}
        onOpenChange={setIsPicking}
        selectedImageId={imageId}
        onImageChange={id => setCover(id)}
      >
        <Button {...COVER_BUTTON} tooltip={t('music.changeBackgroundImage')}>
          <LineIcon icon={Image01Icon} />
        </Button>
      </ImageSelectorDialog>
      {imageId !== null && (
        <Button
          {...COVER_BUTTON}
          tooltip={t('music.restoreDefaultBackground')}
          onClick={() => setCover(null)}
        >
          <LineIcon icon={RefreshIcon} />
        </Button>
      )}
      {!chosen && attribution && imageSourceUrl && (
        <Button
          {...COVER_BUTTON}
          role="link"
          aria-label={t('music.imageCredit', { attribution })}
          tooltip={attribution}
          tooltipPosition="left"
          onClick={() => openExternalLink(imageSourceUrl)}
        >
          <LineIcon icon={InformationCircleIcon} />
        </Button>
      )}
    </div>
  )
}
