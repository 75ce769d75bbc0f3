/*
 * Holds natural scenes and small outdoor places as recipes: a name leads to a label and a function
 * that returns nested lists of marks. Later marks are painted over earlier ones, so each list runs
 * from the background to the front and its order is part of the picture. The functions run only
 * when a scene is drawn, which is when random spots and rough outlines are chosen. Most scenes set
 * their tints and then place ready-made parts with at, whose optional last number scales the part.
 */
import { skins } from '../parts/facades.mjs'
import { barrel, parasol } from '../parts/furnishings.mjs'
import { block, house, stilts } from '../parts/houses.mjs'
import { wheel } from '../parts/machines.mjs'
import { dungeonDoor } from '../parts/monuments.mjs'
import { crag, crater, floatingRock, peak } from '../parts/mountains.mjs'
import {
  cloud,
  dune,
  flame,
  geyser,
  island,
  onLand,
  pond,
  post,
  rays,
  reeds,
  ripple,
} from '../parts/scenery.mjs'
import { raisedArms, robed } from '../parts/statuary.mjs'
import { obelisk } from '../parts/towers.mjs'
import { branches, crown, deadTree, oak, palm, pine, roundTree, willow } from '../parts/trees.mjs'
import { between, spread, times } from '../pen/chance.mjs'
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
  solid,
  turn,
  wash,
} from '../pen/marks.mjs'
import { arc, arch, oval, rough, spiral } from '../pen/outlines.mjs'
import {
  accent,
  bark,
  gold,
  iron,
  leaf,
  paper,
  rock,
  snow,
  soot,
  tints,
  water,
  wood,
} from '../pen/palette.mjs'

/**
 * The sheet of water widens from 32 at the lip, y = -h, to 52 at y = 8, a little below the ground
 * line so that it dips into the pool. The four streaks begin 4 to 20 below the lip and end 6 to 30
 * above the ground; their x grows by half on the way, from 11 to 16.5, to follow the spreading
 * sides. A streak is sure to run downwards only if h is above 50; the calls here pass 100 and 96.
 */
const fall = (h, fill) =>
  shape(
    `M-16 ${-h}Q-20 ${-h / 2} -26 8H26Q20 ${-h / 2} 16 ${-h}z`,
    fill,
    spread(4, -11, 11, x =>
      line(`M${x} ${between(4, 20) - h}L${x * 1.5} ${-between(6, 30)}`, 0.8, paper),
    ),
  )

/**
 * The legs come first so that the seat, 7 thick around y = -11, hides their upper ends at -10. The
 * single limb bends at x = -20 and forms both the raised back and the flat seat. The drawing spans
 * about 68 units, which sets how far apart two of them must stand.
 */
const lounger = () => [
  line('M-26 0l4 -10M22 0l-4 -10', 1.2),
  limb('M-38 -34L-20 -11H30', 7, 7, accent, 4),
]

/**
 * In the rainbow, band i lies between the radii 110 - 12i and 98 - 12i, so the inner edge of one
 * band is the outer edge of the next: 110 to 98, 98 to 86, down to 74 to 62. The second arc of a
 * band runs backwards, which closes the outline without crossing itself. The watermill spaces 12
 * paddles by 30 degrees for a full turn and lays the wheel over their inner ends. In the waterfall
 * the cloud comes after the water, so that spray hides the line where it meets the pond.
 */
