/*
 * Collects plants, overgrown buildings and giant trees as recipes, each a label with a function
 * that builds the picture when called. Small helpers draw what several pictures repeat, such as
 * kelp, bubbles and roots, and the table combines them with ready-made trees and houses. The root
 * pictures take a shorter way: root(...) itself returns the drawing function, and rootArch turns
 * each of its paths into one thick root. Lists are painted in order, so trunks, leaves and faces
 * cover what stands before them in the list.
 */
import { gate, stairs } from '../parts/facades.mjs'
import { fountain } from '../parts/furnishings.mjs'
import { house, mushroomHouse, porthole } from '../parts/houses.mjs'
import { rotunda, rubble, temple } from '../parts/monuments.mjs'
import { boulder } from '../parts/mountains.mjs'
import {
  birds,
  cloud,
  dune,
  fence,
  field,
  onLand,
  pond,
  post,
  sparkles,
} from '../parts/scenery.mjs'
import { eye, face, tentacle } from '../parts/statuary.mjs'
import { stony } from '../parts/styles.mjs'
import { chimney, dome } from '../parts/towers.mjs'
import { castle } from '../parts/towns.mjs'
import {
  branches,
  canopyTree,
  creeper,
  crown,
  fern,
  greatTree,
  greatTrunk,
  leafBlade,
  mushroom,
  oak,
  pine,
  roots,
} from '../parts/trees.mjs'
import { maze } from '../parts/walls.mjs'
import { between, jitter, pick, spread, times } from '../pen/chance.mjs'
import { at, ball, limb, line, pair, shape, solid, stretch, turn } from '../pen/marks.mjs'
import { along, arch, edgesOf, oval, scatter, star } from '../pen/outlines.mjs'
import { accent, darker, gold, iron, leaf, straw, tints, water, wood } from '../pen/palette.mjs'

/**
 * Passed to greatTree to choose a colour from a horizontal position: beyond x = 20 it is the
 * accent, and at 20 or less it stays leaf. The tentacles of that picture stand at 66 and 104, on
 * the same side as the changed colour.
 */
const blighted = x => (x > 20 ? accent : leaf)

/**
 * Everything scales with r. For r = 12 the body is centred at -9 and reaches from -18.6 to 0.6, so
 * it rests on the ground. The stem starts at -16.8, inside the body, and is painted first so that
 * its foot is hidden. The inner oval is as high as the body but narrower, which makes its line
 * read as two ribs meeting at top and bottom.
 */
const pumpkin = (r = 12) => [
  post(0, -r * 1.4, 6, 3, leaf),
  solid(oval(0, -r * 0.75, r, r * 0.8), accent, line(oval(0, -r * 0.75, r * 0.45, r * 0.8), 0.45)),
]

/**
 * The path is relative after its start, and its two curves climb 0.72h and 0.28h, so the tip ends
 * exactly h above the ground: 60.48 + 23.52 for h = 84. Change one share and the other must
 * follow. The jitter moves the tip sideways only, and the two tones keep neighbouring fronds
 * apart.
 */
const kelp = (x, h) =>
  limb(
    `M${x} 0c-18 ${-h * 0.3} 22 ${-h * 0.5} 0 ${-h * 0.72}q-9 ${-h * 0.14} ${jitter(12)} ${-h * 0.28}`,
    13,
    2,
    darker(leaf, pick(1, 0.8)),
  )

/**
 * Each bubble is 14 higher and one unit larger than the one before; for i = 2 it sits 28 above the
 * given y with radius 5. The jitter is sideways only, so they keep their even rise.
 */
const bubbles = (x, y) =>
  times(3, i => shape(oval(x + jitter(7), y - i * 14, 3 + i), water, [], 0.5))

/** Gnarled roots that break out of the ground along `paths`. */
const root =
  (...paths) =>
  () =>
    onLand(paths.map((path, i) => rootArch(path, 36 - i * 9)))

/**
 * Builds one root from back to front around a shared spine, with every measure taken from the
 * width. The caller gives 36 to the first path and 9 less to each further one, so a second is 27
 * and a third 18. A fifth path would get a width of 0.
 */
