/*
 * Lays out the full player: artwork and title, then shuffle, transport and repeat, then the
 * volume, with the seek bar below. Shuffle, repeat, volume and mute go into shared atoms, from
 * which the choice of the next song and the audio element pick them up. Without a current song the
 * layout stays, with an icon for the artwork and no title.
 */
import MusicNote03Icon from '@hugeicons/core-free-icons/MusicNote03Icon'
import RepeatIcon from '@hugeicons/core-free-icons/RepeatIcon'
import RepeatOne01Icon from '@hugeicons/core-free-icons/RepeatOne01Icon'
import ShuffleIcon from '@hugeicons/core-free-icons/ShuffleIcon'
import VolumeHighIcon from '@hugeicons/core-free-icons/VolumeHighIcon'
import VolumeOffIcon from '@hugeicons/core-free-icons/VolumeOffIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Slider } from '@pages/foundation/kit/fields/slider'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useAtom } from 'jotai'
import { mutedAtom, repeatAtom, shuffleAtom, volumeAtom } from './player-atoms'
import { SeekBar } from './seek-bar'
import { TransportButtons } from './transport-buttons'
import { useMusicPlayer } from './use-music-player'
import { useNowPlayingArtwork } from './use-now-playing-artwork'

/**
 * The repeat button looks up the next mode under the current one, so each `RepeatMode` needs a key
 * here. Three presses lead from off through all and one back to off.
 */
const NEXT_REPEAT_MODE = { off: 'all', all: 'one', one: 'off' } as const

/** The whole player, below the library. */
export function NowPlaying({ projectId }: { projectId: number }) {
  const { t } = useTranslation()
  const { current } = useMusicPlayer()
  const artwork = useNowPlayingArtwork(projectId)
  // Both modes are read when a next song is chosen. A change leaves the current song alone and
  // counts from the next choice on.
  const [shuffle, setShuffle] = useAtom(shuffleAtom)
  const [repeat, setRepeat] = useAtom(repeatAtom)
  return (
    <section aria-label={t('music.nowPlaying')} className="grid grid-cols-1 gap-2">
      <div className="grid grid-cols-[1fr_auto_1fr] items-center gap-4">
        <div className="flex min-w-0 items-center gap-2">
          <span className="grid size-9 flex-none place-items-center overflow-hidden rounded-sm bg-muted text-muted-foreground">
            {artwork ? (
              <img src={artwork} alt="" className="size-9 object-cover" />
            ) : (
              <LineIcon icon={MusicNote03Icon} />
            )}
          </span>
          <div className="min-w-0">
            <p className="truncate font-semibold" title={current?.title}>
              {current?.title}
            </p>
            <p className="truncate text-xs text-muted-foreground">{current?.builtin?.artist}</p>
          </div>
        </div>
        <div className="flex items-center gap-1">
          <Button
            variant="ghost"
            size="iconSm"
            tooltip={t('music.shuffle')}
            aria-pressed={shuffle}
            onClick={() => setShuffle(!shuffle)}
          >
            <LineIcon icon={ShuffleIcon} />
          </Button>
          <TransportButtons place="panel" />
          <Button
            variant="ghost"
            size="iconSm"
            tooltip={t(`music.repeat.${repeat}`)}
            aria-pressed={repeat !== 'off'}
            data-every-click
            onClick={() => setRepeat(NEXT_REPEAT_MODE[repeat])}
          >
            <LineIcon icon={repeat === 'one' ? RepeatOne01Icon : RepeatIcon} />
          </Button>
        </div>
        <VolumeControls />
      </div>
      <SeekBar song={current} />
    </section>
  )
}

/**
 * The volume is kept from 0 to 1 and shown as a percentage, so 0.8 puts the slider at 80. Mute is
 * a flag of its own: it shows the slider at 0 but leaves the stored volume as it was, and unmuting
 * brings that back.
 */
function VolumeControls() {
  const { t } = useTranslation()
  const [volume, setVolume] = useAtom(volumeAtom)
  const [muted, setMuted] = useAtom(mutedAtom)
  return (
    <fieldset
      aria-label={t('music.volumeControls')}
      className="flex items-center justify-end gap-1"
    >
      <Button
        variant="ghost"
        size="iconSm"
        tooltip={t(muted ? 'music.unmute' : 'music.mute')}
        onClick={() => setMuted(!muted)}
      >
        <LineIcon icon={muted ? VolumeOffIcon : VolumeHighIcon} />
      </Button>
      <Slider
        className="w-24"
        value={muted ? 0 : Math.round(volume * 100)}
        getAriaLabel={() => t('music.volume')}
        onValueChange={percent => {
          setVolume(Number(percent) / 100)
          // Moving the slider also ends the mute. Otherwise the slider would stay at 0, which it
          // shows for a muted player whatever the volume is.
          setMuted(false)
        }}
      />
    </fieldset>
  )
}
