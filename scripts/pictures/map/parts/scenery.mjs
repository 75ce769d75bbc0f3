/*
 * Draws the small things around buildings, such as water, weather, plants and light, and sets
 * finished drawings on the ground or in the sea. Most functions return marks around a local origin
 * with negative y upwards. `onLand` and `onWater` work differently: they measure the drawing they
 * are given and fit shadow, grass or waves to its foot. They therefore have to be called when the
 * drawing is complete, as parts added later are not measured.
 */
import { between, jitter, spread, times } from '../pen/chance.mjs'
import {
  at,
  crescent,
  limb,
  line,
  pointsOf,
  shadow,
  shape,
  solid,
  turn,
  wash,
} from '../pen/marks.mjs'
import {
  along,
  boundsOf,
  oval,
  rough,
  scalloped,
  scatter,
  spiral,
  star,
  symmetric,
} from '../pen/outlines.mjs'
import { accent, gold, leaf, paper, sand, snow, water, wood } from '../pen/palette.mjs'

export const tuft = () => line('M-2 0l-3 -5M0 0v-7M2 0l3 -5', 0.55)
export const reeds = () => [
  line('M-3 0q0 -10 -6 -16M0 0v-22M3 0q0 -9 6 -14', 0.6),
  line('M0 -16v-8', 1.5),
]
export const birds = () => line('M0 0q5 -5 9 1q4 -6 9 -1M22 -12q4 -4 7 1q3 -5 7 -1', 0.65)

/** Where a drawing touches the ground. */
function footprintOf(drawing) {
  const points = pointsOf(drawing)
  const all = boundsOf(points)
  // The foot is everything within 12 of the lowest point, or of y 0 when the drawing reaches below
  // it. `Math.min` also covers a drawing that floats: if it ends at -30 the limit is -42, so its
  // lowest point still counts and the list is not empty.
  const foot = boundsOf(points.filter(([, y]) => y > Math.min(0, all.bottom) - 12))
  const size = Math.max(all.width, all.height)
  // The foot's half width gains 9% of the drawing's larger side, so a foot of 60 on a drawing of
  // 100 gives 39. This keeps `rx` above zero even for a drawing that stands on a point.
  return { x: foot.left + foot.width / 2, y: foot.bottom, rx: foot.width / 2 + size * 0.09, size }
}

/** Sets a drawing on the ground: a cast shadow, a few strokes and tufts of grass. */
export function onLand(...drawing) {
  const { x, y, rx, size } = footprintOf(drawing)
  // The shadow is at least 4% of the size high, even when nothing reaches below the origin. With
  // `y` 10 and size 100 it has radius 8 around 3.5, so it ends at 11.5, just past the foot.
  const [ry, middle] = [Math.max(size * 0.04, y * 0.8), y * 0.35]
  const strokes = times(7, i =>
    line(
      `M${x + (i / 3.4 - 1) * rx} ${y + between(0.005, 0.04) * size}h${size * between(0.04, 0.11)}`,
      0.55,
    ),
  )
  const tufts = [-0.95, 0.92].map(side =>
    at(x + side * rx, middle + size * 0.01, tuft(), size / 170),
  )
  // The shadow and strokes lie under the drawing, while the tufts come last and overlap its edges.
  return [wash(oval(x + size * 0.02, middle, rx, ry), '#2b241c22'), strokes, drawing, tufts]
}

/**
 * The start is moved left by half the total length, so `x` is the middle of the waves.
 */
export const ripple = (x, y, size = 8, count = 3) =>
  line(
    `M${x - (size * count) / 2} ${y}${`q${size / 2} ${size * 0.55} ${size} 0`.repeat(count)}`,
    0.6,
  )

/** Sets a drawing into the sea: a wave hides its foot. */
export function onWater(...drawing) {
  const { x, y, rx, size } = footprintOf(drawing)
  // Rounds to a whole number of waves, so the crest ends exactly at the right edge: `rx` 39 and
  // size 100 give 78 / 8.5, so nine waves of about 8.67. The 9% added in `footprintOf` makes the
  // quotient at least 2.1, so the divisor does not round to zero.
  const step = (rx * 2) / Math.round((rx * 2) / (size * 0.085))
  const crest = `M${x - rx} ${y - step * 0.6}${`q${step * 0.6} ${step * 0.7} ${step} 0`.repeat(Math.round((rx * 2) / step))}`
  // Here the drawing comes first and the water is painted over its foot, the reverse of `onLand`.
  // The wash closes back to the crest's start, while only the crest itself gets a line.
  return [
    drawing,
    wash(
      `${crest}Q${x + rx * 0.8} ${y + step * 0.9} ${x} ${y + step * 0.9}T${x - rx} ${y - step * 0.6}`,
      water,
    ),
    line(crest, 0.9),
    [-0.55, 0.05, 0.6].map((side, i) =>
      ripple(x + side * rx, y + step * (i % 2 ? 1 : 0.4), step * 0.7, 2),
    ),
  ]
}

