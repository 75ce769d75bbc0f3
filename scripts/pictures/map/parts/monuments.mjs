/*
 * Draws temples, tombs, stone circles and other landmarks by stacking blocks, columns, domes and
 * stairs from sibling modules. Each drawing stands on y 0 with negative y upwards, and its depth
 * runs to the right and up. Lists go from the back to the front, so their order decides what hides
 * what. Drawings handed in by the caller, such as `top` or `inside`, are set in place at the
 * matching step of that order.
 */
import { between, jitter, spread, times } from '../pen/chance.mjs'
import { at, dot, line, shaded, shadow, shape, solid, wash } from '../pen/marks.mjs'
import { arc, arch, oval, polar, rect, rough, spiral } from '../pen/outlines.mjs'
import { accent, gold, paper, sand, snow, soot, stone, water, wood } from '../pen/palette.mjs'
import { door, skins, slit, stairs } from './facades.mjs'
import { block, house } from './houses.mjs'
import { boulder } from './mountains.mjs'
import { column, dome, runes, tower } from './towers.mjs'
import { ring } from './walls.mjs'

export function pyramid(w, h = w * 0.72, fill = sand, front = []) {
  // One course for each full 11 of height: a width of 100 gives a height of 72 and six courses.
  // They drop 8 from left to right, close to the slope of the base edge, and their uneven left
  // ends may pass the outline, so they belong inside the front face.
  const courses = times(Math.floor(h / 11), i =>
    line(`M${-w / 2 + jitter(w * 0.2)} ${-i * 11 - 4}L${w * 0.2} ${-i * 11 + 4}`, 0.35),
  )
  // Both faces share the summit and the corner at 0.2 of the width, 8 below the ground line. Move
  // that corner in both paths or a gap opens.
  return [
    shaded(`M0 ${-h}L${w * 0.2} 8L${w * 0.55} -10z`, fill),
    shape(`M0 ${-h}L${-w / 2} -2L${w * 0.2} 8z`, fill, [courses, front]),
  ]
}

export function stepPyramid(w, steps, top, { fill = stone, step = 20, topShare = 0.36 } = {}) {
  // Widths shrink evenly from `w` to `w * topShare`: 130 with four steps gives about 130, 102, 75
  // and 47. Levels are painted from the bottom up, so each stands on the one before, and the shift
  // of 2 per level follows the depth.
  const levels = spread(steps, w, w * topShare, (size, i) =>
    at(i * 2, -i * step, block(size, step, size * 0.13, fill, skins.masonry(size, step), 4)),
  )
  // The stairs come last to lie over all the levels. They start 3 below the ground line and are
  // `steps * step + 3` high, so they end at the top platform.
  return [
    levels,
    at(steps * 2, -steps * step - 1, top),
    at(steps, 3, stairs(w * 0.22, steps * step + 3, w * 0.13, paper)),
  ]
}

/**
 * The soot behind the columns makes the gaps look like a dark interior. Column width is capped at
 * 11 and otherwise leaves room between neighbours: 110 wide with six columns gives about 9.6.
 */
export const colonnade = (w, h, count) => [
  wash(rect(0, 0, w, h), soot),
  spread(count, -w / 2, w / 2, x => at(x, 0, column(h, Math.min(11, w / count / 1.9)))),
]

export function temple(w = 110, h = 52, columns = 6, d = 46) {
  // Half the roof's width, the eaves and the gable's tip. The defaults give 64, -60 and about -84;
  // the roof's side and the gable share these values so that their edges meet.
  const [x, y, peak] = [w / 2 + 9, -h - 8, -h - 8 - w * 0.22]
  // The side columns run from the far end (0.95 of the depth) to the near one (0.25), so nearer
  // ones cover farther ones before the front row is painted. The factor 0.42 is the rise per unit
  // of depth, and it must be the same for the columns and the roof.
  return [
    at(0, 10, block(w + 26, 10, d, stone, skins.logs(w, 10))),
    spread(4, 0.95, 0.25, t => at(w / 2 + d * t, -d * t * 0.42, column(h))),
    colonnade(w, h, columns),
    shaded(`M0 ${peak}l${d} ${-d * 0.42}L${x + d} ${y - d * 0.42}v8L${x} ${-h}z`, accent),
    shape(rect(0, -h, x * 2, 8), stone),
    shape(
      `M${-x} ${y}L0 ${peak}L${x} ${y}z`,
      paper,
      shape(oval(0, y - w * 0.08, w * 0.04), gold, [], 0.5),
    ),
  ]
}

/**
 * The dome is painted first, with its foot at `-h - 8`, so the beam laid over the columns
 * afterwards hides the joint. There is about one column per 18 of width, so 108 gives six.
 */
export const rotunda = (w, h, fill = accent) => [
  at(0, -h - 8, [
    at(0, -w * 0.46, tower(w * 0.13, w * 0.12, 'dome')),
    dome(w * 0.96, w * 0.48, fill),
  ]),
  colonnade(w * 0.92, h, Math.round(w / 18)),
  solid(rect(0, -h, w * 1.06, 9), paper),
  solid(rect(0, 8, w * 1.14, 8), stone),
]

/**
 * The tower stands 6 lower than the nave and is painted after it, so it looks nearer and covers
 * the nave's left end.
 */