export const nature = {
  'beach-tavern': [
    'Beach tavern',
    () => [
      tints.thatch,
      island(210, [
        at(-60, -8, palm(80)),
        at(0, -4, stilts(76, 10, house(70, 30, 'hip', { wall: wood, skin: 'arcade', pitch: 0.7 }))),
        at(62, 10, barrel()),
        at(-44, 16, parasol(), 0.8),
      ]),
    ],
  ],
  'big-geyser': ['Big geyser', () => [crater(100, water), at(0, 8, geyser(150))]],
  'cloud-2': [
    'Cloud',
    () => [at(30, -20, cloud(130, 50)), cloud(190, 54), at(-60, 16, cloud(90, 24))],
  ],
  'desert-cult': [
    'Desert cult',
    () => [
      tints.crimson,
      at(0, -4, dune(250, 26)),
      obelisk(34, 130),
      at(0, -148, [rays(16, 28), ball(0, 0, 11, gold)]),
      [
        [-74, 8],
        [74, 8],
        [-34, 26],
        [34, 26],
      ].map(([x, y]) => at(x, y, robed({ arms: raisedArms }), 0.55)),
    ],
  ],
  firewaterfall: [
    'Falls of fire',
    () => [
      tints.fire,
      crag(150, 110, at(0, -4, flame(44)), { fill: iron, turf: soot }),
      shape(rough(oval(0, 14, 76, 19), 24, 2), accent),
      fall(100, accent),
      pair(42, 18, () => flame(26)),
    ],
  ],
  flyingisland: [
    'Flying island',
    () => [
      floatingRock(190, [at(-40, -2, oak(), 1.2), at(8, -8, pine()), at(44, 6, pond(28, 8))]),
      limb('M58 12Q66 30 64 96', 11, 5, water),
      at(-70, 76, cloud(80, 20)),
    ],
  ],
  'poolside-furniture': [
    'Poolside furniture',
    () =>
      onLand(tints.teal, at(6, -6, parasol(), 2.1), at(-38, 4, lounger()), at(52, 12, lounger())),
  ],
  rainbow: [
    'Rainbow',
    () => [
      tints.crimson,
      [accent, gold, leaf, water].map((fill, i) =>
        shape(
          [
            ...arc(0, 0, 110 - i * 12, 110 - i * 12, 180, 360),
            ...arc(0, 0, 98 - i * 12, 98 - i * 12, 360, 180),
          ],
          fill,
          [],
          0.6,
        ),
      ),
      pair(92, 8, () => cloud(90, 30)),
    ],
  ],
  snowman: [
    'Snowman',
    () =>
      onLand(
        tints.fire,
        mirrored(at(20, -76, branches(24, 4, { depth: 1, degrees: 330 }))),
        ball(0, -30, 36, snow),
        ball(0, -76, 26, snow, [dot(-2, -80, 2.4), dot(-2, -68, 2.4)]),
        ball(0, -112, 19, snow, [dot(-8, -116, 2.2), dot(5, -116, 2.2)]),
        limb('M-2 -109l-24 4', 7, 1, accent),
        limb('M-18 -97Q4 -88 18 -97l4 26', 8, 8, accent),
        shape('M-22 -125h8v-24h28v24h8v4h-44z', soot),
      ),
  ],
  'swamp-dungeon': [
    'Swamp dungeon',
    () => [
      tints.swamp,
      pond(124, 36),
      at(-70, -8, willow(), 1.4),
      at(76, -6, deadTree(), 1.3),
      turn(4, dungeonDoor(rock)),
      crown(8, -74, 34, 9),
      pair(74, 22, reeds, 1.2),
    ],
  ],
  swimmingpool: [
    'Swimming pool',
    () => [
      shape('M-110 0H70L120 -66H-60z', paper),
      shape('M-90 -9H64L101 -57H-53z', water, [
        shadow('M-90 -9L-53 -57H101l-7 9H-48L-78 -9z'),
        ripple(-10, -24),
        ripple(40, -36),
      ]),
      line('M40 -48v-26q5 -9 10 0v10M56 -48v-26q5 -9 10 0v10M40 -56h16M40 -65h16', 0.9),
      shape('M-96 -32h52l7 -9h-52z', accent),
      at(104, -22, parasol(), 1.4),
    ],
  ],
  watermill: [
    'Watermill',
    () => [
      at(-30, 10, pond(84, 22)),
      at(14, -4, house(80, 52, 'side', { skin: 'timber' })),
      at(-36, -20, [times(12, i => turn(i * 30, post(0, -24, 14, 7))), wheel(0, 0, 32)]),
      ripple(-40, 16, 10, 4),
    ],
  ],
  whirpool: [
    'Whirlpool',
    () => [
      wash(rough(oval(0, 0, 112, 52), 30, 2), water),
      wash(oval(0, 3, 50, 23), '#1c1a1840'),
      line(spiral(4, 112, 52), 1),
      line(spiral(3.5, -104, -48), 1.2, snow),
      wash(oval(0, 2, 14, 6)),
      ripple(-96, 46),
      ripple(100, -44),
    ],
  ],
  'wooden-ground-lever': [
    'Wooden lever',
    () =>
      onLand(
        limb('M0 -16L44 -100', 10, 8, wood),
        ball(46, -104, 11, accent),
        solid(arch(0, -14, 52, 28), iron, dot(0, -26, 4)),
        block(90, 16, 18, wood, skins.logs(90, 16)),
      ),
  ],
  'world-geyser': [
    'World geyser',
    () =>
      onLand(
        at(0, -84, geyser(190)),
        peak(280, 90, { crater: 40, dark: bark }),
        limb('M-10 -86Q-30 -40 -20 4', 10, 20, water),
        at(-110, 8, pine(), 0.5),
        at(96, 8, pine(), 0.45),
      ),
  ],
  waterfall: [
    'Waterfall',
    () => [
      crag(160, 100, [at(-50, 0, pine()), at(52, 2, roundTree())]),
      at(0, 16, pond(84, 20)),
      fall(96, water),
      at(0, 16, cloud(76, 16)),
    ],
  ],
}
