/*
 * Draws straight walls, town walls, palisades, round buildings and mazes on ground seen at a
 * slant, where circles become flat ellipses. The enclosing functions take what they surround as an
 * argument and paint it between the back half and the front half, so the front hides the feet of
 * what is inside. Angles run clockwise from the right: 0 to 180 is the front, with 90 nearest the
 * viewer, and 180 to 360 is the back.
 */
import { jitter, spread, times } from '../pen/chance.mjs'
import { at, limb, line, shaded, shadow, shape, warp, wash } from '../pen/marks.mjs'
import { along, arc, distance, oval, polar, rect } from '../pen/outlines.mjs'
import { ink, paper, sand, stone, wood } from '../pen/palette.mjs'
import { gate, merlons, skins } from './facades.mjs'

export const wall = (w, h, fill = paper, front = []) =>
  shape(`M${-w / 2} 0${merlons(w, -h, 6)}V0z`, fill, [skins.masonry(w, h), front])

export const stake = (h, w = 7) =>
  shape(
    `M${-w / 2} 0V${5 - h}L0 ${-h - 2}L${w / 2} ${5 - h}V0z`,
    wood,
    wash(rect(w / 2, 0, w * 0.7, h), '#1c1a1830'),
    0.7,
  )

/** A wall between two points on the ground; `from` is the left one. */
export function wallBetween(from, to, h, fill = paper) {
  // The points must differ: a length of 0 would turn the direction below into NaN.
  const length = distance(from, to)
  const [dx, dy] = [(to[0] - from[0]) / length, (to[1] - from[1]) / length]
  // A wall that climbs clearly to the right lies in shadow.
  const face = wall(length, h, fill, dy < -0.25 && shadow(rect(0, 0, length, h + 9)))
  // The wall is drawn flat around x 0 and then sheared: x moves along the direction while y stays
  // upright, so the merlons do not tilt. From (0, 0) to (80, 60) its ends at x -50 and 50 land on
  // those two points.
  return warp(
    (x, y) => [from[0] + (x + length / 2) * dx, from[1] + (x + length / 2) * dy + y],
    face,
  )
}

/** A town wall around `inside`, with a tower at every corner and the gate in front. */
export function ringWall(rx, ry, inside, { h = 26, fill = paper, corners = 8, drawTower }) {
  // The half step keeps corners away from 90 degrees, so the middle of a wall faces the viewer and
  // has room for the gate. With eight corners the first is at 112.5 and the last at 67.5.
  const points = times(corners, i => polar(90 + (360 * (i + 0.5)) / corners, rx, ry))
  const pieces = points.flatMap((point, i) => {
    // For the first corner `at(-1)` fetches the last one and closes the ring. The sort puts the
    // left point first, as `wallBetween` needs.
    const [a, b] = [point, points.at(i - 1)].sort((p, q) => p[0] - q[0])
    return [
      {
        depth: (a[1] + b[1]) / 2 - ry * 0.2,
        y: (a[1] + b[1]) / 2,
        drawing: wallBetween(a, b, h, fill),
      },
      { depth: point[1] + 1, y: point[1], drawing: at(point[0], point[1] + 3, drawTower()) },
    ]
  })
  // Halves are split by the true `y`, and pieces level with the centre count as back. Sorting uses
  // `depth`, in which walls are set back so that towers cover their ends.
  const half = isFront =>
    pieces
      .filter(({ y }) => y > 1 === isFront)
      .sort((a, b) => a.depth - b.depth)
      .map(({ drawing }) => drawing)
  return [
    wash(points, sand),
    half(false),
    inside,
    half(true),
    at(0, points[0][1], gate(h * 0.62, h * 0.8)),
  ]
}

export function palisade(rx, ry, inside, h = 24) {
  // Stakes are sorted by y so that nearer ones overlap those behind. A radius of 108 asks for 40
  // in each half.
  const row = (from, to) =>
    along(arc(0, 0, rx, ry, from, to), Math.round(rx / 2.7))
      .sort((a, b) => a[1] - b[1])
      .map(([x, y]) => at(x, y, stake(h + jitter(2.5))))
  const gateway = [
    wash(rect(0, 1, 22, h), ink),
    [-13, 13].map(x => at(x, 2, stake(h * 1.55))),
    limb(`M-19 ${-h * 1.1}h38`, 5, 5, wood),
  ]
  return [wash(oval(0, 0, rx, ry), sand), row(180, 360), inside, row(0, 180), at(0, ry, gateway)]
}