export const church = (cap = 'belfry', wall = paper) => [
  at(34, -2, house(84, 42, 'side', { wall, front: spread(4, -26, 30, x => slit(x, -12, 20)) })),
  at(-22, 4, tower(34, 84, cap, { wall, taper: 0.96, hasDoor: true })),
]

/**
 * Each floor takes 22 of the wall's height. `options` is spread last, so a caller can replace the
 * thickness or the whole face with its arches.
 */
export const arena = (rx, floors, options) =>
  ring(rx, floors * 22 + 4, {
    thickness: 0.1,
    // Arches narrow towards the sides, where the round wall turns away: 11 wide at x 0, 9.25
    // halfway out and 4 at `rx`.
    face: (x, y) =>
      times(floors, i => wash(arch(x, y - 3 - i * 22, 4 + 7 * (1 - (x / rx) ** 2), 15))),
    ...options,
  })

/**
 * The negative radii start the second spiral on the opposite side, so the pale arm winds between
 * the turns of the dark one.
 */
export const vortex = (rx, ry = rx, fill = accent) =>
  shape(oval(0, 0, rx, ry), fill, [
    line(spiral(3, rx, ry), 0.8),
    line(spiral(2.5, -rx, -ry), 1, paper),
    dot(0, 0, rx * 0.1),
  ])

/** A ring of hewn stones with `middle` in it. */
export const stoneRing = (r, middle, fill = stone) =>
  at(0, -r, [
    middle,
    times(14, i =>
      shape(
        [
          ...arc(0, 0, r * 1.14, r * 1.14, (i * 360) / 14, ((i + 1) * 360) / 14),
          ...arc(0, 0, r * 0.84, r * 0.84, ((i + 1) * 360) / 14, (i * 360) / 14),
        ],
        fill,
        runes(...polar(((i + 0.5) * 360) / 14, r), r * 0.25, r * 0.07),
      ),
    ),
  ])

export const menhir = (w, h, fill = stone, hasRunes = false) =>
  solid(
    rough(
      `M${-w / 2} 0L${-w * 0.44} ${-h * 0.88}L0 ${-h}L${w * 0.42} ${-h * 0.9}L${w / 2} 0`,
      16,
      w * 0.04,
    ),
    fill,
    hasRunes
      ? runes(-w * 0.1, -h * 0.16, h * 0.75, w * 0.13, accent)
      : skins.masonry(w * 0.6, h * 0.7),
  )

/**
 * The stones are 18 wide at x -15 and 15, which leaves a gap of 12. The lintel is painted last and
 * reaches 6 below their tips, so it hides the pointed tops.
 */
export const trilithon = (h = 56) => [
  [-15, 15].map(x => at(x, 0, menhir(18, h))),
  solid(rough(rect(0, 6 - h, 58, 14), 14, 1.2), stone),
]

/**
 * Each boulder lies 2 to 12 below the origin, so the heap spills in front of whatever stands
 * there.
 */
export const rubble = (w, count = 6) =>
  spread(count, -w / 2, w / 2, x => at(x + jitter(5), between(2, 12), boulder(between(10, 20))))

/** A walled doorway that leads under the ground. */
export const dungeonDoor = (fill = stone, w = 84, h = 70) => [
  block(
    w,
    h,
    20,
    fill,
    [
      skins.masonry(w, h),
      shape(arch(0, 0, w * 0.62, h * 0.84), fill, shadow(rect(0, 0, w, h)), 0.7),
      door(w * 0.42, h * 0.7),
    ],
    6,
  ),
  at(0, 15, stairs(w * 0.7, 15, w * 0.45, fill)),
]

/** A glass dome over `inside`. */
export function glassDome(rx, inside, h = rx * 0.95) {
  // The tall upper half arc runs from left to right and the flat front arc runs back, so together
  // they make one closed outline.
  const outline = [...arc(0, 0, rx, h, 180, 360), ...arc(0, 0, rx, rx * 0.36, 0, 180)]
  // The stone base is the same outline with its front edge 10 lower, so only a rim shows once the
  // glass covers it. The contents are painted within the glass, and the ribs and the highlight go
  // over them.
  return [
    shape([...arc(0, 0, rx, h, 180, 360), ...arc(0, 10, rx, rx * 0.36, 0, 180)], stone),
    shape(outline, water, [shape(oval(0, 0, rx, rx * 0.36), sand, [], 0.5), inside]),
    [-0.62, 0.62].map(t =>
      line(`M0 ${-h}Q${t * rx * 1.1} ${-h * 0.8} ${t * rx} ${rx * 0.28}`, 0.5),
    ),
    line(arc(0, 0, rx * 0.88, h * 0.88, 205, 245), 2, snow),
  ]
}

/**
 * `y` is the platform's height and must be negative, since the number of rungs comes from `-y /
 * 9`: -70 gives seven. The platform is painted after `top` and hides its foot.
 */
export const treeHouse = (top, y = -70) => [
  line(`M-34 ${y}L-6 ${y + 30}M34 ${y}L6 ${y + 30}`, 1.3),
  line(
    `M22 ${y}V4M33 ${y}V4${times(Math.floor(-y / 9), i => `M22 ${-i * 9 - 3}h11`).join('')}`,
    0.6,
  ),
  at(-3, y - 3, top),
  shape(rect(0, y + 3, 96, 7), wood),
]
