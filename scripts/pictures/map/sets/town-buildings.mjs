/*
 * Draws the ordinary buildings of a town, from cottages and barns to a town hall. Each recipe in
 * `kinds` is a label with a function returning either one piece or a list of pieces, and none of
 * them sets its own ground. The export at the end adds that in one place by wrapping each recipe
 * in `onLand`, then hands the list to `series`, which supplies the picture keys. Options shared by
 * several buildings come from the building recipes; where they are spread into a literal they come
 * first, so that a value written after them, such as the chapel's `pitch`, wins.
 */
import { boat } from '../parts/craft.mjs'
import { arches, door, gate, skins, slit } from '../parts/facades.mjs'
import { barrel, crate } from '../parts/furnishings.mjs'
import { block, house, hut, igloo, longhouse, pavilion, stilts, yurt } from '../parts/houses.mjs'
import { clock } from '../parts/machines.mjs'
import { rubble, temple } from '../parts/monuments.mjs'
import { birds, fence, flame, onLand, pennant, pond, post } from '../parts/scenery.mjs'
import { tower } from '../parts/towers.mjs'
import { birch, cypress, palm } from '../parts/trees.mjs'
import { wall } from '../parts/walls.mjs'
import { between, pick, spread } from '../pen/chance.mjs'
import { at, ball, line, pair, shape, solid, wash } from '../pen/marks.mjs'
import { arch, rect } from '../pen/outlines.mjs'
import { accent, bark, gold, paper, sand, snow, stone, tints, wood } from '../pen/palette.mjs'
import { logs, masonry, timber } from './building-recipes.mjs'
import { series } from './numbered.mjs'

/**
 * The stall is built up from the posts to the cloth, which comes last because it hangs over the
 * post tops: the posts are 44 high and the cloth runs from y -36 to -52. The goods are centred at
 * y -21, just above the counter of height 16. Each stripe goes from y -34 to -54, so it overshoots
 * the cloth by 2 units at both ends and leaves no bare strip along the edges; if the cloth is made
 * deeper, the stripes must grow with it. Posts at -24 and 24 stay within the 50 wide counter.
 */
const stall = () => [
  [-24, 24].map(x => post(x, 0, 44)),
  block(50, 16, 8, wood, skins.planks(50, 16)),
  spread(5, -17, 19, x => ball(x, -21, 4, gold)),
  shape(
    'M-30 -36l8 -16h48l4 16z',
    paper,
    spread(4, -24, 22, x => line(`M${x} -34l3 -20`, 3.5, accent)),
  ),
]

