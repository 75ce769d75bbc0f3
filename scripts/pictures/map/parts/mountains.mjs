/*
 * Draws mountains and rocks from uneven outlines, shaded as if light came from the left. Outlines
 * are lists of points, so one list can serve as fill, stroke and starting line for hatching.
 * Because the points are random, such a list is made once and reused; a second call would give an
 * edge that no longer fits. Shading is often drawn far past the outline and relies on the
 * enclosing shape to cut it off.
 */
import { between, chance, jitter, spread } from '../pen/chance.mjs'
import { at, line, shadow, shape, solid, wash } from '../pen/marks.mjs'
import { along, moved, oval, rough } from '../pen/outlines.mjs'
import { ink, leaf, paper, rock, snow, soot, stone } from '../pen/palette.mjs'
import { mix } from '../pen/path-data.mjs'

/** From the summit down to one foot: steep at the top, with a shoulder or two. */
function slope([topX, topY], footX, sag) {
  const steps = 11
  const points = spread(steps, 0, 1, (t, i) => {
    // The first and last points get no jitter, so the two slopes of a peak meet at the summit and
    // the feet stay on the ground line.
    const reach = i > 0 && i < steps - 1 ? topY * 0.022 : 0
    // An exponent above 1 hollows the slope: with a `sag` of 1.25 the height halfway out is 0.5 **
    // 1.25, about 42% of the full height instead of 50%.
    return [topX + (footX - topX) * t + jitter(reach), topY * (1 - t) ** sag + jitter(reach)]
  })
  // Each shoulder pulls the next point to nearly the same height as this one. The indexes start
  // near 2 and 5 and stay clear of the last point, so the foot is not lifted. `topY` is negative,
  // so the positive end of the range raises the ledge.
  for (const i of [2 + Math.floor(between(0, 2)), 5 + Math.floor(between(0, 2))])
    if (chance(0.65)) points[i + 1][1] = points[i][1] + topY * between(-0.02, 0.035)
  return points
}

/** A crest that zigzags down towards the viewer. */
function crest(from, dx, swing, steps) {
  // The first point has no swing and stays on the summit. After that, odd points go right and even
  // ones left for a positive `swing`, in bends that widen as the crest comes nearer.
  return spread(steps, 0, 1, (t, i) => [
    from[0] + dx * t + (i ? (i % 2 ? 1 : -1) * swing * between(0.3, 1) * (0.45 + t) : 0),
    from[1] * (1 - t),
  ])
}

/** Strokes that run downhill from a crest, longer and thinner than hatching. */
function hachures(points, count, length, lean, color) {
  return along(points, count).map(([x, y]) => {
    const run = length * between(0.45, 1.1)
    // The control point lies further down than across, so a stroke leaves the crest steeply and
    // flattens out. The sign of `lean` chooses the side.
    return line(`M${x} ${y}q${lean * run * 0.4} ${run * 0.6} ${lean * run} ${run}`, 0.5, color)
  })
}

/**
 * Draws a side ridge that falls 20 to 36% of the mountain's height. The third point of its wedge
 * lies to the right of the ridge whichever way it leans, which keeps the shadow on the side away
 * from the light.
 */
function spur(from, h, lean, dark) {
  const end = [from[0] + lean * h * between(0.06, 0.2), from[1] + h * between(0.2, 0.36)]
  const points = rough([from, end], 5, h * 0.02)
  const wedge = [...points, [mix(from, end, 0.6)[0] + h * 0.085, end[1] - h * 0.05]]
  return [wash(wedge, '#1c1a1830'), hachures(points, 6, h * 0.06, 0.8, dark), line(points, 0.7)]
}

