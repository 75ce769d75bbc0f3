/*
 * Turns a drawing into SVG text. toSvg measures the points and sets the scale; inkAll then
 * converts the contours of each mark to pixels, makes them tremble and hands them to the inker for
 * that kind, which may call inkAll again for what is inside. One pen object goes through this
 * recursion with the scale, the line width and the id counter. Hatching takes numbers from the
 * shared random sequence in chance.mjs, so it repeats only if that sequence starts from the same
 * place.
 */
import { between, times } from './chance.mjs'
import { marksOf, pointsOf } from './marks.mjs'
import { boundsOf, distance, edgesOf, moved, resample } from './outlines.mjs'
import { ink } from './palette.mjs'
import { mix } from './path-data.mjs'

/**
 * Pixels kept free on each side, because strokes and the tremor reach past the box, which is
 * measured from bare points.
 */
const margin = 10
const shadowFill = 'fill="#1c1a18" fill-opacity=".2"'
const hatchAngle = (-62 * Math.PI) / 180

/** Inks a drawing, fitted so that its longer side is `side` pixels. */
export function toSvg(drawing, side) {
  const marks = marksOf(drawing)
  const points = pointsOf(marks)
  if (points.flat().some(Number.isNaN)) throw new Error('A point of the drawing is not a number')
  const box = boundsOf(points)
  // A drawing of 200 by 50 units with a `side` of 400 gets scale 2 and, with the margins, an image
  // of 420 by 120 pixels.
  const scale = side / Math.max(box.width, box.height)
  const toPixels = ([x, y]) => [(x - box.left) * scale + margin, (y - box.top) * scale + margin]
  const pen = { scale, toPixels, width: penWidth(marks, side), ids: 0 }
  const [width, height] = [box.width, box.height].map(n => Math.ceil(n * scale) + 2 * margin)
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" stroke-linejoin="round" stroke-linecap="round">${inkAll(marks, pen)}</svg>`
}

/** A crowded drawing takes a finer pen. */
function penWidth(marks, side) {
  const count = marks.reduce(
    (sum, mark) => sum + (mark.kind === 'fade' ? mark.inside.length * 3 : 1),
    2,
  )
  // The width shrinks slowly with the count and stops at 0.0044 of the side, which is reached at a
  // count of about 620.
  return side * Math.max(0.0044, 0.014 / count ** 0.18)
}

/**
 * Marks without a kind, such as tints, have no inker and are dropped here. Nested marks are still
 * in drawing units, so inkers pass `inside` on as it is and inkAll converts it once.
 */
const inkAll = (marks, pen) =>
  marks
    .filter(mark => mark.kind)
    .map(mark => {
      const contours = mark.contours.map(points => tremble(points.map(pen.toPixels)))
      return inkers[mark.kind](mark, contours, pen)
    })
    .join('')

/** The tremor depends on the position only, so edges that meet keep meeting. */
function tremble(points) {
  const dense = points.flatMap((point, i) => {
    // Long edges are cut into steps of at most 7 pixels, or they would shift as a whole and stay
    // straight: 15 pixels become three steps of 5.
    const steps = i ? Math.ceil(distance(points[i - 1], point) / 7) : 0
    return steps > 1 ? times(steps, step => mix(points[i - 1], point, (step + 1) / steps)) : [point]
  })
  return dense.map(([x, y]) => [
    x + 0.55 * Math.sin(y / 11 + x / 29) + 0.5 * Math.sin(y / 27 + 2),
    y + 0.55 * Math.sin(x / 13 - y / 31) + 0.5 * Math.sin(x / 23 + 1),
  ])
}

const pathData = (contours, end = 'Z') =>
  contours.map(points => `M${points.map(p => p.map(n => n.toFixed(1))).join('L')}${end}`).join('')

const stroke = (d, color, width) =>
  `<path d="${d}" fill="none" stroke="${color}" stroke-width="${width}"/>`

function clipped(d, marks, pen) {
  if (marks.length === 0) return ''
  // The counter is shared through the pen and raised before the nested marks are inked, so nested
  // clips and fades get ids of their own.
  const id = `clip${pen.ids++}`
  return `<clipPath id="${id}"><path d="${d}"/></clipPath><g clip-path="url(#${id})">${inkAll(marks, pen)}</g>`
}