/** Everyday buildings, for putting a town together by hand. */
const kinds = [
  ['Gabled house', () => house(46, 36, 'gable')],
  ['Half-timbered house', () => house(70, 48, 'side', timber)],
  ['Merchant’s house', () => house(46, 76, 'gable', { skin: 'timber', pitch: 0.8 })],
  [
    'Farmhouse',
    () => [
      tints.thatch,
      house(90, 30, 'hip', { hasSmoke: true, pitch: 0.75 }),
      at(-36, 14, fence(56)),
    ],
  ],
  [
    'Barn',
    () =>
      house(62, 36, 'gable', {
        wall: wood,
        skin: 'planks',
        d: 58,
        front: shape(rect(0, 0, 28, 28), bark, line('M-14 0l28 -28m-28 0l28 28')),
      }),
  ],
  ['Granary', () => [tints.thatch, stilts(52, 14, house(48, 28, 'gable', logs))]],
  [
    'Chapel',
    () => [at(14, -58, tower(14, 22, 'spire')), house(44, 36, 'gable', { ...masonry, pitch: 0.7 })],
  ],
  [
    'Town hall',
    () => [
      at(8, -60, [tower(30, 60, 'dome', { isBlind: true }), at(0, -42, clock(9))]),
      house(112, 52, 'hip', { skin: 'arcade' }),
    ],
  ],
  [
    'Row of houses',
    () =>
      spread(3, -44, 44, x =>
        at(
          x,
          0,
          house(42, between(48, 66), 'gable', { d: 22, skin: pick('timber', 'plain'), pitch: 0.7 }),
        ),
      ),
  ],
  ['Watchtower', () => tower(40, 96, 'banner', { hasDoor: true })],
  [
    'Gatehouse',
    () => [wall(76, 56, paper, gate(26, 36)), pair(44, 3, () => tower(32, 72, 'cone'))],
  ],
  [
    'Warehouse',
    () => [
      tints.slate,
      house(104, 50, 'side', masonry),
      at(-36, 10, crate()),
      at(40, 10, barrel()),
    ],
  ],
  ['Market stall', () => [stall(), at(40, 4, barrel())]],
  ['Market hall', () => house(100, 30, 'hip', { skin: 'arcade', pitch: 0.8 })],
  [
    'Stable',
    () => [
      tints.thatch,
      house(96, 28, 'side', { ...logs, front: arches(96, 0, 16, 20) }),
      at(24, 16, fence(80)),
    ],
  ],
  [
    'Manor',
    () => [
      tints.slate,
      house(104, 52, 'side', { hasSmoke: true }),
      pair(40, 8, () => house(38, 52, 'gable', { d: 14 })),
    ],
  ],
  ['Round hut', () => [tints.thatch, hut(52)]],
  ['Longhouse', () => [tints.rust, longhouse(104)]],
  [
    'Desert house',
    () => [
      at(-44, -4, palm(64)),
      house(58, 36, 'flat', {
        wall: sand,
        top: house(30, 24, 'flat', { wall: sand, front: slit(0, -6) }),
      }),
    ],
  ],
  ['Domed house', () => [tints.teal, house(58, 38, 'dome')]],
  ['Tea house', () => [tints.crimson, stilts(70, 9, house(60, 32, 'eaves', { skin: 'timber' }))]],
  ['Stilt house', () => [tints.thatch, pond(58), stilts(58, 28, house(50, 28, 'side', logs))]],
  [
    'Dovecote',
    () => tower(44, 52, 'cone', { hasDoor: true, taper: 0.94, top: at(26, -46, birds()) }),
  ],
  [
    'Villa',
    () => [
      at(-62, -4, cypress()),
      house(96, 48, 'hip', { wall: snow, pitch: 0.32, skin: 'arcade' }),
    ],
  ],
  ['Tower house', () => [house(50, 92, 'battlements', masonry), at(44, 4, house(44, 28, 'side'))]],
  ['Ruined house', () => [house(72, 42, 'ruin', masonry), rubble(80, 4)]],
  ['Yurt', () => yurt(62)],
  ['Igloo', () => [igloo(84, snow), solid(arch(-4, 9, 38, 34), snow, door(22, 26, -6, 10))]],
  ['Pavilion', () => pavilion(70, 34)],
  [
    'Boathouse',
    () => [
      pond(76),
      at(-20, -4, house(48, 28, 'gable', { ...logs, front: door(28, 26) })),
      at(38, 14, boat(), 0.7),
    ],
  ],
  [
    'Wooden lookout',
    () => [
      tints.rust,
      stilts(42, 64, house(36, 22, 'hip', { ...logs, d: 12, front: wash(rect(0, -10, 26, 8)) })),
    ],
  ],
  [
    'Library',
    () => [tints.teal, house(104, 50, 'dome', masonry), at(0, 6, temple(90, 56, 4, 8), 0.6)],
  ],
  [
    'Barracks',
    () => [at(-42, -52, pennant(30)), house(118, 48, 'battlements', { skin: 'masonry' })],
  ],
  [
    'Wayside shrine',
    () => [
      at(30, -4, birch()),
      house(26, 40, 'gable', {
        ...masonry,
        d: 12,
        front: [door(15, 26, 0, -8), at(0, -9, flame(13))],
      }),
    ],
  ],
  [
    'Bakehouse',
    () => [
      at(46, -2, igloo(44, stone)),
      house(52, 34, 'side', { hasSmoke: true, skin: 'masonry', d: 14 }),
    ],
  ],
]

/**
 * `draw()` is called inside the new function, not while the table is built, so the random choices
 * are made for each drawing: the row of houses asks `between` for a height and `pick` for a skin
 * once per house, every time. `onLand` receives the result as a single argument, be it one piece
 * or a whole list, so a new recipe may return either but should not call `onLand` itself. The
 * entries in `kinds` hold no key, only a label and a function; a recipe that needs a fixed key of
 * its own belongs beside the `series` spread, not in `kinds`.
 */
export const townBuildings = {
  ...series(
    'building',
    kinds.map(([label, draw]) => [label, () => onLand(draw())]),
  ),
}
