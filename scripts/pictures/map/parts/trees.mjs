/*
 * Draws trees, shrubs, creepers and mushrooms, rooted at the origin and growing into negative y.
 * Most are a trunk or `limb` with `crown` blobs painted over its upper end; conifers and palms
 * build their own outlines. Sizes, leans and greens are drawn at random on each call, so a value
 * that two parts share, such as the lean of a palm, has to be drawn once and passed to both.
 */
import { between, chance, jitter, pick, spread, times } from '../pen/chance.mjs'
import { at, crescent, dot, limb, line, shadow, shape, solid, turn } from '../pen/marks.mjs'
import { along, oval, polar, scalloped, scatter, symmetric } from '../pen/outlines.mjs'
import { accent, bark, darker, leaf, paper, snow, wood } from '../pen/palette.mjs'

/**
 * As a default parameter this runs anew for each call, so the crowns of one tree can differ in
 * shade.
 */
const anyGreen = () => darker(leaf, pick(1, 1, 0.92, 0.84))

/**
 * `x` and `y` are the middle of the crown, not its foot. Callers choose them so that the lower
 * edge covers the top of the trunk.
 */
export function crown(x, y, rx, ry = rx * 0.85, fill = anyGreen()) {
  const outline = scalloped(oval(x, y, rx, ry), Math.round(7 + rx / 7), rx * 0.08)
  // Larger crowns get more curls: rx 19 gives four. Their starting points lean to the left, and
  // their size stops growing at 4, from rx 25 on.
  const curls = times(Math.round(2 + rx / 8), () => {
    const size = Math.min(4, rx * 0.16)
    return line(
      `M${x + between(-0.75, 0.3) * rx} ${y + jitter(ry * 0.55)}q${size * 0.6} ${size * 1.3} ${size * 2} ${size * 0.3}`,
      0.5,
    )
  })
  return shape(outline, fill, [curls, crescent(outline, rx * 0.36, ry * 0.42)])
}

/**
 * The foot flares to 1.8 times `w` and the top narrows to 0.7 of it, so a trunk of 6 goes from
 * 10.8 to 4.2.
 */
const trunk = (h, w = 6, fill = bark) =>
  shape(symmetric(`M${-w * 0.9} 0Q${-w * 0.3} -4 ${-w * 0.35} ${-h}`), fill, [], 0.8)

/**
 * The middle lies one vertical radius above the ground, so the bush rests on it without a trunk.
 */
export const bush = (size = 13) => crown(0, -size * 0.7, size, size * 0.7)
export const roundTree = () => [trunk(24), crown(jitter(2), -38, between(19, 23), between(18, 22))]
export const poplar = () => [trunk(18, 5), crown(0, -44, between(11, 14), between(29, 34))]

export const oak = () => [
  trunk(30, 8),
  crown(jitter(4), -52, 19, 15),
  crown(14, -36, 15, 12),
  crown(-13, -35, 17, 13),
]

/**
 * The fruits are scattered over 15 by 13, less than the smallest crown, which keeps them on the
 * leaves. The shift of 38 is the height of the crown's middle.
 */
export const fruitTree = () => [
  roundTree(),
  scatter(6, 15, 13, 9).map(([x, y]) => shape(oval(x, y - 38, 2.6), accent, [], 0.4)),
]

export const birch = () => [
  limb(`M0 0Q${jitter(5)} -20 0 -44`, 5, 3, paper, 7),
  crown(jitter(2), -50, 14, 21),
]

/**
 * Strands go from the outermost to the middle, so inner ones fall over outer ones. Outer ones hang
 * lowest: at 27 they end 3.5 to 12.5 above the ground. The crown covers their common start.
 */
export const willow = () => [
  trunk(50, 8),
  [-27, 27, -20, 20, -12, 12, -3].map(x =>
    limb(
      `M${x * 0.4} -52Q${x * 1.1} -48 ${x} ${Math.abs(x) * 0.5 - between(17, 26)}`,
      14,
      3,
      anyGreen(),
    ),
  ),
  crown(0, -52, 19, 9),
]

export function pine(h = between(62, 76), w = between(17, 21), fill = anyGreen()) {
  const tiers = h > 100 ? 7 : pick(4, 5)
  // Gives two points per tier from the top down, the tip of a bough and the notch beneath it. Each
  // side is a separate call, so the tree is not quite symmetric.
  const side = sign =>
    times(tiers, i => {
      // The lowest tier reaches exactly `w` before the jitter and lies at -9. With w 20 and four
      // tiers the reaches are about 6.7, 11.1, 15.6 and 20.
      const [reach, y] = [
        (w * (i + 1.5)) / (tiers + 0.5) + jitter(1),
        -h + ((h - 9) * (i + 1)) / tiers,
      ]
      return [
        [sign * reach, y + jitter(1.2)],
        [sign * reach * 0.5, y - (i < tiers - 1 ? 1.5 : -2)],
      ]
    }).flat()
  const [left, right] = [side(-1), side(1)]
  // Odd entries are the notches; from each a line runs inwards and slightly up.
  const boughs = left.map(([x, y], i) => i % 2 && line(`M${x} ${y}l${-x * 0.7} -2`, 0.5))
  // The shadow's edge zigzags between the notches and a third of the way to the tips, then leaves
  // the tree on the right, where the shape has to trim it.
  const lee = [
    [0, -h],
    ...right.map(([x, y], i) => [x * (i % 2 ? 0 : 0.32), y]),
    [w * 2, 0],
    [w * 2, -h],
  ]
  // The left side runs down and the right side is reversed to run up, which makes one closed
  // outline.
  return [
    trunk(12, w * 0.26),
    shape([[0, -h], ...left, ...right.toReversed()], fill, [boughs, shadow(lee)]),
  ]
}

