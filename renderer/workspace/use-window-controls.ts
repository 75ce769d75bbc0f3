/*
 * Tracks whether the window is maximized and offers the actions for its buttons, all through
 * window.api. The state is asked for on mount and again at each resize, so a change made by other
 * means shows up too.
 */
import { useCallback, useEffect, useState } from 'react'

/** The window that shows the page, as its own buttons see it. */
export function useWindowControls() {
  const [isMaximized, setIsMaximized] = useState(false)

  useEffect(() => {
    let isShown = true
    const readState = async () => {
      const answer = await window.api.isWindowMaximized()
      // An answer that arrives after unmounting is dropped.
      if (isShown) setIsMaximized(answer === true)
    }
    void readState()
    window.addEventListener('resize', readState)
    return () => {
      isShown = false
      window.removeEventListener('resize', readState)
    }
  }, [])

  const toggleMaximize = useCallback(async () => {
    await window.api.maximizeWindow()
    setIsMaximized((await window.api.isWindowMaximized()) === true)
  }, [])
  const minimize = useCallback(() => window.api.minimizeWindow(), [])
  const close = useCallback(() => window.api.closeWindow(), [])
  return { isMaximized, minimize, toggleMaximize, close }
}
