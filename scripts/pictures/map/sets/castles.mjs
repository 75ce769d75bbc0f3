/*
 * Builds drawings of castles and forts for a map as a lookup table, in which each entry holds a
 * title and a function that returns marks. Nothing is drawn on import: calling an entry's function
 * builds its parts afresh and nests them in arrays or in a ground helper such as onLand. A drawing
 * may start from castle with a shared style and its own options, or be put together from blocks,
 * towers and walls. Coordinates grow to the right and downward, so heights above the ground are
 * negative y values. Tints sit in the same lists as the marks.
 */
import { boat } from '../parts/craft.mjs'
import { arches, door, gate, skins, slit } from '../parts/facades.mjs'
import { block, house, longhouse, stilts, yurt } from '../parts/houses.mjs'
import { arena, pyramid, stepPyramid, temple } from '../parts/monuments.mjs'
import { crag } from '../parts/mountains.mjs'
import { onLand, onWater, pennant, pond, sparkles } from '../parts/scenery.mjs'
import { hornedSkull, tusks } from '../parts/statuary.mjs'
import {
  classical,
  desert,
  elven,
  fairy,
  gothic,
  medieval,
  norse,
  orcish,
  royal,
  stony,
} from '../parts/styles.mjs'
import { obelisk, pagoda, runes, tower } from '../parts/towers.mjs'
import { castle } from '../parts/towns.mjs'
import { palm, snowyPine } from '../parts/trees.mjs'
import { palisade, ring, ringWall, stake, wall } from '../parts/walls.mjs'
import { spread } from '../pen/chance.mjs'
import { figure } from '../pen/figure.mjs'
import { at, mirrored, pair, shape, turn, warp, wash } from '../pen/marks.mjs'
import { rect } from '../pen/outlines.mjs'
import { accent, paper, rock, sand, snow, stone, tints, wood } from '../pen/palette.mjs'

/**
 * Stays a function because the pylon fortress hands pylon itself to pair, not finished marks. The
 * two rune columns have the same size and sit at x -8 and 8, so the face is even on both sides of
 * its middle. The width of 58 works together with the offset of 48 used there: with the block
 * centred on its own origin, a pylon covers 19 to 77 on its side, which leaves 38 units of the 50
 * wide gate block showing in between. Changing the width or the offset alone makes that opening
 * wider or narrower.
 */
const pylon = () => block(58, 84, 10, sand, [runes(-8, -14, 60, 4), runes(8, -14, 60, 4)], 9)
const lookout = () =>
  stilts(34, 48, house(30, 18, 'hip', { wall: wood, skin: 'planks', d: 10, front: slit(0, -5) }))

/**
 * Keys are for lookup and titles for display, so the two may differ, as with badking-castle and
 * Tyrant's castle. Spreading a style such as stony and then setting tint makes a copy, which
 * leaves the shared style unchanged for other entries; the new value must come after the spread to
 * win. The castle of illusions moves each point through a warp: at x 50, y -210 the width factor
 * is 1.5, giving 75, and the sine takes off about 9, so the point lands near x 66, y -206. At y 0
 * the factor is 1, so the foot keeps its width.
 */
