import { useDndContext } from '@dnd-kit/core'
import { useEffect } from 'react'
import { PANEL_ID } from './panel-mode'

const CLOSE_AFTER_MS = 400
const LOOK_EVERY_MS = 100

/** The pointer or focus is on the panel or its button, or one of its menus or dialogs is open. */
const IN_USE = [
  `#${PANEL_ID}:is(:hover, :focus-within)`,
  `#${PANEL_ID} [data-popup-open]`,
  `[aria-controls="${PANEL_ID}"]:hover`,
  '[data-open]:is([role="dialog"], [role="alertdialog"])',
].join()

/**
 * Closes the preview once the panel was unused for a moment. Polls, since no event reports that a menu has closed
 * while the pointer is elsewhere.
 */
export function usePeekClosing(isPeeking: boolean, setPeeking: (isPeeking: boolean) => void) {
  const isDragging = useDndContext().active !== null
  useEffect(() => {
    if (!isPeeking || isDragging) return
    let idleMs = 0
    const timer = setInterval(() => {
      idleMs = document.querySelector(IN_USE) ? 0 : idleMs + LOOK_EVERY_MS
      if (idleMs >= CLOSE_AFTER_MS) setPeeking(false)
    }, LOOK_EVERY_MS)
    return () => clearInterval(timer)
  }, [isPeeking, isDragging, setPeeking])
}
