/*
 * Draws bridges, arenas and theatres as a table in which each key leads to a title and a function
 * that builds the drawing. Nothing is drawn on import: random numbers are taken when a function is
 * called. The functions put together parts from the other folders around the origin, with up as
 * negative y, and list them from back to front, since later marks cover earlier ones.
 */
import { archBridge, ropeBridge } from '../parts/bridges.mjs'
import { shield, sword } from '../parts/craft.mjs'
import { arches, door, gate, skins, slit } from '../parts/facades.mjs'
import { block, house } from '../parts/houses.mjs'
import { arena, rubble } from '../parts/monuments.mjs'
import { crag } from '../parts/mountains.mjs'
import { onLand, pennant, pond, post } from '../parts/scenery.mjs'
import { robed } from '../parts/statuary.mjs'
import { tower } from '../parts/towers.mjs'
import { palisade, ring } from '../parts/walls.mjs'
import { spread } from '../pen/chance.mjs'
import { at, flip, limb, line, mirrored, pair, shape, solid, turn } from '../pen/marks.mjs'
import { along, arc, polar, rect } from '../pen/outlines.mjs'
import {
  accent,
  bark,
  gold,
  iron,
  leaf,
  paper,
  stone,
  tints,
  water,
  wood,
} from '../pen/palette.mjs'
import { masonry } from './building-recipes.mjs'

/**
 * Two cliffs with their middles at `-span` and `span`. The rope bridges hang from points 22 units
 * further in, at the height of each cliff: a span of 90 with heights 40 and 100 goes with [-68,
 * -40] and [68, -100]. Change these together.
 */
const chasm = (span, leftH, rightH) => [
  at(-span, 0, crag(60, leftH)),
  at(span, 0, crag(60, rightH)),
]

/**
 * The sword comes first and the shield last, so the body stands between them. Turning happens
 * about the origin before the move, so [26, -62], next to the end of the arm, is the pivot: the
 * sword's own origin goes from [0, 52] to about [18, -49], then to [44, -111], and all of it is
 * scaled by 0.62 at the end.
 */
const fighter = robe =>
  at(
    0,
    0,
    [
      at(26, -62, turn(200, at(0, 52, sword(60)))),
      robed({ robe, arms: 'M9 -74Q16 -60 25 -64' }),
      at(-22, -42, shield(gold)),
    ],
    0.62,
  )

/**
 * Some entries repeat numbers that have to agree. In the suspension bridge, the middle of the
 * cable lies at -0.5 * 108 - 0.5 * 4 = -56, which is where the hanger at x = 0 ends; the squared
 * term lets the others follow the cable up. The broken half reaches x = -16, so mirroring it
 * leaves a gap of 32 for the rubble. Pennants and towers listed before an arena or a bridge stand
 * behind it.
 */
export const bridgesAndArenas = {
  arena01: ['Stone arena', () => onLand(arena(100, 2))],
  arena02: [
    'Great arena',
    () =>
      onLand(
        spread(5, 200, 340, degrees => at(...polar(degrees, 112, 40), at(0, -70, pennant()))),
        arena(116, 3, { fill: paper }),
      ),
  ],
  arena03: [
    'Fighting pit',
    () => [palisade(92, 44, [at(-28, 14, fighter(iron)), at(28, 14, flip(fighter(accent)))], 18)],
  ],
  arena04: [
    'Ruined arena',
    () =>
      onLand(
        at(-34, -44, house(100, 44, 'ruin', { ...masonry, skin: 'arcade' })),
        arena(100, 1, { floor: leaf }),
        at(0, 32, rubble(170)),
      ),
  ],
  'big-fantasy-stadium': [
    'Great stadium',
    () =>
      onLand(
        pair(96, -26, () => tower(28, 80, 'flag')),
        arena(140, 2, { floor: leaf, fill: paper }),
        pair(104, 38, () => tower(28, 72, 'flag')),
        at(0, 50, gate()),
      ),
  ],
  'little-fantasy-stadium': [
    'Little stadium',
    () =>
      onLand(
        spread(4, -56, 56, x => at(x, -46, pennant())),
        arena(76, 1, { floor: leaf, fill: wood }),
      ),
  ],
  'broken-bridge': [
    'Broken bridge',
    () => [
      pond(110, 30),
      mirrored(
        solid(
          'M-116 0V-46Q-70 -64 -22 -66l6 9l-11 5l5 8l-12 4Q-58 -34 -58 6H-76Q-76 -30 -90 -30T-102 0z',
          stone,
          at(-70, 0, skins.masonry(100, 60)),
          0.1,
        ),
      ),
      at(0, 4, rubble(56, 4)),
    ],
  ],
  'rope-bridge-1': [
    'Rope bridge',
    () => onLand(chasm(104, 56, 56), ropeBridge([-82, -56], [82, -56])),
  ],
  'rope-bridge-2': [
    'Steep rope bridge',
    () => onLand(chasm(90, 40, 100), ropeBridge([-68, -40], [68, -100], 16)),
  ],
  'rope-bridge-3': [
    'Rotten rope bridge',
    () => onLand(chasm(100, 84, 66), ropeBridge([-78, -84], [78, -66], 30, [5, 6, 10, 11, 12, 16])),
  ],
  'suspension-bridge': [
    'Suspension bridge',
    () => [
      pond(140, 26),
      spread(15, -62, 62, x => line(`M${x} -34V${-56 - (x / 62) ** 2 * 44}`, 0.45)),
      line('M-140 -36Q-96 -52 -70 -108Q0 -4 70 -108Q96 -52 140 -36', 1.1),
      shape(rect(0, -28, 286, 8), wood),
      pair(70, 4, () => tower(22, 112, 'cone')),
    ],
  ],
  woodenbridge: [
    'Wooden bridge',
    () => [
      pond(96, 24),
      [-52, -18, 18, 52].map(x => post(x, 6, 40 - Math.abs(x) / 5, 6, bark)),
      limb('M-96 -10Q0 -58 96 -10', 10, 10, wood, 2),
      along('M-92 -14Q0 -60 92 -14', 9).map(([x, y]) => post(x, y + 2, 20)),
      limb('M-96 -30Q0 -78 96 -30', 4, 4, wood),
    ],
  ],
  aqueduct: [
    'Aqueduct',
    () =>
      onLand(
        archBridge(230, 62, 5),
        at(0, -56, block(230, 34, 9, stone, arches(230, -4, 14, 22))),
        limb('M-108 -93H120', 3, 3, water),
      ),
  ],
  'covered-bridge': [
    'Covered bridge',
    () => [
      pond(108, 24),
      archBridge(170, 36, 2),
      at(0, -32, house(160, 26, 'side', { wall: wood, skin: 'arcade', d: 16, pitch: 0.4 })),
    ],
  ],
  'toll-bridge': [
    'Toll bridge',
    () => [pond(124, 26), at(4, -44, tower(34, 54, 'flag')), archBridge(220, 52, 3)],
  ],
  'round-theatre': [
    'Round theatre',
    () =>
      onLand(
        tints.thatch,
        at(30, -70, pennant(36)),
        ring(76, 56, {
          fill: paper,
          thickness: 0.36,
          // The line rises 56 from whatever base point it is given. That number recurs in the
          // `ring` call and in the arc of the roof at y = -56, so the three belong together.
          face: (x, y) => [line(`M${x} ${y}v-56`, 0.6), slit(x + 5, y - 34)],
        }),
        at(0, 27, door(16, 24)),
        limb(arc(0, -56, 66, 23, 0, 360), 17, 17, accent, 2),
      ),
  ],
}
