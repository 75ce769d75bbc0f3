/*
 * Draws houses, domes, ruins and other single buildings as a table in which each key leads to a
 * title and a function that returns the drawing. The function delays the work until it is called,
 * which matters for parts that use the random sequence, such as the nest of the second egg house.
 * Parts are placed around the origin and painted in list order, so things behind a building come
 * before it and things in front after it. Tints paint nothing, so they may stand anywhere in a
 * list, as in the ruined octagonal dome, where the tint is last.
 */
import { pier } from '../parts/bridges.mjs'
import { boat, canvasTop, shield, wagon } from '../parts/craft.mjs'
import { door, gate, skins, slit, stairs } from '../parts/facades.mjs'
import { barrel, crate } from '../parts/furnishings.mjs'
import { block, egg, house, hut, porthole, saloon, stilts } from '../parts/houses.mjs'
import { wheel, windmill } from '../parts/machines.mjs'
import { glassDome, pyramid, rubble, treeHouse } from '../parts/monuments.mjs'
import { crag } from '../parts/mountains.mjs'
import {
  bolt,
  crystals,
  dune,
  fence,
  field,
  island,
  onLand,
  pennant,
  pond,
  post,
  smoke,
  sparkles,
} from '../parts/scenery.mjs'
import { eye } from '../parts/statuary.mjs'
import { arcane } from '../parts/styles.mjs'
import { column, cone, tower } from '../parts/towers.mjs'
import { castle } from '../parts/towns.mjs'
import {
  bush,
  deadTree,
  fruitTree,
  greatTree,
  oak,
  pine,
  roundTree,
  spruce,
} from '../parts/trees.mjs'
import { wall } from '../parts/walls.mjs'
import { between, jitter, pick, spread, times } from '../pen/chance.mjs'
import { figure } from '../pen/figure.mjs'
import {
  at,
  limb,
  line,
  mirrored,
  pair,
  shadow,
  shape,
  solid,
  stretch,
  sunken,
  turn,
  wash,
} from '../pen/marks.mjs'
import { oval, polar, rect, symmetric } from '../pen/outlines.mjs'
import {
  accent,
  bark,
  gold,
  ink,
  iron,
  leaf,
  paper,
  rock,
  sand,
  snow,
  stone,
  straw,
  tints,
  water,
  wood,
} from '../pen/palette.mjs'
import { cheeseHoles, logs, timber } from './building-recipes.mjs'

/**
 * The origin is the end of the bar at the wall, and the sign hangs to the left of it. The cords
 * end at y = 5, which is the top of the board: its bottom is at 23 and it is 18 high. The tankard
 * stands at 21 and is at most 13 tall, so it stays on the board. Callers place the sign at minus
 * half the width given to the house, -44 for 88 and -52 for 104, and list it before the house.
 */
const hangingSign = () => [
  line('M0 0h-26M-20 0v5M-8 0v5', 0.8),
  shape(rect(-14, 23, 20, 18), gold, at(-14, 21, figure('beer-stein', 13))),
]

/**
 * Side view with the toe to the right; `z` closes it along the ground. The top is open from x =
 * -58 to 2, so its middle is -28, where the roof is placed; the roof is 84 wide at its foot and
 * hangs over by 12 on each side. It stands at -108, two units below the top at -110, which hides
 * the join. The sole is drawn wider than the shoe, from -71 to 99, and relies on being clipped to
 * this outline.
 */
const shoe = 'M-62 0Q-70 -40 -58 -110H2Q0 -62 36 -50Q92 -48 90 0z'

/**
 * Many numbers depend on a neighbour. Smoke starts at the post's second argument minus its third:
 * -80 - 32 = -112 for the egg house, -78 - 26 = -104 for the cheese house. The cheese roof and
 * wall share the edge from [-70, -56] to [70, -64], so move both. The sunken palace is cut off at
 * y = 0, and the dunes come afterwards to cover the cut. The prison's window bars run from -70 to
 * -46, two units past the opening at both ends, and are clipped to it. The containment dome's
 * towers stand at 20 to 160 degrees, the front half of the ellipse, and so follow the dome.
 */
