/*
 * Renders the small player of the footer: the transport buttons, and a button with the current
 * title that opens a popover with the library above the full player. Whether the popover is open
 * is local state, while the song comes from `useMusicPlayer`, whose state is shared, so the footer
 * and the popover act on the same queue.
 */
import MusicNote03Icon from '@hugeicons/core-free-icons/MusicNote03Icon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import { MusicLibraryPanel } from './library/music-library-panel'
import { NowPlaying } from './player/now-playing'
import { TransportButtons } from './player/transport-buttons'
import { useMusicPlayer } from './player/use-music-player'

/** The footer's player. The running time shows only in the panel: nothing moves while the writer types. */
export function MusicPlayerBar({ projectId }: { projectId: number }) {
  const { t } = useTranslation()
  const { current } = useMusicPlayer()
  const [isOpen, setIsOpen] = useState(false)
  // Tells what a press will do. The trigger adds the song's title after a colon, because an
  // `aria-label` replaces the visible title for screen readers.
  const label = t(isOpen ? 'music.closeMusicLibrary' : 'music.musicLibrary')
  return (
    <fieldset aria-label={t('music.musicPlayer')} className="col-start-2 flex items-center">
      <TransportButtons place="footer" />
      <Popover open={isOpen} onOpenChange={setIsOpen}>
        <PopoverTrigger
          className="status-button"
          aria-label={current ? `${label}: ${current.title}` : label}
        >
          <LineIcon icon={MusicNote03Icon} size={14} />
          <span className="max-w-40 truncate">{current?.title ?? t('music.music')}</span>
        </PopoverTrigger>
        <PopoverContent
          side="top"
          aria-label={t('music.musicLibrary')}
          className="h-144 w-176 max-w-(--available-width) gap-3 p-3"
        >
          <MusicLibraryPanel projectId={projectId} />
          <NowPlaying projectId={projectId} />
        </PopoverContent>
      </Popover>
    </fieldset>
  )
}