export const spruce = () => pine(between(78, 94), between(13, 16))
export const snowyPine = () => pine(between(62, 78), 19, pick(snow, snow, leaf))

export function cypress(h = between(70, 88), w = between(10, 13)) {
  // The outline begins and ends 5 above the ground, leaving the foot of the trunk in view.
  const flame = `M0 -5C${-w * 1.7} -12 ${-w * 0.7} ${-h * 0.7} ${jitter(3)} ${-h}C${w * 0.7} ${-h * 0.7} ${w * 1.7} -12 0 -5`
  const sprigs = times(9, () =>
    line(`M${jitter(w * 0.6)} ${-between(12, h * 0.7)}q-2 -4 0 -8`, 0.5),
  )
  return [trunk(10, 4), solid(flame, anyGreen(), sprigs, 0.34)]
}

export function stonePine() {
  // Drawn once because boughs, trunk and both crowns must lean the same way.
  const [x, h, w] = [jitter(18), between(44, 76), between(26, 38)]
  return [
    [-0.55, 0.55].map(side =>
      limb(`M${x * 0.5} ${-h * 0.55}q${side * w * 0.6} -8 ${side * w} ${-h * 0.42}`, 3.5, 2, bark),
    ),
    limb(`M0 0Q${-x * 0.3} ${-h * 0.4} ${x} ${-h}`, 7, 4, bark),
    crown(x + jitter(6), -h - 12, w * 0.66, 9),
    crown(x, -h - 3, w, 9),
  ]
}

function frond(degrees, length, width, fill) {
  const [x, y] = polar(degrees, length)
  // The tip hangs 0.36 of the length below the straight line. Both edges share their ends and bend
  // `width` above and below `bend`, which gives the blade its thickness.
  const [tipY, bend] = [y + length * 0.36, y * 0.7 - length * 0.16]
  return shape(
    `M0 0Q${x * 0.6} ${bend - width} ${x} ${tipY}Q${x * 0.5} ${bend + width} 0 0`,
    fill,
    [],
    0.75,
  )
}

export function palm(h = between(48, 68)) {
  const x = jitter(13)
  // Fronds go from upright to drooping, so the drooping ones lie on top. The last two point below
  // the horizontal and are shorter.
  const fronds = [255, 290, 218, 322, 188, 352, 150, 30].map((degrees, i) =>
    frond(degrees + jitter(8), i > 5 ? 20 : 30, 8, i % 2 ? darker(leaf, 0.8) : leaf),
  )
  return [limb(`M0 0Q${x * 0.1} ${-h * 0.6} ${x} ${-h}`, 7, 4, wood, 6), at(x, -h, fronds)]
}

export const fern = () =>
  [254, 288, 232, 310, 206, 334].map(degrees => frond(degrees + jitter(6), 30, 9, anyGreen()))

/** A rainforest tree with hanging creepers. */
export function canopyTree() {
  // The creepers start at this height and the crown is centred on it, so painting the crown last
  // hides their upper ends.
  const h = between(44, 62)
  return [
    trunk(h, 8),
    times(3, () => line(`M${jitter(24)} ${-h}q${jitter(5)} 14 0 ${between(22, 36)}`, 0.55)),
    crown(jitter(8), -h - 12, 19, 10),
    crown(0, -h, between(25, 31), 11),
  ]
}

/** Bare branches that fork `depth` times; `tip` draws what grows at their ends. */
export function branches(length, width, { depth = 3, fill = bark, tip, degrees = 270 } = {}) {
  const [x, y] = polar(degrees, length)
  // Each fork starts from the direction of its parent and turns 22 to 46 degrees to its side.
  // `depth` must be a whole number from 0 up, or the recursion never reaches its end.
  const fork = side =>
    branches(length * between(0.62, 0.8), width * 0.6, {
      depth: depth - 1,
      fill,
      tip,
      degrees: degrees + side * between(22, 46),
    })
  const bough = limb(
    `M0 0Q${x / 2 + jitter(length * 0.25)} ${y / 2} ${x} ${y}`,
    width,
    depth ? width * 0.66 : 0.5,
    fill,
  )
  // The forks start at 95 percent of the bough, which is painted over them to hide the joint.
  // `tip` is called only at depth 0, so depth 3 draws eight tips.
  return depth
    ? [at(x * 0.95, y * 0.95, [fork(-1), fork(1)]), bough]
    : [bough, tip && at(x, y, tip())]
}

/**
 * The side boughs and the top branches start inside the trunk, which comes last and covers their
 * joints.
 */
