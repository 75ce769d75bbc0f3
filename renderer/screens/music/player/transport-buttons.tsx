/*
 * Draws the three transport commands from one list, so that the footer and the panel differ only
 * in looks. What the buttons do, and whether there is a song to act on, comes from
 * `useMusicPlayer`.
 */
import NextIcon from '@hugeicons/core-free-icons/NextIcon'
import PauseIcon from '@hugeicons/core-free-icons/PauseIcon'
import PlayIcon from '@hugeicons/core-free-icons/PlayIcon'
import PreviousIcon from '@hugeicons/core-free-icons/PreviousIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useMusicPlayer } from './use-music-player'

/** Previous, play or pause, and next. */
export function TransportButtons({ place }: { place: 'footer' | 'panel' }) {
  const { t } = useTranslation()
  const { current, playing, canPlay, toggle, next, previous } = useMusicPlayer()
  // Play and pause share one key, so React keeps the same button when the state changes, and
  // keyboard focus stays on it.
  const commands = [
    { key: 'previous', label: t('music.previousTrack'), icon: PreviousIcon, run: previous },
    playing
      ? { key: 'toggle', label: t('common.shared.pause'), icon: PauseIcon, run: toggle }
      : { key: 'toggle', label: t('music.play'), icon: PlayIcon, run: toggle },
    { key: 'next', label: t('music.nextTrack'), icon: NextIcon, run: next },
  ]
  const isInFooter = place === 'footer'
  // Play needs only some playable song, as it can start the library by itself, while the other two
  // need a current one. `run` is called without arguments, so that the click event does not reach
  // `next` as its options.
  return commands.map(({ key, label, icon, run }) => (
    <Button
      key={key}
      variant={isInFooter ? 'invisible' : 'ghost'}
      size={isInFooter ? 'iconXs' : 'iconSm'}
      className={isInFooter ? 'hover:bg-(--wash) hover:text-(--shell-foreground)' : undefined}
      tooltip={label}
      disabled={key === 'toggle' ? !canPlay : !current}
      onClick={() => run()}
    >
      <LineIcon icon={icon} size={isInFooter ? 14 : 16} />
    </Button>
  ))
}
