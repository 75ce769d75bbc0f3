/*
 * Plain arithmetic on points, sizes and boxes, on which the other geometry builds. The functions
 * return new values and leave their arguments untouched. A box is its upper left corner plus a
 * size, and frames convert points between the map and an element's own turned and mirrored axes.
 */
import { clamp } from '@shared/utils/clamp'

export type Point = { readonly x: number; readonly y: number }
export type Size = { readonly width: number; readonly height: number }
export type Box = Point & Size

export const plus = (a: Point, b: Point): Point => ({ x: a.x + b.x, y: a.y + b.y })
export const minus = (a: Point, b: Point): Point => ({ x: a.x - b.x, y: a.y - b.y })
export const squaredDistance = (a: Point, b: Point) => (a.x - b.x) ** 2 + (a.y - b.y) ** 2
export const distance = (a: Point, b: Point) => Math.sqrt(squaredDistance(a, b))
/**
 * Compares squares, which spares the root.
 */
export const isNear = (a: Point, b: Point, reach: number) => squaredDistance(a, b) <= reach ** 2

/**
 * `share` is not limited to 0 to 1: the curves pass 2 to mirror a point, and other values to go on
 * beyond a segment's ends.
 */
export const between = (a: Point, b: Point, share: number): Point => ({
  x: a.x + (b.x - a.x) * share,
  y: a.y + (b.y - a.y) * share,
})

/**
 * Turns around the origin by an angle in radians.
 */
export const rotated = ({ x, y }: Point, angle: number): Point => ({
  x: x * Math.cos(angle) - y * Math.sin(angle),
  y: x * Math.sin(angle) + y * Math.cos(angle),
})

export const clampedTo = ({ x, y }: Point, { width, height }: Size): Point => ({
  x: clamp(x, 0, width),
  y: clamp(y, 0, height),
})

/** Where a stamp or a label stands, and how it is turned and mirrored. */
export type Frame = Point & {
  readonly rotation: number
  readonly flipX?: true
  readonly flipY?: true
}

const flipped = ({ x, y }: Point, { flipX, flipY }: Frame) => ({
  x: flipX ? -x : x,
  y: flipY ? -y : y,
})

/**
 * Undoes `outOfFrame`, so the steps run in reverse: shift, turn back, then mirror. With a frame at
 * (10, 0), a rotation of π/2 and `flipX`, (10, -1) becomes (0, -1), then (-1, 0), then (1, 0).
 */
export const intoFrame = (point: Point, frame: Frame): Point =>
  flipped(rotated(minus(point, frame), -frame.rotation), frame)

/**
 * Mirroring must come before turning, since the flips are along the element's own axes.
 */
export const outOfFrame = (point: Point, frame: Frame): Point =>
  plus(rotated(flipped(point, frame), frame.rotation), frame)

/**
 * Without points the result has x at Infinity and a width of -Infinity, so callers need at least
 * one point for a usable box.
 */
export function boundsOf(points: readonly Point[]): Box {
  let [left, top, right, bottom] = [Infinity, Infinity, -Infinity, -Infinity]
  for (const { x, y } of points) {
    left = Math.min(left, x)
    top = Math.min(top, y)
    right = Math.max(right, x)
    bottom = Math.max(bottom, y)
  }
  return { x: left, y: top, width: right - left, height: bottom - top }
}

/**
 * Two opposite corners are enough for each box; the box itself serves as the first.
 */
export const unionOf = (boxes: readonly Box[]): Box =>
  boundsOf(boxes.flatMap(box => [box, { x: box.x + box.width, y: box.y + box.height }]))

export const grown = ({ x, y, width, height }: Box, margin: number): Box => ({
  x: x - margin,
  y: y - margin,
  width: width + 2 * margin,
  height: height + 2 * margin,
})

export const boxAround = ({ x, y }: Point, reach: number) =>
  grown({ x, y, width: 0, height: 0 }, reach)

export const boxOf = ({ width, height }: Size): Box => ({ x: 0, y: 0, width, height })

export const middleOf = ({ x, y, width, height }: Box): Point => ({
  x: x + width / 2,
  y: y + height / 2,
})

/** Edges included. */
export const boxHolds = (box: Box, { x, y }: Point) =>
  x >= box.x && x <= box.x + box.width && y >= box.y && y <= box.y + box.height

/**
 * Boxes that merely touch count as meeting.
 */
export const boxesMeet = (a: Box, b: Box) =>
  a.x <= b.x + b.width && b.x <= a.x + a.width && a.y <= b.y + b.height && b.y <= a.y + a.height