function rootArch(path, width) {
  // Samples the path and shifts each point by at most 2.5 along each axis. The sine and cosine
  // advance at different rates, so the bends do not repeat as a plain wave. The steps below read
  // fixed places up to index 24, so the number of samples cannot be lowered without changing those
  // places too.
  const spine = along(path, 30).map(([x, y], i) => [
    x + Math.sin(i * 0.7) * 2.5,
    y + Math.cos(i * 0.6) * 2.5,
  ])
  // Side roots leave the spine at four places, with base angles that alternate between 260 and 90
  // degrees so that neighbours point to nearly opposite sides. For a width of 36 they are 27 long
  // and about 9 thick.
  const rootlets = [7, 13, 19, 24].map((place, i) =>
    at(
      ...spine[place],
      branches(width * 0.75, width * 0.26, {
        depth: 1,
        fill: wood,
        degrees: (i % 2 ? 90 : 260) + jitter(30),
      }),
    ),
  )
  // Two lines follow the spine and close in on it as t grows. Their offset starts at 0.4 of the
  // width, 14.4 for a width of 36, and so stays within the limb's half width of 18. Each edge is
  // cut into the points 1 to 10 and 13 to 22, which leaves a gap in the stroke and keeps both ends
  // free.
  const grain = edgesOf(spine, t => width * 0.4 * (1 - t)).map(edge => [
    line(edge.slice(1, 11), 0.5),
    line(edge.slice(13, 23), 0.5),
  ])
  // Sits on spine point 10, about a third of the way along, and is lifted by 0.3 of the width to
  // lie on the upper side of the root.
  const moss = at(...spine[10], crown(0, -width * 0.3, width * 0.45, width * 0.2))
  // The side roots come first so that the limb covers where they join it, while grain and moss
  // must lie on top. Rubble is added only where the root starts close to the ground: a path from y
  // = 0 gives 2.5 after the shift and passes the test, one from -30 gives -27.5 and leaves false
  // in the list. The rubble is placed at y = 0 and not at the shifted height.
  return [
    rootlets,
    limb(spine, width, 4, wood),
    grain,
    moss,
    spine[0][1] > -9 && at(spine[0][0], 0, rubble(width, 3)),
  ]
}

/**
 * In the pumpkin field, x - y slants the scattered points: one with y = 10 moves 10 to the left,
 * like a field seen from the side. The blighted pine draws its own trunk and therefore skips the
 * first item that pine returns, which ties it to the order of that list. The cactus arms start on
 * the axis and are painted before the stem, so the stem hides the joints; the balls have half the
 * arm's width as their radius, 6.5 for 13.
 */
