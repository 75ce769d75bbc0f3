/*
 * Draws temples, shrines and pyramids, each assembled from ready-made parts and a few hand-written
 * paths. The exported table maps a picture key to a pair: the label, then a function without
 * arguments that builds the drawing. Importing the module draws nothing; the parts are put
 * together when such a function is called, and anew on each call. Inside a function `at` places a
 * piece, `pair` sets one on both sides, and `onLand` takes the finished pieces as its arguments.
 * Positions are written with y growing downwards, so anything above the ground line has a negative
 * y.
 */
import { spear } from '../parts/craft.mjs'
import { arches, door, gate, stairs } from '../parts/facades.mjs'
import { brazier } from '../parts/furnishings.mjs'
import { block, egg, house, hut, porthole, stilts } from '../parts/houses.mjs'
import {
  church,
  colonnade,
  pyramid,
  rotunda,
  stepPyramid,
  temple,
  vortex,
} from '../parts/monuments.mjs'
import { pit } from '../parts/mountains.mjs'
import { crystal, flame, onLand, pond, post, rays } from '../parts/scenery.mjs'
import {
  bone,
  eye,
  hornedSkull,
  plinth,
  robed,
  skull,
  stoneHand,
  tusks,
} from '../parts/statuary.mjs'
import { elven } from '../parts/styles.mjs'
import { caps, column, pagoda, runes, tower } from '../parts/towers.mjs'
import { birch, cypress, palm } from '../parts/trees.mjs'
import { wall } from '../parts/walls.mjs'
import { spread } from '../pen/chance.mjs'
import { figure } from '../pen/figure.mjs'
import {
  at,
  ball,
  dot,
  limb,
  line,
  mirrored,
  pair,
  shape,
  solid,
  turn,
  wash,
} from '../pen/marks.mjs'
import { arch, rect, star, symmetric } from '../pen/outlines.mjs'
import {
  accent,
  gold,
  ink,
  iron,
  paper,
  rock,
  sand,
  snow,
  soot,
  stone,
  tints,
  wood,
} from '../pen/palette.mjs'

/**
 * Stands as the top piece on the step pyramids of `oc-aztec-pyramid` and `the-snake-temple`, which
 * both call it without an argument and so get `stone`. It is a function, not a constant, so each
 * picture builds its own block. The opening is a 16 by 22 rectangle on a front of 46 by 32, which
 * leaves 15 units of wall on either side and 10 above; a change to one pair of sizes needs a look
 * at the other. Its `wash` is given no colour and takes that function's default.
 */
const shrine = (fill = stone) => block(46, 32, 10, fill, wash(rect(0, 0, 16, 22)))

/**
 * Many numbers depend on a neighbour. In `trap-pyramid` the spears sit at (-92t, -130(1 - t)), a
 * line just outside the left edge of the 180 by 130 pyramid: t = 0.3 gives (-27.6, -91), t = 0.7
 * gives (-64.4, -39), so resizing the pyramid means changing 92 and 130 too. In
 * `enchanted-pyramid` the body is the content of an outline that ends at y -88, while the floating
 * tip starts at -112, leaving a gap of 24. `voodoo-temple` returns a bare list with its own pond
 * and stilts, where the others go through `onLand`.
 */