export function pond(rx, ry = rx * 0.36) {
  // Ripples are kept within 80% of both radii, so they stay off the uneven shore.
  const ripples = scatter(Math.round(rx / 9), rx * 0.8, ry * 0.8, 30).map(([x, y]) =>
    ripple(x, y, 6, 2),
  )
  return shape(rough(oval(0, 0, rx, ry), 34, rx * 0.014), water, ripples, 0.7)
}

export function dune(w, h = w * 0.13) {
  const skyline = `M${-w / 2} 0Q${-w * 0.2} ${-h * 0.3} 0 ${-h}Q${w * 0.2} ${-h * 0.2} ${w / 2} 0`
  const lee = `M0 ${-h}q${w * 0.08} ${h * 0.6} ${-w * 0.04} ${h * 1.2}L${w / 2} 0V${-h}z`
  // The fill closes below the skyline without a stroke, so the dune runs into the ground with no
  // hard lower edge.
  return [wash(`${skyline}Q0 ${h * 0.8} ${-w / 2} 0`, sand, shadow(lee)), line(skyline, 0.9)]
}

export function cloud(w, h = w * 0.3, fill = snow) {
  // Only the upper arc is scalloped; the lower curve is added afterwards and stays smooth. A curve
  // reaches half as high as its control point, so 1.7 gives 0.85 of `h`, and the bumps of 0.13
  // bring it close to the full height.
  const outline = `${scalloped(`M${-w / 2} 0Q${-w * 0.1} ${-h * 1.7} ${w / 2} 0`, 6, h * 0.13)}Q0 ${h * 0.22} ${-w / 2} 0`
  return shape(
    outline,
    fill,
    [
      crescent(outline, w * 0.03, h * 0.2),
      at(-w * 0.1, -h * 0.4, line(spiral(1.4, h * 0.26), 0.5)),
    ],
    0.8,
  )
}

/**
 * Puffs are painted from the farthest and largest down to the one at the origin, so nearer smoke
 * overlaps what has drifted away. At size 10 the last puff is about 29 to the right and 33 up.
 */
export const smoke = (size = 10, fill = paper) =>
  [3, 2, 1, 0].map(i =>
    shape(
      scalloped(
        oval(
          i ** 1.6 * size * 0.5,
          -size * (0.5 + i * 0.95),
          size * (0.42 + i * 0.22),
          size * (0.36 + i * 0.13),
        ),
        6,
        size * 0.06,
      ),
      fill,
      [],
      0.6,
    ),
  )

export function flame(size = 20) {
  const tongue =
    'M0 0C-13 0 -11 -12 -7 -18Q-6 -12 -3 -12Q-6 -22 2 -30Q1 -21 6 -17l2 -4C13 -10 11 0 0 0'
  // The paths are drawn for a flame 30 high, hence the scale of `size / 30`.
  return at(0, 0, shape(tongue, accent, wash('M0 0Q-8 -3 0 -15Q7 -3 0 0', gold), 0.8), size / 30)
}

/**
 * Odd rays reach `to` and even ones only halfway there. An odd `count` would put two short rays
 * side by side where the circle closes.
 */
export const rays = (from, to, count = 14) =>
  times(count, i =>
    turn((i * 360) / count, line(`M0 ${-from}V${-(i % 2 ? to : (from + to) / 2)}`, 0.6)),
  )

/**
 * An oval ends where it begins, so one point more than needed is taken and the first dropped;
 * otherwise two stars would share a place.
 */
export const sparkles = (rx, ry = rx, count = 6) =>
  along(oval(0, 0, rx, ry), count + 1)
    .slice(1)
    .map(([x, y]) =>
      at(x + jitter(8), y + jitter(8), shape(star(4, between(5, 9), 2), gold, [], 0.5)),
    )

export const bolt = () => shape('M0 0l-12 24h9l-10 26l24 -32h-10l10 -18z', gold, [], 0.7)

export function crystal(w, h, fill = accent) {
  // The shoulder lies 0.8 of the width below the tip: a crystal of 12 by 34 has it at -24.4. `h`
  // must be well above that share, or the shoulder sinks to the ground.
  const [x, shoulder] = [w / 2, -h + w * 0.8]
  return shape(`M${-x * 0.7} 0L${-x} ${shoulder}L0 ${-h}L${x} ${shoulder}L${x * 0.7} 0z`, fill, [
    shadow(`M0 ${-h}L${x * 0.3} ${shoulder + 4}L${x * 0.2} 0H${w}V${-h}z`),
    line(
      `M0 ${-h}L${x * 0.3} ${shoulder + 4}L${x * 0.2} 0M${-x} ${shoulder}L${x * 0.3} ${shoulder + 4}L${x} ${shoulder}`,
      0.55,
    ),
  ])
}

/**
 * The list is in painting order: the leaning pair, then the tall one in the middle, then the short
 * outer ones in front. The foot moves with the angle, so at height 80 the crystal at 50 degrees
 * starts 16 to the right and the cluster fans out.
 */
