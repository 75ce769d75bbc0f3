/*
 * Builds a lookup table of dungeon and ruin pictures, where an entry pairs a display title with a
 * function that draws on demand. Importing the table draws nothing: the part builders, and helpers
 * such as between and rough, run when an entry's function is called. That function takes no
 * arguments and returns marks, often nested arrays, composed from ready-made parts and moved into
 * place with at, pair and turn. Coordinates follow SVG paths, so a negative y is higher up.
 * Scenery is generally listed before what stands on or in front of it, so keep that order when
 * adding parts.
 */
import { pier } from '../parts/bridges.mjs'
import { door, gate, skins, stairs } from '../parts/facades.mjs'
import { barrel, brazier, crate, gravestone } from '../parts/furnishings.mjs'
import { block, house, pavilion, ridgeTent, shack, stilts } from '../parts/houses.mjs'
import { crane, scaffold } from '../parts/machines.mjs'
import { dungeonDoor, menhir, rubble, temple, trilithon } from '../parts/monuments.mjs'
import { boulder, cave, hill, peak, pit } from '../parts/mountains.mjs'
import { dune, fence, onLand, pennant, pond, post } from '../parts/scenery.mjs'
import { bone, eye, face, skull, tentacle } from '../parts/statuary.mjs'
import { caps, column, dome, obelisk, pagoda, spiralTower, tower } from '../parts/towers.mjs'
import { bush, canopyTree, creeper, crown, deadTree, fern, palm } from '../parts/trees.mjs'
import { maze, wall, wallBetween } from '../parts/walls.mjs'
import { between, spread, times } from '../pen/chance.mjs'
import { figure } from '../pen/figure.mjs'
import {
  at,
  ball,
  dot,
  limb,
  line,
  mirrored,
  pair,
  shadow,
  shape,
  turn,
  wash,
} from '../pen/marks.mjs'
import { arc, arch, oval, rect, rough, scatter } from '../pen/outlines.mjs'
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
  soot,
  stone,
  tints,
  wood,
} from '../pen/palette.mjs'

/**
 * Joins neighbouring points with one wall segment each. Because slice(1) drops the first point,
 * index i into the full list lands one step behind the current point, so points[i] is the start of
 * the segment and point is its end. The five points of the great wall thus give four segments, the
 * first from [-170, -6] to [-90, -34]. Points must be listed in walking order, since only
 * neighbours are joined; a list of one or none gives an empty array. The 34 and the stone colour
 * are the same for each segment.
 */
const greatWall = points =>
  points.slice(1).map((point, i) => wallBetween(points[i], point, 34, stone))

/**
 * Keys are the identifiers and the first array item is the title, so renaming a title leaves
 * lookups intact while renaming a key does not. Some numbers must move together. In the great
 * wall, towers stand on the three inner joints, 2 to 4 units lower than the wall points, and x ?
 * 'battlements' : 'banner' picks the banner for the middle one because its x is 0. The runway
 * dashes follow its slope: t = 0 starts at (-70, 27) and t = 0.9 at (83, -52.2). The living
 * dungeon's ten teeth are 36 degrees apart, closing the full circle.
 */
