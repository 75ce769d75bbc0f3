/*
 * Shows the position in the current song and lets the writer move it. The audio element holds the
 * truth: its events make React read the time and the length again, and the slider writes only to
 * the element, whose `seeking` event brings the new position back here.
 */
import type { Song } from '@pages/foundation/data/music/music-library'
import { Slider } from '@pages/foundation/kit/fields/slider'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useAtomValue } from 'jotai'
import { useCallback, useSyncExternalStore } from 'react'
import { audioAtom } from './player-atoms'
import { formatSongTime } from './song-time'

/** Reads the time from the audio element itself, so that nothing else renders while a song plays. */
export function SeekBar({ song }: { song: Song | undefined }) {
  const { t } = useTranslation()
  const audio = useAtomValue(audioAtom)
  // Stays the same function while the element does; a new one on each render would make React
  // subscribe again each time.
  const follow = useCallback(
    (onChange: () => void) => {
      // The controller has a `signal` property, so it can serve as the listeners' options, and one
      // abort removes them all.
      const listening = new AbortController()
      for (const event of ['timeupdate', 'seeking', 'durationchange', 'emptied'])
        audio?.addEventListener(event, onChange, listening)
      return () => listening.abort()
    },
    [audio],
  )
  // Whole seconds keep the renders few: 61.2 and 61.8 both read as 61, and an unchanged snapshot
  // renders nothing.
  const time = useSyncExternalStore(follow, () => Math.floor((song && audio?.currentTime) || 0))
  const measured = useSyncExternalStore(follow, () => (song && audio?.duration) || 0)
  // An unknown length is NaN, which became 0 above, and an endless one is not finite. In both
  // cases the stored length stands in, and if that is missing too, 0 disables the slider.
  const duration = (Number.isFinite(measured) && measured) || song?.duration || 0
  const texts = { time: formatSongTime(time), duration: formatSongTime(Math.round(duration)) }
  return (
    <div className="flex items-center gap-2 text-xs text-muted-foreground tabular-nums">
      {texts.time}
      <Slider
        className="flex-1"
        title={t('music.seekHint')}
        max={Math.max(1, Math.floor(duration))}
        value={time}
        disabled={duration === 0}
        getAriaLabel={() => t('music.seekHint')}
        getAriaValueText={() => t('music.timeOfDuration', texts)}
        onValueChange={seconds => {
          if (audio) audio.currentTime = Number(seconds)
        }}
      />
      {texts.duration}
    </div>
  )
}
