/*
 * Collects monuments, signs, tools and symbols as recipes, each a label with a function that
 * returns the marks to paint. The helpers at the top draw objects that need some geometry or serve
 * more than one picture: the compass rose, the bent ribbons, the laid table, the sign boards and
 * the carved faces. Things that stand on the ground go through onLand, while icons and symbols
 * mostly return a plain list. The ribbons are the exception to the written-out names: series
 * numbers them and its result is spread into the table.
 */
import { shield, spear, standard, sword } from '../parts/craft.mjs'
import { door, skins, stairs } from '../parts/facades.mjs'
import { barrel, basin, brazier, well } from '../parts/furnishings.mjs'
import { block, house, pavilion, stilts } from '../parts/houses.mjs'
import { clock, gear, wheel } from '../parts/machines.mjs'
import { colonnade, rubble, stoneRing } from '../parts/monuments.mjs'
import { boulder } from '../parts/mountains.mjs'
import {
  crystal,
  crystals,
  flame,
  onLand,
  post,
  rays,
  ripple,
  smoke,
  sparkles,
} from '../parts/scenery.mjs'
import { bone, crownOfGold, face, plinth, robed, skull } from '../parts/statuary.mjs'
import { chimney, column, cone, dome, obelisk, runes, tower } from '../parts/towers.mjs'
import { bush, creeper, leafBlade, pine } from '../parts/trees.mjs'
import { jitter, spread, times } from '../pen/chance.mjs'
import { figure } from '../pen/figure.mjs'
import {
  at,
  ball,
  limb,
  line,
  mirrored,
  pair,
  shaded,
  shadow,
  shape,
  solid,
  stretch,
  turn,
  warp,
  wash,
} from '../pen/marks.mjs'
import {
  along,
  arc,
  arch,
  oval,
  polar,
  rect,
  rough,
  scalloped,
  spiral,
  star,
  symmetric,
} from '../pen/outlines.mjs'
import {
  accent,
  bark,
  gold,
  iron,
  leaf,
  paper,
  snow,
  soot,
  stone,
  straw,
  tints,
  water,
  wood,
} from '../pen/palette.mjs'
import { series } from './numbered.mjs'

/**
 * Builds the rose around 0, 0 and leaves the centre to the caller. The middle is painted last,
 * because all eight points meet there and their inner ends have to be covered.
 */
function compassRose(middle) {
  // Draws one point upwards as two halves, light on the left and coloured on the right, and leaves
  // the direction to turn. The shoulders lie at 13 across and 13 up, exactly on the diagonal, so
  // the shoulders of points a quarter turn apart meet in one spot. The length has to be well above
  // 13, or the point turns into a notch.
  const point = (length, fill) => [
    shape(`M0 0L-13 -13L0 ${-length}z`, paper),
    shape(`M0 0L13 -13L0 ${-length}z`, fill),
  ]
  // The inner oval of the ring is reversed so that it runs against the outer one and leaves a hole
  // where the two are filled together; toReversed returns a copy. The diagonal points come before
  // the main ones, which then cover their shoulders. At 68 they end within the ring's outer radius
  // of 70, while the main points reach 100. The letter begins at -106 to stay clear of the top
  // point.
  return [
    shape([oval(0, 0, 70), oval(0, 0, 60).toReversed()], paper, rays(60, 80, 48)),
    times(4, i => turn(45 + i * 90, point(68, soot))),
    times(4, i => turn(i * 90, point(100, accent))),
    line('M-8 -106v-22l16 22v-22', 1.4),
    middle,
  ]
}