/** One peak, `w` wide and `h` high. Its deepest shadows are in `dark`. */
export function peak(
  w,
  h,
  { dark = soot, strokes = dark, hasSnow = false, sag = 1.25, crater = 0 } = {},
) {
  const top = [jitter(w * 0.07), -h]
  // With a crater, the slopes start one crater radius to each side of the summit, which leaves a
  // flat gap for the mouth. With 0 they start at the same point.
  const left = slope([top[0] - crater, -h], -w / 2, sag)
  const right = slope([top[0] + crater, -h], w / 2, sag)
  const ridge = crest([top[0] + crater * 0.3, -h], jitter(w * 0.1), w * 0.05, 8)
  const skyline = [...left.toReversed(), ...right]
  // The sine is 0 at the first point and about 0.1 at the eighth, so this dark strip starts
  // narrow, swells to at most 0.07 of the width and thins out again. More crest points would push
  // the sine below zero and flip the strip to the left.
  const band = ridge.map(([x, y], i) => [x + w * 0.07 * Math.sin(i / 2.3) * between(0.5, 1), y + 5])
  // Runs from right to left because it closes a polygon whose top edge runs from left to right. It
  // zigzags between 0.52 and 0.64 of the height.
  const snowline = spread(15, w / 2, -w / 2, (x, i) => [x, -h * (i % 2 ? 0.52 : 0.64) + jitter(6)])
  // Snow comes first so that the shadows and strokes also fall on it. The slices and indexes skip
  // the summit and the foot, where strokes would crowd or leave the mountain.
  const face = [
    hasSnow && shape([[-w, -h * 2], [w, -h * 2], ...snowline], snow, [], 0.4),
    wash([...ridge, [w, 0], [w, -h]], '#2b241c48'),
    wash([...ridge, ...band.toReversed()], dark),
    hachures(ridge, Math.round(h / 3.6), h * 0.36, 0.85, strokes),
    hachures(moved(left.slice(1, 9), w * 0.035, h * 0.05), 9, h * 0.08, -0.4, strokes),
    [left[3], left[6], ridge[2], ridge[4]].map(from =>
      spur(from, h, from[0] < -w / 9 ? 0.4 : -1, strokes),
    ),
    [right[3], right[6]].map(from => spur(from, h, -0.3, strokes)),
    line(ridge, 0.95),
  ]
  // A snowy peak is filled with stone, since the snow in `face` covers only its upper part. The
  // mouth is painted last, over the gap between the slopes.
  return [
    wash(skyline, hasSnow ? stone : paper, face),
    line(skyline, 1.45),
    crater > 0 && shape(oval(top[0], -h, crater, crater * 0.26), dark),
  ]
}

export function hill(w, h, { fill = paper, dark = ink } = {}) {
  const x = jitter(w * 0.1)
  const skyline = `M${-w / 2} 0C${-w * 0.28} ${-h * 0.3} ${x - w * 0.22} ${-h} ${x} ${-h}S${w * 0.28} ${-h * 0.3} ${w / 2} 0`
  const lee = `M${x} ${-h}Q${x + w * 0.2} ${-h * 0.5} ${x + w * 0.04} 0H${w}V${-h}z`
  // Of 20 points along the skyline, numbers 10 to 17 lie on the right-hand slope. They are moved
  // slightly inwards so the strokes start under the outline.
  const strokes = hachures(
    moved(along(skyline, 20).slice(10, 18), -3, 2),
    13,
    h * 0.42,
    -0.35,
    dark,
  )
  return [wash(skyline, fill, [wash(lee, '#2b241c30'), strokes]), line(skyline, 1.3)]
}

export function boulder(w = 30, h = w * 0.7, fill = stone) {
  const top = [jitter(w * 0.16), -h]
  const corner = (x, y) => [w * (x + jitter(0.04)), -h * (y + jitter(0.08))]
  // The front corner drops below the ground line by a tenth of the height, at most 5, which gives
  // the rock a visible front edge.
  const foot = [w * between(0.05, 0.2), Math.min(5, h * 0.1)]
  const corners = [
    [-w / 2, 0],
    corner(-0.44, 0.45),
    corner(-0.26, 0.84),
    top,
    corner(0.32, 0.78),
    corner(0.45, 0.36),
    [w / 2, 0],
    foot,
    [-w / 2, 0],
  ]
  const edge = rough([top, corner(0.2, 0.55), foot], 6, Math.min(3, w * 0.03))
  // Only rocks wider than 80 get a rough outline and cracks. In a cave of 170 the main rock and
  // the one behind it (93.5) do, and the two in front do not.
  const isLarge = w > 80
  return shape(isLarge ? rough(corners, 36, 2.2) : corners, fill, [
    isLarge && cracks(w, -h * 0.85, -h * 0.1),
    shadow([...edge, [w, h * 0.2], [w, -h * 1.2]]),
    line(edge, 0.55),
  ])
}

/**
 * A crack starts in the first quarter of the span and covers at most 75% of it, so before
 * roughening it ends at or above `to`. This is a `const` used by functions above it, so no cracked
 * rock can be drawn while the module is still loading.
 */
