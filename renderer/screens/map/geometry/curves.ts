/*
 * Rounds a line of nodes into a curve and measures it, so that a place on it can be found by its
 * length. The curve table smooths the nodes, then records where each short segment starts.
 */
import { between, distance, type Point } from './points'
import { segmentsOf } from './polygons'

/** A Catmull-Rom curve through the nodes. Two nodes stay a straight line. */
export function smoothed(nodes: readonly Point[], subdivisions = 8): readonly Point[] {
  if (nodes.length < 3) return nodes
  // An end node lacks a neighbour, so one is mirrored: with b at 0 and c at 10, a lies at -10.
  // Steps stop short of c, which the next span supplies; three nodes give 2 * 8 + 1 = 17 points.
  const spans = segmentsOf(nodes).flatMap(([b, c], at) => {
    const a = nodes[at - 1] ?? between(c, b, 2)
    const d = nodes[at + 2] ?? between(b, c, 2)
    return Array.from({ length: subdivisions }, (_, step) => ({
      x: spline(a.x, b.x, c.x, d.x, step / subdivisions),
      y: spline(a.y, b.y, c.y, d.y, step / subdivisions),
    }))
  })
  return [...spans, nodes.at(-1)!]
}

/**
 * Gives b at t = 0 and c at t = 1, so the curve passes through its nodes.
 */
const spline = (a: number, b: number, c: number, d: number, t: number) =>
  b + (t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)))) / 2

export type CurveTable = {
  readonly total: number
  /** Beyond its ends the curve goes straight on. */
  readonly at: (along: number) => Point & { readonly angle: number }
}

export function curveTable(nodes: readonly Point[]): CurveTable {
  let total = 0
  const segments = segmentsOf(smoothed(nodes, 24)).flatMap(([a, b]) => {
    const [start, length] = [total, distance(a, b)]
    total += length
    // Segments without length are dropped, as `at` divides by the length.
    return length > 0 ? [{ a, b, start, length }] : []
  })
  const at = (along: number) => {
    const segment = segments.find(({ start, length }) => along <= start + length) ?? segments.at(-1)
    // All nodes coincide: the line runs level from there. At least one node is required.
    if (!segment) return { x: nodes[0]!.x + along, y: nodes[0]!.y, angle: 0 }
    const { a, b, start, length } = segment
    return { ...between(a, b, (along - start) / length), angle: Math.atan2(b.y - a.y, b.x - a.x) }
  }
  return { total, at }
}