/** An empty ribbon for a name; `wave(x)` bends it. */
const ribbon = (w, wave) => () => {
  // Goes along the upper edge and comes back along the lower one, so the points form a closed band
  // 34 high that does not cross itself. A rectangle needs only its corners, but the 24 points on
  // each edge give the wave something to bend.
  const strip = (from, to, y) => [
    ...spread(24, from, to, x => [x, y - 17]),
    ...spread(24, to, from, x => [x, y + 17]),
  ]
  // Only the right end is drawn here, and mirroring supplies the left. It is as high as the band
  // but 14 lower, from -3 to 31, and starts 26 inside the band's end so that it seems to come from
  // behind. For w = 110 it runs from 84 to 152, with the notch at 136, halfway up. The shaded
  // triangle joins the band's lower edge at 17 to the tail's lower edge at 31 and reads as the
  // fold.
  const tail = [
    shape(
      [
        ...spread(8, w - 26, w + 42, x => [x, -3]),
        [w + 26, 14],
        ...spread(8, w + 42, w - 26, x => [x, 31]),
      ],
      accent,
    ),
    shaded(`M${w} 17L${w - 26} 31V17z`, accent),
  ]
  // Two fine lines run 5 units inside the long edges and stop 8 short of the ends. They are
  // sampled like the band, so that they bend along with it.
  const edges = [-12, 12].map(y =>
    line(
      spread(24, 8 - w, w - 8, x => [x, y]),
      0.35,
    ),
  )
  // All parts go through one warp, which keeps tails, band and lines joined; the tails come first
  // to lie behind the band. Mirroring has to happen before the warp, or a wave that differs from
  // left to right would be copied instead of followed. The wave changes y only, and positive
  // values move down: x * x * 0.0022 lowers the ends of a ribbon with w = 110 by about 27 against
  // its middle.
  return warp((x, y) => [x, y + wave(x)], [mirrored(tail), shape(strip(-w, w, 0), paper, edges)])
}

/**
 * The numbers of folds and dishes grow with the width, so a longer table looks fuller and not
 * stretched: 100 gives 6 folds and 4 dishes, 180 gives 11 and 7. The cloth comes first and the
 * dishes stand on it at y = -25. Each has a plate, topped by an amphora at even places and a dome
 * at odd ones.
 */
const banquetTable = w => [
  block(
    w,
    20,
    26,
    snow,
    spread(Math.round(w / 16), -w / 2, w / 2, x => line(`M${x} -14v14`, 0.4)),
  ),
  spread(Math.round(w / 26), 22 - w / 2, w / 2, (x, i) =>
    at(x, -25, [
      shape(oval(0, 0, 11, 4), gold, [], 0.6),
      i % 2 ? dome(16, 12) : figure('amphora', 20, wood),
    ]),
  ),
]
/**
 * The board's lower edge is at y and it is 20 high, with its tip halfway up. Side is 1 for right
 * and -1 for left, and multiplies each horizontal step, so other values would also change the
 * length. With y = -98 and side 1 the board runs from x = -12 to 42 and the tip lies at 55, -108.
 * The 12 units behind the axis let it cross the post.
 */
const signBoard = (y, side) =>
  shape(
    `M${-side * 12} ${y}h${side * 54}l${side * 13} -10l${-side * 13} -10h${-side * 54}z`,
    wood,
    line(`M0 ${y - 10}h${side * 36}`, 0.6),
  )
/**
 * Fixes the size at 34, so that only height and mood vary. The totem sets a face 32 above the foot
 * of each block of 54, at -32, -86 and -140, and only the middle one is not angry.
 */
const carvedFace = (y, isAngry) => at(0, y, face(34, isAngry))

/**
 * The five ribbons share one label, so they become ribbon-banner-01 to 05 with the labels Ribbon
 * banner 1 to 5; a new one belongs at the end to keep those names. The grapes are stacked from the
 * bottom, 22 apart in a row: four of them span -33 to 33, and with a radius of 12.5 they overlap.
 * The ritual star joins every second of five corners and repeats the first to close the line. In
 * the sun, the flames are turned by 22.5 degrees to fall between rays 45 degrees apart.
 */