export const crystals = (h = 80, fill = accent) =>
  [
    [-16, 0.75],
    [20, 0.7],
    [2, 1],
    [-46, 0.45],
    [50, 0.42],
  ].map(([degrees, share]) =>
    at(
      degrees * h * 0.004,
      0,
      turn(degrees + jitter(4), crystal(h * (0.14 + share * 0.12), h * share, fill)),
    ),
  )

export const fence = (w, h = 13) => [
  line(`M${-w / 2} ${-h * 0.75}h${w}M${-w / 2} ${-h * 0.3}h${w}`, 0.6),
  spread(Math.round(w / 12) + 1, -w / 2, w / 2, x => line(`M${x} 1l${jitter(1)} ${-h - 1}`, 0.95)),
]

/**
 * Furrows use the same offset, `d` across and `d` up, as the field's sides, so they stay parallel
 * to them.
 */
export function field(w, d, fill = gold) {
  const furrows = spread(Math.round(w / 9), -w / 2, w / 2, x => line(`M${x} 0l${d} ${-d}`, 0.45))
  return shape(`M${-w / 2} 0h${w}l${d} ${-d}h${-w}z`, fill, furrows, 0.7)
}

export const post = (x, y, h, w = 4, fill = wood) =>
  shape(`M${x - w / 2} ${y}v${-h}h${w}v${h}z`, fill, [], 0.7)

export const pennant = (h = 24) => [
  line(`M0 0V${-h}`, 0.8),
  shape(`M0 ${-h}q6 -3 11 1t11 1q-5 6 -11 4t-11 3z`, accent, [], 0.65),
]

/** A plume of water that falls back on both sides. */
export function jet(h, w = h * 0.4) {
  // The inner arcs (0.6) have higher control points than the outer ones (1.14 of `h` against 0.9)
  // and end higher too (0.54 against 0.3), so the water falls in two tiers.
  const arcs = [1, -1, 0.6, -0.6].map(side =>
    limb(
      `M0 ${-h * 0.1}C0 ${-h * (1.5 - Math.abs(side) * 0.6)} ${side * w} ${-h * (1.5 - Math.abs(side) * 0.6)} ${side * w} ${-h * (0.9 - Math.abs(side) * 0.6)}`,
      h * 0.07,
      h * 0.015,
      water,
    ),
  )
  return [
    arcs,
    limb(`M0 0V${-h * 0.92}`, h * 0.07, h * 0.16, water),
    at(0, -h * 0.86, cloud(h * 0.42, h * 0.16)),
  ]
}

export function geyser(h) {
  const column = symmetric(`M${-h * 0.05} 0Q${-h * 0.05} ${-h * 0.5} ${-h * 0.2} ${-h * 0.8}`)
  const streaks = spread(5, -1, 1, t =>
    line(
      `M${t * h * 0.03} ${-h * between(0.05, 0.3)}Q${t * h * 0.04} ${-h * 0.5} ${t * h * 0.15} ${-h * 0.8}`,
      0.8,
      snow,
    ),
  )
  const drop = shape('M0 -6Q6 3 0 3T0 -6', water, [], 0.5)
  const billow = (x, y, r) =>
    solid(scalloped(oval(x * h, -y * h, r * h, r * h * 0.72), 8, h * 0.008), snow, [], 0.14)
  // The billows are painted after the column to hide its flat, flared top at 0.8 of the height.
  // The last two do the same for its foot.
  return [
    shape(column, water, streaks),
    billow(0, 0.93, 0.15),
    billow(-0.19, 0.82, 0.12),
    billow(0.19, 0.83, 0.12),
    billow(0, 0.8, 0.1),
    [-1, 1].map(side =>
      times(4, i => at(side * h * (0.24 + jitter(0.07)), -h * (0.64 - i * 0.12), drop)),
    ),
    billow(-0.07, 0, 0.06),
    billow(0.07, 0, 0.06),
  ]
}

export function whirlwind(h, fill = paper) {
  return spread(9, 0, 1, t => {
    // The radius grows slowly and then fast, from 0.04 of the height at the foot through 0.15
    // halfway to 0.4 at the top. The sine sways the rings from side to side.
    const [x, rx] = [Math.sin(t * 5) * h * 0.08, h * (0.04 + t ** 1.7 * 0.36)]
    return at(
      x,
      -t * h * 0.9,
      solid(
        oval(0, 0, rx, h * (0.06 + t * 0.04)),
        fill,
        t === 1 && line(spiral(2.5, rx, h * 0.08)),
      ),
    )
  })
}

/**
 * Water, sand and grass are stacked ovals, each smaller and slightly higher than the one below, so
 * a rim of each stays visible.
 */
export const island = (w, top) => [
  pond(w * 0.6, w * 0.19),
  shape(rough(oval(0, -2, w / 2, w * 0.14), 24, w * 0.015), sand),
  shape(rough(oval(0, -5, w * 0.41, w * 0.1), 20, w * 0.015), leaf, [], 0.5),
  top,
]
