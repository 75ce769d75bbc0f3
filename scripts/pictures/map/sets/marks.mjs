/*
 * Draws what is neither town nor wood on the map: blocks of houses, banks of fog and a mixed set
 * of signs and small scenery. Each kind is a function that returns a drawing function, or a plain
 * drawing function, so nothing is drawn until a recipe is called. The exported object turns lists
 * of sizes and the list of mixed marks into numbered series, where the place in the list decides
 * the number.
 */
import { standard, sword } from '../parts/craft.mjs'
import { rubble } from '../parts/monuments.mjs'
import { boulder, cave } from '../parts/mountains.mjs'
import { birds, dune, flame, onLand, pond, post, rays, reeds } from '../parts/scenery.mjs'
import { desert, medieval, royal, rustic, southern } from '../parts/styles.mjs'
import { pine } from '../parts/trees.mjs'
import { between, jitter, spread, times } from '../pen/chance.mjs'
import { at, ball, limb, line, pair, shadow, shape, solid, turn, wash } from '../pen/marks.mjs'
import { moved, oval, rect, rough, scalloped, scatter, spiral } from '../pen/outlines.mjs'
import { accent, bark, gold, iron, leaf, paper, stone, tints, water } from '../pen/palette.mjs'
import { series, upTo } from './numbered.mjs'

/** A block of town houses on a paved plot. */
const townBlock = (style, columns, rows) => () => [
  style.tint,
  shape(
    `M-34 12h${columns * 46 + 22}l${rows * 24 + 14} ${-rows * 26 - 12}h${-columns * 46 - 22}z`,
    stone,
    [],
    0.7,
  ),
  times(rows, back =>
    times(columns, column =>
      at(column * 46 + (rows - 1 - back) * 24, (back + 1 - rows) * 26, style.low()),
    ),
  ),
]

/** Banks of mist: translucent, with a few curls of the pen. */
const fog = (banks, w, h) => () =>
  spread(banks, -h, h, (y, i) => {
    // Banks lean left and right in turn, so their ends don't line up. For w 200, the shift is 10
    // to 44 and the length 120 to 200.
    const [x, length] = [(i % 2 ? 1 : -1) * between(0.05, 0.22) * w, w * between(0.6, 1)]
    const top = scalloped(
      `M${-length / 2} 0Q${jitter(length * 0.2)} ${-between(36, 58)} ${length / 2} 0`,
      Math.round(length / 30),
      4,
    )
    // This continues the path of `top` with relative curves, so it relies on `top` ending at the
    // right end on y 0. It drops 9, runs back along the foot and rises 9 to the start. For length
    // 200, the control points lie 32 outside, which rounds each end by about 16.
    const body = `${top}q${length * 0.16} 6 0 9H${-length / 2}q${-length * 0.16} -3 0 -9`
    // Only the top edge is inked, because a full outline would make the mist look solid. The fill
    // lets about a quarter of what lies behind show through.
    return at(x, y, [
      wash(body, '#fffdf6c0'),
      line(top, 0.55, iron),
      at(jitter(length * 0.25), -11, line(spiral(1.5, 10, 7), 0.5, iron)),
      line(`M${-length * 0.6} 9h${length * 0.5}m14 0h${length * 0.3}`, 0.5, iron),
    ])
  })

/**
 * `draw` is called for each place, so random sizes differ within one patch. The result is itself a
 * drawing function; the marsh calls it at once to put a tint in front.
 */
const patch = (count, gap, draw) => () =>
  scatter(count, 84, 40, gap).map(([x, y]) => at(x, y, draw()))
const compassPoint = length => [
  shape(`M0 0L-11 -11L0 ${-length}z`),
  shape(`M0 0L11 -11L0 ${-length}z`, accent),
]
/**
 * One stroke draws the letter, 16 wide and 22 high, standing on `y`. At -106 it clears the compass
 * point, whose tip is at -100.
 */
const north = y => line(`M-8 ${y}v-22l16 22v-22`, 1.4)

function cliffs() {
  const edge = rough('M-130 -8Q-90 -60 -30 -48T70 -56T130 -10', 24, 5)
  // The slice starts at 1, so point `i` here is `edge[i + 1]` and `edge[i + 2]` is its right-hand
  // neighbour. Leaving out the last two points keeps that lookup in range. Heights are negative: a
  // crack from y -50 ends between -20 and 0.
  const gullies = edge
    .slice(1, -2)
    .map(([x, y], i) => [
      i % 2 && shadow([[x, y], edge[i + 2], [x + 3, y * 0.1]]),
      line(rough(`M${x} ${y}L${x + 2} ${y * between(0, 0.4)}`, 4, 2), 0.7),
    ])
  // The rock, the grass strip and the pen line share one `edge`, so they meet exactly. The raised
  // copy is reversed so that the outline of the strip goes out and comes back without crossing
  // itself.
  return [
    wash([...edge, [110, 4], [-110, 4]], stone, gullies),
    wash([...edge, ...moved(edge, 0, -9).toReversed()], leaf),
    line(edge, 1.4),
    rubble(200, 7),
  ]
}

