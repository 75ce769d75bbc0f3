/*
 * Draws towers, roofs, pagodas, columns and obelisks as nested lists of marks, with the foot at y
 * 0 and height running into negative y. At the centre is `tower`, which builds a tapering wall,
 * looks up its cap by name in `caps` and hands it the width of the tower's top. Caps use their own
 * coordinates, whose origin is the middle of that top, and some call `tower` or other caps in
 * turn. The order of a returned list is the paint order, so pieces that should vanish behind
 * others come first.
 */
import { between, spread, times } from '../pen/chance.mjs'
import { at, ball, limb, line, mirrored, shadow, shape, solid, wash } from '../pen/marks.mjs'
import { arc, oval, rect, rough, symmetric } from '../pen/outlines.mjs'
import { accent, gold, ink, paper, sand, soot, stone } from '../pen/palette.mjs'
import { arches, door, merlons, skins, slit } from './facades.mjs'
import { crystal, flame, pennant, rays, smoke } from './scenery.mjs'

/**
 * The line starts 1 below `y` so that it overlaps the roof. It has to come before the roof in a
 * list, so that the roof covers its foot.
 */
const finial = (y, size = 9) => line(`M0 ${y + 1}v${-size}`, 0.9)
const ribs = (w, h) =>
  [-0.3, 0, 0.3].map(x => line(`M0 ${-h}Q${x * w * 1.1} ${-h * 0.7} ${x * w} 4`, 0.4))

export function cone(w, h, fill = accent) {
  const outline = symmetric(
    `M0 ${w * 0.1}Q${-w * 0.35} ${w * 0.1} ${-w / 2} 0Q${-w * 0.18} ${-h * 0.42} 0 ${-h}`,
  )
  // Both curves span the full base width, wider than the cone is at their height, and count on
  // `solid` to trim them to the outline.
  const courses = [0.22, 0.45].map(t =>
    line(`M${-w / 2} ${-h * t}q${w / 2} ${w * 0.16} ${w} 0`, 0.4),
  )
  return solid(outline, fill, courses, 0.2)
}

/**
 * Angles run clockwise from the right because y points down, so 180 to 360 is the upper half. The
 * second arc returns along a shallow base from 0 to 180 and closes the outline where the first
 * began.
 */
export const dome = (w, h = w * 0.55, fill = accent) =>
  solid([...arc(0, 0, w / 2, h, 180, 360), ...arc(0, 0, w / 2, w * 0.07, 0, 180)], fill, ribs(w, h))

/** A roof with upturned corners. */
export const eaves = (w, h = w * 0.3, fill = accent) =>
  solid(
    symmetric(
      `M0 3H${-w * 0.36}Q${-w * 0.48} 2 ${-w * 0.54} ${-h * 0.36}Q${-w * 0.3} ${-h * 0.2} ${-w * 0.2} ${-h}`,
    ),
    fill,
    spread(Math.round(w / 8), -w * 0.42, w * 0.42, x =>
      line(`M${x * 0.45} ${-h}Q${x * 0.6} ${-h * 0.3} ${x} 3`, 0.35),
    ),
  )

/**
 * The wall flares from 0.5 to 0.62 of `w` on each side and starts 6 below the origin, so it
 * overlaps the tower it sits on.
 */
const parapet = (w, wall) =>
  solid(
    `M${-w / 2} 6L${-w * 0.62} 0${merlons(w * 1.24, -8, Math.min(8, w / 4.4))}V0L${w / 2} 6Q0 10 ${-w / 2} 6`,
    wall,
    line(`M${-w} -1Q0 5 ${w} -1`, 0.45),
  )

