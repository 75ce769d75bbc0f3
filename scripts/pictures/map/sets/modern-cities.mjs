/*
 * Holds the recipes for modern, futuristic, steam, slum and frontier towns, each a label with a
 * function that draws it. Most adapt a shared style by spreading it and replacing its houses,
 * trees or tint, then pass it with a number of buildings to `plain`, or to `around` when a
 * landmark stands in the town. The others compose the scene by hand from a town or cluster and
 * some scenery. Landmarks and replaced buildings are passed as functions, so random choices are
 * made while drawing and not when the module loads.
 */
import { airliner, canvasTop, envelope, hull, rigging, wagon } from '../parts/craft.mjs'
import { arches, skins } from '../parts/facades.mjs'
import { barrel } from '../parts/furnishings.mjs'
import { block, house, porthole, ridgeTent, saloon, shack } from '../parts/houses.mjs'
import { clock, gear } from '../parts/machines.mjs'
import { glassDome, rubble } from '../parts/monuments.mjs'
import { floatingRock } from '../parts/mountains.mjs'
import { dune, flame, onLand, pond, rays } from '../parts/scenery.mjs'
import { frontier, future, medieval, modern, rustic, slum, steam } from '../parts/styles.mjs'
import { tower } from '../parts/towers.mjs'
import { town } from '../parts/towns.mjs'
import { bush, palm } from '../parts/trees.mjs'
import { between, jitter, pick, spread, times } from '../pen/chance.mjs'
import { at, limb, line, mirrored, shape, solid, stretch, turn, wash } from '../pen/marks.mjs'
import { arc, oval, rect, rough, symmetric } from '../pen/outlines.mjs'
import { accent, iron, rock, snow, soot, stone, tints, water } from '../pen/palette.mjs'
import { around, cluster, greatDome, highChurch, plain, retinted, walled } from './town-recipes.mjs'

/**
 * The metropolis and the city of skyscrapers share this object, so a change here alters both.
 */
const towering = { tall: 0.55, trees: 0.05 }

/**
 * Hand-made scenes depend on paint order: the arch comes before its town and so stands behind it.
 * Its outer radius is 180, which is why the gear and clock sit at y -180, on the crown. The
 * towering slum stacks six rows 31 apart, with 3, 3, 2, 2, 1 and 1 shacks, since `Math.ceil(3 -
 * row / 2)` rounds up. The half-width shrinks by 7 a row, from 38 to 3, and lower rows are drawn
 * first so that upper ones overlap them.
 */
