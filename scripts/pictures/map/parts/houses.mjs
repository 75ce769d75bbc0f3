/*
 * Draws dwellings, from plain houses to tents, huts and pods. `house` prepares the measures, the
 * skin and the openings and hands them to one entry of `roofs`, which returns walls and roof
 * together because the two overlap. Front faces are centred on the origin and stand on y 0, while
 * depth goes to the right and up by `rise`. Random values come from shared helpers, so two calls
 * with the same measures can differ in detail.
 */
import { between, jitter, pick, spread, times } from '../pen/chance.mjs'
import { at, dot, limb, line, mirrored, shaded, shadow, shape, solid, wash } from '../pen/marks.mjs'
import { oval, rect, rough, symmetric } from '../pen/outlines.mjs'
import { accent, gold, ink, paper, sand, stone, straw, wood } from '../pen/palette.mjs'
import { mix } from '../pen/path-data.mjs'
import { door, merlons, skins, slit, windows } from './facades.mjs'
import { pennant, post, smoke } from './scenery.mjs'
import { caps, cone, dome, eaves } from './towers.mjs'
import { mushroom } from './trees.mjs'

/** Depth runs to the right and up by this share. */
export const rise = 0.42

/** A box seen from the front right. `front` is drawn on its front face. */
export function block(w, h, d = w * 0.3, fill = paper, front = [], inset = 0) {
  // `inset` narrows the top on both sides and leaves the foot as it is. For a width of 40 the
  // depth is 12 and the back edge lies 5.04 higher than the front.
  const [x, topX, dy] = [w / 2, w / 2 - inset, -d * rise]
  return [
    shaded(`M${x} 0l${d} ${dy}L${topX + d} ${dy - h}L${topX} ${-h}z`, fill),
    shape(`M${-topX} ${-h}H${topX}l${d} ${dy}H${d - topX}z`, fill),
    shape(`M${-x} 0L${-topX} ${-h}H${topX}L${x} 0z`, fill, front),
  ]
}

/** A roof plane with the corners ridge, ridge, eave, eave. */
function plane([a, b, c, d], fill) {
  // A ridge of 49 gives 10 tile lines, and even the shortest ridge gets 3.
  const count = Math.round(Math.hypot(b[0] - a[0], b[1] - a[1]) / 7) + 3
  // A line joins the same share of the ridge and of the eave, which is why the eave is read from d
  // to c: in the order c to d the lines would cross.
  const tiles = spread(count, 0.08, 0.92, t => {
    const [top, bottom] = [mix(a, b, t), mix(d, c, t)]
    return line([mix(top, bottom, between(0.05, 0.45)), mix(top, bottom, between(0.8, 1))], 0.38)
  })
  return shape([a, b, c, d], fill, tiles)
}

