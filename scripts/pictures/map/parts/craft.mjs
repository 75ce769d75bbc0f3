/*
 * Draws vehicles, beasts and arms as marks around an origin that is mostly the foot of the thing,
 * with heights negative. Larger pieces are composed of smaller ones: ships of masts and a hull,
 * masts of sails, a wagon or a tortoise of a body and the `load` handed in. Lists are painted in
 * order, so what stands behind comes first, and many parts start inside a neighbour that is
 * painted later and hides the joint.
 */
import { spread, times } from '../pen/chance.mjs'
import { at, dot, limb, line, mirrored, shape, solid, turn, wash } from '../pen/marks.mjs'
import { arc, arch, oval, rect, symmetric } from '../pen/outlines.mjs'
import { accent, bark, iron, paper, straw, wood } from '../pen/palette.mjs'
import { skins } from './facades.mjs'
import { wheel } from './machines.mjs'
import { pennant, post } from './scenery.mjs'

/** A ship's hull with the bow on the right. */
export function hull(w, h = w * 0.17, fill = wood) {
  // Half the length. The stern on the left rises to 1.6 times `h` and the bow to 1.4 times, so a
  // hull of 184 is about 50 high at the stern.
  const x = w / 2
  const strakes = [0.25, 0.5].map(t =>
    line(`M${-x} ${-h * (t + 0.5)}Q0 ${-h * (t - 0.25)} ${x} ${-h * (t + 0.5)}`, 0.45),
  )
  const ports = spread(6, -x * 0.55, x * 0.5, dx => dot(dx, -h * 0.66, h * 0.07))
  return solid(
    `M${-x * 0.8} 0Q${-x} ${-h * 0.6} ${-x} ${-h * 1.6}H${-x * 0.58}l3 ${h * 0.55}Q0 ${-h * 0.75} ${x * 0.6} ${-h * 1.05}L${x} ${-h * 1.4}Q${x * 0.9} ${-h * 0.3} ${x * 0.62} 0z`,
    fill,
    [strakes, ports],
    0.3,
  )
}

/**
 * The foot of the sail is at y 0 and its yard at `-h`. The right edge swings out to 0.72 of the
 * width, so the wind seems to come from the left.
 */
export const squareSail = (w, h, fill = paper, inside = []) => [
  solid(
    `M${-w / 2} ${-h}H${w / 2}Q${w * 0.72} ${-h * 0.45} ${w * 0.52} 0Q${w * 0.1} ${-h * 0.2} ${-w * 0.48} 0Q${-w * 0.3} ${-h * 0.5} ${-w / 2} ${-h}`,
    fill,
    [inside, [-0.15, 0.15].map(t => line(`M${w * t} ${-h}q${w * 0.2} ${h / 2} 0 ${h}`, 0.35))],
    0.14,
  ),
  line(`M${-w * 0.58} ${-h}H${w * 0.58}`, 1.1),
]

/**
 * The sails are shares of the mast: the lower one covers 0.24 to 0.62 of its height and the upper
 * one 0.66 to 0.92, which leaves a small gap at any `h`.
 */
const mast = (h, fill) => [
  post(0, 0, h, 3.5, bark),
  at(0, -h, pennant(10)),
  at(0, -h * 0.24, squareSail(h * 0.4, h * 0.38, fill)),
  at(0, -h * 0.66, squareSail(h * 0.29, h * 0.26, fill)),
]

/**
 * The hull comes last because the masts start at -20 and -24, below the edge of the deck. The
 * ropes are fixed to the masts and the hull of 184, so a change to one needs a change to the
 * others.
 */
export const sailingShip = (sail = paper) => [
  line('M0 -165L125 -56M-56 -125L-90 -48M-56 -125L0 -165', 0.45),
  shape('M58 -128L120 -58Q92 -66 72 -54Q78 -90 58 -128', sail),
  at(-54, -24, mast(104, sail)),
  at(0, -20, mast(148, sail)),
  at(52, -24, mast(110, sail)),
  limb('M76 -36L128 -58', 5, 2, bark),
  hull(184),
]

export const boat = () => [
  line('M0 -8V-56', 0.9),
  solid('M2 -54Q26 -34 26 -15H2z', paper),
  shape('M-3 -46L-20 -15H-3z', accent, [], 0.8),
  solid('M-28 -12Q0 -8 32 -14Q26 0 16 0H-18z', wood),
]