export const dungeons = {
  'antique-dungeon-tower': [
    'Antique dungeon tower',
    () =>
      onLand(
        at(4, -66, tower(60, 84, 'broken', { wall: stone, skin: 'arcade', isBlind: true })),
        dungeonDoor(stone, 104, 68),
        pair(68, 10, () => column(between(36, 60), 12, true)),
      ),
  ],
  antiquedungeon: [
    'Antique dungeon',
    () =>
      onLand(
        hill(250, 110, { fill: leaf }),
        at(0, -2, temple(84, 56, 4, 2)),
        door(20, 42),
        at(76, 10, column(34, 12, true)),
        rubble(180, 4),
      ),
  ],
  'arabian-dungeon': [
    'Desert dungeon',
    () => [
      tints.teal,
      at(0, -4, dune(260, 40)),
      at(8, -70, caps.onion(52)),
      dungeonDoor(sand),
      pair(60, 4, () => tower(18, 90, 'onion', { wall: sand })),
      at(-74, 20, dune(110)),
    ],
  ],
  'archaeological-site': [
    'Archaeological site',
    () => [
      at(-84, -26, ridgeTent(52)),
      shape('M-100 30H70L116 -30H-54z', sand, [
        shadow('M-100 30L-54 -30H116l-11 14H-44L-80 30z'),
        line('M-40 30L4 -30M16 30L62 -30M-76 2H94', 0.4),
      ]),
      at(-24, 6, column(44, 13, true)),
      at(56, 0, column(26, 13, true)),
      at(14, 22, turn(30, figure('amphora', 32, accent))),
      at(-62, 22, turn(70, bone(22))),
      at(100, 26, crate()),
    ],
  ],
  cemetery: [
    'Cemetery',
    () => [
      tints.slate,
      wash(oval(0, 4, 122, 46), '#2b241c22'),
      at(-70, -16, deadTree(), 1.3),
      at(30, -22, house(44, 34, 'gable', { wall: stone, d: 24 })),
      scatter(11, 96, 24, 28).map(([x, y]) => at(x, y + 14, gravestone())),
      pair(62, 50, () => fence(84, 16)),
    ],
  ],
  circus: [
    'Circus',
    () =>
      onLand(
        tints.crimson,
        pair(76, -6, () => pavilion(60, 34)),
        at(0, 6, pavilion(140, 50)),
      ),
  ],
  'colonial-station': [
    'Colonial station',
    () =>
      onLand(
        at(-78, -6, palm(76)),
        at(76, -4, pennant(96)),
        stilts(120, 10, house(110, 52, 'hip', { wall: snow, skin: 'arcade', pitch: 0.45 })),
        at(0, 8, stairs(30, 20, 24, wood)),
        at(-52, 12, crate(16)),
      ),
  ],
  'dark-emperor-dungeon': [
    'Dark emperor’s dungeon',
    () =>
      onLand(
        tints.crimson,
        at(8, -70, figure('throne-king', 110, iron)),
        dungeonDoor(iron, 120, 70),
        pair(82, 8, () => obelisk(22, 104, soot)),
        pair(46, 18, brazier),
      ),
  ],
  darklorddungeon: [
    'Dark lord’s dungeon',
    () =>
      onLand(
        tints.fire,
        peak(240, 200, { sag: 1.5 }),
        pair(58, 2, () => tower(28, 84, 'spikes', { wall: soot })),
        dungeonDoor(soot),
        at(4, -66, figure('crowned-skull', 56)),
      ),
  ],
  'evil-dungeon': [
    'Evil dungeon',
    () =>
      onLand(
        tints.fire,
        boulder(200, 110, iron),
        at(0, -40, figure('daemon-skull', 110)),
        shape(arch(0, 2, 50, 54), ink),
        at(0, 16, stairs(66, 14, 48, iron)),
        pair(62, 12, brazier),
      ),
  ],
  'evil-organic-dungeon': [
    'Living dungeon',
    () =>
      onLand(
        tints.rose,
        [-1, 1].map(side => at(side * 72, 0, tentacle(116, side))),
        crown(0, -52, 74, 58, accent),
        shape(
          oval(0, -30, 34, 30),
          ink,
          times(10, i => at(0, -30, turn(i * 36, shape('M-7 -34l7 18l7 -18z')))),
        ),
        [
          [-40, -70],
          [2, -86],
          [42, -68],
        ].map(([x, y]) => at(x, y, eye(26, gold))),
      ),
  ],
  'gloomy-crypt': [
    'Gloomy crypt',
    () =>
      onLand(
        tints.slate,
        at(-62, -4, deadTree(), 1.5),
        house(66, 52, 'gable', { wall: rock, skin: 'masonry', front: gate(24, 36) }),
        line('M0 -88v-24m-8 8h16', 1.5),
        at(-52, 12, gravestone()),
        at(64, 10, gravestone()),
      ),
  ],
  'greatwall-gate': [
    'Gate of the great wall',
    () =>
      onLand(
        tints.crimson,
        wall(270, 44, stone),
        block(104, 62, 10, stone, [skins.masonry(104, 62), gate(30, 42)], 6),
        at(4, -64, pagoda(84, 2)),
      ),
  ],
  hauntedburrow: [
    'Haunted burrow',
    () =>
      onLand(
        tints.swamp,
        at(-46, -48, deadTree()),
        hill(220, 78, { fill: leaf }),
        at(0, 2, [wash(rect(0, 0, 30, 40)), trilithon(46), pair(5, -22, () => dot(0, 0, 2, gold))]),
        at(62, -66, figure('ghost', 52, snow)),
      ),
  ],
  'jungle-dungeon': [
    'Jungle dungeon',
    () =>
      onLand(
        tints.jungle,
        at(-62, -8, canopyTree(), 1.7),
        at(70, -6, palm(), 1.6),
        at(8, -72, block(56, 38, 12, stone, at(0, -24, face(34)))),
        dungeonDoor(),
        creeper('M-42 4C-24 -24 -54 -50 -22 -84', 3),
        pair(64, 16, fern),
      ),
  ],
  mazetower: [
    'Maze tower',
    () => maze(3, stone, at(0, 4, tower(36, 130, 'turret', { hasDoor: true })), 14),
  ],
  'medieval-great-wall': [
    'Great wall',
    () =>
      onLand(
        greatWall([
          [-170, -6],
          [-90, -34],
          [0, 0],
          [90, -26],
          [170, 2],
        ]),
        [
          [-90, -32],
          [90, -24],
          [0, 4],
        ].map(([x, y]) => at(x, y, tower(34, 60, x ? 'battlements' : 'banner', { wall: stone }))),
      ),
  ],
  'ruined-runway': [
    'Ruined runway',
    () => [
      shape(rough('M-130 30H-20L130 -60H70z', 40, 1.6), iron, [
        spread(6, 0, 0.9, t => line(`M${-70 + t * 170} ${27 - t * 88}l14 -7`, 1.5, paper)),
        line(rough('M-84 0L-10 14', 8, 5), 0.7),
        at(34, -22, pit(40)),
      ]),
      at(-46, -26, tower(20, 54, 'broken', { wall: stone })),
      at(-96, 26, bush(10)),
      at(84, -24, bush()),
      at(10, 18, rubble(50, 3)),
    ],
  ],
  'runic-megalith': [
    'Runic megalith',
    () =>
      onLand(
        tints.crimson,
        pair(52, -2, () => menhir(26, between(48, 64), stone, true)),
        at(0, 4, menhir(62, 156, stone, true)),
      ),
  ],
  'scifi-structure': [
    'Futuristic structure',
    () =>
      onLand(
        tints.ice,
        mirrored(limb('M70 2Q76 -100 18 -160', 26, 5, snow, 10)),
        at(0, -96, [ball(0, 0, 22, accent), line(arc(0, 0, 42, 11, -50, 230), 1)]),
        tower(84, 22, 'dome', { wall: snow, skin: 'glass', taper: 0.9, isBlind: true }),
      ),
  ],
  scifidungeon: [
    'Futuristic bunker',
    () =>
      onLand(
        tints.teal,
        at(50, -62, [line('M0 0V-40', 1.2), at(0, -40, turn(-140, dome(36, 13, snow)))]),
        block(
          160,
          66,
          22,
          iron,
          [
            shape('M-32 0V-38l14 -14h36l14 14V0z', accent, line('M0 0v-20l8 -6l-8 -6v-20', 0.9)),
            pair(50, -20, () => skins.glass(24, 30)),
          ],
          22,
        ),
        at(0, 14, stairs(80, 14, 64, iron)),
      ),
  ],
  skullmark: ['Skull and crossbones', () => figure('skull-crossed-bones')],
  'spiral-house': [
    'Spiral house',
    () =>
      onLand(
        spiralTower(110, 84, 3, {
          wall: paper,
          skin: 'plain',
          taper: 0.45,
          top: at(0, -12, turn(-8, caps.hat(44))),
        }),
        at(-62, 8, bush()),
      ),
  ],
  'spiral-keep': [
    'Spiral keep',
    () =>
      onLand(
        spiralTower(170, 112, 4, {
          skin: 'masonry',
          taper: 0.42,
          top: at(0, -4, tower(48, 44, 'banner', { wall: stone })),
        }),
        pair(86, 8, () => tower(26, 46, 'battlements', { wall: stone })),
      ),
  ],
  'spiral-tower': [
    'Spiral tower',
    () =>
      onLand(
        tints.slate,
        spiralTower(76, 180, 7, { wall: paper, taper: 0.5, top: at(0, -10, caps.spire(34)) }),
      ),
  ],
  'thieves-lair': [
    'Thieves’ lair',
    () =>
      onLand(
        tints.rust,
        at(34, -86, [
          line('M0 0V-56', 1),
          shape('M0 -56q22 -6 44 2v28q-22 -8 -44 -2z', soot, at(22, -32, skull(20))),
        ]),
        cave(190, 110),
        at(-62, 10, shack(50, 32)),
        at(48, 14, barrel()),
        at(72, 16, crate()),
      ),
  ],
  woodenbabel: [
    'Wooden tower of Babel',
    () =>
      onLand(
        spiralTower(160, 170, 6, { wall: wood, skin: 'planks', top: at(0, -8, crane(50)) }),
        at(-64, 8, scaffold(48, 80)),
      ),
  ],
  'wretch-pier': [
    'Wretched pier',
    () => [
      tints.swamp,
      tints.rust,
      pond(130, 30),
      turn(3, pier(190)),
      at(-50, -20, turn(-6, shack(54, 36))),
      at(76, -12, figure('gibbet', 62, bark)),
      at(18, -14, barrel()),
      at(108, 16, turn(20, post(0, 0, 24, 6, bark))),
    ],
  ],
}