/** Each takes the measures of a house and returns its walls and roof. */
const roofs = {
  // The gable faces the viewer and the ridge runs back along the depth. The last shape is the edge
  // of the left slope, whose surface is out of sight.
  gable({ w, h, d, pitch, wall, cover, front }) {
    // The peak grows with the full width: a house 40 wide and 30 high with a pitch of 0.52 peaks
    // at -50.8.
    const [x, peak, dy] = [w / 2, -h - w * pitch, -d * rise]
    return [
      shaded(`M${x} 0l${d} ${dy}v${-h}l${-d} ${-dy}z`, wall, slit(x + d / 2, dy / 2 - h * 0.3, 8)),
      shape(`M${-x} 0V${-h}L0 ${peak}L${x} ${-h}V0z`, wall, [front, slit(0, -h - 3, 8)]),
      plane(
        [
          [0, peak - 2],
          [d, peak + dy - 2],
          [x + d + 4, dy - h + 2],
          [x + 4, 3 - h],
        ],
        cover,
      ),
      shape(`M${-x - 4} ${3 - h}L0 ${peak - 3}l1 5L${-x} ${4 - h}z`, cover, [], 0.8),
    ]
  },
  side({ w, h, d, pitch, wall, cover, front }) {
    const [x, dx] = [w / 2, d * 0.6]
    // The ridge runs along the front here, so the width is capped at 52 to keep long houses from
    // growing huge roofs. At a pitch of 0.52 a width of 80 gives a roof of about 27 instead of
    // 41.6.
    const peak = -h - Math.min(w, 52) * pitch
    return [
      shaded(`M${x} 0l${dx} ${-dx * rise}v${-h}L${x + dx * 0.45} ${peak}L${x} ${-h}z`, wall),
      shape(rect(0, 0, w, h), wall, [front, wash(rect(0, 6 - h, w, 6), '#1c1a1830')]),
      plane(
        [
          [dx * 0.45 - x, peak],
          [x + dx * 0.45, peak],
          [x + 1, 2 - h],
          [-x - 4, 2 - h],
        ],
        cover,
      ),
    ]
  },
  hip({ w, h, d, pitch, wall, cover, front }) {
    const [x, dx, peak] = [w / 2, d * 0.6, -h - Math.min(w, 60) * pitch * 0.75]
    // Half the length of the ridge, 20 for a house 80 wide. Up to a width of 40 it stays at 0.5,
    // so the roof comes almost to a point.
    const ridge = Math.max(0.5, x - 20)
    return [
      block(w, h, dx, wall, front),
      shaded(`M${x + 3} ${2 - h}l${dx + 2} ${-dx * rise}L${ridge + dx / 2} ${peak}z`, cover),
      plane(
        [
          [dx / 2 - ridge, peak],
          [dx / 2 + ridge, peak],
          [x + 3, 2 - h],
          [-x - 4, 2 - h],
        ],
        cover,
      ),
    ]
  },
  flat: ({ w, h, d, wall, front }) => block(w, h, d * 0.6, wall, front),
  // The flat block is 0.6 of `d` deep, so a shift by 0.3 of `d` sets the dome over the middle of
  // its top and not over the front edge.
  dome: size => [
    roofs.flat(size),
    at(size.d * 0.3, -size.h - size.d * 0.12, caps.dome(size.w * 0.72)),
  ],
  // Overrides the depth with 12, as the wide roof is drawn from the front and shifted by just 3.
  eaves: size => [
    roofs.flat({ ...size, d: 12 }),
    at(3, -size.h, eaves(size.w * 1.42, Math.min(30, size.w * 0.42), size.cover)),
  ],
  // The far parapet comes first, then the side, the walk and the front, so that each covers the
  // foot of what lies behind it. `cover` and `pitch` have no effect here.
  battlements({ w, h, d, wall, front }) {
    // `x` is the height at which the shape is closed below: `6 - h` leaves a strip with teeth, 0
    // gives the whole front wall.
    const crest = x => `M${-w / 2} ${x}${merlons(w, -h)}V${x}z`
    const [dx, dy] = [d * 0.55, -d * 0.55 * rise]
    return [
      at(dx, dy, shaded(crest(6 - h), wall)),
      shaded(`M${w / 2} 0l${dx} ${dy}v${-h - 5}l${-dx} ${-dy}z`, wall),
      shape(`M${-w / 2} ${-h}h${w}l${dx} ${dy + 4}h${-w}z`, stone, [], 0.6),
      shape(crest(0), wall, [front, line(`M${-w} ${6 - h}H${w}`, 0.45)]),
    ]
  },
  // Each rough point is followed by one at the same height above the next point, which turns
  // slopes into level treads and upright breaks. The last point has no next and repeats itself.
  // The front wall falls from 1.5 to 0.3 of `h` towards the right, so the far wall shows behind
  // it.
  ruin({ w, h, d, wall, front }) {
    // masonry breaks off in steps
    const broken = (from, to) =>
      rough([from, to], Math.round(w / 14) + 3, Math.min(7, h * 0.16)).flatMap(([x, y], i, all) => [
        [x, y],
        [all[i + 1]?.[0] ?? x, y],
      ])
    return [
      shaded(
        [
          [d * 0.5 - w / 2, -8],
          ...broken([d * 0.5 - w / 2, -h - 8], [w / 2 + d * 0.5, -h * 1.3]),
          [w / 2 + d * 0.5, -8],
          [w / 2, 0],
        ],
        wall,
      ),
      shape(
        [[-w / 2, 0], [-w / 2, -h], ...broken([-w * 0.2, -h * 1.5], [w / 2, -h * 0.3]), [w / 2, 0]],
        wall,
        front,
      ),
    ]
  },
}

/**
 * `roof` must be a key of `roofs` and `skin` a key of `skins`, since both are looked up and called
 * directly. `top` is painted last, over the roof.
 */