export const props = {
  'ancient-totem-pillar': [
    'Totem pillar',
    () =>
      onLand(
        at(0, -140, mirrored(solid('M16 0L70 -22Q66 -6 52 -2Q48 10 34 10Q28 20 16 18z', accent))),
        times(3, i =>
          solid(
            rect(0, -i * 54, 46, 54),
            i === 1 ? accent : wood,
            carvedFace(-i * 54 - 32, i !== 1),
          ),
        ),
        at(0, -162, cone(50, 22, wood)),
      ),
  ],
  'ancient-wishing-well': [
    'Ancient wishing well',
    () => onLand(tints.slate, well(), creeper('M-32 4Q-20 -40 -34 -72', 2.5, 8, 11)),
  ],
  'bandit-compassrose': [
    'Bandits’ compass rose',
    () => [tints.crimson, compassRose([shape(oval(0, 0, 28), soot), at(0, 19, skull(38))])],
  ],
  'banquet-tent': [
    'Banquet tent',
    () => onLand(stretch(1.35, 1, pavilion(110, 48)), at(-8, 24, banquetTable(100), 0.9)),
  ],
  battleremains2: [
    'Remains of a battle',
    () =>
      onLand(
        tints.crimson,
        at(10, -8, turn(14, standard(110))),
        at(-56, -2, turn(-16, sword(70))),
        at(62, -2, turn(26, spear(66))),
        wheel(-18, -18, 22),
        at(36, 10, turn(-22, shield()), 1.2),
        at(-44, 14, skull(22)),
        at(66, 14, turn(80, bone(22))),
      ),
  ],
  'beer-mug': [
    'Beer mug',
    () => [
      limb('M30 -74C78 -84 78 -14 30 -22', 12, 12, wood),
      solid('M-38 0L-33 -92H33L38 0Q0 10 -38 0', wood, [
        skins.planks(110, 92),
        [-14, -68].map(y => limb(`M-42 ${y}q42 10 84 0`, 8, 8, iron)),
      ]),
      shape(scalloped(oval(0, -96, 38, 15), 9), snow),
      solid('M-30 -88v22q7 10 12 0v-20z', snow),
    ],
  ],
  cauldron: [
    'Cauldron',
    () =>
      onLand(
        tints.fire,
        at(0, -84, smoke(14)),
        mirrored(limb('M26 -22l12 24', 10, 5, soot)),
        solid('M-40 -76C-76 -6 76 -6 40 -76z', soot),
        shape(oval(0, -76, 46, 12), iron),
        shape(oval(0, -76, 37, 8), leaf),
        ball(-14, -81, 6, leaf),
        [-18, 18, 0].map(x => at(x, 4, flame(32))),
      ),
  ],
  'directional-sign': [
    'Signpost',
    () =>
      onLand(
        post(0, 0, 126, 9, bark),
        turn(-4, signBoard(-98, 1)),
        turn(3, signBoard(-72, -1)),
        turn(5, signBoard(-46, 1)),
        at(10, 5, boulder(18)),
      ),
  ],
  'elven-moonwell': [
    'Elven moon well',
    () =>
      onLand(
        mirrored(limb('M52 -16C76 -60 56 -100 22 -116', 11, 2, snow)),
        at(0, -98, shape('M8 -24A25 25 0 1 0 24 8A19 19 0 0 1 8 -24', gold)),
        basin(58, 18, ripple(0, 0)),
        pair(70, 10, () => bush(12)),
      ),
  ],
  'elven-statue': [
    'Elven statue',
    () =>
      onLand(
        plinth(48, 24, [
          robed({ robe: stone, skin: stone, hasHair: true, arms: 'M9 -74Q18 -60 27 -62' }),
          at(28, 0, spear(108)),
          at(0, -89, mirrored(shape('M6 3L19 -9L7 -3z', stone, [], 0.7))),
        ]),
        creeper('M-30 6Q-16 -10 -26 -30', 2, 5, 10),
      ),
  ],
  'fantasy-streetlamp': [
    'Street lamp',
    () =>
      onLand(
        limb('M0 0V-116C0 -156 46 -156 44 -128', 8, 4, soot),
        at(12, -112, line(spiral(1.6, 11), 0.9)),
        solid(symmetric('M-13 0L-5 -24'), soot),
        at(44, -104, [
          rays(24, 36),
          shape('M-8 14L-13 -12H13L8 14z', gold, line('M0 14V-12', 0.6)),
          at(0, -12, cone(32, 14)),
        ]),
      ),
  ],
  fortmarker: [
    'Fort marker',
    () =>
      solid(
        'M-54 -124H54V-56Q50 -18 0 4Q-50 -18 -54 -56z',
        accent,
        at(0, -30, tower(50, 62, 'battlements', { hasDoor: true, isBlind: true })),
        0.1,
      ),
  ],
  fountainofwisdom: [
    'Fountain of wisdom',
    () =>
      onLand(
        basin(62, 13, [
          column(56, 16),
          mirrored(limb('M10 -56Q40 -66 42 0', 4, 7, water)),
          at(0, -58, [
            shape('M-38 2V-34H38V2z', accent),
            mirrored(
              shape(
                'M0 0Q16 -10 34 -3V-39Q16 -46 0 -36z',
                snow,
                line('M7 -30q10 -6 21 -2M7 -21q10 -6 21 -2M7 -12q10 -6 21 -2', 0.45),
              ),
            ),
          ]),
        ]),
      ),
  ],
  gallows: [
    'Gallows',
    () =>
      onLand(
        limb('M-30 -92L0 -124', 6, 6, wood),
        post(-32, -24, 108, 9),
        shape(rect(4, -122, 90, 9), wood),
        line('M34 -122v34', 1.1),
        limb(oval(34, -77, 7, 11), 2.5, 2.5, straw),
        stilts(104, 24, []),
        at(-4, 6, stairs(30, 30, 26, wood)),
        at(-22, -131, figure('raven', 24, soot)),
      ),
  ],
  'giant-ruined-statue': [
    'Giant ruined statue',
    () =>
      onLand(
        plinth(
          90,
          18,
          [
            [-20, 96],
            [20, 58],
          ].map(([x, h]) =>
            solid(
              [
                [x - 22, 0],
                [x - 9, -12],
                ...rough(`M${x - 15} ${-h}L${x + 14} ${10 - h}`, 5, 5),
                [x + 10, -14],
                [x + 13, 0],
              ],
              stone,
            ),
          ),
        ),
        at(
          84,
          -14,
          turn(64, [
            solid(oval(0, 0, 26, 32), stone),
            at(0, -4, face(34, false)),
            at(0, -26, crownOfGold(), 2),
          ]),
        ),
        rubble(140, 5),
      ),
  ],
  'grape-icon': [
    'Grapes',
    () => [
      tints.violet,
      limb('M0 -70q-2 -22 14 -30', 6, 4, bark),
      at(2, -80, turn(-64, leafBlade(52))),
      [1, 2, 3, 4, 3].flatMap((count, row) =>
        spread(count, -(count - 1) * 11, (count - 1) * 11, x =>
          ball(x + jitter(1.5), -row * 17, 12.5, accent),
        ),
      ),
    ],
  ],
  'great-banquet': [
    'Great banquet',
    () =>
      onLand(
        pair(104, -8, () => post(0, 0, 96)),
        line('M-104 -102Q0 -70 104 -102', 0.6),
        along('M-96 -100Q0 -71 96 -100', 10).map(([x, y], i) =>
          shape(`M${x - 7} ${y}h14l-7 15z`, i % 2 ? accent : gold, [], 0.6),
        ),
        spread(5, -62, 82, (x, i) =>
          at(x, -6, robed({ robe: i % 2 ? accent : leaf, hasHair: i % 2 === 0 }), 0.62),
        ),
        banquetTable(180),
        at(-104, 10, barrel(), 1.2),
      ),
  ],
  hugestatue: [
    'Huge statue',
    () =>
      onLand(
        plinth(
          84,
          30,
          at(
            0,
            0,
            [
              robed({ robe: stone, skin: stone, arms: 'M9 -74Q22 -56 3 -56' }),
              at(0, -2, sword(60)),
              at(0, -95, crownOfGold()),
            ],
            1.8,
          ),
        ),
        at(-66, 8, pine(), 0.45),
        at(72, 8, house(40, 24), 0.5),
      ),
  ],
  'long-idol-tower': [
    'Tall idol tower',
    () =>
      onLand(
        tints.ochre,
        solid(symmetric('M-26 0L-19 -200'), stone, [
          carvedFace(-170, false),
          line('M-30 -132h60M-30 -126h60M-22 -116l16 30M22 -116l-16 30', 0.7),
          runes(-2, -36, 44, 5),
          door(14, 24),
        ]),
        at(0, -198, crownOfGold(), 2.3),
      ),
  ],
  'magic-crystal': [
    'Magic crystal',
    () => onLand(tints.teal, crystal(50, 140), at(0, -80, sparkles(50, 56, 5)), rubble(54, 4)),
  ],
  'magic-crystal2': [
    'Floating crystal',
    () =>
      onLand(
        tints.rose,
        plinth(54, 10, []),
        at(4, -84, [
          shape('M0 -70L24 -4L0 46L-24 -4z', accent, [
            shadow('M0 -70L6 4L0 46H30V-70z'),
            line('M0 -70L6 4L0 46M-24 -4L6 4L24 -4', 0.55),
          ]),
          line(arc(0, 0, 46, 12, -50, 230), 0.9),
          sparkles(54, 50, 4),
        ]),
      ),
  ],
  magiccrystals: [
    'Magic crystals',
    () => onLand(tints.violet, crystals(130), at(-64, 8, crystals(44)), at(60, 10, crystals(54))),
  ],
  'monumental-urn': [
    'Monumental urn',
    () =>
      onLand(
        plinth(62, 26, [
          mirrored(limb('M18 -96C56 -112 54 -70 34 -66', 6, 5, accent)),
          solid(symmetric('M-20 0L-7 -12C-56 -50 -46 -80 -14 -88L-22 -108'), accent, [
            wash(rect(0, -50, 100, 18), paper),
            line('M-40 -54h8v-10h10v10h8v-10h10v10h8v-10h10v10h8v-10h10v10h8', 0.7),
          ]),
        ]),
      ),
  ],
  'mystic-orb': [
    'Mystic orb',
    () => [
      tints.violet,
      ball(0, -66, 48, accent, [
        at(0, -66, [sparkles(24, 22, 4), line(arc(0, 0, 39, 39, 200, 250), 2, snow)]),
      ]),
      solid(symmetric('M0 4Q-30 4 -44 0L-26 -16L-34 -30Q-16 -20 0 -20'), gold),
    ],
  ],
  ...series(
    'ribbon-banner',
    [
      ribbon(110, () => 0),
      ribbon(110, x => x * x * 0.0022),
      ribbon(120, x => -x * x * 0.0018),
      ribbon(130, x => Math.sin(x / 48) * 12),
      ribbon(66, x => x * x * 0.0014 - x * 0.1),
    ].map(draw => ['Ribbon banner', draw]),
  ),
  'ring-monument': [
    'Ring monument',
    () => onLand(tints.ochre, plinth(70, 16, at(0, -8, stoneRing(56, [], accent)))),
  ],
  'ritual-monument': [
    'Ritual monument',
    () => [
      tints.fire,
      shape(oval(0, 0, 100, 38), stone, [
        line(oval(0, 0, 86, 32)),
        line(
          [0, 2, 4, 1, 3, 0].map(i => polar(90 + i * 72, 86, 32)),
          0.9,
          accent,
        ),
      ]),
      obelisk(32, 124, iron),
      [18, 90, 162].map(degrees => at(...polar(degrees, 86, 32), brazier())),
    ],
  ],
  'steampunk-screen': [
    'Steam-driven screen',
    () =>
      onLand(
        at(-52, -112, gear(22)),
        at(40, -112, chimney(11, 24, iron)),
        limb('M52 -70h18v70', 8, 8, iron, 8),
        solid(symmetric('M-34 0L-8 -14V-44'), iron),
        solid(
          rect(0, -40, 112, 80),
          accent,
          [
            shape(
              rect(0, -60, 92, 52),
              water,
              line('M-44 -84h18l8 -18l12 34l10 -24l6 8h34', 0.9, snow),
            ),
            [-30, 0, 30].map(x => at(x, -50, clock(6))),
          ],
          0.06,
        ),
      ),
  ],
  stele: [
    'Stele',
    () =>
      onLand(
        plinth(
          66,
          8,
          solid(
            arch(0, 0, 58, 120),
            stone,
            [
              [-16, -2, 12].map(x => runes(x, -10, 72, 4)),
              at(-2, -98, shape(star(8, 12, 6), gold, [], 0.6)),
            ],
            0.14,
          ),
        ),
      ),
  ],
  'temple-of-the-dark-moon': [
    'Temple of the dark moon',
    () =>
      onLand(
        tints.violet,
        at(0, -124, [
          rays(44, 58, 24),
          shape(oval(0, 0, 38), soot),
          shape('M-4 -38A38 38 0 0 0 -4 38A50 50 0 0 1 -4 -38', snow),
        ]),
        colonnade(110, 56, 6),
        solid('M-68 -56L-54 -78H54L68 -56z', accent),
        at(0, 16, stairs(150, 16, 124, iron)),
      ),
  ],
  'twinfaces-idol-tower': [
    'Two-faced idol tower',
    () =>
      onLand(
        tower(54, 100, 'none', { wall: stone, hasDoor: true }),
        at(0, -96, mirrored(at(22, 0, figure('moai', 96, stone)))),
        at(0, -186, flame(30)),
        tints.fire,
      ),
  ],
  'vintage-moon-map-symbol': [
    'Moon symbol',
    () => [
      tints.ochre,
      solid(
        'M20 -68A70 70 0 1 0 62 34Q20 56 -2 26l10 -6l-12 -4l14 -8l-18 -18Q-10 -46 20 -68',
        accent,
        line('M-34 -18q9 9 18 0M-36 -28q10 -6 20 -1M-22 22q8 7 18 3', 0.9),
        0.06,
      ),
      at(42, -18, sparkles(20, 24, 3)),
    ],
  ],
  'vintage-sun-map-symbol': [
    'Sun symbol',
    () => [
      tints.ochre,
      times(8, i => [
        turn(i * 45, shape('M-11 -42L0 -96L11 -42z', accent, shadow('M0 -96V0H20z'))),
        turn(i * 45 + 22.5, limb('M0 -42c-12 -16 12 -22 0 -42', 13, 1, gold)),
      ]),
      solid(oval(0, 0, 46), gold, at(0, -6, face(58, false)), 0.1),
    ],
  ],
  'wine-bottle': [
    'Wine bottle',
    () => [
      tints.crimson,
      post(0, -132, 14, 11),
      solid(symmetric('M0 3Q-24 3 -24 -4V-72Q-22 -88 -8 -98V-134'), leaf, [
        shape(rect(0, -20, 60, 42), paper, at(-2, -26, figure('grapes', 30, accent))),
        shape(rect(0, -116, 30, 20), accent),
      ]),
      at(52, 2, [
        solid('M-15 0L-2 -6V-30H2V-6L15 0z', snow),
        shape('M-16 -70C-24 -20 24 -20 16 -70z', snow, shape(rect(0, -20, 60, 34), accent)),
      ]),
    ],
  ],
}