const cracks = (w, from, to) =>
  spread(Math.round(w / 14), -w * 0.42, w * 0.42, x => {
    const y = from + (to - from) * between(0, 0.25)
    return line(rough(`M${x} ${y}v${(to - from) * between(0.3, 0.75)}`, 5, 2.5), 0.55)
  })

/** A flat-topped rock; `top` is drawn on it. */
export function crag(w, h, top = [], { fill = stone, turf = leaf, foot = 1.25 } = {}) {
  // `foot` widens the base against the top: a width of 100 with 1.25 runs from -50 to 50 above and
  // from -62.5 to 62.5 below. The outline goes down the left side, along the base and up the
  // right, hence the reversal.
  const side = sign => rough(`M${(sign * w) / 2} ${-h}L${(sign * w * foot) / 2} 0`, 7, w * 0.025)
  const base = rough(`M${(-w * foot) / 2} 0Q0 ${w * 0.12} ${(w * foot) / 2} 0`, 9, 2)
  return [
    solid([...side(-1), ...base, ...side(1).toReversed()], fill, cracks(w, -h, 0), 0.3),
    shape(rough(oval(0, -h, w / 2, w * 0.13), 22, w * 0.012), turf),
    at(0, -h, top),
  ]
}

/** A piece of land that hangs in the air; its surface is at the origin. */
export function floatingRock(w, top = [], turf = leaf) {
  const keel = `M${-w / 2} 0L${-w * 0.3} ${w * 0.3}l${w * 0.1} ${-w * 0.04}L0 ${w * 0.58}L${w * 0.2} ${w * 0.28}l${w * 0.1} ${w * 0.05}L${w / 2} 0`
  return [
    solid(rough(keel, 24, w * 0.015), rock, cracks(w, 0, w * 0.5)),
    shape(rough(oval(0, 0, w / 2, w * 0.13), 22, w * 0.012), turf),
    [-0.3, 0.26].map(x => at(w * x, w * between(0.44, 0.54), boulder(w * 0.06))),
    top,
  ]
}

/**
 * The mouth is painted over the main rock, and the two small rocks come after it with their feet
 * lower, so they look nearer.
 */
export function cave(w = 170, h = 110, fill = stone) {
  const mouth = `M${-w * 0.17} 2Q${-w * 0.2} ${-h * 0.5} 0 ${-h * 0.54}T${w * 0.17} 2`
  return [
    at(-w * 0.3, -4, boulder(w * 0.55, h * 0.7, fill)),
    boulder(w, h, fill),
    wash(rough(mouth, 12, 2)),
    at(w * 0.36, 6, boulder(w * 0.24, h * 0.28, fill)),
    at(-w * 0.3, 8, boulder(w * 0.16, h * 0.16, fill)),
  ]
}

/** A hole in the ground; `floor` is its colour, `inside` what is seen in it. */
export function pit(w, floor = ink, inside = []) {
  // The floor is the same flat oval moved down by 0.62 of its radius, so the far wall shows above
  // it. Its front edge passes the rim and has to be cut off by the outer shape.
  const [rx, ry] = [w / 2, w * 0.21]
  const wall = [cracks(w, -ry, ry), shadow(oval(-rx * 0.7, 0, rx * 0.7, ry * 2))]
  const bottom = shape(rough(oval(0, ry * 0.62, rx * 0.88, ry), 24, 1.5), floor)
  return shape(rough(oval(0, 0, rx, ry), 30, w * 0.012), rock, [wall, bottom, inside])
}

export function crater(w, floor = stone, inside = []) {
  const rim = along(oval(0, 0, w * 0.5, w * 0.21), 47)
  // Rays end within the apron: for a width of 100 they reach 68 sideways at most, the apron's own
  // radius, and about 32 down, where the apron ends at 34. The rim has the same radii as the pit,
  // which is painted last and covers the apron's middle.
  const rays = rim.map(([x, y]) =>
    line(
      [
        [x, y],
        [x * between(1.15, 1.36), y * 1.3 + w * 0.05],
      ],
      0.55,
    ),
  )
  const apron = rough(oval(0, w * 0.05, w * 0.68, w * 0.29), 30, w * 0.015)
  return [wash(apron, stone), rays, pit(w, floor, inside)]
}
