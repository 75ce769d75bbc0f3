/*
 * Describes how different peoples build, as records that hold drawing functions together with a
 * tint, a wall colour and a tower cap. The drawing functions take no arguments and make their
 * random choices when called, so each call gives another building of the same style. Small
 * factories return such functions, and they can be nested, as when a leaning tower wraps a plain
 * one. Loading the module draws nothing; it only builds the records.
 */
import { between, chance, jitter, pick } from '../pen/chance.mjs'
import { at, ball, limb, turn, warp } from '../pen/marks.mjs'
import { accent, iron, paper, rock, sand, snow, soot, stone, tints, wood } from '../pen/palette.mjs'
import { door } from './facades.mjs'
import {
  block,
  house,
  hut,
  igloo,
  longhouse,
  mushroomHouse,
  pavilion,
  pod,
  ridgeTent,
  saloon,
  shack,
  stilts,
  tipi,
  yurt,
} from './houses.mjs'
import { gear } from './machines.mjs'
import { menhir, stepPyramid, temple } from './monuments.mjs'
import { crystal } from './scenery.mjs'
import { eye, tusks } from './statuary.mjs'
import { chimney, column, obelisk, pagoda, tower } from './towers.mjs'
import {
  birch,
  bush,
  canopyTree,
  cypress,
  deadTree,
  mushroom,
  oak,
  palm,
  pine,
  roundTree,
  snowyPine,
  willow,
} from './trees.mjs'

/**
 * Returns a function that draws one house. `options` is itself a function, called for every house,
 * so its random picks differ between neighbours; an object would fix them once for the whole
 * style. It is spread last and can replace the default depth.
 */
const home = (roofs, options) => () => {
  const roof = pick(...roofs)
  // Houses with a gable to the front are narrower than all the others.
  const w = roof === 'gable' ? between(30, 38) : between(40, 54)
  return house(w, between(22, 36), roof, { d: between(22, 30), ...options?.() })
}
/**
 * Unlike in `home`, `options` is a plain object here, shared by all towers of the style, so it
 * should hold only fixed values.
 */
const spires = (caps, options) => () =>
  tower(between(22, 28), between(62, 98), pick(...caps), options)
/**
 * The sideways shift grows with the square of the height, so the foot stays put and the top bends:
 * with a lean of 0.0035 a point at -80 moves 22.4. The lean is chosen once per drawing, so all its
 * parts bend together.
 */
const leaning = draw => () => {
  const lean = jitter(0.0035)
  return warp((x, y) => [x + y * y * lean, y], draw())
}
/**
 * `wall` is listed twice to make it come up more often than stone or the accent colour. Repeated
 * names in the other lists work the same way.
 */
const highRise = (low, high, wall) => () =>
  house(between(30, 42), between(low, high), 'flat', {
    d: 20,
    wall: pick(wall, wall, stone, accent),
    skin: pick('grid', 'glass'),
  })

/**
 * How a people builds: `low` and `tall` draw a building, `tree` a tree; `wall` is the colour of its
 * masonry and `cap` what crowns its wall towers.
 */
const style = (low, tall, tree, tint, wall = paper, cap = 'battlements') => ({
  low,
  tall,
  tree,
  tint,
  wall,
  cap,
})

export const medieval = style(
  home(['gable', 'side', 'side', 'hip'], () => ({ skin: pick('plain', 'timber') })),
  spires(['cone', 'spire', 'flag', 'belfry']),
  roundTree,
  null,
  paper,
  'cone',
)
/**
 * Keeps the towers, tree and wall of `medieval` and replaces the rest. The spread is evaluated at
 * once, so `medieval` has to be declared above, and the new values must follow it.
 */
export const royal = {
  ...medieval,
  low: home(['gable', 'side', 'hip']),
  tint: tints.slate,
  cap: 'battlements',
}
/**
 * Options left out at the end, as here, fall back to paper walls and battlements. About one house
 * in five has smoke.
 */
export const rustic = style(
  home(['gable', 'side', 'hip'], () => ({
    skin: pick('timber', 'plain'),
    pitch: 0.62,
    hasSmoke: chance(0.2),
  })),
  spires(['cone']),
  oak,
  tints.thatch,
)
/**
 * Houses vary between rock and iron, while towers and town walls are always iron.
 */