export const deadTree = () => [
  [
    [-18, 215],
    [-27, 322],
    [-38, 232],
  ].map(([y, degrees]) =>
    at(0, y, branches(between(11, 15), 3.6, { depth: 1, degrees: degrees + jitter(12) })),
  ),
  at(0, -42, branches(11, 4, { depth: 2 })),
  limb(`M0 0C${jitter(7)} -14 ${jitter(7)} -30 0 -46`, 9, 3.6, bark),
]

/**
 * The sign of `side` sets the direction and its size the reach. Roots near the middle end lower,
 * as if they came towards the viewer.
 */
export const roots = (w, fill = bark) =>
  [-1, 1, -0.55, 0.6, 0.05].map(side =>
    limb(
      `M${side * w * 0.1} ${-w * 0.3}Q${side * w * 0.2} 0 ${side * w * 0.4} 0T${side * w * 0.75} ${w * (0.15 - Math.abs(side) * 0.12)}`,
      w * 0.17,
      1,
      fill,
    ),
  )

/** The trunk of a tree that towers over towns, 170 high. */
export function greatTrunk(fill = wood) {
  const grain = spread(7, -20, 20, x =>
    line(`M${x * 1.3} ${-between(0, 30)}Q${x * 0.4} -80 ${x} ${-between(110, 160)}`, 0.5),
  )
  // The arms start at the trunk's middle line and come before it, so they seem to grow out of its
  // sides.
  return [
    roots(130, fill),
    [-1, 1].map(side => limb(`M0 -90Q${side * 30} -135 ${side * 95} -165`, 28, 8, fill)),
    solid(
      'M-46 4Q-18 -30 -22 -90T-30 -180H30Q18 -130 23 -90T48 4l-22 -6l-12 12l-16 -9l-18 8l-8 -10z',
      fill,
      grain,
    ),
  ]
}

/** `fillAt(x)` colours the crown, so that one side of it can be blighted. */
export function greatTree(fillAt = anyGreen, fill = wood) {
  // Listed in paint order: the last three hang lower and cover the middle of the tree.
  const boughs = [
    [0, -262],
    [-62, -240],
    [62, -240],
    [-108, -190],
    [108, -192],
    [0, -215],
    [-52, -184],
    [54, -182],
  ]
  return [
    greatTrunk(fill),
    boughs.map(([x, y]) =>
      crown(x + jitter(7), y + jitter(7), between(42, 50), between(27, 33), fillAt(x)),
    ),
  ]
}

/**
 * `h` is the height of the cap's lower edge; the cap rises almost half of `w` above it. `stalk`
 * holds marks to draw on the stem.
 */
export function mushroom(w = 40, h = 30, stalk = []) {
  const cap = `M${-w / 2} ${-h}C${-w * 0.45} ${-h - w * 0.62} ${w * 0.45} ${-h - w * 0.62} ${w / 2} ${-h}Q0 ${-h + w * 0.16} ${-w / 2} ${-h}`
  const spots = scatter(7, w * 0.42, w * 0.2, w * 0.22).map(([x, y]) =>
    dot(x, y - h - w * 0.2, w * between(0.04, 0.065), paper),
  )
  return [
    solid(symmetric(`M0 2Q${-w * 0.3} 2 ${-w * 0.28} -5L${-w * 0.17} ${-h}`), paper, stalk),
    solid(cap, accent, spots),
  ]
}

/**
 * The blade is drawn 22 high with its base at the origin and then scaled, so it can be turned
 * around the point where it meets the stem.
 */
export const leafBlade = (size, fill = anyGreen()) =>
  at(0, 0, shape('M0 0Q-9 -9 0 -22Q9 -9 0 0', fill, line('M0 0V-15', 0.45), 0.75), size / 22)

/** A stem with leaves along it. */
export const creeper = (path, width = 5, leaves = 10, size = 16) => [
  along(path, leaves).map(([x, y], i) =>
    at(x, y, turn((i % 2 ? 65 : -65) + jitter(25), leafBlade(size))),
  ),
  limb(path, width, width * 0.3, darker(leaf, 0.8)),
]

export function grapevine(hasGrapes = true) {
  // Berries go from the single lowest one up to the row of three, so upper rows overlap lower
  // ones.
  const bunch = x =>
    [
      [0, 6],
      [-1.6, 3],
      [1.6, 3],
      [-3, 0],
      [0, 0],
      [3, 0],
    ].map(([dx, dy]) => shape(oval(x + dx, dy - 18, 1.9), accent, [], 0.45))
  return [
    limb('M3 1V-42', 2.4, 2.4, wood),
    limb(`M0 0c${between(5, 10)} -7 ${-between(5, 10)} -13 0 -24`, 4, 2.5, bark),
    [
      [0, -33],
      [-9, -31],
      [9, -31],
      [-12, -25],
      [12, -25],
      [0, -25],
    ].map(([x, y]) =>
      shape(scalloped(oval(x + jitter(2), y + jitter(2), 5), 5, 0.6), anyGreen(), [], 0.7),
    ),
    hasGrapes && [bunch(-8), chance(0.6) && bunch(9)],
  ]
}