/**
 * The side reaches from -17 up to -34 and the load stands at -32, so the side, painted later,
 * hides its lowest 2 units.
 */
export function wagon(load, w = 90) {
  return [
    line(`M${w / 2} -22l30 3`, 1.2),
    at(0, -32, load),
    solid(rect(0, -17, w, 17), wood, at(0, -17, skins.logs(w, 17)), 0.3),
    wheel(-w * 0.3, -16, 16),
    wheel(w * 0.32, -13, 13),
  ]
}

export const canvasTop = (w = 86, fill = paper) =>
  solid(
    `M${-w / 2} 0L${-w * 0.56} -46Q0 -36 ${w * 0.56} -46L${w / 2} 0z`,
    fill,
    [-0.25, 0, 0.25].map(t => line(`M${w * t} 0q-4 -22 ${w * t * 0.1} -42`, 0.5)),
  )

/**
 * Each blade is centred half of `r` from the hub, so the two meet at the origin and span twice
 * `r`.
 */
export const propeller = (r = 16) => [
  shape(oval(0, -r / 2, r * 0.16, r / 2), wood, [], 0.7),
  shape(oval(0, r / 2, r * 0.16, r / 2), wood, [], 0.7),
]

/**
 * The tail fin is painted first so that the body covers its root. The dark oval is centred below
 * the body and only its upper part falls on the belly; the rest relies on being cut to the
 * outline.
 */
export function envelope(rx, ry, fill = paper) {
  const seams = [0.35, 0.72].map(t => line(oval(0, 0, rx, ry * t), 0.45))
  const hoops = [-0.5, 0, 0.5].map(t => line(arc(rx * t, 0, ry * 0.25, ry, -90, 90), 0.6))
  return [
    at(-rx * 0.8, 0, turn(-90, mirrored(shape(`M0 -14L${ry * 0.95} -30V4L0 30z`, accent)))),
    solid(
      oval(0, 0, rx, ry),
      fill,
      [seams, hoops, wash(oval(0, ry * 1.25, rx, ry * 0.6), '#1c1a1830')],
      0.14,
    ),
  ]
}

/**
 * A rope uses the same share of both widths, so the ropes draw together towards the narrower end
 * without crossing.
 */
export const rigging = (topW, bottomW, top, bottom) =>
  spread(5, -0.5, 0.5, t => line(`M${topW * t} ${top}L${bottomW * t} ${bottom}`, 0.5))

export function balloon(r = 60) {
  // The wide paper gore must come before the narrow accent one. On the accent envelope they then
  // read as stripes: accent, paper, accent, paper, accent.
  const gores = [0.75, 0.25].map((t, i) => [
    shape(oval(0, -r * 1.6, r * t, r * 1.25), i ? accent : paper, [], 0.5),
  ])
  // The ropes run from 0.7 to 0.25 of `r`, a little into the envelope, which ends at 0.62, and
  // into the basket, which starts at 0.3. Both are painted later and cover the rope ends.
  return [
    rigging(r * 0.6, r * 0.4, -r * 0.7, -r * 0.25),
    solid(
      symmetric(
        `M${-r * 0.28} ${-r * 0.62}C${-r * 1.6} ${-r * 1.6} ${-r * 0.9} ${-r * 2.75} 0 ${-r * 2.75}`,
      ),
      accent,
      gores,
    ),
    solid(
      `M${-r * 0.24} ${-r * 0.3}h${r * 0.48}l-3 ${r * 0.3}h${6 - r * 0.48}z`,
      straw,
      skins.logs(r, r),
    ),
  ]
}

const whaleOutline =
  'M104 -30C104 -76 30 -74 -10 -56Q-62 -30 -84 -58Q-72 -74 -78 -92Q-92 -84 -95 -70Q-108 -80 -126 -74Q-116 -56 -98 -54C-86 -8 -20 4 40 2Q104 2 104 -30'

/**
 * The belly is drawn larger than the body and relies on being cut to the outline. `inside` lies
 * over the belly but below the eye and the flipper.
 */