export const castles = {
  antiquitythemedfantasycastle: [
    'Castle of antiquity',
    () =>
      onLand(
        castle(classical, {
          towers: 2,
          h: 170,
          tallCap: 'dome',
          keep: at(-8, -22, [block(110, 24, 20), at(0, -30, temple(90, 44, 6, 20))]),
        }),
      ),
  ],
  arabianegyptianfortress: [
    'Desert fortress',
    () =>
      onLand(
        at(-112, -4, palm(76)),
        castle(desert, {
          towers: 2,
          h: 190,
          tallCap: 'onion',
          keep: house(84, 70, 'dome', { wall: sand }),
        }),
      ),
  ],
  'arena-castle': [
    'Arena castle',
    () =>
      onLand(
        at(0, -50, house(70, 76, 'battlements')),
        pair(62, -34, () => tower(30, 104, 'flag')),
        arena(108, 2, { fill: paper }),
        pair(88, 26, () => tower(30, 66, 'battlements')),
      ),
  ],
  'asian-barbarian-fort': [
    'Steppe fort',
    () => [
      tints.crimson,
      palisade(108, 46, [at(0, -14, pagoda(70, 2, wood)), pair(58, 14, () => yurt(48))]),
      pair(98, 26, () => stilts(30, 40, house(28, 18, 'eaves', { wall: wood }))),
    ],
  ],
  'asian-castle': [
    'Eastern castle',
    () =>
      onLand(
        tints.slate,
        block(170, 44, 20, stone, [skins.masonry(170, 44), door(20, 28)], 14),
        at(6, -46, pagoda(104, 3, snow)),
        pair(66, -42, () => pagoda(44, 1, snow)),
      ),
  ],
  'badking-castle': [
    'Tyrant’s castle',
    () =>
      onLand(
        castle(gothic, { towers: 3, h: 150, cap: 'spikes', tallCap: 'spire' }),
        at(0, -50, figure('crowned-skull', 44)),
      ),
  ],
  barbarianfortress: [
    'Barbarian fortress',
    () => [
      tints.rust,
      palisade(
        104,
        44,
        [
          pair(58, -12, () => tower(32, 70, 'horns', { wall: wood, skin: 'logs' })),
          at(-6, 4, longhouse(84), 1.15),
        ],
        30,
      ),
      at(0, 46, tusks(20, 56)),
    ],
  ],
  'egyptian-themed-fortress': [
    'Pylon fortress',
    () =>
      onLand(
        tints.ochre,
        at(0, -30, pyramid(150, 120)),
        block(220, 42, 14, sand, skins.masonry(220, 42), 5),
        block(50, 58, 8, sand, wash(rect(0, 0, 20, 38))),
        pair(48, 5, pylon),
        pair(96, 14, () => obelisk(18, 84, accent)),
      ),
  ],
  highelvencastle: [
    'High elven castle',
    () =>
      onLand(
        castle(elven, {
          towers: 5,
          h: 160,
          w: 160,
          keep: tower(60, 64, 'onion', { wall: snow, skin: 'plain' }),
        }),
      ),
  ],
  'lakefolk-castle': [
    'Lakefolk castle',
    () => [
      pond(150, 40),
      stilts(200, 22, castle({ ...norse, tint: tints.teal }, { towers: 2, h: 150, w: 160 })),
      at(112, 26, boat(), 0.7),
    ],
  ],
  lordcastle: [
    'Lord’s castle',
    () =>
      onLand(
        castle(royal, {
          towers: 2,
          h: 190,
          cap: 'cone',
          tallCap: 'flag',
          keep: house(90, 84, 'hip'),
        }),
      ),
  ],
  medievalcastle: [
    'Medieval castle',
    () => onLand(castle(medieval, { towers: 3, h: 136, cap: 'battlements', tallCap: 'flag' })),
  ],
  medievalmilitaryfort: [
    'Military fort',
    () =>
      ringWall(
        112,
        50,
        [
          at(-40, -4, house(56, 28, 'side')),
          at(26, -6, [at(6, -72, pennant()), house(46, 68, 'battlements')]),
        ],
        { corners: 6, h: 32, drawTower: () => tower(30, 52, 'battlements') },
      ),
  ],
  nordicfortress: [
    'Nordic fortress',
    () =>
      onLand(
        tints.rust,
        crag(
          210,
          36,
          palisade(96, 26, [
            at(44, -6, lookout()),
            at(-26, 2, house(60, 30, 'gable', { wall: wood, skin: 'planks', pitch: 0.9 })),
          ]),
          { turf: snow },
        ),
        at(-122, 6, snowyPine()),
      ),
  ],
  'orcish-bastion': [
    'Orcish bastion',
    () =>
      onLand(
        tints.crimson,
        at(0, -56, tower(70, 44, 'horns', { wall: rock })),
        tower(136, 56, 'battlements', { wall: rock, taper: 0.85, isBlind: true }),
        at(0, 13, [gate(28, 36), tusks(26, 62)]),
        spread(4, 62, 92, x => mirrored(at(x, 12, turn(30, stake(30))))),
      ),
  ],
  'orkish-fortress': [
    'Orcish fortress',
    () =>
      onLand(
        castle(orcish, { towers: 4, h: 150, w: 200, tallCap: 'horns' }),
        at(0, -44, hornedSkull(44)),
      ),
  ],
  'piggy-fortress': [
    'Pig fortress',
    () =>
      onLand(
        tints.rose,
        at(-20, -90, tower(34, 50, 'banner')),
        at(20, -88, tower(28, 34, 'cone')),
        figure('pig', 190, accent),
        at(-6, -42, [door(18, 28), slit(-34, -14, 14), slit(32, -14, 14)]),
      ),
  ],
  'pyramid-castle': [
    'Pyramid castle',
    () =>
      onLand(
        stepPyramid(
          210,
          4,
          at(0, 0, castle(medieval, { towers: 1, h: 120, w: 110, keep: [] }), 0.7),
          { topShare: 0.5 },
        ),
        pair(104, 6, () => tower(28, 54, 'cone')),
      ),
  ],
  'rounded-fort': [
    'Round fort',
    () =>
      onLand(
        ring(96, 46, {
          fill: paper,
          yard: tower(48, 84, 'banner'),
          // Receives a spot on the wall from ring, so the marks use x and y directly and need no
          // at around them. Both openings share x and stand one above the other, the slit 20 above
          // the given point and the square 44 above it: for x 30, y 40 they get y 20 and y -4. The
          // empty list fills the place of the inner marks; without it, 0.7 would be taken for
          // those marks instead of arriving as the fourth argument.
          face: (x, y) => [slit(x, y - 20), shape(rect(x, y - 44, 9, 9), paper, [], 0.7)],
        }),
        at(0, 35, gate(20, 26)),
      ),
  ],
  'sea-fort': [
    'Sea fort',
    () =>
      onWater(
        tints.slate,
        at(6, -46, tower(62, 48, 'banner', { wall: stone })),
        block(170, 44, 14, stone, [skins.masonry(170, 44), arches(150, -20, 9, 11)], 8),
        pair(80, 3, () => tower(38, 54, 'battlements', { wall: stone, taper: 0.78 })),
      ),
  ],
  warfortress: [
    'War fortress',
    () =>
      onLand(
        tints.crimson,
        at(
          0,
          -34,
          castle({ ...stony, tint: null }, { towers: 3, h: 120, w: 150, tallCap: 'banner' }),
        ),
        wall(240, 34, stone, gate(22, 26)),
        [-120, -56, 56, 120].map(x => at(x, 4, tower(30, 46, 'battlements', { wall: stone }))),
      ),
  ],
  'weird-castle-of-illusions': [
    'Castle of illusions',
    () =>
      onLand(
        warp(
          (x, y) => [x * (1 - y / 420) + Math.sin(y / 26) * 9, y + Math.sin(x / 30) * 4],
          castle(fairy, { towers: 4, h: 170, tallCap: 'onion' }),
        ),
        tints.violet,
        at(0, -130, sparkles(140, 70, 6)),
      ),
  ],
}
