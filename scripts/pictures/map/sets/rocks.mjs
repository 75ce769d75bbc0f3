/*
 * Builds a lookup table of rocky map scenes, in which an entry pairs a display title with a
 * function that composes ready-made parts into marks. Loading the module only creates these
 * functions; sizes, angles and other random values are rolled when a scene function runs, so two
 * calls can give different pictures. Some scenes pass their marks through onLand or onWater, while
 * others return a bare array. Results of map, spread and similar helpers stay nested beside single
 * marks, so whatever consumes a scene must accept arrays inside arrays. Coordinates follow SVG: x
 * 0 is the middle and negative y goes up.
 */
import { archBridge, ropeBridge } from '../parts/bridges.mjs'
import { door, gate, skins, slit } from '../parts/facades.mjs'
import { brazier } from '../parts/furnishings.mjs'
import { block, house } from '../parts/houses.mjs'
import {
  church,
  dungeonDoor,
  menhir,
  pyramid,
  rubble,
  stepPyramid,
  temple,
  trilithon,
} from '../parts/monuments.mjs'
import { boulder, crag, crater, floatingRock, peak, pit } from '../parts/mountains.mjs'
import {
  birds,
  cloud,
  crystal,
  dune,
  flame,
  onLand,
  onWater,
  post,
  rays,
  ripple,
  smoke,
  sparkles,
} from '../parts/scenery.mjs'
import { bone, eye, face, plinth, raisedArms, robed, skull, stoneHand } from '../parts/statuary.mjs'
import { runes, tower } from '../parts/towers.mjs'
import { bush, canopyTree, cypress, fern, palm, pine } from '../parts/trees.mjs'
import { wall } from '../parts/walls.mjs'
import { between, jitter, spread, times } from '../pen/chance.mjs'
import { figure } from '../pen/figure.mjs'
import { at, limb, line, pair, solid, sunken, turn, wash } from '../pen/marks.mjs'
import { oval, polar, rough } from '../pen/outlines.mjs'
import { accent, iron, rock, sand, soot, stone, tints, water } from '../pen/palette.mjs'

/**
 * Traces one tapering stone from the left foot to the tip and down to the right foot, with the
 * base centred on x 0. Only the tip takes lean, so the feet stay put however far the stone tilts.
 * For spike(70, 180, 18) the outline starts at -35, bends through control point (-14, -90), peaks
 * at (18, -180) and returns by (21, -90) to 35. The control points are deliberately unequal, -0.2
 * and 0.3 of the width: with lean 0, the sides at half height lie at -0.225w and 0.275w, so an
 * upright spike still looks uneven. Masonry is sized to 60% of both dimensions, here 42 by 108.
 */
const spike = (w, h, lean) =>
  solid(
    rough(
      `M${-w / 2} 0Q${-w * 0.2} ${-h * 0.5} ${lean} ${-h}Q${w * 0.3} ${-h * 0.5} ${w / 2} 0`,
      15,
      2,
    ),
    stone,
    skins.masonry(w * 0.6, h * 0.6),
    0.3,
  )

/**
 * Lays a row of stepping blocks between x -66 and 66, sharing a total width of 132: six slabs are
 * 22 wide, seven about 18.9. The height is a function of x rather than a number, so that one
 * helper serves level and sloping bridges. With x => 4 - x * 0.45 a slab at -66 would sit at 33.7
 * and one at 66 at -25.7, matching a low left island and a high right one. The tilt is rolled
 * inside the callback, so slabs differ from one another, and it is applied before placement, which
 * turns a block about its own origin instead of swinging it around the scene.
 */
const slabs = (count, yAt) =>
  spread(count, -66, 66, x => at(x, yAt(x), turn(jitter(6), block(132 / count, 11, 10, stone))))

/**
 * Keys are scene ids and the first array item is the title; keep the pair in that order. List
 * positions carry the depth: the stone circle lists its trilithons, then the central block, then
 * the small menhirs, and the ribs list the thinner rock row before the stone one. Several numbers
 * depend on each other. In the idol tower, blocks 56 high shrink from 74 to 66 to 58 and stack to
 * 168, so the flame at -170 must move if the count or height changes. The pit's posts use |x| / 5
 * - 42, putting the outer pair at -28 and the inner pair at -36.8, which bends the row.
 */
