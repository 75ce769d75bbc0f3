import { type PointerEvent, useEffect, useRef, useState } from 'react'

export const CORNERS = ['tl', 'tr', 'bl', 'br'] as const
export type Corner = (typeof CORNERS)[number]

/**
 * Resizes an image by dragging one of its corners. The document changes once, on release: one undo step and one save.
 */
export function useCornerResize(onResized: (width: number) => void) {
  const [drawnWidth, setDrawnWidth] = useState<number | null>(null)
  const listening = useRef<AbortController>(undefined)
  useEffect(() => () => listening.current?.abort(), [])

  /** `widthAt` gets the distance that the corner was dragged outwards, in screen pixels. */
  const start = (corner: Corner, event: PointerEvent, widthAt: (outwards: number) => number) => {
    event.preventDefault()
    event.stopPropagation()
    const { clientX: startX } = event
    const direction = corner.endsWith('l') ? -1 : 1
    const widthUnder = ({ clientX }: MouseEvent) => widthAt((clientX - startX) * direction)
    const stop = () => {
      listening.current?.abort()
      setDrawnWidth(null)
    }
    const end = (release: MouseEvent) => {
      if (release.clientX !== startX) onResized(widthUnder(release))
      stop()
    }
    stop()
    listening.current = new AbortController()
    const options = { capture: true, signal: listening.current.signal }
    document.addEventListener('pointermove', move => setDrawnWidth(widthUnder(move)), options)
    document.addEventListener('pointerup', end, options)
    document.addEventListener('pointercancel', stop, options)
  }
  return { drawnWidth, start }
}
