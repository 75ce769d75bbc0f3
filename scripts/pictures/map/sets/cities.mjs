/*
 * Builds drawings of cities for a map, as a table from key to title and draw function. The recipes
 * around and plain are called while the table is being built and stand where other entries have an
 * arrow function, so they hand back the function that draws later. A landmark goes to around as a
 * function, followed by a style, a number and options, while plain takes no landmark. Entries that
 * need water or scenery outside the town call town themselves and list the extra marks around it.
 */
import { archBridge } from '../parts/bridges.mjs'
import { boat, sailingShip, standard } from '../parts/craft.mjs'
import { parasol } from '../parts/furnishings.mjs'
import { block, house, porthole } from '../parts/houses.mjs'
import { clock, gear, observatory, windmill } from '../parts/machines.mjs'
import { rotunda, stepPyramid, temple } from '../parts/monuments.mjs'
import { crag, peak } from '../parts/mountains.mjs'
import { onLand, pond, reeds } from '../parts/scenery.mjs'
import {
  classical,
  desert,
  eastern,
  gothic,
  medieval,
  norse,
  royal,
  ruined,
  rustic,
  slavic,
  slum,
  southern,
  steam,
  stilted,
  stony,
} from '../parts/styles.mjs'
import { pagoda, tiers, tower } from '../parts/towers.mjs'
import { castle, town } from '../parts/towns.mjs'
import { pine } from '../parts/trees.mjs'
import { pick } from '../pen/chance.mjs'
import { figure } from '../pen/figure.mjs'
import { at, pair } from '../pen/marks.mjs'
import { iron, paper, rock, sand, snow, soot, stone, tints } from '../pen/palette.mjs'
import { series } from './numbered.mjs'
import {
  around,
  cluster,
  fenced,
  greatDome,
  highChurch,
  plain,
  retinted,
  walled,
} from './town-recipes.mjs'

/**
 * Handed to around uncalled, for one medieval and one royal city. The list runs from back to
 * front, at y -4, 0 and 3, so the house covers part of the flag tower and the cone tower covers
 * part of the house. With centred parts, the left tower spans -40 to -12 and stands out 10 beyond
 * the 60 wide house.
 */
const keep = () => [
  at(-26, -4, tower(28, 118, 'flag')),
  house(60, 92, 'battlements'),
  at(36, 3, tower(26, 104, 'cone')),
]

/**
 * Puts a landmark on a crag 120 wide with stone in place of the usual turf. The top arrives as
 * finished marks, so callers keep the whole call inside a function to have it built when the city
 * is drawn.
 */
const raised = (h, top) => crag(120, h, top, { turf: stone })

/**
 * Rows carry no key, and titles repeat, with five walled cities and three market towns, so only
 * the position in this array tells such rows apart for series. Put a new row at the end, since one
 * in the middle would shift those after it. The recipe calls and the walled spreads run on import,
 * which is why keep must be defined above this array.
 */
const numberedCities = [
  ['Walled city', around(keep, medieval, 22, walled)],
  ['Walled city', around(highChurch, medieval, 26, walled)],
  ['Walled city', around(greatDome, royal, 24, walled)],
  ['Walled city', plain(royal, 15, walled)],
  ['Walled city', around(keep, royal, 36, walled)],
  ['Market town', around(highChurch, medieval, 14, { tall: 0.05 })],
  ['Market town', around(() => at(0, -20, windmill()), rustic, 15, { tall: 0.05 })],
  ['Market town', plain(medieval, 19)],
  ['City of towers', plain(medieval, 20, { ...walled, tall: 0.5 })],
  [
    'Cathedral city',
    around(
      () => [
        pair(30, 0, () => tower(30, 110, 'belfry')),
        house(46, 84, 'gable', { d: 2, front: porthole(0, -68, 12) }),
      ],
      royal,
      28,
      { tall: 0.05 },
    ),
  ],
  [
    'Harbour city',
    () => [
      at(0, 66, pond(190, 46)),
      town(medieval, 20),
      at(-70, 104, sailingShip(), 0.45),
      at(80, 98, boat()),
    ],
  ],
  [
    'Hill city',
    around(() => crag(140, 104, cluster(medieval, 4, 0.8)), medieval, 22, { ...walled, tall: 0 }),
  ],
  [
    'River city',
    () => [at(0, 84, pond(150, 26)), town(royal, 19), at(0, 100, archBridge(170, 40, 3))],
  ],
]

/**
 * The numbered cities are spread first, so a key written out below would replace one of theirs
 * with the same name. The tower city counts tiers from 2 down to 0 to list the top one first: tier
 * 2 is 74 wide at y -148, tier 1 is 122 wide at -74, and tier 0 is 170 wide at the ground and
 * alone gets a door. Each cluster sits at -44, the height of its own tower.
 */