export const gothic = style(
  home(['gable'], () => ({ pitch: 0.95, wall: pick(rock, iron) })),
  spires(['spire', 'spire', 'spikes'], { wall: iron }),
  deadTree,
  tints.crimson,
  iron,
  'spire',
)
export const desert = style(
  home(['flat', 'flat', 'dome'], () => ({ wall: pick(sand, paper) })),
  spires(['onion', 'dome'], { wall: sand, taper: 0.7, skin: 'bands' }),
  palm,
  tints.teal,
  sand,
)
export const egyptian = style(
  () => block(between(40, 54), between(24, 38), 14, sand, door(), 4),
  () => obelisk(20, between(75, 100)),
  palm,
  tints.ochre,
  sand,
)
/**
 * No tint is passed, so the field is undefined here, while `medieval` and `ruined` set it to null.
 * Code that reads it has to accept both.
 */
export const southern = style(
  home(['hip', 'side', 'flat'], () => ({ pitch: 0.3, wall: snow })),
  spires(['dome', 'cone'], { wall: snow, taper: 1 }),
  cypress,
)
/**
 * The temple is drawn at half size, since its columns and steps are built for larger measures. Its
 * base reaches 10 below its own origin, so halving that and lifting by 4 leaves the foot at 1. The
 * other houses come from `southern`, looked up only when one is drawn.
 */
export const classical = style(
  () => (chance(0.3) ? at(0, -4, temple(80, 46, 4, 34), 0.5) : southern.low()),
  () => column(between(60, 80), 12),
  cypress,
)
export const eastern = style(
  home(['eaves']),
  () => pagoda(42, pick(3, 4)),
  pine,
  tints.crimson,
  stone,
  'eaves',
)
export const norse = style(
  () =>
    chance(0.6)
      ? longhouse(between(50, 66))
      : house(34, 16, 'gable', { wall: wood, skin: 'planks', pitch: 0.8 }),
  spires(['cone'], { wall: wood, skin: 'planks', taper: 0.75 }),
  pine,
  tints.thatch,
  wood,
  'cone',
)
export const slavic = style(
  home(['gable', 'side'], () => ({ wall: wood, skin: 'logs', pitch: 0.65 })),
  spires(['onion'], { wall: snow }),
  birch,
  tints.teal,
  paper,
  'cone',
)
export const elven = style(
  () =>
    tower(between(28, 36), between(24, 40), pick('bud', 'onion'), {
      wall: snow,
      skin: 'plain',
      hasDoor: true,
      isBlind: true,
    }),
  () => tower(24, between(80, 125), 'bud', { wall: snow, taper: 0.55, skin: 'bands' }),
  birch,
  tints.teal,
  snow,
  'bud',
)
/**
 * Both kinds of building are wrapped in `leaning`, which takes any drawing function, whether
 * written in place or made by `spires`.
 */
export const arcane = style(
  leaning(() =>
    tower(between(30, 38), between(30, 44), pick('hat', 'cone'), { hasDoor: true, isBlind: true }),
  ),
  leaning(spires(['hat', 'orb', 'crystal'])),
  willow,
  tints.violet,
  stone,
  'hat',
)
export const fairy = style(
  leaning(home(['gable'], () => ({ pitch: 1, skin: 'timber' }))),
  leaning(spires(['flag', 'spire', 'onion'])),
  roundTree,
  tints.rose,
  snow,
  'flag',
)
/**
 * Half of the low buildings are huts with a pair of tusks painted in front, the other half squat
 * horned towers.
 */
export const orcish = style(
  () =>
    chance(0.5)
      ? [hut(40, accent, rock), tusks(20, 34)]
      : tower(40, 28, 'horns', { wall: wood, skin: 'planks', hasDoor: true, isBlind: true }),
  spires(['horns', 'spikes'], { wall: rock, taper: 0.75 }),
  deadTree,
  tints.crimson,
  rock,
  'spikes',
)
export const tribal = style(
  () => hut(between(34, 44)),
  () => stilts(30, 42, hut(28)),
  canopyTree,
  tints.thatch,
  wood,
)
/**
 * `pick` chooses among functions and the last pair of brackets calls the chosen one, so only that
 * tent is drawn. Listing the yurt in two sizes makes it more common than the tipi.
 */
export const nomad = style(
  () =>
    pick(
      () => yurt(48),
      () => yurt(40),
      () => tipi(40),
    )(),
  () => pavilion(52, 30),
  bush,
)
export const camp = style(
  () => (chance(0.5) ? ridgeTent(36) : tipi(42)),
  () => tipi(58),
  pine,
)
export const frontier = style(
  () => saloon(between(38, 50), between(36, 50)),
  () =>
    stilts(32, 44, tower(32, 24, 'cone', { wall: wood, skin: 'planks', taper: 1, isBlind: true })),
  deadTree,
  tints.rust,
)
export const stilted = style(
  () =>
    stilts(
      42,
      between(14, 24),
      house(34, 20, pick('side', 'gable'), { wall: wood, skin: 'planks', d: 18 }),
    ),
  () => stilts(32, 54, hut(30)),
  willow,
  tints.thatch,
)
/**
 * Low houses are tilted as a whole by a few degrees, while tall ones are bent by `leaning`, which
 * keeps their foot upright.
 */