export const rocks = {
  'crashed-pyramid-v1': [
    'Crashed pyramid',
    () => [
      at(46, -88, smoke(18, rock)),
      sunken(at(-16, 26, turn(-26, pyramid(180, 150, iron, at(-8, -66, eye(40)))))),
      at(0, 6, dune(250, 20)),
      rubble(210, 7),
    ],
  ],
  'crashed-pyramid-v2': [
    'Pyramid crashed on its tip',
    () => [
      crater(170, sand),
      at(0, 12, sunken(at(34, -104, turn(196, pyramid(170, 150, sand, runes(-12, -20, 70, 7)))))),
      at(0, 12, rubble(110)),
    ],
  ],
  'flooded-sinkhole': [
    'Flooded sinkhole',
    () => [
      at(-66, -24, canopyTree()),
      at(60, -26, palm()),
      pit(200, water, [ripple(-20, 20), ripple(34, 28)]),
      at(-84, 30, bush()),
    ],
  ],
  'living-mountain': [
    'Living mountain',
    () =>
      onLand(
        tints.fire,
        peak(270, 190),
        at(-8, -84, [
          pair(26, 0, () => eye(38)),
          line('M-50 -20l38 8M50 -20l-38 8', 2),
          wash(rough('M-34 50Q0 16 34 50Q0 40 -34 50', 14, 2)),
        ]),
      ),
  ],
  'monastery-on-rocks': [
    'Monastery on the rocks',
    () =>
      onLand(
        at(84, -4, crag(56, 84, house(34, 22, 'hip', { d: 14 }), { foot: 1.5 })),
        crag(112, 124, at(-10, 2, church('dome'), 0.7)),
        at(-76, 8, cypress(), 0.7),
        ropeBridge([52, -122], [70, -86], 2),
      ),
  ],
  'monolithic-stone-tower': [
    'Monolithic stone tower',
    () =>
      onLand(
        menhir(72, 200),
        door(18, 30, -4),
        times(4, i => slit(i % 2 ? 4 : -14, -56 - i * 32, 13)),
        rubble(110, 5),
      ),
  ],
  'mystic-stone-arch': [
    'Mystic stone arch',
    () =>
      onLand(
        tints.teal,
        solid(
          rough('M-90 0C-96 -170 92 -170 90 0H52C56 -110 -56 -110 -50 0z', 50, 3),
          stone,
          [runes(-70, -14, 64, 6, accent), runes(66, -14, 64, 6, accent)],
          0.08,
        ),
        at(0, -42, sparkles(22, 22, 3)),
        rubble(200, 4),
      ),
  ],
  'rocks-temple': [
    'Rock temple',
    () =>
      onLand(
        at(60, -6, boulder(130, 120, sand)),
        at(-10, 0, menhir(170, 160, sand)),
        at(-12, -8, temple(86, 60, 4, 2)),
        rubble(200, 4),
      ),
  ],
  'rocky-dwarven-fortress': [
    'Dwarven mountain fortress',
    () =>
      onLand(
        tints.fire,
        peak(280, 210),
        pair(46, -44, () => house(34, 56, 'battlements', { wall: stone, d: 10 })),
        wall(190, 40, stone),
        dungeonDoor(stone, 76, 72),
        pair(92, 4, () => tower(34, 54, 'fire', { wall: stone, taper: 0.75 })),
      ),
  ],
  'rocky-island': [
    'Rocky island',
    () =>
      onWater(
        at(60, -2, boulder(84, 70)),
        crag(90, 84, [at(-14, 0, pine(), 0.7), at(16, 2, pine(), 0.55)], { foot: 1.6 }),
        at(-76, 2, boulder(54, 40)),
        at(64, -106, birds()),
      ),
  ],
  'sacrifice-pit': [
    'Sacrificial pit',
    () => [
      tints.crimson,
      [-70, -26, 26, 70].map(x =>
        at(x, Math.abs(x) / 5 - 42, [post(0, 0, 44), at(0, -40, skull(20))]),
      ),
      pit(170, accent, at(14, 30, turn(60, bone(30)))),
      pair(92, 22, brazier),
    ],
  ],
  'sinkhole-temple': [
    'Sinkhole temple',
    () => [
      at(-90, -22, palm()),
      pit(240, soot),
      at(0, 30, stepPyramid(110, 4, block(30, 24, 8, stone, door()))),
      at(96, 30, fern()),
    ],
  ],
  'soulstone-idol': [
    'Soulstone idol 1',
    () =>
      onLand(
        tints.teal,
        menhir(76, 140),
        at(-4, -100, face(46, false)),
        at(-4, -18, crystal(24, 44)),
        rubble(100, 4),
      ),
  ],
  'soulstone-idol2': [
    'Soulstone idol 2',
    () =>
      onLand(
        tints.violet,
        plinth(64, 12, [
          robed({ robe: stone, skin: stone, arms: raisedArms }),
          at(0, -124, rays(26, 40)),
          at(0, -102, crystal(26, 46)),
        ]),
      ),
  ],
  'stone-barrier': [
    'Stone barrier',
    () =>
      onLand(
        spread(7, -100, 100, x => at(x, 0, menhir(40, between(60, 92)))),
        rubble(220, 8),
      ),
  ],
  'stone-hand': [
    'Stone hand',
    () => onLand(turn(6, stoneHand(150)), at(-34, 8, bush(17)), rubble(110, 5)),
  ],
  'stone-head': ['Stone head', () => onLand(figure('moai', 140, stone), rubble(90, 4))],
  'stone-idol-tower': [
    'Stone idol tower',
    () =>
      onLand(
        times(3, i =>
          at(0, -i * 56, block(74 - i * 8, 56, 14, stone, at(0, -34, face(46 - i * 4, i !== 1)))),
        ),
        at(4, -170, flame(30)),
        tints.fire,
      ),
  ],
  'stone-ribs': [
    'Stone ribs',
    () =>
      onLand(
        spread(6, -90, 70, (x, i) =>
          limb(
            `M${x + 26} -8Q${x + 56} -64 ${x + 14} ${-84 - Math.sin(i * 0.6) * 26}`,
            13,
            2,
            rock,
            12,
          ),
        ),
        spread(6, -100, 60, (x, i) =>
          limb(`M${x} 6Q${x - 36} -60 ${x + 6} ${-86 - Math.sin(i * 0.6) * 28}`, 17, 2, stone, 12),
        ),
        rubble(190, 5),
      ),
  ],
  'stone-spike-1': [
    'Stone spike',
    () => onLand(spike(70, 180, 18), at(-38, 6, spike(30, 50, -10)), rubble(90, 3)),
  ],
  'stone-spike-2': [
    'Stone spikes',
    () =>
      onLand(
        [
          [-50, 100, -30],
          [54, 116, 34],
          [0, 160, 6],
          [-22, 60, -14],
          [30, 52, 16],
        ].map(([x, h, lean], i) => at(x, i * 3, spike(h * 0.38, h, lean))),
      ),
  ],
  'stone-stronghold': [
    'Stone stronghold',
    () =>
      onLand(
        pair(44, -10, () => [menhir(50, between(130, 160)), slit(-4, -104, 14)]),
        house(130, 62, 'battlements', { wall: stone, skin: 'masonry', d: 8, front: gate() }),
        pair(82, 6, () => boulder(64, 84)),
      ),
  ],
  stonehenge: [
    'Stone circle',
    () => [
      wash(oval(4, 0, 132, 54), '#2b241c22'),
      [270, 222, 318, 178, 2].map(degrees => at(...polar(degrees, 96, 40), trilithon())),
      at(0, 6, block(36, 10, 12, stone)),
      [140, 40, 105, 72].map(degrees => at(...polar(degrees, 96, 46), menhir(19, between(30, 44)))),
    ],
  ],
  'suspended-stonebridge': [
    'Floating stone bridge 1',
    () => [pair(104, 0, () => floatingRock(76)), slabs(6, () => 6)],
  ],
  'suspended-stonebridge2': [
    'Floating stone bridge 2',
    () => [
      at(-104, 30, floatingRock(80, pine())),
      at(108, -34, floatingRock(84, trilithon(40))),
      slabs(7, x => 4 - x * 0.45),
    ],
  ],
  'suspended-stonebridge3': [
    'Floating stone bridge 3',
    () => [
      pair(100, 0, () => floatingRock(90)),
      at(0, 6, archBridge(170, 52, 1)),
      at(0, 50, cloud(90, 22)),
    ],
  ],
  'uplifted-ground': [
    'Uplifted ground',
    () =>
      onLand(
        at(44, -6, turn(9, crag(96, 92, at(6, 0, pine(), 0.7), { foot: 0.95, fill: rock }))),
        at(-46, 2, turn(-8, crag(90, 52, bush(), { foot: 0.95, fill: rock }))),
        rubble(190),
      ),
  ],
}