/**
 * The order is fixed by the `misc` numbers below: 17 entries for 17 numbers, so a new mark belongs
 * at the end. Compass points go from short to long, which lets the four main ones cover the
 * others.
 */
const mapMarks = [
  [
    'Compass rose',
    () => [
      shape(oval(0, 0, 62), paper, rays(52, 72, 64)),
      line(oval(0, 0, 52), 0.6),
      times(8, i => turn(22.5 + i * 45, at(0, 0, compassPoint(80), 0.6))),
      times(4, i => turn(45 + i * 90, compassPoint(68))),
      times(4, i => turn(i * 90, compassPoint(100))),
      ball(0, 0, 7, gold),
      north(-106),
    ],
  ],
  [
    'North arrow',
    () => [shape('M0 0L-24 22L0 -96z'), shape('M0 0L24 22L0 -96z', accent), north(-104)],
  ],
  [
    'Scale bar',
    () => [
      times(6, i => shape(rect(i * 40, 0, 40, 10), i % 2 ? paper : accent)),
      times(7, i => line(`M${i * 40 - 20} -10v${i % 3 ? -7 : -14}`, 0.8)),
    ],
  ],
  [
    'Treasure mark',
    () => [
      tints.crimson,
      limb('M-50 -46Q0 -8 46 52', 22, 12, accent),
      limb('M50 -52Q-6 -4 -48 48', 22, 12, accent),
    ],
  ],
  ['Battle mark', () => [-40, 40].map(degrees => turn(degrees + 180, at(0, 34, sword(80))))],
  [
    'Waves',
    patch(8, 46, () => [
      wash('M-26 0Q-8 -2 0 -16Q8 -2 26 0z', water),
      line('M-26 0Q-8 -2 0 -16Q8 -2 26 0', 0.9),
    ]),
  ],
  [
    'Grass',
    patch(14, 30, () =>
      [-30, 28, 0].map(degrees =>
        turn(degrees + jitter(8), limb('M0 0q-2 -8 2 -17', 4, 0.5, leaf)),
      ),
    ),
  ],
  ['Marsh', () => [tints.swamp, patch(7, 46, () => [pond(26, 6), reeds()])()]],
  ['Dunes', patch(5, 56, () => dune(between(90, 130), 22))],
  ['Boulders', patch(7, 40, () => boulder(between(22, 56)))],
  ['Flock of birds', patch(6, 50, birds)],
  [
    'Campfire',
    () =>
      onLand(
        tints.fire,
        limb('M-34 0L30 -14', 10, 10, bark),
        limb('M34 0L-30 -14', 10, 10, bark),
        at(0, -6, flame(70)),
        rubble(76, 6),
      ),
  ],
  ['Flag', () => onLand(standard(120, 66), at(0, 4, boulder(26)))],
  ['Lake', () => [at(-66, -22, pine(), 0.7), pond(100, 38), at(80, 26, reeds())]],
  ['Cave', () => onLand(cave())],
  ['Cliffs', cliffs],
  [
    'Title scroll',
    () => [
      solid('M-100 -44Q0 -54 100 -44V44Q0 34 -100 44z', paper, [], 0.04),
      pair(104, 0, () => [post(0, 66, 132, 7, accent), solid(rect(0, 54, 22, 108))]),
    ],
  ],
]

/**
 * Plans are style, columns and rows. In a block of 3 by 2, the back row is drawn first, 24 to the
 * right and 26 up; the paving uses the same steps, so change them together.
 */
export const marks = {
  ...series(
    'block',
    [
      [medieval, 2, 2],
      [medieval, 3, 2],
      [royal, 4, 1],
      [royal, 3, 3],
      [rustic, 3, 1],
      [southern, 3, 2],
      [desert, 3, 3],
    ].map(plan => ['Town block', townBlock(...plan)]),
  ),
  ...series(
    'fog',
    [
      [1, 200, 0],
      [2, 190, 14],
      [2, 280, 16],
      [3, 170, 26],
      [3, 260, 24],
      [4, 200, 40],
      [4, 320, 36],
      [5, 240, 52],
      [6, 300, 60],
      [7, 380, 70],
    ].map(size => ['Fog', fog(...size)]),
  ),
  ...series('misc', mapMarks, upTo(21, [3, 14, 15, 17])),
}