/** What crowns a tower `w` wide whose wall has the colour `wall`. */
export const caps = {
  none: (w, wall) => shape(oval(0, 0, w / 2, w * 0.12), wall),
  cone: w => cone(w * 1.35, w * 1.15),
  flag: w => [at(0, -w * 1.1, pennant(18)), caps.cone(w)],
  spire: w => [finial(-w * 2), cone(w * 1.25, w * 2.1)],
  battlements: parapet,
  banner: (w, wall) => [at(0, -8, pennant(28)), parapet(w, wall)],
  // The inner tower has the cap 'flag', which draws no further tower, so the recursion ends after
  // one step. The parapet comes last and hides the inner tower's foot.
  turret: (w, wall) => [at(0, -4, tower(w * 0.66, w * 0.6, 'flag', { wall })), parapet(w, wall)],
  dome: w => [finial(-w * 0.6), dome(w * 1.08, w * 0.62)],
  onion: w => [
    finial(-w * 1.3),
    solid(
      symmetric(
        `M0 3L${-w * 0.42} 1C${-w * 1.05} ${-w * 0.6} ${-w * 0.15} ${-w * 0.8} 0 ${-w * 1.35}`,
      ),
      accent,
      ribs(w * 1.1, w * 1.3),
    ),
  ],
  bud: w =>
    solid(
      symmetric(
        `M0 5L${-w * 0.5} 2C${-w * 0.95} ${-w * 0.6} ${-w * 0.1} ${-w * 1.1} 0 ${-w * 2.3}`,
      ),
      accent,
      ribs(w, w * 2),
    ),
  eaves: w => [finial(-w * 0.55), eaves(w * 1.7, w * 0.55)],
  hat: w =>
    solid(
      `M${-w * 0.95} 0Q${-w * 0.3} ${-w * 0.3} ${-w * 0.15} ${-w * 1.3}Q0 ${-w * 1.9} ${w * 0.7} ${-w * 1.5}Q${w * 0.2} ${-w * 1.45} ${w * 0.28} ${-w}T${w * 0.95} 0Q0 ${w * 0.35} ${-w * 0.95} 0`,
      accent,
    ),
  spikes: (w, wall) =>
    solid(
      symmetric(
        `M0 8L${-w / 2} 7L${-w * 0.72} -4L${-w * 0.8} ${-w * 0.85}L${-w * 0.42} -9L${-w * 0.28} ${-w * 0.6}L${-w * 0.14} -9L0 ${-w * 1.1}`,
      ),
      wall,
      wash(rect(0, 2, w * 2, 4), accent),
    ),
  horns: w => [
    mirrored(limb(`M${w * 0.3} 0Q${w * 1.1} ${-w * 0.1} ${w * 0.85} ${-w}`, w * 0.26, 0.5, paper)),
    cone(w * 1.35, w * 0.7),
  ],
  // The break falls from 0.7 of `w` at the left to almost nothing at the right. The two added
  // points at y 3 carry the piece down over the tower's top edge.
  broken: (w, wall) =>
    solid(
      [[-w / 2, 3], ...rough(`M${-w / 2} ${-w * 0.7}L${w / 2} -2`, 7, w * 0.13), [w / 2, 3]],
      wall,
    ),
  crystal: (w, wall) => [at(0, -w * 0.45, crystal(w * 0.6, w * 1.4)), parapet(w, wall)],
  orb: (w, wall) => [
    ball(0, -w * 0.6, w * 0.5, accent),
    mirrored(limb(`M${w * 0.3} 4Q${w} ${-w * 0.4} ${w * 0.5} ${-w * 1.2}`, w * 0.26, 0.5, wall)),
  ],
  fire: (w, wall) => [at(0, -6, flame(w * 1.3)), parapet(w, wall)],
  lantern: (w, wall) => [
    at(0, -w * 0.6, rays(w * 0.9, w * 1.7, 16)),
    shape(rect(0, 0, w * 0.8, w), gold, skins.planks(w, w)),
    at(0, -w, caps.dome(w)),
    parapet(w, wall),
  ],
  belfry: (w, wall) => [
    solid(rect(0, 3, w * 1.16, w * 0.85), wall, arches(w * 1.1, -2, w * 0.3, w * 0.6)),
    at(0, -w * 0.8, caps.spire(w * 1.05)),
  ],
  saucer: (w, wall) => [
    finial(-w * 0.5, w),
    dome(w * 1.2, w * 0.6),
    solid(oval(0, 2, w * 1.15, w * 0.24), wall),
  ],
  smoke: w => [at(0, -3, smoke(w * 1.05)), solid(rect(0, 3, w * 1.25, 7), soot)],
}

/** A round tower. `taper` is the top's share of the width, `top` is drawn above the cap. */
export function tower(
  w,
  h,
  cap = 'cone',
  { wall = paper, taper = 0.88, skin = 'masonry', hasDoor, isBlind, top } = {},
) {
  // The cap is sized by this width and not by `w`: a tower 40 wide with taper 0.88 gets a cap for
  // 35.2.
  const topW = w * taper
  const outline = symmetric(
    `M0 ${w * 0.1}Q${-w * 0.35} ${w * 0.1} ${-w / 2} 0Q${-topW / 2} ${-h * 0.45} ${-topW / 2} ${-h}`,
  )
  // A tower with windows gets one per 36 of height, but at least one. They sit 30 apart from 24
  // below the top, so h 130 gives three, at -106, -76 and -46. The limit of 0.8h keeps the slit of
  // a very low tower above the ground.
  const slits = times(isBlind ? 0 : Math.max(1, Math.floor(h / 36)), i =>
    topW > 48
      ? arches(topW * 0.9, -h + 24 + i * 32, 7, 12)
      : slit(i % 2 ? w * 0.06 : -w * 0.1, -h + Math.min(24, h * 0.8) + i * 30),
  )
  return [
    solid(
      outline,
      wall,
      [
        skins[skin](w, h),
        slits,
        hasDoor && door(Math.min(18, w * 0.34), Math.min(28, w * 0.6), 0, w * 0.1),
      ],
      0.27,
    ),
    at(0, -h, [caps[cap](topW, wall), top]),
  ]
}

export const chimney = (w, h, wall = accent, skin = 'bands') =>
  tower(w, h, 'smoke', { wall, skin, taper: 0.68, isBlind: true })