export const cities = {
  ...series('city', numberedCities),
  'alpine-observatory-city': [
    'Alpine observatory city',
    () => [
      at(-80, -20, peak(200, 170, { hasSnow: true })),
      at(90, -20, peak(180, 140, { hasSnow: true })),
      town({ ...royal, tree: pine }, 15, { landmark: raised(60, observatory(66)), tall: 0 }),
    ],
  ],
  'antique-city': [
    'Antique city',
    around(() => raised(48, at(-8, -6, temple(), 0.7)), classical, 20),
  ],
  antiquecitydome: [
    'Antique city with a dome',
    around(() => at(0, -30, rotunda(110, 50)), classical, 20, walled),
  ],
  'castle-city-on-mount': [
    'Castle city on a mountain',
    around(() => crag(150, 96, at(0, 4, castle(royal), 0.66)), royal, 18, { tall: 0.05 }),
  ],
  'castle-city': [
    'Castle city',
    around(() => at(0, -22, castle(medieval, { tallCap: 'flag' }), 0.9), medieval, 24, {
      ...walled,
      tall: 0,
    }),
  ],
  'city-sized-temple': [
    'City-sized temple',
    around(
      () =>
        at(0, -10, stepPyramid(250, 6, at(-6, -6, temple(), 0.7), { topShare: 0.5, fill: paper })),
      classical,
      30,
      { tall: 0 },
    ),
  ],
  'city-tower': [
    'Tower city',
    () =>
      onLand(
        [2, 1, 0].map(i =>
          at(0, -i * 74, [
            at(0, -44, cluster(medieval, 7 - i * 3, 0.7)),
            tower(170 - i * 48, 44, 'battlements', { taper: 0.95, hasDoor: i === 0 }),
          ]),
        ),
      ),
  ],
  cityofthieves: [
    'City of thieves',
    around(
      () => [
        tower(44, 112, 'battlements', { wall: rock }),
        at(0, -120, figure('cowled', 56, soot)),
      ],
      { ...gothic, tint: tints.slate, tall: slum.tall },
      19,
    ),
  ],
  'clan-fortress-city': [
    'Clan fortress city',
    around(
      () => [
        at(-20, -104, standard(56)),
        house(76, 104, 'battlements', { wall: stone, skin: 'masonry' }),
      ],
      { ...norse, wall: stone, cap: 'battlements' },
      16,
      walled,
    ),
  ],
  'desert-city-with-umbrellas': [
    'Desert city with parasols',
    plain({ ...desert, tree: () => at(0, 0, parasol(), 1.2), tint: tints.crimson }, 16, {
      trees: 0.5,
      tall: 0.08,
    }),
  ],
  'fantasy-canal-city': [
    'Canal city',
    around(greatDome, southern, 17, {
      isFlooded: true,
      trees: 0,
      front: [at(-40, -8, archBridge(90, 28, 1)), at(56, -4, boat(), 0.7)],
    }),
  ],
  'forbidden-city': [
    'Forbidden city',
    around(
      () => [block(150, 30, 10, paper), at(0, -30, pagoda(120, 2))],
      { ...eastern, wall: paper, tint: tints.ochre },
      22,
      { ...walled, tall: 0 },
    ),
  ],
  'fortified-wooden-city': [
    'Fortified wooden city',
    plain({ ...slavic, tall: norse.tall, tint: tints.moss }, 24, fenced),
  ],
  'grimy-desert-city': [
    'Grimy desert city',
    plain(
      {
        ...desert,
        // The last pair of brackets calls the builder that pick chose; without it the caller would
        // get a function and no marks. The arrow around it makes the choice again on each call, so
        // one city can mix both kinds of low house.
        low: () => pick(desert.low, slum.low)(),
        // Unlike the numeric tall in the options of other entries, this tall belongs to the style
        // and is a builder. It must follow the desert spread, which would otherwise overwrite it.
        tall: () => pick(desert.tall, steam.tall)(),
        tint: tints.rust,
      },
      21,
      { trees: 0.05 },
    ),
  ],
  'imperial-palace-city': [
    'Imperial palace city',
    around(
      () => [
        pair(70, -4, () => tower(26, 110, 'dome')),
        house(130, 76, 'flat', { skin: 'arcade', d: 8 }),
        at(0, -78, rotunda(70, 28)),
      ],
      retinted(southern, tints.ochre),
      27,
      { ...walled, tall: 0 },
    ),
  ],
  'medienichal-city': [
    'Mechanical medieval city',
    around(
      () => [
        at(-36, -96, gear(44)),
        at(40, -122, gear(32, iron)),
        tower(44, 128, 'cone', { isBlind: true }),
        at(0, -102, clock(15)),
      ],
      medieval,
      19,
      walled,
    ),
  ],
  ruinedcity: ['Ruined city', plain(ruined, 20, { ...walled, tall: 0.3 })],
  'sandstone-fantasy-city': [
    'Sandstone city',
    around(
      () =>
        tiers(
          [
            [96, 66, 'battlements'],
            [60, 44, 'onion'],
          ],
          { wall: sand },
        ),
      retinted(desert, tints.ochre),
      21,
      walled,
    ),
  ],
  'slavic-fortified-city': [
    'Fortified Slavic city',
    around(
      () => [
        pair(32, 0, () => tower(26, 84, 'onion', { wall: snow })),
        tower(44, 110, 'onion', { wall: snow }),
      ],
      slavic,
      20,
      walled,
    ),
  ],
  'stone-city': ['Stone city', plain(stony, 21, { ...walled, tall: 0.25 })],
  'swamp-city': [
    'Swamp city',
    () => [
      tints.swamp,
      town({ ...stilted, tint: tints.moss }, 18, {
        isFlooded: true,
        landmark: tower(44, 116, 'cone', { wall: rock }),
        front: pair(70, -8, reeds),
      }),
    ],
  ],
}
