import { type KeyboardEvent, useState } from 'react'
import { type CanvasRect, isCanvasRectFree, moveCanvasRect, placeCanvasRect } from './canvas-rect'
import { limitCanvasResize, resizeCanvasRect } from './resize-rect'
import type { PictureSpace } from './use-canvas-image-gesture'

const DIRECTIONS: Readonly<Record<string, readonly [number, number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}
const GROWTH: Readonly<Record<string, number>> = { '+': 8, '=': 8, '-': -8 }
const KEY_RESIZE = { corner: 'br', keepsProportions: true } as const

/** Arrow keys move a picture, plus and minus resize it. A held key previews; its release commits. */
export function useCanvasImageKeys({ rect, others, canvasWidth, onCommit }: PictureSpace) {
  const [preview, setPreview] = useState<CanvasRect | null>(null)
  const shown = preview ?? rect

  const onKeyDown = (event: KeyboardEvent) => {
    const [direction, growth] = [DIRECTIONS[event.key], GROWTH[event.key]]
    if (event.ctrlKey || event.metaKey || event.altKey || !(direction || growth)) return
    event.preventDefault()
    if (direction) {
      const step = event.shiftKey ? 24 : 4
      setPreview(
        moveCanvasRect(shown, { x: direction[0] * step, y: direction[1] * step }, canvasWidth),
      )
    } else if (growth) {
      const delta = { x: growth, y: (growth * shown.height) / shown.width }
      setPreview(
        limitCanvasResize(
          rect,
          resizeCanvasRect(shown, delta, canvasWidth, KEY_RESIZE),
          others,
          KEY_RESIZE,
        ),
      )
    }
  }
  const commit = () => {
    if (!preview) return
    // Not snapped: a step is shorter than the snap distance, so it could never leave an edge.
    onCommit(
      isCanvasRectFree(preview, others, canvasWidth)
        ? preview
        : placeCanvasRect(preview, others, canvasWidth),
    )
    setPreview(null)
  }
  return { preview, handlers: { onKeyDown, onKeyUp: commit, onBlur: commit } }
}
