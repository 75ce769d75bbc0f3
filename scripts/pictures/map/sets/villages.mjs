/*
 * Holds the recipes of the settlement drawings: a table from sprite name to a label and a draw
 * function, which yields the marks when called. `sprite-sets.mjs` spreads it into `settlements`
 * after `cities` and before the other sets, so a key repeated by a later set would be replaced
 * there. `sprite-files.mjs` then seeds chance with the name and calls the draw function. Arguments
 * written straight into a recipe call, such as a `front`, are evaluated once at import, before
 * that seeding; a random choice that should follow the sprite's seed has to sit inside a function.
 */
import { pier } from '../parts/bridges.mjs'
import { boat, shield, spear, standard } from '../parts/craft.mjs'
import { door, gate, stairs } from '../parts/facades.mjs'
import { brazier, parasol } from '../parts/furnishings.mjs'
import { block, house, hut, longhouse, pavilion, pod, ridgeTent, stilts } from '../parts/houses.mjs'
import { crane, windmill } from '../parts/machines.mjs'
import { church, dungeonDoor, pyramid, rubble, stepPyramid } from '../parts/monuments.mjs'
import { cave, crag, crater, peak } from '../parts/mountains.mjs'
import {
  dune,
  fence,
  field,
  flame,
  island,
  onLand,
  onWater,
  pond,
  reeds,
} from '../parts/scenery.mjs'
import { hornedSkull, plinth, skull, tusks } from '../parts/statuary.mjs'
import {
  camp,
  classical,
  desert,
  eastern,
  egyptian,
  mayan,
  medieval,
  nomad,
  norse,
  orcish,
  royal,
  ruined,
  rustic,
  slavic,
  slum,
  southern,
  stilted,
  tribal,
} from '../parts/styles.mjs'
import { chimney, pagoda, tower } from '../parts/towers.mjs'
import { town } from '../parts/towns.mjs'
import { bush, oak, palm, pine, stonePine } from '../parts/trees.mjs'
import { between, pick, spread, times } from '../pen/chance.mjs'
import { figure } from '../pen/figure.mjs'
import { at, dot, limb, line, pair, wash } from '../pen/marks.mjs'
import { rect } from '../pen/outlines.mjs'
import {
  accent,
  bark,
  iron,
  leaf,
  paper,
  sand,
  snow,
  stone,
  straw,
  tints,
  wood,
} from '../pen/palette.mjs'
import { series } from './numbered.mjs'
import { around, cluster, fenced, highChurch, plain, retinted, village } from './town-recipes.mjs'

/**
 * A flat-roofed `house` whose front marks scale with its size. The row of dots gets one dot for
 * every 10 units of width, rounded, between limits 6 units short of half the width on either side,
 * and lies 5 units below the height `h`, since y grows downwards. For `w` 60 and `h` 36 that is 6
 * dots from x -24 to 24 at y -31. Widths must stay above 12, or the two limits change places.
 * `top` may be left out; passing another `mudHouse` stacks a second storey, as with 38 by 28 on 76
 * by 32.
 */
const mudHouse = (w, h, top) =>
  house(w, h, 'flat', {
    wall: sand,
    top,
    front: [
      wash(rect(-w * 0.2, 0, 10, 17)),
      spread(Math.round(w / 10), 6 - w / 2, w / 2 - 6, x => dot(x, 5 - h, 1.6)),
    ],
  })

/**
 * Two rails 9 units apart that lean 6 units to the right over the height `h`, with a rung for each
 * full 7 units. A rung moves right by 42 / h per step, which is the rails' lean over 7 units, so
 * the rungs keep pace with the rails; change the 6 or the 7 and the 42 (6 * 7) must follow. Rungs
 * are 10 long, so they stick out a little past both rails. For `h` 46 there are 6 rungs, and the
 * one with index 5 starts at x 4.6, y -39. Below 7 there are none.
 */
