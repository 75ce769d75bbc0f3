/*
 * Holds the drawings of factories, forges, chimneys and machines, keyed by name, each a label with
 * a function that composes the picture when called. Parts are placed around a shared origin: x 0
 * is the middle, y 0 the ground, and negative y is up. They are handed to `onLand` in paint order,
 * back to front, often after a tint that sets the mood. Three small helpers and a factory hall
 * cover what several pictures repeat, while the rest comes straight from the part modules. Some
 * sizes are drawn at random inside the functions, so repeated calls can differ.
 */
import { sword } from '../parts/craft.mjs'
import { door, gate, skins, slit } from '../parts/facades.mjs'
import { barrel, crate } from '../parts/furnishings.mjs'
import { block, house, shack } from '../parts/houses.mjs'
import { clock, crane, gear, observatory, scaffold, wheel } from '../parts/machines.mjs'
import { stoneRing, vortex } from '../parts/monuments.mjs'
import { boulder } from '../parts/mountains.mjs'
import { crystals, flame, onLand, post, rays, smoke, sparkles } from '../parts/scenery.mjs'
import { hornedSkull, plinth, tusks } from '../parts/statuary.mjs'
import { steam } from '../parts/styles.mjs'
import { chimney, dome, runes, tower } from '../parts/towers.mjs'
import { castle } from '../parts/towns.mjs'
import { stake } from '../parts/walls.mjs'
import { between, spread } from '../pen/chance.mjs'
import { figure } from '../pen/figure.mjs'
import {
  at,
  ball,
  dot,
  limb,
  line,
  mirrored,
  pair,
  shaded,
  shape,
  solid,
  turn,
  wash,
} from '../pen/marks.mjs'
import { rect } from '../pen/outlines.mjs'
import {
  accent,
  gold,
  iron,
  paper,
  rock,
  snow,
  soot,
  stone,
  tints,
  water,
  wood,
} from '../pen/palette.mjs'

/**
 * Both widths are 9, so a pipe keeps its thickness, unlike the tank's gun, which passes 14 and 17
 * to the same `limb`. The path is in the coordinates of the picture, so it has to be changed by
 * hand when the building beside it moves. For the crystal factory, 'M-66 -34h-20v36' leaves the
 * wall at x -66, runs left to -86 and drops from y -34 to 2, just past the ground line. Where both
 * sides need a pipe, the caller wraps it in `mirrored`.
 */
const pipe = path => limb(path, 9, 9, iron, 8)
/**
 * The size is the only thing that varies, and placing is left to the caller. The forges and the
 * smithy use it at very different scales: 38 and 46 for a tool standing on the ground beside the
 * building, 86 for the centrepiece that `plinth` carries. A change to the figure or its colour
 * therefore shows in three pictures.
 */
const anvil = size => figure('anvil', size, iron)
/**
 * The flame comes after the door so that it is painted over the dark opening. Its size is 0.8 of
 * the height of the door, which leaves room under the top edge: `furnace(46, 48)` asks for a flame
 * of 38.4. Both marks stand on y 0, so the pair can be passed as the front of a house or put among
 * the skins of a block without moving it. Where the wall bulges towards the viewer, as on the
 * round towers, callers lower it a little with `at`, by 5 or 9.
 */
const furnace = (w, h) => [door(w, h), at(0, 0, flame(h * 0.8))]

/** A hall with a saw-tooth roof. */
const factoryHall = (w, h, fill = stone) => [
  spread(Math.round(w / 34), 17 - w / 2, w / 2 - 17, x =>
    at(x, -h, [shaded('M17 0V-20l12 -5V-5z', water), shape('M-17 0L17 -20V0z', accent)]),
  ),
  shaded(`M${w / 2} 0l12 -5v${-h}l-12 5z`, fill),
  shape(rect(0, 0, w, h), fill, [skins.grid(w, h), door(18, 22)]),
]

/**
 * Order within an entry is depth: the old factory lists its chimneys before the hall so that the
 * hall hides their feet, and the castle does the same to its big gears. `rect` takes the middle of
 * its bottom edge, so the prison window `rect(x, -54, 22, 22)` reaches from y -54 up to -76. Its
 * bars run from -78 to -52 at x - 5 and x + 5, overshooting the window by 2 at both ends. In the
 * gold mine, the nugget at x -1 sits at -40 instead of -34, which heaps the load up in the middle.
 */
