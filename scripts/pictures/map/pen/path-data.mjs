/**
 * Turns SVG path data into plain lists of points, so that the other modules never have to handle
 * curves. commandsOf splits the text into single commands with their numbers, and flattenPathData
 * replays them, keeping the current point and the last control point. Curves go through bezier and
 * arc, which leave out their start because the contour already ends there. This table says how
 * many numbers one command takes.
 */
const argumentCounts = { m: 2, l: 2, h: 1, v: 1, q: 4, t: 2, c: 6, s: 4, a: 7, z: 0 }
const curveSteps = 10

/** Flattens SVG path data into contours: one list of [x, y] points for each subpath. */
export function flattenPathData(data) {
  const contours = []
  let point = [0, 0]
  let control = point
  // The data has to begin with a move: until then there is no contour to add points to.
  for (const [letter, numbers] of commandsOf(data)) {
    const command = letter.toLowerCase()
    // Lowercase commands count from the current point: after `M10 5`, `l3 4` ends at [13, 9].
    const [dx, dy] = letter === command ? point : [0, 0]
    const pair = index => [numbers[index] + dx, numbers[index + 1] + dy]
    // Unless a curve came before, `control` is the current point, and the reflection falls on that
    // point too.
    const reflected = [2 * point[0] - control[0], 2 * point[1] - control[1]]
    const handles = {
      q: [pair(0), pair(2)],
      t: [reflected, pair(0)],
      c: [pair(0), pair(2), pair(4)],
      s: [reflected, pair(0), pair(2)],
    }[command]
    if (command === 'm') contours.push([])
    const contour = contours.at(-1)
    if (handles) contour.push(...bezier([point, ...handles]))
    else if (command === 'a') contour.push(...arc(point, pair(5), numbers))
    else if (command === 'h') contour.push([numbers[0] + dx, point[1]])
    else if (command === 'v') contour.push([point[0], numbers[0] + dy])
    else contour.push(command === 'z' ? contour[0] : pair(0))
    point = contour.at(-1)
    control = handles?.at(-2) ?? point
  }
  return contours
}

function* commandsOf(data) {
  for (const [, letter, text] of data.matchAll(/([mlhvqtcsaz])([^mlhvqtcsaz]*)/gi)) {
    // A sign or a second decimal point starts a new number, so `.5.5-3` gives 0.5, 0.5 and -3. Arc
    // flags need separators, as `01` would be read as one number.
    const numbers = (text.match(/-?(?:\d*\.\d+|\d+)(?:e-?\d+)?/g) ?? []).map(Number)
    const count = argumentCounts[letter.toLowerCase()]
    if (count && (numbers.length === 0 || numbers.length % count))
      throw new Error(`Bad path command: ${letter}${text}`)
    yield [letter, numbers.splice(0, count)]
    // further pairs after a move are lines
    while (count && numbers.length)
      yield [{ m: 'l', M: 'L' }[letter] ?? letter, numbers.splice(0, count)]
  }
}

export const mix = ([ax, ay], [bx, by], t) => [ax + (bx - ax) * t, ay + (by - ay) * t]

/**
 * Mixes neighbouring handles until one point is left: [0, 0], [10, 20], [20, 0] at 0.5 give [5,
 * 10], [15, 10] and then [10, 10].
 */
function bezier(handles) {
  const pointAt = (points, t) => {
    if (points.length === 1) return points[0]
    const inner = points.slice(1).map((next, index) => mix(points[index], next, t))
    return pointAt(inner, t)
  }
  return Array.from({ length: curveSteps }, (_, step) => pointAt(handles, (step + 1) / curveSteps))
}

/** Endpoint to centre conversion of the SVG standard, appendix B.2.4. */
function arc(from, to, [radiusX, radiusY, degrees, isLarge, isClockwise]) {
  const cos = Math.cos((degrees * Math.PI) / 180)
  const sin = Math.sin((degrees * Math.PI) / 180)
  const [halfX, halfY] = [(from[0] - to[0]) / 2, (from[1] - to[1]) / 2]
  const [x, y] = [cos * halfX + sin * halfY, cos * halfY - sin * halfX]
  const reach = Math.hypot(x / radiusX, y / radiusY)
  // Equal ends give 0 and a zero radius gives Infinity or NaN; in these cases the arc becomes a
  // straight line to its end.
  if (!reach || !Number.isFinite(reach)) return [to]
  // Radii too short to span both ends grow until they just do.
  const [rx, ry] = [radiusX * Math.max(1, reach), radiusY * Math.max(1, reach)]
  // For radius 10 and ends 12 apart, `reach` is 0.6 and the offset 1.33, which puts the centre 8
  // from the middle of the chord.
  const offset = Math.sqrt(Math.max(0, 1 / reach ** 2 - 1)) * (isLarge === isClockwise ? -1 : 1)
  const [cx, cy] = [(offset * rx * y) / ry, (-offset * ry * x) / rx]
  const start = Math.atan2((y - cy) / ry, (x - cx) / rx)
  let sweep = Math.atan2((-y - cy) / ry, (-x - cx) / rx) - start
  // atan2 may give the turn in the wrong direction; a full circle more or less makes it follow the
  // flag.
  if (isClockwise ? sweep < 0 : sweep > 0) sweep += (isClockwise ? 2 : -2) * Math.PI
  const [middleX, middleY] = mix(from, to, 0.5)
  const steps = Math.ceil(Math.abs(sweep) * 7)
  return Array.from({ length: steps }, (_, step) => {
    const angle = start + (sweep * (step + 1)) / steps
    const [u, v] = [cx + rx * Math.cos(angle), cy + ry * Math.sin(angle)]
    return [middleX + cos * u - sin * v, middleY + sin * u + cos * v]
  })
}