export const plants = {
  'castle-of-vines': [
    'Castle of vines',
    () =>
      onLand(
        castle(stony, { h: 140 }),
        [
          'M-92 6C-50 -20 -110 -40 -76 -76',
          'M90 6C56 -24 110 -44 70 -84',
          'M-34 4C-70 -50 30 -70 -6 -160',
          'M40 4C30 -40 74 -60 52 -116',
        ].map(path => creeper(path, 6, 11)),
      ),
  ],
  'christmas-tree': [
    'Festive tree',
    () =>
      onLand(
        tints.pine,
        tints.crimson,
        pine(130, 48, leaf),
        line('M-16 -92q16 12 34 2M-26 -62q26 18 56 0M-38 -32q38 22 78 0', 1.4, gold),
        [
          [-6, -100],
          [10, -76],
          [-16, -70],
          [-24, -42],
          [4, -44],
          [26, -22],
          [-10, -16],
        ].map(([x, y]) => ball(x, y, 4.5, accent)),
        at(0, -134, shape(star(5, 13, 6), gold)),
      ),
  ],
  'coral-reef-1': [
    'Coral reef',
    () => [
      tints.rose,
      pond(110, 26),
      at(-44, -4, branches(34, 13, { fill: accent })),
      at(50, -2, branches(24, 10, { fill: gold })),
      kelp(6, 84),
      at(-4, 12, boulder(46, 24)),
      at(72, 10, crown(0, -8, 18, 12, accent)),
      bubbles(84, -66),
    ],
  ],
  farmandwheatfields: [
    'Farm and wheat fields',
    () => [
      tints.thatch,
      at(-50, 0, field(100, 40)),
      at(-40, -40, oak()),
      at(56, -8, house(60, 30, 'side', { hasSmoke: true })),
      at(-92, 44, field(96, 38, leaf)),
      at(14, 44, field(104, 38)),
      at(108, 22, dome(26, 26, straw)),
    ],
  ],
  'giant-beanstalk': [
    'Giant beanstalk',
    () =>
      onLand(
        creeper('M8 0C-40 -60 44 -110 0 -170T6 -230', 16, 11, 38),
        limb('M-10 0C40 -60 -40 -110 4 -170T0 -230', 14, 5, leaf),
        at(0, -216, cloud(130, 32)),
        at(46, 4, house(40, 24), 0.6),
      ),
  ],
  'hedge-maze': ['Hedge maze', () => maze(3, leaf, at(0, 2, fountain(), 0.32))],
  'large-hedge-maze': ['Large hedge maze', () => maze(5, leaf, rotunda(40, 22))],
  'lushfoliage-temple': [
    'Overgrown temple',
    () =>
      onLand(
        tints.jungle,
        pair(76, -12, canopyTree, 1.6),
        temple(100, 56, 5, 24),
        crown(-30, -82, 26, 13),
        creeper('M-50 4C-34 -20 -66 -40 -44 -70', 3),
        creeper('M52 4C36 -20 66 -40 40 -70', 3),
        pair(70, 14, fern),
      ),
  ],
  'magic-weed-factory': [
    'Magic herb works',
    () =>
      onLand(
        tints.violet,
        at(50, -12, chimney(20, 84)),
        at(0, -10, house(100, 42, 'side', { wall: wood, skin: 'planks' })),
        at(4, -56, leafBlade(36)),
        spread(6, -66, 66, x => at(x, 18, fern(), 0.7)),
        at(-30, -90, sparkles(44, 18, 3)),
      ),
  ],
  'mushroom-manor': [
    'Mushroom manor',
    () =>
      onLand(
        tints.crimson,
        at(34, -8, mushroomHouse(74, 112)),
        mushroomHouse(136, 58),
        pair(20, -30, () => porthole(0, 0, 5)),
        at(-66, 8, mushroomHouse(52, 28)),
        at(62, 10, mushroom(26, 14)),
      ),
  ],
  'partcorrupt-worldpine': [
    'Blighted world pine',
    () =>
      onLand(
        tints.violet,
        tints.pine,
        roots(80),
        limb('M0 0V-200', 34, 14, wood),
        [
          [-62, 215],
          [-84, 328],
          [-108, 206],
        ].map(([y, degrees]) =>
          at(
            0,
            y,
            branches(34, 10, { depth: 2, degrees, fill: iron, tip: () => ball(0, 0, 5, accent) }),
          ),
        ),
        at(0, -116, pine(170, 70, leaf).slice(1)),
        at(0, -44, eye(24)),
        at(66, 8, tentacle(60)),
      ),
  ],
  'partcorrupt-worldtree': [
    'Blighted world tree 1',
    () =>
      onLand(tints.violet, greatTree(blighted), at(66, 10, tentacle(70)), at(104, 8, tentacle(44))),
  ],
  'partcorrupt-worldtree2': [
    'Blighted world tree 2',
    () =>
      onLand(
        tints.crimson,
        at(50, -140, branches(54, 18, { degrees: 305, fill: iron })),
        greatTrunk(),
        [
          [-20, -244],
          [-80, -222],
          [-112, -180],
          [-40, -190],
        ].map(([x, y]) => crown(x, y, 48, 32)),
        crown(24, -196, 34, 24, accent),
        at(6, -76, eye(32)),
      ),
  ],
  'pumpkin-field': [
    'Pumpkin field',
    () => [
      tints.fire,
      at(22, -56, fence(160)),
      at(-30, 0, field(170, 56, wood)),
      scatter(11, 78, 22, 28).map(([x, y]) =>
        at(x - y, y - 24, [at(-12, 0, turn(-60, leafBlade(16))), pumpkin(between(10, 14))]),
      ),
    ],
  ],
  'sculpted-worldtree': [
    'Sculpted world tree',
    () =>
      onLand(
        greatTree(),
        at(-2, -112, face(52, false)),
        at(0, 4, [gate(24, 38, wood), at(0, 14, stairs(44, 14))]),
      ),
  ],
  'seaweed-2': [
    'Seaweed 2',
    () => [
      pond(64, 14),
      [-30, 0, 28].map(x =>
        creeper(`M${x} 0c-20 -30 22 -50 ${jitter(12)} ${-between(80, 124)}`, 4, 9, 20),
      ),
      bubbles(52, -70),
    ],
  ],
  seaweed: [
    'Seaweed 1',
    () => [
      pond(66, 14),
      spread(6, -40, 40, x => kelp(x, between(66, 130))),
      at(12, 8, boulder(26)),
      bubbles(-58, -70),
    ],
  ],
  'walking-tree': [
    'Walking tree',
    () =>
      onLand(
        limb('M-4 -66L-28 -36L-30 0h-16', 22, 10, wood, 7),
        limb('M6 -66L26 -40L40 -6l16 -4', 22, 10, wood, 7),
        at(-14, -110, branches(32, 12, { depth: 2, degrees: 160, fill: wood })),
        at(14, -112, branches(32, 12, { depth: 2, degrees: 345, fill: wood })),
        limb('M0 -58V-150', 42, 36, wood),
        at(-2, -114, face(30, false)),
        crown(0, -192, 40, 26),
        crown(-30, -164, 32, 20),
        crown(30, -166, 32, 20),
      ),
  ],
  'world-tree-2': [
    'World tree 2',
    () =>
      onLand(
        tints.autumn,
        stretch(1.25, 0.95, greatTree()),
        at(-120, -116, cloud(100, 22)),
        at(116, -84, cloud(84, 20)),
      ),
  ],
  'world-tree-root02': ['World tree root 1', root('M-100 0C-70 -110 50 -110 96 0')],
  'world-tree-root03': [
    'World tree root 2',
    root('M-120 0C-100 -90 -30 -90 -10 0', 'M20 0C40 -56 90 -56 110 0'),
  ],
  'world-tree-root04': [
    'World tree root 3',
    root('M-70 0C-80 -130 90 -150 60 -70C44 -40 0 -70 24 -88', 'M-50 0Q0 -50 60 0'),
  ],
  'world-tree-root05': [
    'World tree root 4',
    root('M-110 0C-60 -70 20 -10 110 -70', 'M-40 -30Q10 -90 70 -104', 'M0 -34Q50 -30 84 0'),
  ],
  'world-tree-root06': [
    'World tree root 5',
    root('M-90 0C-70 -130 30 -100 50 0', 'M100 0C70 -100 -20 -70 -36 0', 'M-10 0Q10 -40 30 -110'),
  ],
  'world-tree': [
    'World tree 1',
    () =>
      onLand(
        greatTree(),
        [-120, -96, 100, 126].map(x => at(x, 12, pine(), 0.42)),
        at(124, -260, birds()),
      ),
  ],
  'cactus-patch': [
    'Cactus patch',
    () => [
      dune(190, 16),
      [
        [-52, 0, 0.7],
        [56, 2, 0.6],
        [0, 8, 1],
      ].map(([x, y, scale]) =>
        at(
          x,
          y,
          [
            ['M0 -40H-16Q-26 -40 -26 -52V-74', 'M0 -56H14Q24 -56 24 -68V-90'].map(path => [
              ball(...along(path, 2)[1], 6.5, leaf),
              limb(path, 13, 13, leaf),
            ]),
            solid(arch(0, 0, 22, 116), leaf, line('M-4 0V-108M4 0V-108', 0.4)),
          ],
          scale,
        ),
      ),
    ],
  ],
}