export const modernCities = {
  'average-modern-city': ['Ordinary modern city', plain(modern, 18, { tall: 0.15 })],
  'futuristic-city-1': ['Futuristic city 1', plain(future, 14, { tall: 0.35 })],
  'futuristic-city-2': [
    'Futuristic city 2',
    around(
      () => tower(50, 190, 'saucer', { wall: snow, taper: 0.4, skin: 'glass', isBlind: true }),
      retinted(future, tints.teal),
      18,
    ),
  ],
  'futuristic-city-3': [
    'Futuristic city 3',
    () => floatingRock(230, cluster(future, 10, 0.85), stone),
  ],
  'futuristic-desert-city': [
    'Futuristic desert city',
    () => [
      town({ ...future, tree: palm, tint: tints.ochre }, 12, { tall: 0.3 }),
      at(-70, 66, dune(170)),
      at(70, 70, dune(160)),
    ],
  ],
  'futuristic-little-city': ['Little futuristic city', plain(future, 6, { tall: 0.25 })],
  'futuristic-metropolis': [
    'Futuristic metropolis',
    plain(
      {
        ...future,
        // `pick` chooses between the two functions and the extra call draws the house. Picking
        // inside the arrow mixes both styles within one city; outside it, a single choice would
        // hold for all low houses.
        low: () => pick(future.low, modern.low)(),
        // Placing at 0, 0 moves nothing and serves only to scale by 1.25. The foot of the tower
        // stays on its plot because it lies at the origin.
        tall: () => at(0, 0, pick(future.tall, modern.tall)(), 1.25),
      },
      32,
      towering,
    ),
  ],
  'industrial-fantasy-town': [
    'Industrial town',
    plain({ ...medieval, tall: steam.tall }, 17, { tall: 0.3, trees: 0 }),
  ],
  'modern-city-02': ['Modern city 2', plain(retinted(modern, tints.teal), 22, { tall: 0.3 })],
  'modern-city-3': [
    'Modern city 3',
    around(
      () => tower(26, 200, 'saucer', { wall: snow, taper: 0.5, skin: 'plain', isBlind: true }),
      retinted(modern, null),
      16,
    ),
  ],
  'modern-european-city': [
    'Modern European city',
    around(
      highChurch,
      {
        ...modern,
        // This has to follow the spread, since the later key wins. The height is drawn again for
        // each house, which gives the street an uneven roof line of 36 to 52.
        low: () => house(44, between(36, 52), 'hip', { skin: 'grid', d: 22 }),
        tint: null,
      },
      21,
      { tall: 0.12 },
    ),
  ],
  'moderncity-01': ['Modern city 1', plain(modern, 12, { tall: 0.35 })],
  'petroleum-medieval-town': [
    'Medieval oil town',
    plain(
      {
        ...rustic,
        // An oil derrick takes the place of each tall building. Its legs narrow from 18 to 4 over
        // a height of 96, and the bracing follows them: at y -48 the half-width is 18 - 7 = 11,
        // which is where the zigzag turns. If the outline changes, the turning points need new
        // numbers. The 'none' fill lets the town show through, and the flame is drawn first, so
        // the frame's top crosses over it.
        tall: () => [
          at(0, -96, flame(26)),
          shape(
            'M-18 0L-4 -96H4L18 0z',
            'none',
            line('M-18 0L14 -24H-14L11 -48H-11L8 -72H-8L4 -96', 0.8),
          ),
        ],
        tree: barrel,
        tint: tints.rust,
      },
      12,
      { tall: 0.4, front: shape(rough(oval(0, -6, 44, 10), 16, 2), soot) },
    ),
  ],
  'pleasant-modern-city': [
    'Green modern city',
    plain(retinted(modern, tints.ochre), 14, {
      trees: 0.7,
      tall: 0.15,
      front: at(0, -4, pond(56, 14)),
    }),
  ],
  'ruined-airport': [
    'Ruined airport',
    () =>
      onLand(
        tints.slate,
        at(-74, -24, tower(24, 84, 'saucer', { wall: stone })),
        at(10, -26, house(120, 38, 'ruin', { wall: stone, skin: 'grid' })),
        at(30, 14, turn(7, airliner(rock)), 0.72),
        at(-66, 14, bush()),
        rubble(190),
      ),
  ],
  'sacred-steampunk-city-2': [
    'Sacred steam city',
    around(
      () => [at(0, -128, [rays(60, 80, 24), gear(54)]), greatDome()],
      retinted(steam, tints.ochre),
      20,
      walled,
    ),
  ],
  'scifi-city': [
    'Spaceport city',
    around(
      () => [
        mirrored(shape('M14 -70L40 -20V0L14 -20z', accent)),
        solid(symmetric('M-15 -10Q-30 -120 0 -190'), snow, [
          porthole(0, -130, 8),
          wash(rect(0, -160, 60, 40), accent),
        ]),
      ],
      retinted(future, tints.fire),
      14,
    ),
  ],
  scificitydome: [
    'Domed city',
    () => onLand(glassDome(150, at(0, 8, cluster(retinted(future, tints.fire), 13, 0.8)))),
  ],
  'sewer-platform-slum': [
    'Sewer platform slum',
    () => [
      tints.swamp,
      pond(140, 34),
      block(200, 40, 20, rock, [skins.masonry(200, 40), arches(190, 0, 30, 30)]),
      [-64, 0, 64].map(x => limb(`M${x} -12v24`, 14, 22, water)),
      at(6, -58, cluster(slum, 8, 0.85)),
    ],
  ],
  'skyscrapers-city': [
    'City of skyscrapers',
    plain({ ...modern, tall: () => stretch(1, 1.3, modern.tall()) }, 24, towering),
  ],
  'slum-city-2': ['Slum city 2', plain(retinted(slum, tints.slate), 24, { trees: 0, tall: 0.3 })],
  'slum-city': ['Slum city 1', plain(slum, 17, { trees: 0.05 })],
  'steampunk-arch-city': [
    'Steam city under an arch',
    () => [
      limb(arc(0, 0, 140, 180, 180, 360), 26, 26, iron, 3),
      at(0, -180, [gear(36), clock(20)]),
      town(steam, 16, { trees: 0 }),
    ],
  ],
  steampunkcity01: [
    'Steam city 1',
    around(() => [at(0, -110, gear(50)), tower(46, 116, 'dome', { wall: rock })], steam, 19, {
      tall: 0.3,
      trees: 0,
    }),
  ],
  steampunkcity02: [
    'Steam city 2',
    around(
      () => at(0, -180, [rigging(60, 30, 14, 40), envelope(60, 24), at(0, 50, hull(50))]),
      retinted(steam, tints.teal),
      23,
      { tall: 0.25, trees: 0 },
    ),
  ],
  'towering-slum-city': [
    'Towering slum city',
    around(
      () =>
        times(6, row =>
          spread(Math.ceil(3 - row / 2), row * 7 - 38, 38 - row * 7, x =>
            at(x + jitter(4), -row * 31, shack()),
          ),
        ),
      slum,
      15,
      { tall: 0.4, trees: 0 },
    ),
  ],
  'wildwest-big-town': [
    'Frontier town',
    plain(frontier, 15, { tall: 0.1, trees: 0.05, front: at(0, -2, wagon(canvasTop()), 0.5) }),
  ],
  'wildwest-tent-town': [
    'Frontier tent town',
    around(() => saloon(56, 60), { ...frontier, low: () => ridgeTent(between(32, 40)) }, 11, {
      tall: 0,
      trees: 0,
      front: at(30, -2, wagon(canvasTop()), 0.5),
    }),
  ],
}