const ladder = h =>
  line(
    `M0 0l6 ${-h}M9 0l6 ${-h}${times(Math.floor(h / 7), i => `M${(i * 42) / h} ${-i * 7 - 4}h10`).join('')}`,
    0.7,
  )

/**
 * These entries carry no sprite name: `series` gets just a shared prefix and this list. Three of
 * them share the label 'Mud-brick house', so their position is what tells them apart; add new ones
 * at the end, as moving entries could tie an existing name to another drawing. Within a drawing
 * the houses are listed from back to front, in the quarter from y -20 to y 10. The granary derives
 * both pods from x: -26 gives y -3.25 and a size of 51.3, 22 gives y 2.75 and 67.3, so the nearer
 * pod is larger.
 */
const neolithicBuildings = [
  ['Mud-brick house', () => [mudHouse(60, 36), at(12, 3, ladder(46))]],
  ['Mud-brick house', () => [mudHouse(76, 32, mudHouse(38, 28)), at(16, 3, ladder(40))]],
  [
    'Mud-brick house',
    () => [
      at(-34, -6, mudHouse(50, 54)),
      at(18, 0, mudHouse(60, 30)),
      at(62, 6, figure('amphora', 20, accent)),
    ],
  ],
  [
    'Mud-brick shrine',
    () => [mudHouse(70, 46), at(4, -48, tusks(12, 26)), at(14, -14, hornedSkull(22))],
  ],
  ['Neolithic round house', () => [tints.thatch, hut(64, accent, stone), at(-44, 8, fence(30))]],
  [
    'Neolithic granary',
    () => [[-26, 22].map(x => at(x, x / 8, pod(44, 60 + x / 3, sand))), at(40, 6, ladder(36))],
  ],
  [
    'Mud-brick quarter',
    () => [
      at(0, -20, mudHouse(70, 56)),
      at(-46, -4, mudHouse(50, 38)),
      at(50, -2, mudHouse(48, 42)),
      at(0, 10, mudHouse(54, 28)),
      at(52, 2, ladder(50)),
    ],
  ],
]

/**
 * Most entries pass a style, a number and options to `plain` or `around`, the latter with a
 * landmark function in front; the others compose their marks by hand inside a function. In styles
 * and options alike the later key wins, so a spread such as `...fenced` or `...medieval` has to
 * come before the values that replace its own. The neolithic drawings get their ground here,
 * through `onLand`, and so must not add it themselves. Where a style picks at random, as in
 * `pick(oak, pine)()`, the choice is made anew at each call, because it is wrapped in a function.
 */