export const temples = {
  'antique-temple': ['Antique temple', () => onLand(pair(72, -6, cypress), temple(84, 54, 4, 30))],
  'asian-temple': [
    'Eastern temple',
    () => onLand(tints.crimson, plinth(104, 8, pagoda(84, 4)), at(4, 14, stairs(34, 24))),
  ],
  basilica: [
    'Basilica',
    () =>
      onLand(
        tints.teal,
        at(6, -62, tower(66, 40, 'dome', { taper: 1 })),
        house(140, 54, 'hip', { pitch: 0.35, d: 20 }),
        pair(72, 3, () => tower(26, 92, 'dome')),
        at(0, 8, temple(100, 60, 4, 6), 0.72),
      ),
  ],
  'blackhole-pyramid': [
    'Black hole pyramid',
    () =>
      onLand(
        tints.violet,
        at(4, -138, [vortex(62, 26), dot(0, 0, 19)]),
        pyramid(180, 112, iron, door(20, 30, -16, 6)),
      ),
  ],
  'bone-temple': [
    'Bone temple',
    () =>
      onLand(
        plinth(150, 8, [
          wash(arch(0, 0, 84, 84), soot),
          [62, 48, 34].map((x, i) => tusks(x, 72 + i * 12)),
          at(0, -88, hornedSkull(56)),
          door(26, 44),
        ]),
        pair(88, 8, () => bone(44)),
      ),
  ],
  'egg-temple': [
    'Egg temple',
    () =>
      onLand(
        tints.ochre,
        at(
          0,
          -52,
          egg(
            84,
            108,
            accent,
            line('M-50 -44l14 -12l12 12l12 -12l12 12l12 -12l12 12l14 -12', 1.4, paper),
          ),
        ),
        colonnade(112, 44, 6),
        solid(rect(0, -44, 132, 11)),
        solid(rect(0, 9, 144, 9), stone),
      ),
  ],
  'elven-monastery': [
    'Elven monastery',
    () =>
      onLand(
        tints.teal,
        at(-86, -8, birch(), 1.3),
        at(20, -16, tower(30, 118, 'bud', { wall: snow, taper: 0.7 })),
        house(130, 32, 'side', { wall: snow, skin: 'arcade', d: 16 }),
        pair(62, 4, elven.low),
      ),
  ],
  'elven-sanctuary': [
    'Elven sanctuary',
    () =>
      onLand(
        tints.teal,
        pair(62, -8, birch, 1.5),
        plinth(
          84,
          5,
          [
            at(0, -6, crystal(16, 38)),
            [-34, -14, 14, 34].map(x => at(x, 0, column(56, 6))),
            at(0, -58, caps.onion(70)),
          ],
          snow,
        ),
      ),
  ],
  'enchanted-pyramid': [
    'Enchanted pyramid',
    () =>
      onLand(
        tints.teal,
        wash(
          'M-120 -88H120V20H-120z',
          'none',
          pyramid(190, 140, sand, [
            runes(-46, -10, 44, 5, accent),
            runes(6, -10, 66, 5, accent),
            door(18, 28, -20, 6),
          ]),
        ),
        shape('M-36 -88L12 -84L40 -90L0 -95z', sand),
        at(0, -134, rays(42, 62)),
        at(0, -112, pyramid(64, 48, accent)),
      ),
  ],
  fantasytemple01: [
    'Temple of the three spires',
    () =>
      onLand(
        tints.violet,
        at(0, -30, tower(42, 84, 'bud')),
        pair(54, -4, () => tower(30, 78, 'bud')),
        house(76, 50, 'gable', { d: 4, front: [gate(22, 34), porthole(0, -56, 9)] }),
        at(0, 14, stairs(60, 14)),
      ),
  ],
  'grand-roman-dome': [
    'Grand rotunda',
    () => onLand(rotunda(150, 58, stone), at(0, 14, temple(84, 52, 4, 4))),
  ],
  'great-temple-pyramid': [
    'Great temple pyramid',
    () =>
      onLand(
        stepPyramid(230, 6, at(0, -4, temple(100, 50, 4, 20), 0.56), { fill: sand, topShare: 0.4 }),
        pair(44, 12, brazier),
      ),
  ],
  'greek-temple': ['Greek temple', () => onLand(temple(130, 58, 8, 60))],
  grotesquetemple: [
    'Grotesque temple',
    () =>
      onLand(
        tints.moss,
        pair(62, -50, () => figure('gargoyle', 52, stone)),
        house(160, 48, 'flat', { wall: rock, skin: 'masonry', d: 10 }),
        at(0, 2, [
          solid(arch(0, 0, 84, 120), stone),
          pair(19, -82, () => eye(28)),
          wash(
            arch(0, 0, 50, 56),
            ink,
            spread(5, -20, 20, x => shape(`M${x - 5} -58l5 24l5 -24z`)),
          ),
          line('M-8 -64q8 -12 16 0', 1),
        ]),
        at(0, -104, tusks(30, 40)),
      ),
  ],
  'hand-temple': [
    'Temple of the hand',
    () =>
      onLand(
        at(0, -44, stoneHand(140, eye(34))),
        house(104, 46, 'flat', { wall: stone, skin: 'arcade', d: 14 }),
        at(0, 12, stairs(70, 12)),
      ),
  ],
  'huge-antique-temple': [
    'Huge antique temple',
    () =>
      onLand(
        at(0, -62, temple(130, 60, 8, 30)),
        colonnade(230, 44, 13),
        solid(rect(0, -44, 248, 9), stone, [], 0.5),
        at(0, 12, stairs(84, 66, 60, paper)),
        pair(100, -52, () => robed({ robe: stone, skin: stone }), 0.5),
      ),
  ],
  medievalfantasymonastery: [
    'Monastery',
    () =>
      onLand(
        at(-10, -22, church()),
        at(-74, 0, house(40, 34, 'gable', { d: 18 })),
        at(26, 8, house(130, 28, 'side', { skin: 'arcade', pitch: 0.32, d: 18 })),
        at(108, 10, cypress(), 0.8),
      ),
  ],
  'oc-aztec-pyramid': [
    'Sun pyramid',
    () =>
      onLand(
        tints.ochre,
        at(10, -152, [shape(star(12, 30, 20), accent), ball(0, 0, 14, gold)]),
        stepPyramid(200, 5, shrine()),
        at(-108, 6, palm()),
      ),
  ],
  'sacrificial-temple': [
    'Sacrificial temple',
    () =>
      onLand(
        tints.crimson,
        stepPyramid(170, 3, [at(0, -14, flame(46)), block(44, 16, 10, iron)], {
          fill: rock,
          topShare: 0.55,
        }),
        limb('M4 -60q-6 20 0 34t-2 32', 8, 13, accent),
        pair(72, 12, () => [post(0, 0, 50), at(0, -46, skull(20))]),
      ),
  ],
  'slavic-monastery': [
    'Slavic monastery',
    () =>
      onLand(
        tints.ochre,
        at(2, -70, tower(36, 48, 'onion', { wall: snow })),
        pair(34, -64, () => tower(22, 28, 'onion', { wall: snow })),
        at(0, -12, house(96, 58, 'flat', { wall: snow, d: 8 })),
        wall(170, 26, snow, door(16, 22)),
        pair(84, 3, () => tower(26, 42, 'cone', { wall: snow })),
      ),
  ],
  southchurch: [
    'Southern church',
    () =>
      onLand(
        at(-56, -4, palm(72)),
        at(44, -4, house(30, 92, 'dome', { wall: snow, d: 12, front: arches(30, -68, 11, 18) })),
        solid(
          symmetric('M-40 0V-52q16 0 18 -16t22 -20'),
          snow,
          [gate(18, 28), porthole(0, -58, 8)],
          0.1,
        ),
        line('M0 -88v-20m-7 7h14', 1.1),
      ),
  ],
  temple2: ['Round temple', () => onLand(rotunda(92, 54), at(0, 20, stairs(54, 14)))],
  'the-snake-temple': [
    'Snake temple',
    () =>
      onLand(
        tints.moss,
        at(8, -84, figure('snake', 96, accent)),
        stepPyramid(180, 3, shrine(), { topShare: 0.55 }),
      ),
  ],
  'trap-pyramid': [
    'Pyramid of traps',
    () =>
      onLand(
        [0.3, 0.5, 0.7].map(t => mirrored(at(-t * 92, -130 * (1 - t), turn(-54, spear(14))))),
        pyramid(180, 130, sand, [door(24, 34, -14, 7), at(-10, -46, skull(28))]),
        at(
          -14,
          28,
          pit(
            76,
            ink,
            spread(6, -26, 26, x => shape(`M${x - 4} 18l4 -24l4 24z`)),
          ),
        ),
      ),
  ],
  'voodoo-temple': [
    'Swamp spirit temple',
    () => [
      tints.swamp,
      tints.thatch,
      pond(104),
      stilts(100, 22, hut(78)),
      at(0, -62, skull(26)),
      pair(74, 12, () => [post(0, 0, 62), at(0, -58, figure('totem-head', 26, wood))]),
      at(0, 16, stairs(28, 38, 22, wood)),
    ],
  ],
}