const inkers = {
  shape({ fill, inside, weight }, contours, pen) {
    const d = pathData(contours)
    const body = `<path d="${d}" fill="${fill}"/>${clipped(d, inside, pen)}`
    if (!weight) return body
    const width = pen.width * weight
    // a second stroke makes the line heavier on the side away from the light
    const heavy = pathData(contours.map(points => moved(points, width * 0.36, width * 0.22)))
    // The order matters: the body hides the inner part of the heavy stroke, and the last stroke
    // covers the cut edges of whatever is inside.
    return stroke(heavy, ink, width) + body + stroke(d, ink, width * 0.85)
  },

  line({ fill, weight }, contours, pen) {
    // Half the width at both ends and 1.25 times the width in the middle. Resampling gives even a
    // line of two points enough points to swell.
    const widthAt = t => pen.width * weight * (0.5 + 0.75 * Math.sin(Math.PI * t))
    const strokes = contours.map(points => {
      const [left, right] = edgesOf(resample(points, points.length * 2 + 3), widthAt)
      return [...left, ...right.toReversed()]
    })
    return `<path d="${pathData(strokes)}" fill="${fill}"/>`
  },

  shadow(_, contours, pen) {
    const hatching = pathData(hatch(contours, pen.width * 2.3), '')
    // With the even-odd rule, the area shared by an outline and its moved copy cancels out, which
    // leaves the crescent.
    const tone = `<path d="${pathData(contours)}" fill-rule="evenodd" ${shadowFill}/>`
    return `${tone}<g stroke-opacity=".6">${stroke(hatching, ink, pen.width * 0.3)}</g>`
  },

  /** Ink fills the gaps between an icon's pieces; the pieces then grow until a line is left. */
  figure({ fill, inside, weight, gap }, contours, pen) {
    const d = pathData(contours)
    const growth = gap * pen.scale * 0.3
    // Strokes lie half on each side of an edge, so a stroke as wide as the gap fills it from both
    // sides. The other value keeps the outer line at 0.85 of the pen width when the gap is tiny.
    const outline = Math.max(gap * pen.scale, growth + pen.width * weight * 1.7)
    const body = `<path d="${d}" fill="${fill}" stroke="${fill}" stroke-width="${growth}"/>`
    return stroke(d, ink, outline) + body + clipped(d, inside, pen)
  },

  silhouette({ inside }, _, pen) {
    const shapes = inside
      .filter(mark => mark.kind === 'shape')
      .map(mark => ({ ...mark, fill: ink, inside: [] }))
    // Opacity belongs to the group, so overlapping shapes don't darken each other.
    return `<g opacity=".38">${inkAll(shapes, pen)}</g>`
  },

  fade({ inside }, [points], pen) {
    const id = `fade${pen.ids++}`
    // The ramp runs from white, which shows the drawing, to the default black, which hides it. Its
    // ends are the pixel heights of the mark's own contour.
    const gradient = `<linearGradient id="${id}-ramp" gradientUnits="userSpaceOnUse" x2="0" y1="${points[0][1]}" y2="${points.at(-1)[1]}"><stop stop-color="#fff"/><stop offset="1"/></linearGradient>`
    const mask = `<mask id="${id}"><rect width="100%" height="100%" fill="url(#${id}-ramp)"/></mask>`
    return `${gradient}${mask}<g mask="url(#${id})">${inkAll(inside, pen)}</g>`
  },
}

/** Parallel strokes of uneven length inside the contours (even-odd rule). */
function hatch(contours, spacing) {
  const rotate = ([x, y], angle) => [
    x * Math.cos(angle) - y * Math.sin(angle),
    x * Math.sin(angle) + y * Math.cos(angle),
  ]
  const level = contours.map(points => points.map(point => rotate(point, -hatchAngle)))
  const { top, bottom } = boundsOf(level.flat())
  const strokes = []
  for (let y = top + spacing / 2; y < bottom; y += spacing * between(0.85, 1.15)) {
    const xs = level.flatMap(points => crossings(points, y)).sort((a, b) => a - b)
    for (let i = 0; i + 1 < xs.length; i += 2) {
      // Only the lower left end is held back, by up to a fifth of the length; the other end
      // reaches the edge.
      const start = xs[i] + (xs[i + 1] - xs[i]) * between(0, 0.2)
      strokes.push([rotate([start, y], hatchAngle), rotate([xs[i + 1], y], hatchAngle)])
    }
  }
  return strokes
}

function crossings(points, y) {
  return points.flatMap(([ax, ay], i) => {
    // For the first point, `at(-1)` takes the last one, which closes the contour.
    const [bx, by] = points.at(i - 1)
    // Each end counts as either above or not above the line, so a closed contour is crossed an
    // even number of times and the crossings pair up. Level edges drop out, which also avoids
    // dividing by zero.
    return ay < y === by < y ? [] : [ax + ((bx - ax) * (y - ay)) / (by - ay)]
  })
}