export function house(w, h, roof = 'side', options = {}) {
  const {
    d = Math.min(w * 0.7, 44),
    pitch = 0.52,
    wall = paper,
    cover = accent,
    skin = 'plain',
    hasSmoke,
    top,
  } = options
  // These skins bring their own openings, so such a house gets neither windows nor a door unless
  // `front` is given.
  const hasOwnWindows = ['glass', 'grid', 'arcade'].includes(skin)
  // `front` replaces windows and door together. An empty list gives a bare wall, while null or
  // undefined falls back to the usual openings.
  const openings =
    options.front ??
    (!hasOwnWindows && [
      windows(w, skin === 'timber' ? h * 0.6 : h),
      door(Math.min(14, w * 0.22), Math.min(22, h * 0.62)),
    ])
  // 8 above the ridge of a `side` roof, with the same cap of 52. The chimney stands on the wall's
  // top edge and is painted before the roof, which hides its lower part.
  const flue = -h - Math.min(w, 52) * pitch - 8
  return [
    hasSmoke && [at(w * 0.34, flue - 6, smoke(7)), post(w * 0.34, -h, -flue - h + 5, 8, stone)],
    roofs[roof]({ w, h, d, pitch, wall, cover, front: [skins[skin](w, h), openings] }),
    top && at(d * 0.28, -h - d * 0.1, top),
  ]
}

/**
 * The deck's upper edge lies at `-h - 2`, just where `top` is placed. The braces come first and so
 * run behind the posts.
 */
export const stilts = (w, h, top) => [
  line(`M${-w * 0.4} ${-h}L${w * 0.4} -3M${w * 0.4} ${-h}L${-w * 0.4} -3`, 0.6),
  spread(Math.max(2, Math.round(w / 22)), -w * 0.42, w * 0.42, x => post(x, jitter(2), h)),
  shape(rect(0, 3 - h, w * 1.1, 5), wood, [], 0.8),
  at(0, -h - 2, top),
]

export function hut(w = 44, cover = accent, wall = wood) {
  // Nine straws fan out from the top: for a width of 44 the outermost goes from about 7 to 25
  // beside the middle. They are added last, to lie on the cone.
  const fringe = times(9, i =>
    line(`M${(i - 4) * w * 0.04} ${-w * 0.75}L${(i - 4) * w * 0.14} ${-w * 0.36}`, 0.35),
  )
  return [
    solid(symmetric(`M0 4Q${-w * 0.35} 4 ${-w / 2} 0V${-w * 0.45}`), wall, [
      skins.planks(w, w),
      door(w * 0.24, w * 0.36, -2, 4),
    ]),
    at(0, -w * 0.42, cone(w * 1.3, w * 0.68, cover)),
    fringe,
  ]
}

/**
 * The poles come first so that the cover hides their lower ends, and the entrance comes after the
 * accent band so that it cuts through it.
 */
export const tipi = (w = 44, fill = paper) => [
  line(`M-2 ${-w}l7 -12M2 ${-w}l-7 -12M0 ${-w}v-13`, 0.7),
  solid(
    symmetric(`M0 4Q${-w * 0.3} 4 ${-w / 2} 0L-2 ${-w * 1.05}`),
    fill,
    [
      wash(rect(0, -w * 0.5, w, w * 0.13), accent),
      wash(`M${-w * 0.16} 4L-1 ${-w * 0.42}L${w * 0.1} 4z`),
    ],
    0.2,
  ),
]

export const ridgeTent = (w = 44) => [
  shaded(`M0 ${-w * 0.7}l${w * 0.6} ${-w * 0.2}L${w * 1.1} ${-w * 0.2}L${w / 2} 0z`, paper),
  shape(
    `M${-w / 2} 0L0 ${-w * 0.7}L${w / 2} 0z`,
    paper,
    wash(`M${-w * 0.16} 0L0 ${-w * 0.55}L${w * 0.16} 0z`),
  ),
]

/** A round, striped tent. */
export function pavilion(w = 56, h = w * 0.42) {
  // `topShare` pulls the upper ends towards the middle: 0.95 keeps the stripes of the wall nearly
  // upright, and 0 lets those of the roof meet in one point. They start at 9, below the edge of
  // the cloth, and rely on being cut to it.
  const stripes = (topShare, top) =>
    spread(4, -w * 0.46, w * 0.38, x =>
      wash(`M${x} 9L${x * topShare} ${top}h${w * 0.13 * topShare}L${x + w * 0.14} 9z`, accent),
    )
  const roof = symmetric(
    `M0 5Q${-w * 0.3} 5 ${-w * 0.55} 0Q${-w * 0.15} ${-w * 0.18} 0 ${-w * 0.48}`,
  )
  return [
    solid(symmetric(`M0 4Q${-w * 0.3} 4 ${-w * 0.53} 0L${-w * 0.47} ${-h}`), paper, [
      stripes(0.95, -h),
      wash(`M${-w * 0.14} 5Q0 ${-h * 0.3} 0 ${-h * 0.9}Q0 ${-h * 0.3} ${w * 0.14} 5z`),
    ]),
    at(0, -h, [at(0, -w * 0.46, pennant(16)), solid(roof, paper, stripes(0, -w * 0.5))]),
  ]
}