export const whale = (fill = accent, inside = []) => [
  solid(
    whaleOutline,
    fill,
    [
      shape(
        'M110 -26Q70 -14 46 -24Q-10 -2 -80 -22V20H110z',
        paper,
        times(4, i => line(`M104 ${i * 6 - 20}Q50 ${i * 5 - 10} -20 ${i * 4 - 10}`, 0.4)),
        0.7,
      ),
      inside,
    ],
    0.08,
  ),
  dot(54, -33, 2.6),
  solid('M30 -18Q22 12 -8 16Q6 -2 6 -18', fill),
]

/**
 * The far wing and the tail fin come before the body, the near wing and the engine after it. The
 * near wing reaches 28 below the origin, so the origin is not the lowest point.
 */
export function airliner(fill = paper) {
  return [
    solid('M0 -26L-36 -62h16L36 -26z', fill),
    shape('M-68 -26L-92 -62h16L-44 -28z', accent),
    solid(
      'M-90 -30H56Q88 -28 96 -12Q80 -2 50 -2H-30Q-70 -8 -90 -30',
      fill,
      [spread(10, -44, 52, x => dot(x, -20, 2.2)), wash('M68 -26l14 7h-16z')],
      0.1,
    ),
    solid('M-4 -12L-48 28h18L36 -12z', fill),
    solid(oval(6, 6, 14, 5.5), iron),
  ]
}

/** A tortoise that faces right; `load` stands on its shell. */
export function tortoise(w, load, shell = accent) {
  const plates = [
    line(
      'M-66 -26Q0 -12 66 -26M-44 -22l10 -20l-14 -16M-34 -42h26l8 23M-8 -42l8 -22M-8 -42l36 -2l12 22M28 -44l10 -16',
      0.6,
    ),
  ]
  const leg = x =>
    solid(`M${x - 10} -22l-3 22h25l-3 -22z`, straw, line(`M${x - 5} 0v-4M${x + 3} 0v-4`, 0.5))
  // The first two legs are the far ones. The shell comes last and covers the tops of the legs and
  // the roots of tail and neck.
  const body = [
    leg(-26),
    leg(28),
    limb('M-58 -18l-22 8', 10, 1, straw),
    limb('M52 -22Q76 -20 82 -40', 20, 15, straw, 9),
    solid(oval(88, -44, 16, 11), straw, [dot(92, -48, 2), line('M104 -41l-14 1', 0.5)]),
    leg(-42),
    leg(42),
    solid('M-68 -16C-60 -78 60 -78 68 -16Q0 -4 -68 -16', shell, plates),
  ]
  // The body is drawn 136 wide and scaled to `w`, while the load keeps its own size. At a width of
  // 136 the load stands at about -57 and the shell peaks at -62.5, so the load stays in front of
  // the top of the shell.
  return [at(0, 0, body, w / 136), at(0, -w * 0.42, load)]
}

export const shield = (fill = accent) =>
  solid('M-14 -34H14V-16Q13 -5 0 0Q-13 -5 -14 -16z', fill, line('M0 -34V0M-14 -22H14', 1.3, paper))
/**
 * The point rises 16 above `h` and starts 2 below the end of the shaft, so that the two overlap.
 */
export const spear = h => [
  line(`M0 0V${-h}`, 1.1),
  shape(`M0 ${-h - 16}l4 13l-4 5l-4 -5z`, iron, [], 0.7),
]
/**
 * Stands upside down: the tip goes 6 below the origin, as if stuck in the ground, and the grip
 * starts at 0.72 of `h`.
 */
export const sword = h => [
  shape(`M-3 0V${-h * 0.72}h6V0l-3 6z`, paper, [], 0.8),
  post(0, -h * 0.72, h * 0.24, 4, bark),
  shape(rect(0, -h * 0.7, h * 0.32, 4), iron, [], 0.7),
  shape(arch(0, -h * 0.94, 7, 7), iron, [], 0.7),
]

export const standard = (h, w = 44) => [
  spear(h),
  solid(
    `M1 ${-h + 4}q${w / 2} -9 ${w} 2l${-w * 0.24} ${w * 0.28}l${w * 0.26} ${w * 0.32}q${-w / 2} -10 ${-w} -2z`,
    accent,
    [],
    0.12,
  ),
]