/** Towers on top of one another, each `[w, h, cap]`. */
export function tiers(levels, options = {}) {
  let y = 0
  // `levels` run from the bottom up and must not be empty, since the first cap decides the paint
  // order.
  const drawn = levels.map(([w, h, cap], i) => {
    // After this step `y` is the top of the level, so `y + h` below is its foot. Levels 30 and 20
    // high stand at 0 and -30.
    y -= h
    // Options may replace the taper, but `hasDoor` comes after them, so only the lowest level has
    // a door.
    return at(0, y + h, tower(w, h, cap, { taper: 0.95, ...options, hasDoor: i === 0 }))
  })
  // a parapet stands in front of the level above it
  return levels[0][2] === 'none' ? drawn : drawn.toReversed()
}

/** A tower that a ramp winds around. */
export function spiralTower(
  w,
  h,
  turns,
  { wall = stone, taper = 0.25, skin = 'arcade', top } = {},
) {
  const rise = h / turns
  const levels = spread(turns, 1, taper, (share, i) => {
    const x = (w * share) / 2
    // The right end of the top edge lies 0.4 of a rise above the left end, which makes the level
    // look like a climbing ramp. The lowest level alone has both bottom corners at y 0, to stand
    // on the ground.
    const front = `M${-x} 0Q0 ${x * 0.3} ${x} ${-rise * (i ? 0.3 : 0)}L${x * 0.95} ${-rise * 1.3}Q0 ${x * 0.3 - rise} ${-x * 0.95} ${-rise * 0.9}z`
    // The term with 0.15 follows the sag of the bottom curve, deepest in the middle, and the term
    // with 0.17 lifts the openings towards the right along with the ramp.
    const openings = spread(Math.round(x / 8), -x * 0.8, x * 0.8, dx =>
      slit(dx, x * 0.15 * (1 - (dx / x) ** 2) - rise * (0.36 + (0.17 * dx) / x), rise * 0.42),
    )
    return at(
      0,
      -i * rise,
      solid(
        front,
        wall,
        [
          skin === 'arcade'
            ? openings
            : [at(0, x * 0.2, skins[skin](x * 2, rise * 1.3)), slit(0, -rise * 0.3)],
          i === 0 && door(16, 24, 0, x * 0.16),
        ],
        0.4,
      ),
    )
  })
  // `top` sits level with the left end of the highest edge and is painted first, so the wall hides
  // its foot. The levels follow from the highest down, each overlapping the one above.
  return [at(0, -h + rise * 0.1, top), levels.toReversed()]
}

export function pagoda(w, floors, wall = paper) {
  return times(floors, i => {
    // Floors shrink evenly towards half of `w` without reaching it: with w 60 and five floors the
    // top one measures 36.
    const size = w * (1 - (i * 0.5) / floors)
    return at(0, -i * w * 0.48, [
      solid(rect(0, 0, size * 0.72, w * 0.36), wall, arches(size * 0.72, -1, w * 0.11, w * 0.22)),
      at(0, -w * 0.32, [
        i === floors - 1 && finial(-w * 0.2, w * 0.35),
        eaves(size * 1.25, w * 0.2),
      ]),
    ])
  })
}

/**
 * A broken column has a notched top whose right corner rises 3 above `h`, and it goes without the
 * upper slab.
 */
export const column = (h, w = 9, isBroken = false) => [
  shape(
    `M${-w / 2} 0V${-h}l${w * 0.4} ${isBroken ? between(2, 7) : 0}L${w / 2} ${-h - (isBroken ? 3 : 0)}V0z`,
    paper,
    [shadow(rect(w / 2, 0, w * 0.7, h + 9)), line(`M${-w * 0.15} 0V${-h}`, 0.35, ink)],
    0.8,
  ),
  shape(rect(0, 1, w * 1.45, 4), stone, [], 0.7),
  !isBroken && shape(rect(0, -h + 2, w * 1.5, 4), stone, [], 0.7),
]

export const obelisk = (w, h, fill = sand) =>
  shape(symmetric(`M${-w / 2} 0L${-w * 0.32} ${-h + w * 0.6}L0 ${-h}`), fill, [
    shadow(`M0 ${-h}L${w * 0.15} 0H${w}V${-h}z`),
    runes(-w * 0.12, -h * 0.15, h * 0.6, w * 0.16),
  ])

/** A column of carved signs that rises from `y`. */
export function runes(x, y, h, size, color = ink) {
  // Each sign fits a box from -1 to 1, so `size` is half its height.
  const signs = [
    'M0 1V-1L1 -.3L0 .3',
    'M-.8 1L0 -1L.8 1',
    'M0 1V-1M-.8 -1L0 0L.8 -1',
    'M0 -1L.7 0L0 1L-.7 0z',
    'M.6 -1L-.6 -.2L.6 .2L-.6 1',
  ]
  // A sign takes 2.8 sizes, 2 for itself and 0.8 for the gap. With h 60 and size 5 there is room
  // for four, 14 apart; below 2.8 sizes there are none.
  return times(Math.floor(h / size / 2.8), i =>
    at(x, y - i * size * 2.8, line(signs[Math.floor(between(0, signs.length))], 0.6, color), size),
  )
}