export const buildings = {
  'bullet-shaped-armory': [
    'Bullet-shaped armoury',
    () =>
      onLand(
        tints.ochre,
        tower(66, 76, 'none', { taper: 1, wall: iron, skin: 'bands', hasDoor: true }),
        at(0, -76, solid(symmetric('M0 7Q-24 7 -33 0Q-33 -46 0 -76'), accent)),
        at(-50, 8, crate()),
        at(48, 8, barrel()),
      ),
  ],
  'buried-arabian-building': [
    'Palace buried in sand',
    () => [
      tints.teal,
      sunken([
        at(-10, 22, turn(-10, tower(80, 60, 'onion', { wall: sand, taper: 1 }))),
        at(62, 10, turn(12, tower(24, 104, 'onion', { wall: sand }))),
      ]),
      at(52, 4, dune(150)),
      at(-36, 10, dune(190)),
    ],
  ],
  'cheese-building': [
    'Cheese house',
    () =>
      onLand(
        shape('M-70 -56L34 -100Q66 -88 70 -64z', gold),
        solid(
          'M-70 0V-56L70 -64V0z',
          gold,
          [cheeseHoles(150, 60), door(20, 34), porthole(-40, -34, 8)],
          0.12,
        ),
        post(30, -78, 26, 11, accent),
        at(30, -104, smoke()),
      ),
  ],
  'containment-dome': [
    'Containment dome',
    () =>
      onLand(
        tints.violet,
        glassDome(100, [at(0, 10, crystals(76)), at(-56, -60, bolt())]),
        [20, 65, 115, 160].map(degrees =>
          at(...polar(degrees, 104, 46), tower(16, 34, 'orb', { wall: iron, isBlind: true })),
        ),
      ),
  ],
  'egg-house': [
    'Egg house',
    () =>
      onLand(
        post(22, -80, 32, 11, accent),
        at(22, -112, smoke()),
        egg(90, 112, paper, [door(22, 34), porthole(-16, -62, 9), porthole(20, -48, 7)]),
        at(-50, 6, bush()),
      ),
  ],
  'egg-house2': [
    'Egg house in a nest',
    () =>
      onLand(
        egg(84, 118, paper, [door(20, 30, 0, -16), porthole(0, -68, 9)]),
        at(0, -92, cone(74, 44)),
        times(22, () =>
          limb(
            `M${jitter(22) - 36} ${-between(2, 24)}q36 ${between(8, 26)} 72 ${jitter(8)}`,
            5,
            3,
            pick(wood, straw),
          ),
        ),
      ),
  ],
  'hut-1': [
    'Thatched hut',
    () =>
      onLand(tints.thatch, at(-38, -6, bush()), hut(58, accent, paper), at(44, 8, barrel(), 0.8)),
  ],
  'impossible-ruin': [
    'Impossible ruin',
    () =>
      onLand(
        at(-46, 0, column(76, 15)),
        at(46, 0, column(34, 15, true)),
        at(50, -62, turn(14, column(34, 15, true))),
        at(
          0,
          -100,
          [-64, -32, 0, 30].map(degrees => turn(degrees, at(0, -34, block(22, 18, 6, stone)))),
        ),
        at(-6, -44, turn(-24, stairs(30, 44, 30))),
        rubble(120),
      ),
  ],
  'inverted-pyramid': [
    'Inverted pyramid',
    () => [
      wash(oval(0, 18, 56, 10), '#2b241c33'),
      at(0, -116, stretch(1, -1, pyramid(170, 116, sand, at(-8, -42, eye(44))))),
      shape('M-85 -114L34 -124L94 -106L-20 -98z', sand),
      at(0, -50, sparkles(86, 40, 4)),
    ],
  ],
  'isolated-cottage': [
    'Isolated cottage',
    () =>
      onLand(
        tints.thatch,
        at(-54, -8, pine()),
        at(60, -10, spruce()),
        house(62, 28, 'side', { hasSmoke: true, pitch: 0.66 }),
        at(-34, 16, fence(48)),
      ),
  ],
  lazaretto: [
    'Lazaretto',
    () => [
      island(230, [
        at(0, -16, [house(120, 44, 'hip', { skin: 'arcade' }), at(8, -66, tower(18, 22, 'dome'))]),
        at(0, 10, wall(160, 18, paper, door())),
        at(-70, -10, pennant(60)),
      ]),
    ],
  ],
  legendarydome: [
    'Legendary dome',
    () =>
      onLand(
        tints.ochre,
        pair(84, -4, () => tower(24, 108, 'dome')),
        house(130, 44, 'flat', { skin: 'arcade', d: 12 }),
        at(2, -46, tower(104, 26, 'dome', { taper: 1 })),
        at(0, 14, stairs(56, 14)),
      ),
  ],
  'little-cabin': [
    'Little cabin',
    () =>
      onLand(tints.rust, at(-36, -6, pine()), house(46, 26, 'gable', { ...logs, hasSmoke: true })),
  ],
  lorddomain: [
    'Lord’s domain',
    () => [
      tints.slate,
      at(-64, 34, field(80, 26)),
      at(34, 40, field(76, 28, leaf)),
      at(-84, -4, oak()),
      at(50, -8, tower(32, 88, 'flag')),
      house(100, 50, 'hip'),
      at(98, 4, house(36, 22, 'gable', { d: 20 })),
    ],
  ],
  magicaldome: [
    'Magical dome',
    () =>
      onLand(
        tints.violet,
        glassDome(96, [
          at(-34, 6, arcane.low()),
          at(42, 8, roundTree()),
          at(4, 16, tower(26, 56, 'hat')),
        ]),
        at(0, -40, sparkles(112, 76, 7)),
      ),
  ],
  'medieval-treehouse': [
    'Tree house',
    () =>
      onLand(
        at(0, 0, greatTree(), 0.72),
        treeHouse(house(62, 36, 'side', { skin: 'timber', d: 18 }), -62),
      ),
  ],
  'non-euclidian-building': [
    'Non-Euclidean building',
    () =>
      onLand(
        tints.violet,
        at(22, -72, turn(90, house(38, 40, 'gable', { d: 12 }))),
        at(-24, -104, turn(-90, tower(28, 48, 'cone'))),
        house(52, 132, 'flat', { d: 14 }),
        at(14, -190, turn(168, house(44, 28, 'side', { d: 12 }))),
        at(-52, 0, turn(20, stairs(22, 70, 22))),
      ),
  ],
  nordichousedd: [
    'Nordic house',
    () =>
      onLand(
        tints.moss,
        house(66, 22, 'gable', { wall: wood, skin: 'planks', pitch: 0.85, d: 60 }),
        at(0, -74, mirrored(limb('M-4 4L12 -14q8 -6 10 4', 6, 3, wood))),
        pair(22, -2, () => shield(gold), 0.5),
      ),
  ],
  octodomeruin: [
    'Ruined octagonal dome',
    () =>
      onLand(
        at(
          0,
          -58,
          solid(
            'M-62 0Q-60 -56 -8 -64l4 18l14 -4l2 20l18 2l4 12l22 -6L62 0z',
            accent,
            line('M-24 0Q-26 -40 -8 -64M24 0v-28', 0.5),
          ),
        ),
        shape('M-66 -6V-60L-28 -54H28L66 -60V-6L28 4H-28z', stone, [
          skins.masonry(130, 60),
          line('M-28 4V-54M28 4V-54'),
          shadow(rect(50, 6, 44, 70)),
          door(24, 40, 0, 5),
          slit(-47, -16, 26),
          slit(47, -16, 26),
        ]),
        at(0, 4, rubble(150)),
        tints.teal,
      ),
  ],
  prison: [
    'Prison',
    () =>
      onLand(
        tints.slate,
        at(
          -6,
          -16,
          house(110, 78, 'flat', {
            wall: rock,
            front: [-36, 0, 36].map(x =>
              wash(rect(x, -48, 18, 20), ink, line(`M${x - 4} -70v24m8 0v-24`, 0.9, paper)),
            ),
          }),
        ),
        wall(160, 36, rock, gate(24, 28)),
        pair(80, 3, () => tower(28, 64, 'cone', { wall: rock })),
      ),
  ],
  quainttavern: [
    'Quaint tavern',
    () =>
      onLand(
        at(-44, -48, hangingSign()),
        house(88, 54, 'side', timber),
        at(34, 6, house(38, 46, 'gable', { skin: 'timber', d: 14 })),
        at(-40, 10, barrel()),
      ),
  ],
  'shoe-house': [
    'Shoe house',
    () =>
      onLand(
        solid(
          shoe,
          wood,
          [
            door(22, 36, -26, -8),
            porthole(-28, -76, 10),
            porthole(48, -28, 9),
            line('M-8 -96l12 8l-10 6l16 8l-8 6l20 6', 0.9),
            shape(rect(14, 0, 170, 9), bark),
          ],
          0.12,
        ),
        at(-28, -108, shape('M-42 0L-16 -40H20L42 0z', accent, skins.logs(50, 30))),
        post(-12, -140, 18, 9, stone),
      ),
  ],
  simplehouse: ['Simple house', () => onLand(house(60, 32, 'side', { hasSmoke: true }))],
  sorcererhouse: [
    'Sorcerer’s house',
    () =>
      onLand(
        tints.violet,
        at(-40, -6, tower(32, 100, 'orb')),
        house(64, 44, 'gable', { skin: 'timber', pitch: 0.9, d: 24 }),
        at(52, 6, crystals(30)),
      ),
  ],
  vintagewindmill: ['Windmill', () => onLand(windmill(), at(44, 8, fence(36)))],
  'wild-west-cabin': [
    'Frontier cabin',
    () => onLand(tints.rust, saloon(70, 50), at(-50, 6, barrel()), wheel(56, -8, 12)),
  ],
  witchhut: [
    'Witch’s hut',
    () =>
      onLand(
        tints.moss,
        at(-52, -2, deadTree(), 1.2),
        stilts(
          52,
          26,
          turn(
            -5,
            house(46, 30, 'gable', { wall: wood, skin: 'planks', pitch: 1, hasSmoke: true, d: 26 }),
          ),
        ),
        at(46, 8, figure('cauldron', 26, iron)),
      ),
  ],
  wizardingschool: [
    'School of wizardry',
    () =>
      onLand(
        crag(220, 24, castle(arcane, { towers: 5, h: 150, w: 180, tallCap: 'spire', cap: 'hat' })),
      ),
  ],
  'wizards-abode': [
    'Wizard’s abode',
    () =>
      onLand(
        tints.slate,
        at(34, -4, house(56, 30, 'side', timber)),
        at(-14, 3, tower(46, 72, 'hat', { hasDoor: true })),
        at(-10, -124, sparkles(52, 30, 4)),
      ),
  ],
  'coaching-inn': [
    'Coaching inn',
    () =>
      onLand(
        tints.thatch,
        at(-52, -44, hangingSign()),
        house(104, 52, 'hip', { ...timber, pitch: 0.7 }),
        at(66, 16, wagon(canvasTop()), 0.55),
      ),
  ],
  'ferry-house': [
    'Ferry house',
    () => [
      at(36, 12, pond(84, 26)),
      at(-50, -4, house(50, 30, 'gable', logs)),
      at(6, 20, pier(70)),
      at(80, 20, boat(), 0.8),
    ],
  ],
  greenhouse: [
    'Greenhouse',
    () =>
      onLand(
        house(96, 36, 'side', {
          wall: water,
          cover: snow,
          front: [
            [-32, 30].map(x => at(x, 0, bush(15))),
            spread(9, -48, 48, x => line(`M${x} 0v-36`, 0.9, snow)),
            line('M-48 -20h96', 0.9, snow),
            door(14, 24),
          ],
        }),
        spread(7, -38, 40, x => shape(`M${x - 5} -37l10 -23h9l-10 23z`, water, [], 0.4)),
        at(-64, 6, fruitTree(), 0.8),
      ),
  ],
  'hunting-lodge': [
    'Hunting lodge',
    () =>
      onLand(
        tints.rust,
        pair(62, -8, spruce),
        house(74, 34, 'gable', { ...logs, hasSmoke: true }),
        at(-64, 14, figure('deer', 44, wood)),
      ),
  ],
  'snail-house': [
    'Snail house',
    () =>
      onLand(
        figure('snail', 150, straw),
        door(18, 28, -22, -22),
        porthole(-46, -66, 8),
        post(-34, -98, 24, 10, accent),
        at(-34, -122, smoke()),
      ),
  ],
}
