import { useCallback, useEffect, useRef } from 'react'

const HOVER_DELAY_MS = 150

/** Opens a panel once the pointer has rested for a while, unless something blocks it by then. */
export function useDelayedOpen(isBlocked: boolean, open: () => void) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const latestOpen = useRef(open)
  useEffect(() => {
    latestOpen.current = open
  })

  const cancelDelayedOpen = useCallback(() => {
    clearTimeout(timer.current)
    timer.current = undefined
  }, [])
  const openAfterDelay = useCallback(() => {
    if (isBlocked || timer.current !== undefined) return
    timer.current = setTimeout(() => {
      timer.current = undefined
      latestOpen.current()
    }, HOVER_DELAY_MS)
  }, [isBlocked])

  useEffect(() => {
    if (isBlocked) cancelDelayedOpen()
    return cancelDelayedOpen
  }, [isBlocked, cancelDelayedOpen])

  return { openAfterDelay, cancelDelayedOpen }
}
