import { useCallback, useEffect, useEffectEvent, useState } from 'react'

export const HISTORY_PLAYBACK_SPEEDS = [1, 2, 4, 8] as const
export type PlaybackSpeed = (typeof HISTORY_PLAYBACK_SPEEDS)[number]

/** How long a save stays on screen at speed 1. */
export const HISTORY_PLAYBACK_STEP_MS = 800

type Options = {
  readonly index: number
  readonly count: number
  /** The selected save is on screen. The wait starts only then, so a slow read skips nothing. */
  readonly ready: boolean
  readonly showIndex: (index: number) => void
}

export function useHistoryPlayback({ index, count, ready, showIndex }: Options) {
  const [playing, setPlaying] = useState(false)
  const [speed, setSpeed] = useState<PlaybackSpeed>(1)
  const last = count - 1
  const advance = useEffectEvent(() => {
    showIndex(index + 1)
    if (index + 1 === last) setPlaying(false)
  })
  useEffect(() => {
    if (!playing || !ready || index >= last) return
    const timer = setTimeout(advance, HISTORY_PLAYBACK_STEP_MS / speed)
    return () => clearTimeout(timer)
  }, [playing, ready, index, last, speed])

  const pause = useCallback(() => setPlaying(false), [])
  const play = () => {
    if (count < 2) return
    if (index === last) showIndex(0)
    setPlaying(true)
  }
  return { playing, speed, setSpeed, play, pause, togglePlayback: playing ? pause : play }
}
