import { between, distance, type Point, plus, rotated } from '../geometry/points'

/** The irregular outline of one dab; `roughness` is a fraction. */
export function roughBrushPolygon(centre: Point, radius: number, roughness: number): Point[] {
  const segments = Math.max(18, Math.round(28 + 34 * roughness))
  const step = (2 * Math.PI) / segments
  const start = Math.random() * 2 * Math.PI
  let angle = start
  return Array.from({ length: segments + 1 }, (_, index) => {
    angle += step + (Math.random() - 0.5) * step * 0.35 * roughness
    const wave = Math.sin(0.57 * index + start) * 0.18
    const jitter = (Math.random() - 0.5) * 0.82
    const factor = Math.max(0.45, 1 + roughness * (wave + 0.5 * jitter))
    return plus(centre, rotated({ x: radius * factor, y: 0 }, angle))
  })
}

/** Centres of the dabs after `from`, close enough to leave no gap. */
export function dabCentres(from: Point, to: Point, radius: number): Point[] {
  const count = Math.max(1, Math.ceil(distance(from, to) / (0.4 * radius)))
  return Array.from({ length: count }, (_, index) => between(from, to, (index + 1) / count))
}