export const villages = {
  ...series(
    'neolithic-town-building',
    neolithicBuildings.map(([label, draw]) => [label, () => onLand(draw())]),
  ),
  'african-village': [
    'Savanna village',
    around(() => at(0, 0, stonePine(), 1.5), { ...tribal, tree: bush }, 8, village),
  ],
  'asian-town': ['Eastern town', around(() => pagoda(60, 5), eastern, 15, { tall: 0.08 })],
  'asian-village': [
    'Eastern village',
    plain(retinted(eastern, tints.slate), 6, { ...village, front: field(80, 18, leaf) }),
  ],
  'crater-settlement': [
    'Crater settlement',
    () => [crater(270, sand), at(0, 14, cluster(desert, 9, 0.8))],
  ],
  'dense-desert-town': ['Dense desert town', plain(desert, 30, { trees: 0.08, tall: 0.1 })],
  'dense-viking-town': ['Dense Viking town', plain(norse, 26, { trees: 0.05, tall: 0.04 })],
  'fantasy-maya-town': [
    'Jungle pyramid town',
    around(() => stepPyramid(150, 5, block(40, 28, 8, stone, door())), mayan, 12, {
      tall: 0,
      trees: 0.4,
    }),
  ],
  'fantasy-tropical-resort': [
    'Tropical resort',
    () => [
      tints.thatch,
      island(290, [
        town({ ...stilted, tree: palm }, 6, { tall: 0, trees: 0.6 }),
        at(-96, 26, parasol()),
        at(100, 22, parasol()),
      ]),
    ],
  ],
  fantasytribetown: ['Tribal town', around(() => figure('totem', 130, wood), tribal, 14, fenced)],
  'fortified-viking-settlement': [
    'Fortified Viking settlement',
    around(() => at(0, -14, longhouse(90), 1.3), norse, 11, { ...fenced, tall: 0.1 }),
  ],
  'fortified-wildwood-village': [
    'Fortified wildwood village',
    plain({ ...rustic, tree: () => at(0, 0, pick(oak, pine)(), 1.4) }, 8, {
      ...fenced,
      tall: 0,
      trees: 0.7,
    }),
  ],
  'hunters-camp': [
    'Hunters’ camp',
    plain(camp, 4, {
      trees: 0.6,
      front: [
        at(-16, -6, [limb('M-14 2l28 -5', 5, 5, bark), flame(26)]),
        at(34, -4, figure('deer', 40, wood)),
      ],
    }),
  ],
  'large-town': ['Large town', around(highChurch, medieval, 32, { tall: 0.06 })],
  littlehamlet: ['Little hamlet', plain(rustic, 4, village)],
  'medieval-guards-outpost': [
    'Guards’ outpost',
    around(() => tower(40, 96, 'banner'), { ...camp, low: () => ridgeTent(36) }, 4, {
      ...fenced,
      tall: 0,
      trees: 0,
    }),
  ],
  'medieval-stilt-town': [
    'Stilt town',
    plain({ ...stilted, low: () => stilts(44, between(16, 26), medieval.low()), tint: null }, 12, {
      isFlooded: true,
      trees: 0,
      tall: 0.1,
    }),
  ],
  'mediterranean-town': ['Mediterranean town', plain(southern, 16, { tall: 0.1, trees: 0.25 })],
  'mining-town': [
    'Mining town',
    around(
      () => [peak(240, 170), at(60, 0, crane(110)), at(-6, -22, gate(34, 44, wood))],
      retinted(rustic, tints.slate),
      9,
      { tall: 0, trees: 0.1, front: figure('mine-wagon', 36, iron) },
    ),
  ],
  'nomadic-town': [
    'Nomad town',
    plain(nomad, 13, { front: at(0, -4, figure('camel', 44, straw)) }),
  ],
  'old-egyptian-town': [
    'Old Egyptian town',
    around(() => [at(74, -10, pyramid(120)), at(-20, -6, pyramid(180))], egyptian, 14, {
      tall: 0.1,
      trees: 0.25,
    }),
  ],
  peacefulvillage: [
    'Peaceful village',
    around(() => at(0, 0, church(), 0.8), rustic, 7, {
      ...village,
      front: [at(-46, 0, field(70, 20)), at(44, -4, figure('sheep', 26, snow))],
    }),
  ],
  'quaint-town': [
    'Quaint town',
    plain(
      {
        ...medieval,
        // Replaces the `low` that came with `medieval`, so it must stand after the spread. As a
        // function it takes a fresh width and height from chance at each call, width first; a
        // house built here once would have the same size wherever it is used.
        low: () =>
          house(between(32, 40), between(34, 48), 'gable', { skin: 'timber', pitch: 0.8, d: 20 }),
      },
      10,
      { tall: 0.1, trees: 0.25 },
    ),
  ],
  'ruined-village': [
    'Ruined village',
    plain(ruined, 6, { tall: 0, trees: 0.3, front: at(0, -16, rubble(110)) }),
  ],
  'rustic-medieval-town': ['Rustic medieval town', plain(rustic, 17, { tall: 0.08 })],
  sandtown: [
    'Sand town',
    () => [at(-60, -34, dune(200, 36)), town(desert, 8, { tall: 0.1 }), at(50, 56, dune(170))],
  ],
  foresttribetown: ['Forest tribe’s town', plain(tribal, 11, { trees: 0.7, tall: 0.25 })],
  'raiders-town': [
    'Raiders’ town',
    around(
      () => [standard(140, 70), at(30, -98, skull(26))],
      { ...orcish, low: () => pick(slum.low, camp.low)() },
      11,
      fenced,
    ),
  ],
  'slavic-village': [
    'Slavic village',
    around(() => tower(32, 70, 'onion', { wall: wood, skin: 'logs' }), slavic, 7, village),
  ],
  'swamp-village': [
    'Swamp village',
    () => [
      tints.swamp,
      town(stilted, 5, { ...village, isFlooded: true, front: pair(44, -8, reeds) }),
    ],
  ],
  'traditional-town': ['Traditional town', around(highChurch, royal, 12, { tall: 0, trees: 0.25 })],
  'tribal-dungeon': [
    'Tribal dungeon',
    () =>
      onLand(
        cave(180, 116),
        at(0, -62, figure('totem-head', 44, wood)),
        at(0, 8, tusks(38, 66)),
        pair(92, 12, brazier, 1.2),
      ),
  ],
  'tribal-temple': [
    'Tribal temple',
    () =>
      onLand(
        tints.thatch,
        stepPyramid(150, 2, hut(62), { topShare: 0.7 }),
        pair(84, 10, () => figure('totem', 84, wood)),
      ),
  ],
  'tribal-village': [
    'Tribal village',
    plain(tribal, 7, { tall: 0.1, front: at(0, -8, flame(24)) }),
  ],
  tribehut: [
    'Tribal hut',
    () =>
      onLand(
        tints.thatch,
        hut(66),
        at(-2, 6, tusks(14, 36)),
        at(-50, 6, spear(60)),
        at(-50, 4, shield(paper), 0.8),
      ),
  ],
  'underground-town-entrance': [
    'Underground town entrance',
    () =>
      onLand(
        peak(260, 170),
        at(-54, -44, chimney(12, 30, stone)),
        dungeonDoor(stone, 90, 76),
        pair(70, 8, () => tower(26, 48, 'battlements', { wall: stone })),
      ),
  ],
  'wise-men-town': [
    'Town of the wise',
    around(
      () => plinth(64, 50, figure('meditation', 96, stone)),
      retinted(classical, tints.slate),
      12,
      { tall: 0.1 },
    ),
  ],
  'fishing-village': [
    'Fishing village',
    () => [
      at(10, 52, pond(130, 34)),
      town(retinted(rustic, tints.slate), 6, { tall: 0 }),
      at(-30, 72, pier(80)),
      at(66, 72, boat()),
    ],
  ],
  'oasis-town': [
    'Oasis town',
    plain(desert, 8, {
      trees: 0.7,
      tall: 0.1,
      front: [at(0, -8, pond(70, 20)), at(-76, 0, palm())],
    }),
  ],
  'cliff-town': [
    'Cliff town',
    () =>
      onWater(
        crag(210, 84, at(0, -6, cluster(southern, 9, 0.78)), { foot: 1.05 }),
        at(-20, -2, stairs(22, 60, 14)),
      ),
  ],
  'farming-village': [
    'Farming village',
    around(() => at(0, -10, windmill(), 0.85), rustic, 6, {
      ...village,
      front: [at(-60, 4, field(70, 24)), at(24, 6, field(74, 24, leaf))],
    }),
  ],
  'army-camp': [
    'Army camp',
    around(
      () => [at(36, 0, standard(110)), pavilion(70, 40)],
      { ...camp, low: () => ridgeTent(34), tint: tints.crimson },
      14,
      { ...fenced, tall: 0, trees: 0 },
    ),
  ],
  'island-town': [
    'Island town',
    () =>
      island(
        300,
        at(
          0,
          -8,
          town(medieval, 9, { tall: 0, landmark: tower(32, 96, 'lantern', { taper: 0.7 }) }),
          0.85,
        ),
      ),
  ],
}
