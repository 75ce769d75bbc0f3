/*
 * Measures the time left against the clock on each tick instead of counting ticks down, so a late
 * tick causes no drift. An interval keeps the number fresh, a timeout aims at the end itself, and
 * both run the same tick.
 */
import { useEffect, useEffectEvent, useRef } from 'react'

const REFRESH_MS = 250

type Countdown = {
  /** Null while the timer stands. */
  readonly timerEndsAt: number | null
  readonly setTimeLeft: (seconds: number) => void
  readonly onComplete: () => void
}

/** Reports the seconds that are left, and the end once per run. */
export function useCountdown({ timerEndsAt, setTimeLeft, onComplete }: Countdown): void {
  const completedEnd = useRef<number>(null)
  const tick = useEffectEvent((end: number) => {
    // Rounded up, so zero shows only once the end is reached: 1200 ms left gives 2, 1 ms gives 1,
    // and 300 ms past the end gives 0.
    const seconds = Math.max(0, Math.ceil((end - Date.now()) / 1000))
    setTimeLeft(seconds)
    // Interval and timeout can both arrive after the end, so the end already reported is
    // remembered; a new run has another end and reports again.
    if (seconds > 0 || completedEnd.current === end) return
    completedEnd.current = end
    onComplete()
  })
  useEffect(() => {
    if (timerEndsAt === null) return
    const refresh = () => tick(timerEndsAt)
    const interval = setInterval(refresh, REFRESH_MS)
    const atEnd = setTimeout(refresh, timerEndsAt - Date.now())
    refresh()
    return () => {
      clearInterval(interval)
      clearTimeout(atEnd)
    }
  }, [timerEndsAt])
}