export const fungal = style(
  () => turn(jitter(6), mushroomHouse(between(44, 60), between(24, 34))),
  leaning(() => mushroomHouse(between(52, 66), between(66, 96))),
  () => mushroom(22, 16),
  tints.crimson,
)
/**
 * The tall building is three shacks stacked 30 apart and painted upwards, with widths of 42, 38
 * and 34. The jitter shifts each one on its own, so the pile looks unsteady.
 */
export const slum = style(
  () => turn(jitter(4), shack(between(34, 44), between(22, 30))),
  () => [0, 1, 2].map(i => at(jitter(6), -i * 30, shack(42 - i * 4))),
  deadTree,
  tints.rust,
  rock,
)
export const modern = style(
  highRise(30, 66, paper),
  highRise(95, 160, paper),
  roundTree,
  tints.slate,
)
/**
 * Low domes keep straight walls with a taper of 1, while towers narrow to half their width.
 */
export const future = style(
  () =>
    tower(between(38, 50), between(16, 40), 'dome', {
      wall: snow,
      skin: 'glass',
      taper: 1,
      isBlind: true,
    }),
  () =>
    tower(26, between(85, 150), pick('saucer', 'saucer', 'spire', 'orb'), {
      wall: snow,
      skin: 'glass',
      taper: 0.5,
      isBlind: true,
    }),
  bush,
  tints.ice,
  snow,
  'saucer',
)
/**
 * The gear comes first, so the house hides its lower part. When the chance fails, the list holds
 * `false` in its place, which the drawing code has to skip. `home` returns a function, so it is
 * called again at once to get the house itself.
 */
export const steam = style(
  () => [
    chance(0.4) && at(14, -44, gear(17)),
    home(['side', 'dome', 'hip'], () => ({ wall: pick(stone, rock), skin: 'grid' }))(),
  ],
  () => chimney(18, between(70, 105), pick(accent, iron)),
  deadTree,
  tints.rust,
  rock,
  'dome',
)
export const cocoon = style(
  () => pod(between(36, 46), between(44, 62), pick(paper, accent)),
  () => pod(44, between(90, 120), pick(paper, accent)),
  bush,
  tints.ochre,
)
/**
 * Stalk, head and eye are built inside one `leaning` call so that they bend as one. The stalk ends
 * at -80, inside the ball of radius 17 around -88, which hides its tip.
 */
export const alien = style(
  leaning(() => pod(between(40, 52), between(40, 58))),
  leaning(() => [
    limb('M0 0V-80', 26, 6, stone, 5),
    ball(0, -88, 17, accent),
    at(0, -88, eye(22, soot)),
  ]),
  () => crystal(12, 34),
  tints.violet,
)
/**
 * The tall building is a single crystal, and the door painted at its foot is what makes it read as
 * a dwelling.
 */
export const frozen = style(
  () => igloo(between(42, 54), snow),
  () => [crystal(28, between(75, 115)), door(9, 15)],
  snowyPine,
  tints.ice,
  snow,
  'crystal',
)
/**
 * The tall building is a standing stone with two doors. The upper one, set at -48 and 10 high,
 * fits even the lowest stone of 70, whose shoulders are at about 62.
 */
export const stony = style(
  () =>
    chance(0.6)
      ? house(between(36, 50), between(26, 42), 'flat', {
          wall: pick(stone, rock),
          skin: 'masonry',
        })
      : igloo(46, stone),
  () => [menhir(32, between(70, 100)), door(10, 17), door(6, 10, -2, -48)],
  pine,
  tints.slate,
  stone,
)
/**
 * The pyramid is built at 130 wide with four steps of 20 and then scaled by 0.6, so it stands 78
 * wide and 48 high under its shrine. Half of the low buildings are borrowed from `egyptian`.
 */
export const mayan = style(
  () => (chance(0.5) ? house(44, 20, 'hip', { pitch: 0.7 }) : egyptian.low()),
  () => at(0, 0, stepPyramid(130, 4, block(34, 26, 8, stone, door())), 0.6),
  palm,
  tints.thatch,
  stone,
)
/**
 * Ruin shows in the roof and cap names alone; sizes come from the same factories as for intact
 * styles, so ruins fit the same plots.
 */
export const ruined = style(
  home(['ruin'], () => ({ wall: stone, skin: 'masonry' })),
  spires(['broken'], { wall: stone }),
  deadTree,
  null,
  stone,
  'broken',
)
