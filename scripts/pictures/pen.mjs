/*
 * Pen strokes as filled outlines, for drawings that may hold nothing but black fills. A figure is a
 * list of shapes, a shape a list of closed contours, a contour a list of [x, y] points.
 */

const TURN = 2 * Math.PI

const sample = (count, at) => Array.from({ length: count + 1 }, (_, step) => at(step / count))

const curve = (a, b, c, d, count = 24) =>
  sample(count, t =>
    [0, 1].map(
      i =>
        (1 - t) ** 3 * a[i] +
        3 * t * (1 - t) ** 2 * b[i] +
        3 * t * t * (1 - t) * c[i] +
        t ** 3 * d[i],
    ),
  )

/** The outline of a pen that follows `spine`; `halfWidth` is asked with a place from 0 to 1. */
function stroke(spine, halfWidth) {
  const side = sign =>
    spine.map(([x, y], index) => {
      const [before, after] = [spine[index - 1] ?? [x, y], spine[index + 1] ?? [x, y]]
      const angle = Math.atan2(after[1] - before[1], after[0] - before[0])
      const reach = sign * halfWidth(index / (spine.length - 1))
      return [x + Math.sin(angle) * reach, y - Math.cos(angle) * reach]
    })
  return [[[...side(1), ...side(-1).reverse()]]]
}

const swelling = width => t => 0.4 + (width / 2) * Math.sin(Math.PI * t) ** 1.2

export const sweep = (a, b, c, d, width) => stroke(curve(a, b, c, d), swelling(width))

export const bar = (a, b, width = 1.6) => stroke([a, b], () => width / 2)

/** A rule that is `width` thick at `a` and runs out at `b`. */
export const taper = (a, b, width) => stroke([a, b], t => 0.3 + (width / 2) * (1 - t))

/** A pointed leaf from its stalk to its tip; `bend` curves it to one side. */
export function leaf([x0, y0], [x1, y1], width, bend = 0) {
  const [dx, dy] = [x1 - x0, y1 - y0]
  const spine = sample(16, t => {
    const aside = bend * Math.sin(Math.PI * t)
    return [x0 + dx * t + dy * aside, y0 + dy * t - dx * aside]
  })
  return stroke(spine, t => 0.2 + (width / 2) * Math.sin(Math.PI * t ** 0.85) ** 1.3)
}

/** Pointed at `tip`, round at `end`. */
export function drop([x0, y0], [x1, y1], width) {
  const along = t => (1 - Math.cos(Math.PI * t)) / 2
  const spine = sample(20, t => [x0 + (x1 - x0) * along(t), y0 + (y1 - y0) * along(t)])
  return stroke(spine, t => width * 0.77 * Math.sin(Math.PI * t) * along(t))
}

const ellipse = ([x, y], rx, ry) =>
  sample(28, t => [x + rx * Math.cos(t * TURN), y + ry * Math.sin(t * TURN)])

export const dot = (centre, radius, height = radius) => [[ellipse(centre, radius, height)]]

export const ring = (centre, radius, width = 2, height = radius) => [
  [ellipse(centre, radius, height), ellipse(centre, radius - width, height - width).reverse()],
]

export const diamond = ([x, y], rx, ry = rx) => [
  [
    [
      [x - rx, y],
      [x, y - ry],
      [x + rx, y],
      [x, y + ry],
    ],
  ],
]

/** Runs to the right from `start` and rolls up around `eye`: upwards for `turn` 1, else downwards. */
export function scroll(start, eye, radius, turn, width, lift = 0) {
  const entry = [eye[0], eye[1] + turn * radius]
  const reach = (entry[0] - start[0]) * 0.45
  const stem = curve(
    start,
    [start[0] + reach, start[1] + lift],
    [entry[0] - reach, entry[1]],
    entry,
    20,
  )
  const spiral = sample(44, t => {
    const [angle, distance] = [t * 1.4 * TURN, radius * (1 - 0.74 * t)]
    return [eye[0] + distance * Math.sin(angle), eye[1] + turn * distance * Math.cos(angle)]
  })
  return [
    ...stroke([...stem, ...spiral.slice(1)], t => swelling(width)(t ** 0.7)),
    ...dot(spiral.at(-1), Math.max(2, radius * 0.15)),
  ]
}

const mapPoints = (figure, move) => figure.map(shape => shape.map(contour => contour.map(move)))

export const shift = (figure, dx, dy) => mapPoints(figure, ([x, y]) => [x + dx, y + dy])

export function rotate(figure, degrees) {
  const [cos, sin] = [Math.cos, Math.sin].map(each => each((degrees / 360) * TURN))
  return mapPoints(figure, ([x, y]) => [x * cos - y * sin, x * sin + y * cos])
}

export const mirrored = (...figures) => [
  ...figures.flat(),
  ...mapPoints(figures.flat(), ([x, y]) => [-x, y]),
]

export const aboveAndBelow = (...figures) => [
  ...figures.flat(),
  ...mapPoints(figures.flat(), ([x, y]) => [x, -y]),
]

export const around = (count, ...figures) =>
  Array.from({ length: count }, (_, index) => rotate(figures.flat(), (index * 360) / count)).flat()

/** An SVG file around the figure; with a size, the figure is scaled to fit it. */
export function toSvg(figure, size) {
  const bounds = [0, 1].map(axis => figure.flat(2).map(point => point[axis]))
  const [[left, right], [top, bottom]] = bounds.map(values => [
    Math.min(...values),
    Math.max(...values),
  ])
  const [width, height] = size ?? [Math.ceil(right - left) + 2, Math.ceil(bottom - top) + 2]
  const scale = Math.min((width - 2) / (right - left), (height - 2) / (bottom - top))
  const place = ([x, y]) => [
    width / 2 + (x - (left + right) / 2) * scale,
    height / 2 + (y - (top + bottom) / 2) * scale,
  ]
  const contourText = contour =>
    `M${contour
      .flatMap(place)
      .map(value => Number(value.toFixed(1)))
      .join(' ')}Z`
  const paths = figure.map(shape => `<path fill="black" d="${shape.map(contourText).join('')}"/>`)
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" fill="none">${paths.join('')}</svg>\n`
}
