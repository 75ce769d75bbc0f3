export type Point = { readonly x: number; readonly y: number; readonly isOnCurve: boolean }
export type Contour = readonly Point[]

/** Sharper corners than this would grow spikes. */
const SHARPEST_BEND = 0.25

/**
 * Letters whose strokes are thicker by twice `outset`, as browsers draw bold text in a font that has no
 * bold of its own.
 */
export function boldOutlines(contours: readonly Contour[], outset: number): Contour[] {
  // the direction of the outline decides on which side of it the letter is
  const side = Math.sign(contours.reduce((sum, contour) => sum + areaOf(contour), 0)) * outset
  return contours
    .map(contour => contour.filter((point, index) => !isSamePlace(point, contour.at(index - 1)!)))
    .filter(points => points.length > 0) // browsers refuse a font for one outline without points
    .map(points =>
      points.map((point, index) => {
        const before = direction(points.at(index - 1)!, point)
        const after = direction(point, points[(index + 1) % points.length]!)
        const bend = Math.max(SHARPEST_BEND, 1 + before.x * after.x + before.y * after.y)
        return {
          ...point,
          x: Math.round(point.x + (side * (before.y + after.y)) / bend),
          y: Math.round(point.y - (side * (before.x + after.x)) / bend),
        }
      }),
    )
}

const areaOf = (contour: Contour) =>
  contour.reduce((sum, { x, y }, index) => {
    const next = contour[(index + 1) % contour.length]!
    return sum + x * next.y - next.x * y
  }, 0)

const isSamePlace = (a: Point, b: Point) => a !== b && a.x === b.x && a.y === b.y

function direction(from: Point, to: Point) {
  const [x, y] = [to.x - from.x, to.y - from.y]
  const length = Math.hypot(x, y) || 1
  return { x: x / length, y: y / length }
}
