import { intoFrame, isNear, type Point, type Size } from '../geometry/points'
import type { MapStamp } from '../state/map-state'

/** In the stamp's frame. Handles ignore its flips, so that the rotate handle stays on top. */
export function stampHandles({ width, height }: Size, zoom: number) {
  const [x, y] = [width / 2, height / 2]
  return {
    rotate: { x: 0, y: -(y + Math.max(8, 24 / zoom)) },
    corners: [
      { x: -x, y: -y },
      { x, y: -y },
      { x, y },
      { x: -x, y },
    ],
  }
}

export const unflipped = ({ x, y, rotation }: MapStamp) => ({ x, y, rotation })

export function stampHolds(point: Point, stamp: MapStamp, size: Size, margin = 0): boolean {
  const { x, y } = intoFrame(point, stamp)
  return Math.abs(x) <= size.width / 2 + margin && Math.abs(y) <= size.height / 2 + margin
}

type HandleHit = { kind: 'rotate' } | { kind: 'scale'; corner: Point } | { kind: 'move' }

export function hitTestStampHandles(
  point: Point,
  stamp: MapStamp,
  size: Size,
  zoom: number,
): HandleHit | null {
  const radius = Math.max(5, 13 / zoom)
  const local = intoFrame(point, unflipped(stamp))
  const { rotate, corners } = stampHandles(size, zoom)
  if (isNear(local, rotate, 1.15 * radius)) return { kind: 'rotate' }
  // The handles of a small stamp would cover all of it, and leave nothing to move it by.
  const isMiddle = stampHolds(point, stamp, { width: 0.6 * size.width, height: 0.6 * size.height })
  const corner = isMiddle ? undefined : corners.find(each => isNear(local, each, radius))
  if (corner) return { kind: 'scale', corner }
  return stampHolds(point, stamp, size, 0.35 * radius) ? { kind: 'move' } : null
}
