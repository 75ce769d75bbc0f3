import { useEffect, useRef } from 'react'

const RETURN_MS = 100

/** Returns a function that tells whether the window is inactive, or became active again a moment ago. */
export function useWasJustAway(): () => boolean {
  const awayUntil = useRef(0)
  useEffect(() => {
    const listeners = new AbortController()
    const note = (until: () => number) => () => {
      awayUntil.current = until()
    }
    window.addEventListener(
      'blur',
      note(() => Number.POSITIVE_INFINITY),
      listeners,
    )
    window.addEventListener(
      'focus',
      note(() => performance.now() + RETURN_MS),
      listeners,
    )
    return () => listeners.abort()
  }, [])
  return () => performance.now() < awayUntil.current
}
