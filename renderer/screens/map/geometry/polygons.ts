/*
 * Answers questions about polylines and polygons by walking their segments. A polygon is given
 * without repeating its first point; `closed` adds it where the last edge matters.
 */
import { clamp } from '@shared/utils/clamp'
import { between, distance, type Point, squaredDistance } from './points'

export const closed = (points: readonly Point[]) => [...points, ...points.slice(0, 1)]

/**
 * Gives one pair fewer than there are points, and none for a single point.
 */
export const segmentsOf = (points: readonly Point[]) =>
  points.slice(1).map((end, at) => [points[at]!, end] as const)

/** The nearest point of a polyline; `index` is the node at which its segment starts. */
export function nearestOnPolyline(points: readonly Point[], to: Point) {
  // Stays like this for fewer than two points, so callers must expect index -1.
  let nearest = { index: -1, point: to, distance: Infinity }
  segmentsOf(points).forEach(([a, b], index) => {
    const along = (to.x - a.x) * (b.x - a.x) + (to.y - a.y) * (b.y - a.y)
    // For a segment without length `along` is 0, and `|| 1` avoids 0 / 0.
    const point = between(a, b, clamp(along / (squaredDistance(a, b) || 1), 0, 1))
    const away = distance(point, to)
    if (away < nearest.distance) nearest = { index, point, distance: away }
  })
  return nearest
}

export function polygonHolds(points: readonly Point[], { x, y }: Point): boolean {
  // Counts edges to the right of the point; an odd number means inside. Level edges are filtered
  // out before the division.
  const crossings = segmentsOf(closed(points)).filter(
    ([a, b]) => a.y > y !== b.y > y && x < a.x + ((b.x - a.x) * (y - a.y)) / (b.y - a.y),
  )
  return crossings.length % 2 === 1
}

export const meanOf = (points: readonly Point[]): Point => ({
  x: points.reduce((sum, { x }) => sum + x, 0) / (points.length || 1),
  y: points.reduce((sum, { y }) => sum + y, 0) / (points.length || 1),
})

export function polygonCentroid(points: readonly Point[]): Point {
  let [area, x, y] = [0, 0, 0]
  for (const [a, b] of segmentsOf(closed(points))) {
    const cross = a.x * b.y - b.x * a.y
    area += cross
    x += (a.x + b.x) * cross
    y += (a.y + b.y) * cross
  }
  // `area` is twice the signed area, hence 3 and not 6. A square of side 2 from the origin gives
  // area 8 and x 24, so 24 / 24 = 1. Points in one line have no area and use the mean.
  return Math.abs(area) < 1e-6 ? meanOf(points) : { x: x / (3 * area), y: y / (3 * area) }
}
