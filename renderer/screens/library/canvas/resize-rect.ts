import { CANVAS_IMAGE_MIN_SIZE } from '@shared/library/library-rules'
import {
  bottomOf,
  type CanvasRect,
  type Delta,
  isCloserThan,
  PICTURE_GAP,
  rightOf,
} from './canvas-rect'

export const CORNERS = ['tl', 'tr', 'bl', 'br'] as const
export type Corner = (typeof CORNERS)[number]

export type Resize = { readonly corner: Corner; readonly keepsProportions: boolean }

/** Flips the canvas so that the corner becomes the bottom right one; doing it twice undoes it. */
const mirrored = (rect: CanvasRect, corner: Corner): CanvasRect => ({
  ...rect,
  left: corner.endsWith('l') ? 0 - rightOf(rect) : rect.left,
  top: corner.startsWith('t') ? 0 - bottomOf(rect) : rect.top,
})

/** The corner follows the delta as far as the canvas reaches; the opposite one stays. */
export function resizeCanvasRect(
  start: CanvasRect,
  delta: Delta,
  canvasWidth: number,
  { corner, keepsProportions }: Resize,
): CanvasRect {
  const [isLeft, isTop] = [corner.endsWith('l'), corner.startsWith('t')]
  const mostWidth = Math.max(start.width, isLeft ? rightOf(start) : canvasWidth - start.left)
  const mostHeight = isTop ? bottomOf(start) : Number.POSITIVE_INFINITY
  let width = Math.max(CANVAS_IMAGE_MIN_SIZE, start.width + (isLeft ? -delta.x : delta.x))
  let height = Math.max(CANVAS_IMAGE_MIN_SIZE, start.height + (isTop ? -delta.y : delta.y))
  if (keepsProportions) {
    const scale = Math.min(
      Math.max(width / start.width, height / start.height),
      mostWidth / start.width,
      mostHeight / start.height,
    )
    ;[width, height] = [start.width * scale, start.height * scale]
  }
  return mirrored(
    {
      ...mirrored(start, corner),
      width: Math.min(width, mostWidth),
      height: Math.min(height, mostHeight),
    },
    corner,
  )
}

/** Stops a growing picture one gap before its neighbours, but never makes it smaller than it began. */
export function limitCanvasResize(
  start: CanvasRect,
  proposed: CanvasRect,
  others: readonly CanvasRect[],
  { corner, keepsProportions }: Resize,
): CanvasRect {
  const [from, to] = [mirrored(start, corner), mirrored(proposed, corner)]
  const limits = others.map(other => limitBy(mirrored(other, corner), from, to))
  const side = (name: 'width' | 'height') =>
    Math.max(
      CANVAS_IMAGE_MIN_SIZE,
      Math.min(to[name], ...limits.map(limit => limit[name] ?? to[name])),
    )
  const [width, height] = [side('width'), side('height')]
  const scale = Math.min(width / to.width, height / to.height)
  const size = keepsProportions
    ? { width: to.width * scale, height: to.height * scale }
    : { width, height }
  return mirrored({ ...to, ...size }, corner)
}

function limitBy(neighbour: CanvasRect, from: CanvasRect, to: CanvasRect): Partial<CanvasRect> {
  if (!isCloserThan(PICTURE_GAP, to, neighbour) || isCloserThan(0, from, neighbour)) return {}
  const wasClose = isCloserThan(PICTURE_GAP, from, neighbour)
  const gap = wasClose ? 0 : PICTURE_GAP
  const isRight = neighbour.left >= rightOf(from) + gap
  const isBelow = neighbour.top >= bottomOf(from) + gap
  if (wasClose && !isRight && !isBelow) return {}
  const limitsWidth =
    isRight && (!isBelow || rightOf(to) - neighbour.left <= bottomOf(to) - neighbour.top)
  return limitsWidth
    ? { width: Math.max(from.width, neighbour.left - PICTURE_GAP - to.left) }
    : { height: Math.max(from.height, neighbour.top - PICTURE_GAP - to.top) }
}