/** A round wall with its yard; `face(x, y)` draws on the front at a point of its foot. */
export function ring(
  rx,
  h,
  { fill = stone, floor = sand, thickness = 0.14, face, yard, ry = rx * 0.36 } = {},
) {
  // The lower edge runs from right to left and the upper one back again, which closes the band of
  // the front wall.
  const front = [...arc(0, 0, rx, ry, 0, 180), ...arc(0, -h, rx, ry, 180, 0)]
  // Stops 16 degrees short of both sides, where the wall turns away from the viewer.
  const openings =
    face && spread(Math.round(rx / 9), 16, 164, degrees => face(...polar(degrees, rx, ry)))
  const inner = 1 - thickness
  const seats = [0.25, 0.5, 0.75].map(t =>
    line(oval(0, -h + h * t * 0.6, rx * inner * (1 - t * 0.25), ry * inner * (1 - t * 0.2)), 0.4),
  )
  // The front wall comes last and hides the near part of the yard.
  return [
    shape(oval(0, -h, rx, ry), paper),
    shaded(oval(0, -h, rx * inner, ry * inner), fill, seats),
    wash(
      oval(0, -h, rx * inner, ry * inner),
      'none',
      shape(oval(0, -h + ry * 0.45, rx * 0.64, ry * 0.66), floor, [], 0.6),
    ),
    at(0, -h + ry * 0.5, yard),
    shape(front, fill, [openings, shadow(rect(rx, ry, rx * 0.85, h + ry * 2))]),
  ]
}

/** Rings of wall with gaps in them, around `middle`. */
export function maze(rings, fill, middle, h = 11) {
  const pieces = times(rings, i => {
    const rx = 36 + i * 27
    // The outermost ring opens to the front. Inner openings alternate between about 160 and -20
    // degrees, so the way through has to wind.
    const opening = i === rings - 1 ? 90 : 90 + (i % 2 ? 70 : -110) + jitter(40)
    const span = Math.round(rx / 2.2)
    // Half the opening in degrees. Dividing by the radius keeps its width nearly the same in each
    // ring: 25 degrees at rx 36, 10 at 90.
    const gap = 900 / rx
    // Two short cross walls fill the space to the next ring inwards; the innermost ring has none.
    const spoke =
      i > 0
        ? [opening + 50, opening + 200].flatMap(degrees =>
            spread(4, rx - 22, rx - 5, r => polar(degrees, r, r * 0.56)),
          )
        : []
    return [along(arc(0, 0, rx, rx * 0.56, opening + gap, opening + 360 - gap), span), spoke]
  })
  // Flattening by two levels leaves a plain list of points. Neighbours closer than 14 get a point
  // between them so that the blobs merge into a wall, while openings and jumps between rings stay
  // clear.
  const points = pieces
    .flat(2)
    .flatMap((point, i, all) =>
      i && distance(point, all[i - 1]) < 14
        ? [[(point[0] + all[i - 1][0]) / 2, (point[1] + all[i - 1][1]) / 2], point]
        : [point],
    )
  const layer = (lift, radius) => points.map(([x, y]) => oval(x, y - lift, radius, radius * 0.7))
  const sides = [0, 0.33, 0.66, 1].map(t => t * h * 0.7)
  const rx = 22 + rings * 27
  // Dark blobs for all lifts go first and smaller coloured ones over them, so an outline remains
  // only around the merged wall. The top layer then repeats this at full height.
  return [
    shape(oval(0, 2, rx, rx * 0.56), sand, [], 0.6),
    sides.map(lift => wash(layer(lift, 7.4), ink)),
    sides.map(lift => [wash(layer(lift, 5.8), fill), wash(layer(lift, 5.8), '#1c1a1860')]),
    wash(layer(h * 0.7, 6.8), ink),
    wash(layer(h * 0.7, 5.6), fill),
    middle,
  ]
}