export const industry = {
  'arcade-machine': [
    'Arcade machine',
    () =>
      onLand(
        tints.violet,
        shaded('M30 0l22 -10V-140L30 -132z', accent),
        shape('M-30 -132h60l22 -8h-60z', accent),
        shape('M-30 0V-54l-8 -4l8 -16V-132H30V-74l-6 16l6 4V0z', accent, [
          shape(rect(0, -114, 52, 14), gold),
          shape(rect(0, -76, 48, 34), water, at(0, -84, figure('spaceship', 20))),
          shape('M-38 -58l8 -14h60l-6 14z'),
          shape(rect(0, -18, 20, 22), iron),
          dot(6, -65, 2.5),
          dot(16, -65, 2.5),
        ]),
        line('M-16 -64v-10', 1.2),
        ball(-16, -76, 4, gold),
      ),
  ],
  'barbarian-steam-tank': [
    'Barbarian steam tank',
    () =>
      onLand(
        tints.rust,
        at(-48, -58, chimney(16, 44, iron)),
        limb('M20 -82l72 -12', 14, 17, iron, 16),
        at(0, -62, [tusks(22, 44), dome(70, 38)]),
        at(0, -26, block(140, 38, 8, wood, skins.planks(140, 38), 10)),
        [-46, -34, -22].map(y => at(66, y, turn(90, stake(26)))),
        [-48, 0, 48].map(x => at(x, -20, gear(22, iron))),
      ),
  ],
  'construction-site': [
    'Construction site',
    () =>
      onLand(
        at(44, -10, crane(140)),
        house(100, 60, 'ruin', { skin: 'masonry' }),
        at(-6, 6, scaffold(110, 80)),
        at(76, 12, crate()),
        at(-76, 12, block(26, 12, 9, stone)),
      ),
  ],
  enchantedforge: [
    'Enchanted forge 1',
    () =>
      onLand(
        tints.violet,
        at(0, -60, chimney(36, 50, stone, 'masonry')),
        block(
          100,
          64,
          16,
          stone,
          [
            skins.masonry(100, 64),
            furnace(46, 48),
            runes(-36, -10, 46, 4, accent),
            runes(36, -10, 46, 4, accent),
          ],
          10,
        ),
        at(-56, 16, anvil(46)),
        at(0, -80, sparkles(74, 50, 5)),
      ),
  ],
  enchantedforgealternate: [
    'Enchanted forge 2',
    () =>
      onLand(
        tints.teal,
        pair(64, -2, () => crystals(64)),
        at(4, -118, rays(26, 48)),
        at(4, -72, sword(84)),
        plinth(74, 18, anvil(86)),
      ),
  ],
  goldmine: [
    'Gold mine',
    () =>
      onLand(
        boulder(210, 130),
        wash(rect(-10, 0, 56, 60)),
        [-40, 20].map(x => post(x, 2, 64, 9)),
        shape(rect(-10, -58, 82, 10), wood),
        line('M-26 0L-8 26M2 0L34 26M-20 8h32M-14 17h38', 0.9),
        at(62, 18, [
          [-12, 10, -1].map(x => at(x, x === -1 ? -40 : -34, boulder(20, 15, gold))),
          at(0, -10, block(40, 24, 6, iron, [], -5)),
          wheel(-13, -7, 8),
          wheel(13, -7, 8),
        ]),
        [
          [-66, -34],
          [30, -90],
          [-22, -92],
          [-72, 12],
        ].map(([x, y]) => at(x, y, boulder(14, 11, gold))),
      ),
  ],
  'high-fantasy-factory': [
    'Crystal factory',
    () =>
      onLand(
        tints.violet,
        at(-44, -30, tower(28, 84, 'crystal')),
        at(44, -30, chimney(22, 90, paper)),
        house(140, 52, 'dome', { skin: 'arcade', d: 16 }),
        pipe('M-66 -34h-20v36'),
        at(84, 8, crystals(38)),
      ),
  ],
  'industrial-smokestack-01': [
    'Industrial smokestack',
    () => onLand(at(0, -24, chimney(30, 130, accent, 'masonry')), block(48, 28, 12, stone, door())),
  ],
  'mechanical-castle': [
    'Mechanical castle',
    () =>
      onLand(
        at(-56, -100, gear(38)),
        at(60, -84, gear(30, iron)),
        castle(steam, { towers: 3, h: 140, tallCap: 'smoke' }),
        at(0, -70, clock(14)),
        pair(48, -16, () => gear(14)),
      ),
  ],
  'medieval-smokestack': [
    'Medieval smokestack',
    () =>
      onLand(
        tints.fire,
        tower(60, 116, 'smoke', { wall: stone, taper: 0.42, isBlind: true }),
        at(0, 5, furnace(22, 30)),
        at(-44, 6, barrel()),
      ),
  ],
  'medieval-transdimensional-industrial-complex': [
    'Portal works',
    () =>
      onLand(
        tints.violet,
        at(0, -56, stoneRing(50, vortex(46), iron)),
        pair(84, -14, () => chimney(22, between(90, 120), stone, 'masonry')),
        mirrored(pipe('M52 -100H82')),
        pair(52, 0, () => house(70, 40, 'side', { skin: 'timber', d: 16 })),
        at(0, 6, house(40, 50, 'battlements', { d: 8 })),
      ),
  ],
  'modern-smokestack': [
    'Modern smokestack',
    () =>
      onLand(
        tints.crimson,
        tower(26, 160, 'smoke', { wall: snow, taper: 0.7, skin: 'plain', isBlind: true }),
        [-146, -116].map(y => solid(rect(0, y + 10, 19.5, 15), accent)),
        at(26, 4, house(56, 26, 'flat', { skin: 'glass', d: 20 })),
      ),
  ],
  'old-factory': [
    'Old factory',
    () =>
      onLand(at(-44, -20, chimney(22, 110)), at(-10, -20, chimney(18, 84)), factoryHall(140, 46)),
  ],
  'orcish-factory-1': [
    'Orcish factory 1',
    () =>
      onLand(
        tints.crimson,
        pair(34, -30, () => chimney(24, between(70, 100), soot)),
        house(124, 50, 'battlements', { wall: rock, skin: 'masonry', front: furnace(36, 38) }),
        at(0, 6, tusks(28, 56)),
      ),
  ],
  'orcish-factory-2': [
    'Orcish factory 2',
    () =>
      onLand(
        tints.rust,
        at(48, -56, gear(36, iron)),
        at(-50, -6, turn(-7, chimney(24, 116, soot))),
        shack(110, 50),
        at(-4, -54, hornedSkull(40)),
        pipe('M56 -24h26v26'),
        at(-72, 10, barrel()),
      ),
  ],
  'orcish-factory-3': [
    'Orcish factory 3',
    () =>
      onLand(
        tints.fire,
        pair(70, -2, () => tower(32, 64, 'horns', { wall: rock })),
        mirrored(pipe('M26 -56H58')),
        tower(92, 104, 'smoke', { wall: iron, taper: 0.4, skin: 'bands', isBlind: true }),
        at(0, 9, furnace(36, 44)),
      ),
  ],
  smithy: [
    'Smithy',
    () =>
      onLand(
        at(46, -8, chimney(26, 76, stone, 'masonry')),
        house(92, 40, 'side', {
          wall: stone,
          skin: 'masonry',
          d: 20,
          front: [at(16, 0, furnace(34, 30)), slit(-26, -14, 12)],
        }),
        at(-34, 18, anvil(38)),
        at(58, 12, barrel()),
      ),
  ],
  'steampunk-prison': [
    'Steam prison',
    () =>
      onLand(
        tints.rust,
        at(0, -112, gear(34)),
        at(-40, -60, chimney(16, 60, iron)),
        house(120, 88, 'battlements', {
          wall: iron,
          d: 12,
          front: [
            gate(30, 38),
            [-38, 0, 38].map(x =>
              shape(rect(x, -54, 22, 22), gold, line(`M${x - 5} -78v26m10 0v-26`, 1.1)),
            ),
          ],
        }),
        pair(76, 4, () => tower(28, 70, 'lantern', { wall: iron })),
      ),
  ],
  'steampunk-university': [
    'Steam university',
    () =>
      onLand(
        tints.teal,
        at(-66, -46, observatory(48)),
        at(70, -40, chimney(16, 56, rock)),
        at(40, -76, gear(24)),
        house(180, 52, 'flat', { wall: stone, skin: 'arcade', d: 12 }),
        at(0, 4, [tower(44, 112, 'dome', { hasDoor: true, isBlind: true }), at(0, -86, clock(15))]),
      ),
  ],
  'victorian-smokestack': [
    'Victorian smokestack',
    () =>
      onLand(
        at(4, -146, smoke(22, rock)),
        at(0, -34, block(32, 104, 9, accent, skins.masonry(32, 104), 5)),
        at(0, -134, block(34, 11, 9, stone)),
        house(56, 38, 'flat', { wall: stone, skin: 'arcade', d: 18 }),
      ),
  ],
}