export const yurt = (w = 52) => [
  solid(symmetric(`M0 4Q${-w * 0.35} 4 ${-w / 2} 0V-20`), paper, [
    line(`M${-w} -12Q0 -2 ${w} -12`, 1.6, accent),
    door(10, 16, -3, 4),
  ]),
  at(0, -20, dome(w * 1.04, w * 0.3, straw)),
]

/**
 * Each call of the masonry skin scatters its bricks anew, so two calls make the wall twice as
 * dense instead of repeating it.
 */
export const igloo = (w = 50, fill = paper) =>
  solid(
    symmetric(`M0 4Q${-w * 0.35} 4 ${-w / 2} 0A${w / 2} ${w * 0.56} 0 0 1 0 ${-w * 0.56}`),
    fill,
    [skins.masonry(w, w), skins.masonry(w, w), door(w * 0.26, w * 0.32, -4, 4)],
  )

export const porthole = (x, y, r = 4) =>
  shape(oval(x, y, r), gold, line(`M${x - r} ${y}h${r * 2}M${x} ${y - r}v${r * 2}`, 0.4), 0.7)

export const egg = (w, h, fill = paper, inside = []) =>
  solid(symmetric(`M0 2C${-w * 0.85} 2 ${-w * 0.45} ${-h} 0 ${-h}`), fill, inside)

/** A house like a cocoon, wound round with threads. */
export const pod = (w = 40, h = 60, fill = accent) =>
  egg(w, h, fill, [
    times(Math.round(h / 9), i =>
      line(`M${-w} ${-i * 9 - 4}Q0 ${10 - i * 9} ${w} ${-i * 9 - 12}`, 0.4),
    ),
    dot(-2, -h * 0.6, w * 0.09),
    door(w * 0.26, w * 0.4, 0, 3),
  ])

/**
 * The porthole appears above a height of 48, so the default of 32 has none.
 */
export const mushroomHouse = (w = 58, h = 32) =>
  mushroom(w, h, [door(w * 0.17, w * 0.28, -1, 3), h > 48 && porthole(0, -h * 0.62)])

/**
 * The horns are set by hand on the ridge, whose middle lies at about 8, -48 for this height, depth
 * and pitch. Below a width of 52 the roof gets lower and they would float above it.
 */
export const longhouse = (w = 74) => [
  house(w, 17, 'side', { wall: wood, skin: 'planks', pitch: 0.6, d: 30 }),
  at(8, -47, mirrored(limb(`M${w / 2 - 3} 2q9 -3 6 -13`, 4, 1.5, wood))),
]

/**
 * The roof corners are shifted at random and separately, so each call gives a differently crooked
 * roof.
 */
export const shack = (w = 42, h = 28) => [
  block(w, h, 12, wood, [
    skins.planks(w, h),
    shape(rect(jitter(w * 0.3), -h * 0.4, 12, 9), stone, [], 0.5),
    wash(rect(jitter(8), 0, 9, 15)),
  ]),
  plane(
    [
      [6 - w / 2, -h - 12 + jitter(5)],
      [w / 2 + 15, -h - 12 + jitter(4)],
      [w / 2 + 3, 2 - h],
      [-w / 2 - 5, jitter(3) - h],
    ],
    accent,
  ),
]

/** A wooden house with a false front and a porch. */
export const saloon = (w = 48, h = 44) => [
  block(w, h * 0.75, 18, wood),
  shape(symmetric(`M${-w / 2} 0V${-h}h${w * 0.22}v-8`), pick(wood, paper, sand), [
    skins.logs(w, h),
    shape(rect(0, 9 - h, w * 0.6, 9), paper, [], 0.5),
    shadow(rect(0, 0, w, 20)),
    wash(rect(0, 0, 10, 16), ink),
  ]),
  [-1, 1].map(side => post(side * w * 0.52 - 2, 4, 22, 3)),
  shape(`M${-w / 2} -25h${w}l2 8h${-w - 8}z`, accent),
]
