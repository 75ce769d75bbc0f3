import { useSaveSongDuration } from '@pages/foundation/data/music/music-library'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useWorkUnderWay } from '@pages/foundation/saves/work-under-way'
import { useTranslation } from '@pages/foundation/texts/translate'
import { AUDIO_SCHEME } from '@shared/music/music-records'
import { clamp } from '@shared/utils/clamp'
import { useAtom, useAtomValue, useSetAtom } from 'jotai'
import { useEffect, useRef } from 'react'
import { EMPTY_QUEUE } from './play-queue'
import { audioAtom, mutedAtom, playingAtom, queueAtom, volumeAtom } from './player-atoms'
import { useMusicPlayer } from './use-music-player'

/** The only audio element. Not part of the footer, which zen mode hides. */
export function MusicPlayback() {
  const { t } = useTranslation()
  const { current, playing, next } = useMusicPlayer()
  const [audio, setAudio] = useAtom(audioAtom)
  const setPlaying = useSetAtom(playingAtom)
  const setQueue = useSetAtom(queueAtom)
  const volume = useAtomValue(volumeAtom)
  const muted = useAtomValue(mutedAtom)
  const saveDuration = useSaveSongDuration()
  /** Songs that failed since one last played, so that a queue of broken files comes to an end. */
  const failed = useRef(new Set<number>())
  const src = current && `${AUDIO_SCHEME}://${current.builtin ? 'pack' : 'track'}/${current.id}`

  useWorkUnderWay(playing)

  useEffect(() => {
    if (!audio) return
    if (playing && src) {
      audio.play().catch((error: DOMException) => {
        // A new source aborts the start, and one that cannot be played raises `error`.
        if (error.name === 'NotAllowedError') setPlaying(false)
      })
      return
    }
    audio.pause()
    setPlaying(false)
  }, [audio, playing, src, setPlaying])

  useEffect(() => {
    if (audio) audio.volume = clamp(volume, 0, 1)
  }, [audio, volume])

  useEffect(() => () => setQueue(EMPTY_QUEUE), [setQueue])

  return (
    <audio
      ref={setAudio}
      src={src}
      muted={muted}
      onEnded={() => next({ hasEnded: true })}
      // The system's media keys drive the element directly.
      onPause={({ currentTarget: { paused, ended, error } }) =>
        paused && !ended && !error && setPlaying(false)
      }
      onPlaying={({ currentTarget }) => {
        failed.current.clear()
        setPlaying(!currentTarget.paused)
      }}
      onError={() => {
        if (!current) return
        if (failed.current.size === 0 || failed.current.has(current.id))
          toast.warning(t('music.skippedUnplayable'))
        next({ without: failed.current.add(current.id) })
      }}
      onLoadedMetadata={({ currentTarget: { duration: seconds, currentSrc } }) => {
        if (!current || current.builtin || currentSrc !== src || !Number.isFinite(seconds)) return
        if (Math.round(seconds) !== current.duration)
          saveDuration.mutate({ id: current.id, seconds })
      }}
    />
  )
}
