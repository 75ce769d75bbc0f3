/**
 * Plane geometry for graphs: boxes are made from points and sizes, then grown, compared, measured
 * and joined. `top` is the smaller y, and the functions expect left <= right and top <= bottom.
 * None of them changes its arguments.
 */
export type Point = { readonly x: number; readonly y: number }
export type Size = { readonly width: number; readonly height: number }

export type Box = {
  readonly left: number
  readonly top: number
  readonly right: number
  readonly bottom: number
}

/**
 * The point is the centre: (10, 10) with a size of 4 by 6 gives left 8, top 7, right 12, bottom
 * 13.
 */
export const boxAround = ({ x, y }: Point, { width, height }: Size): Box => ({
  left: x - width / 2,
  top: y - height / 2,
  right: x + width / 2,
  bottom: y + height / 2,
})

/**
 * The corners may come in any order: (5, 1) and (2, 4) give left 2, top 1, right 5, bottom 4.
 */
export const boxBetween = (a: Point, b: Point): Box => ({
  left: Math.min(a.x, b.x),
  top: Math.min(a.y, b.y),
  right: Math.max(a.x, b.x),
  bottom: Math.max(a.y, b.y),
})

export const grow = ({ left, top, right, bottom }: Box, margin: number): Box => ({
  left: left - margin,
  top: top - margin,
  right: right + margin,
  bottom: bottom + margin,
})

/** Edges included. */
export const touches = (a: Box, b: Box) =>
  a.left <= b.right && b.left <= a.right && a.top <= b.bottom && b.top <= a.bottom

export const sizeOf = ({ left, top, right, bottom }: Box): Size => ({
  width: right - left,
  height: bottom - top,
})

export const centerOf = ({ left, top, right, bottom }: Box): Point => ({
  x: (left + right) / 2,
  y: (top + bottom) / 2,
})

export function sharedArea(a: Box, b: Box): number {
  const width = Math.min(a.right, b.right) - Math.max(a.left, b.left)
  const height = Math.min(a.bottom, b.bottom) - Math.max(a.top, b.top)
  // Each side is clamped on its own, as two negative sides of boxes lying apart would multiply to
  // a positive area.
  return Math.max(0, width) * Math.max(0, height)
}

/** The box around one or more boxes. */
export const boundsOf = (boxes: readonly Box[]): Box =>
  boxes.reduce((a, b) => ({
    left: Math.min(a.left, b.left),
    top: Math.min(a.top, b.top),
    right: Math.max(a.right, b.right),
    bottom: Math.max(a.bottom, b.bottom),
  }))
