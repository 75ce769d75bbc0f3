import { between, jitter, spread, times } from './chance.mjs'
import { flattenPathData, mix } from './path-data.mjs'

/** An outline is SVG path data, a list of points, or a list of such lists. */
export function contoursOf(outline) {
  if (typeof outline === 'string') return flattenPathData(outline)
  return typeof outline[0]?.[0] === 'number' ? [outline] : outline
}

export function boundsOf(points) {
  const box = { left: Infinity, right: -Infinity, top: Infinity, bottom: -Infinity }
  for (const [x, y] of points) {
    box.left = Math.min(box.left, x)
    box.right = Math.max(box.right, x)
    box.top = Math.min(box.top, y)
    box.bottom = Math.max(box.bottom, y)
  }
  return { ...box, width: box.right - box.left, height: box.bottom - box.top }
}

/** Degrees run clockwise from the right: 90 is the bottom, 270 the top. */
export function polar(degrees, rx, ry = rx) {
  const angle = (degrees * Math.PI) / 180
  return [Math.cos(angle) * rx, Math.sin(angle) * ry]
}

export const moved = (points, dx, dy) => points.map(([x, y]) => [x + dx, y + dy])

export function arc(x, y, rx, ry, from, to) {
  const steps = Math.ceil(Math.abs(to - from) / 9) + 1
  const points = spread(steps, from, to, degrees => polar(degrees, rx, ry))
  return moved(points, x, y)
}

export const oval = (x, y, rx, ry = rx) => arc(x, y, rx, ry, 0, 360)

/** `x` is the middle and `y` the bottom, as for everything that stands. */
export const rect = (x, y, w, h) => `M${x - w / 2} ${y}v${-h}h${w}v${h}z`
export const arch = (x, y, w, h) =>
  `M${x - w / 2} ${y}v${w / 2 - h}a${w / 2} ${w / 2} 0 0 1 ${w} 0v${h - w / 2}z`

/** Completes the left half of an outline with its mirror image. */
export function symmetric(half) {
  const [points] = contoursOf(half)
  return [...points, ...points.toReversed().map(([x, y]) => [-x, y])]
}

export function star(points, outer, inner) {
  return times(points * 2, i => polar(270 + (i * 180) / points, i % 2 ? inner : outer))
}

export function spiral(turns, rx, ry = rx) {
  return spread(Math.round(turns * 30), 0.04, 1, t => polar(t * turns * 360, t * rx, t * ry))
}

/** Equally spaced points along a polyline. */
export function resample(points, count) {
  const distances = [0]
  for (let i = 1; i < points.length; i++)
    distances.push(distances[i - 1] + distance(points[i - 1], points[i]))
  let i = 1
  return spread(count, 0, distances.at(-1), wanted => {
    while (i < points.length - 1 && distances[i] < wanted) i++
    const share = (wanted - distances[i - 1]) / (distances[i] - distances[i - 1] || 1)
    return mix(points[i - 1], points[i], share)
  })
}

export const distance = (a, b) => Math.hypot(b[0] - a[0], b[1] - a[1])
export const along = (outline, count) => resample(contoursOf(outline)[0], count)

/** The two edges of a band around `points`; `widthAt` takes 0 at the start and 1 at the end. */
export function edgesOf(points, widthAt) {
  const edge = side =>
    points.map(([x, y], i) => {
      const [a, b] = [points[i - 1] ?? points[i], points[i + 1] ?? points[i]]
      const reach = (side * widthAt(i / (points.length - 1))) / 2 / (distance(a, b) || 1)
      return [x + (a[1] - b[1]) * reach, y + (b[0] - a[0]) * reach]
    })
  return [edge(1), edge(-1)]
}

/** Breaks up an outline like a rock's edge. The ends stay where they are. */
export function rough(outline, count, reach) {
  return along(outline, count).map(([x, y], i) =>
    i === 0 || i === count - 1 ? [x, y] : [x + jitter(reach), y + jitter(reach)],
  )
}

/** Bulges along a clockwise outline: foliage, clouds, smoke. */
export function scalloped(outline, count, reach = 2) {
  const [first, ...rest] = rough(outline, count + 1, reach)
  const bulges = rest.map((point, i) => {
    const radius = distance(rest[i - 1] ?? first, point) * between(0.54, 0.7)
    return `A${radius} ${radius} 0 0 1 ${point}`
  })
  return `M${first}${bulges.join('')}`
}

/** Up to `count` places in an ellipse that keep `gap` apart, from the back to the front. */
export function scatter(count, rx, ry, gap, isFree = () => true) {
  const places = []
  for (let tries = 0; tries < count * 80 && places.length < count; tries++) {
    const reach = Math.sqrt(between(0, 1))
    const [x, y] = polar(between(0, 360), rx * reach, ry * reach)
    const isClear = places.every(([px, py]) => Math.hypot(px - x, (py - y) * 1.7) > gap)
    if (isClear && isFree(x, y)) places.push([x, y])
  }
  return places.sort((a, b) => a[1] - b[1])
}
