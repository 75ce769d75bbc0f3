/*
 * Follows the pointer from a pressed corner and reports the horizontal distance, leaving the
 * resizing itself to the caller. The listeners sit on the document, so the drag goes on outside
 * the corner, and one abort signal removes them together on release, on a new start or on unmount.
 */
import { type PointerEvent, useEffect, useRef, useState } from 'react'

export const CORNERS = ['tl', 'tr', 'bl', 'br'] as const
export type Corner = (typeof CORNERS)[number]

type Options = {
  /** Called at each move with how far the corner was drawn outwards, in pixels. */
  readonly onResize: (outwards: number) => void
  readonly onEnd: () => void
}

/** Drawing a picture larger or smaller by one of its corners. */
export function useCornerResize({ onResize, onEnd }: Options) {
  const [isResizing, setResizing] = useState(false)
  const stop = useRef<() => void>(undefined)
  useEffect(() => () => stop.current?.(), [])

  const start = (corner: Corner, event: PointerEvent) => {
    event.preventDefault()
    event.stopPropagation()
    stop.current?.()
    const { clientX: startX } = event
    // Left corners grow leftwards: from 300 to 280 on 'tl' gives 20.
    const direction = corner.endsWith('l') ? -1 : 1
    const listening = new AbortController()
    let frame = 0
    const follow = ({ clientX }: globalThis.PointerEvent) => {
      // Keeps one call per frame, with the latest position.
      cancelAnimationFrame(frame)
      frame = requestAnimationFrame(() => onResize((clientX - startX) * direction))
    }
    const end = () => {
      // Cancels the waiting frame first, so no onResize follows onEnd.
      stop.current?.()
      onEnd()
    }
    const options = { capture: true, signal: listening.signal }
    document.addEventListener('pointermove', follow, options)
    document.addEventListener('pointerup', end, options)
    document.addEventListener('pointercancel', end, options)
    setResizing(true)
    stop.current = () => {
      cancelAnimationFrame(frame)
      listening.abort()
      stop.current = undefined
      setResizing(false)
    }
  }
  return { isResizing, start }
}
