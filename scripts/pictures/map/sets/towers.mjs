/*
 * Draws towers of many kinds, from lighthouses and wizards' homes to crystal spires, as a table of
 * picture keys, each with a label and a function that builds the picture on demand. Stacked towers
 * are made in two ways: `tiers` takes a list of rows, bottom stage first, with options for the
 * whole stack, while other entries place each `tower` by hand with `at`, where every offset has to
 * match the height of the stage below. The outermost call sets the scene: `onLand` or `onWater`,
 * or a bare list for the two pictures that bring their own ground. Nothing is kept between calls.
 */
import { door, slit } from '../parts/facades.mjs'
import { brazier } from '../parts/furnishings.mjs'
import { house, shack } from '../parts/houses.mjs'
import { clock, crane, observatory } from '../parts/machines.mjs'
import { menhir, pyramid, rubble, vortex } from '../parts/monuments.mjs'
import { crag, floatingRock } from '../parts/mountains.mjs'
import {
  birds,
  cloud,
  crystals,
  flame,
  onLand,
  onWater,
  pennant,
  pond,
  rays,
  smoke,
  sparkles,
} from '../parts/scenery.mjs'
import { crownOfGold, hornedSkull, skull, tusks } from '../parts/statuary.mjs'
import { spiralTower, tiers, tower } from '../parts/towers.mjs'
import { bush, creeper } from '../parts/trees.mjs'
import { jitter, times } from '../pen/chance.mjs'
import { figure } from '../pen/figure.mjs'
import { at, ball, limb, line, pair, shape, solid, turn, warp, wash } from '../pen/marks.mjs'
import { arc, oval, rect } from '../pen/outlines.mjs'
import {
  accent,
  gold,
  iron,
  rock,
  sand,
  snow,
  soot,
  stone,
  tints,
  water,
  wood,
} from '../pen/palette.mjs'
import { cheeseHoles, logs } from './building-recipes.mjs'

/**
 * Heights of stacked pieces are worked out by hand. In `cheese-tower` the stages are 36 high and
 * 38 apart, so the fourth starts at -114 and ends at -150, just where the pennant stands. In
 * `horrificwastetower` five shacks shrink from 70 to 34 wide and rise 31 each, the last at -124,
 * with the smoke above at -160. The `warp` in `old-wizard-tower` moves only x: nothing at y 0,
 * about 8 to the left near y -75, about 3 at -132. Its creeper stays outside the warp, so its path
 * must be fitted to the bent wall by hand.
 */
export const towers = {
  'alchemical-lighthouse': [
    'Alchemical lighthouse',
    () =>
      onWater(
        tints.teal,
        crag(
          80,
          26,
          tower(48, 110, 'battlements', {
            taper: 0.65,
            hasDoor: true,
            top: [
              at(0, -32, rays(34, 62, 18)),
              solid('M-6 -72v20A22 22 0 1 0 6 -52v-20z', snow, shape(rect(0, -6, 60, 26), accent)),
            ],
          }),
          { turf: stone },
        ),
      ),
  ],
  'cheese-tower': [
    'Cheese tower',
    () =>
      onLand(
        [90, 76, 62, 48].map((w, i) =>
          at(jitter(5), -i * 38, [
            tower(w, 36, 'none', { wall: gold, taper: 1, skin: 'plain', isBlind: true }),
            cheeseHoles(w - 18, 18),
            door(i ? 8 : 18, i ? 14 : 28, 0, i ? -8 : 9),
          ]),
        ),
        at(0, -150, pennant()),
      ),
  ],
  darkwizardtower: [
    'Dark wizard’s tower',
    () =>
      onLand(
        tints.violet,
        at(-34, -84, [
          limb('M30 34Q0 30 0 0', 12, 18, iron),
          tower(22, 36, 'spire', { wall: iron }),
        ]),
        tower(58, 150, 'spire', { wall: iron, taper: 0.6, hasDoor: true }),
        at(52, -170, figure('bat', 36, soot)),
        rubble(80, 4),
      ),
  ],
  'dimensional-tower': [
    'Dimensional tower',
    () =>
      onLand(
        tints.violet,
        at(0, -176, vortex(52, 30)),
        tower(52, 58, 'none', { hasDoor: true }),
        at(10, -76, tower(42, 34, 'none')),
        at(-6, -126, tower(34, 30, 'battlements')),
        at(0, -110, sparkles(56, 44)),
      ),
  ],
  'domed-tower': [
    'Domed tower',
    () =>
      onLand(
        tints.teal,
        tiers([
          [62, 70, 'battlements'],
          [48, 62, 'dome'],
        ]),
      ),
  ],
  'elven-lookout': [
    'Elven lookout',
    () =>
      onLand(
        tints.teal,
        tiers([[40, 84, 'saucer']], { wall: snow, taper: 0.4, skin: 'bands' }),
        at(0, -92, tower(22, 30, 'bud', { wall: snow })),
        creeper('M-18 2C30 -20 -30 -44 10 -72', 3, 8, 12),
      ),
  ],
  eviltower: [
    'Evil tower',
    () =>
      onLand(
        tints.fire,
        at(0, -164, flame(64)),
        tower(70, 160, 'spikes', { wall: soot, taper: 0.62, hasDoor: true, isBlind: true }),
        at(0, -96, hornedSkull(44)),
        slit(0, -56, 18),
        pair(44, 6, () => tower(24, 48, 'spikes', { wall: soot })),
      ),
  ],
  'fantasy-stellar-observatory': [
    'Stellar observatory',
    () =>
      onLand(
        tints.slate,
        at(0, -100, sparkles(76, 46, 5)),
        at(-52, -2, house(50, 28, 'side')),
        observatory(84),
      ),
  ],
  fantasylighthouse: [
    'Lighthouse',
    () =>
      onWater(
        crag(104, 24, [
          at(30, -2, house(36, 22, 'side', { d: 16 })),
          at(-14, 2, tower(46, 116, 'lantern', { taper: 0.62, skin: 'bands', hasDoor: true })),
        ]),
      ),
  ],
  horrificwastetower: [
    'Tower of waste',
    () => [
      tints.swamp,
      pond(84),
      times(5, i => at(jitter(9), -i * 31, turn(jitter(7), shack(70 - i * 9, 30)))),
      at(8, -160, smoke(16, rock)),
      limb('M-26 -76q-24 0 -24 20', 9, 9, iron),
      limb('M-50 -56V4', 6, 11, water),
      at(42, 12, skull(22)),
      tints.rust,
    ],
  ],
  'metaphysical-tower': [
    'Metaphysical tower',
    () => [
      tints.teal,
      wash(oval(0, 26, 44, 8), '#2b241c33'),
      at(0, -34, floatingRock(84, [], stone)),
      at(0, -34, tower(42, 110, 'none', { taper: 0.7, hasDoor: true })),
      [-70, -112].map(y => line(arc(0, y, 48, 12, -55, 235), 1.4, accent)),
      at(0, -180, [rays(22, 38), ball(0, 0, 16, accent)]),
    ],
  ],
  'neolithic-cult-tower': [
    'Neolithic cult tower',
    () =>
      onLand(
        tints.fire,
        tiers(
          [
            [92, 46, 'none'],
            [68, 42, 'none'],
            [46, 36, 'none'],
          ],
          { wall: stone, taper: 0.86, isBlind: true },
        ),
        at(0, -124, flame(38)),
        at(0, -54, hornedSkull(30)),
        pair(66, 8, () => menhir(18, 42)),
      ),
  ],
  'old-wizard-tower': [
    'Old wizard’s tower',
    () =>
      onLand(
        tints.slate,
        warp(
          (x, y) => [x + Math.sin(y / 48) * 8, y],
          [
            at(30, -78, tower(20, 28, 'hat')),
            tower(52, 132, 'hat', { wall: stone, taper: 0.78, hasDoor: true }),
          ],
        ),
        creeper('M-24 4Q-34 -30 -14 -76', 3, 9, 13),
      ),
  ],
  'orcish-high-tower': [
    'Orcish high tower',
    () =>
      onLand(
        tints.crimson,
        tiers(
          [
            [64, 62, 'spikes'],
            [46, 60, 'spikes'],
            [34, 50, 'horns'],
          ],
          { wall: rock },
        ),
        at(0, 8, tusks(34, 50)),
      ),
  ],
  princesstower: [
    'Princess’s tower',
    () =>
      onLand(
        tints.rose,
        tower(36, 130, 'none', { wall: snow, taper: 0.8 }),
        at(0, -124, tower(50, 34, 'flag', { wall: snow, taper: 1 })),
        limb('M-4 -136C-20 -110 6 -90 -12 -46', 7, 3, gold, 4),
        pair(26, 6, () => bush(15)),
      ),
  ],
  'royal-belfry': [
    'Royal belfry',
    () =>
      onLand(
        tints.slate,
        house(48, 116, 'battlements', {
          d: 18,
          front: [door(16, 26), at(0, -84, clock(14)), slit(0, -42, 16)],
        }),
        at(4, -120, tower(36, 10, 'belfry', { isBlind: true })),
        at(4, -232, crownOfGold()),
      ),
  ],
  'slavic-tower': [
    'Slavic tower',
    () =>
      onLand(
        tints.ochre,
        tiers(
          [
            [56, 64, 'battlements'],
            [40, 44, 'onion'],
          ],
          { wall: snow },
        ),
      ),
  ],
  'slavic-tower-2': [
    'Slavic log tower',
    () =>
      onLand(
        tints.moss,
        tower(52, 72, 'none', { ...logs, hasDoor: true }),
        at(0, -68, tower(62, 26, 'cone', { ...logs, taper: 1 })),
        at(0, -146, tower(14, 18, 'onion', { wall: wood, isBlind: true })),
      ),
  ],
  'tall-skinny-tower': [
    'Tall thin tower',
    () => onLand(tower(28, 200, 'turret', { taper: 0.8, hasDoor: true }), at(26, -150, birds())),
  ],
  towerofbabel: [
    'Tower of Babel',
    () =>
      onLand(
        at(50, -176, cloud(80, 20)),
        spiralTower(200, 200, 7, { wall: sand, top: at(0, -10, crane(40)) }),
        at(-58, -128, cloud(76, 18)),
      ),
  ],
  toweroftrials: [
    'Tower of trials',
    () =>
      onLand(
        tints.fire,
        tiers(
          [
            [84, 46, 'battlements'],
            [66, 46, 'battlements'],
            [50, 46, 'battlements'],
            [34, 42, 'fire'],
          ],
          { wall: stone },
        ),
        pair(58, 10, brazier),
      ),
  ],
  triangularcrytower: [
    'Triangular crystal tower',
    () =>
      onLand(
        tints.ice,
        pyramid(84, 190, accent, [door(16, 28, -8, 8), slit(-3, -66, 14), slit(-1, -106)]),
        pair(48, 8, () => crystals(44)),
      ),
  ],
  triangulardiamondtower: [
    'Triangular diamond tower',
    () =>
      onLand(
        tints.ice,
        pyramid(96, 140, snow, [door(18, 28, -8, 8), slit(-3, -62, 14)]),
        at(0, -168, [
          rays(32, 48),
          shape(
            'M0 24L-26 -6L-14 -20H14L26 -6z',
            accent,
            line('M-26 -6H26M0 24L-9 -6L0 -20L9 -6z', 0.5),
          ),
        ]),
      ),
  ],
  triangularmedtower: [
    'Triangular stone tower',
    () =>
      onLand(
        at(0, -164, pennant()),
        pyramid(100, 168, stone, [
          door(18, 30, -10, 8),
          slit(-16, -50, 12),
          slit(2, -50, 12),
          slit(-3, -86, 12),
        ]),
        at(0, -112, pyramid(44, 56, accent)),
      ),
  ],
  'clock-tower': [
    'Clock tower',
    () =>
      onLand(
        tints.teal,
        house(42, 124, 'hip', {
          d: 20,
          pitch: 1.5,
          skin: 'masonry',
          front: [door(), slit(0, -48, 14), at(0, -100, clock(15))],
        }),
      ),
  ],
  'beacon-tower': [
    'Beacon tower',
    () => onLand(tints.fire, crag(84, 34, tower(40, 60, 'fire', { wall: stone, hasDoor: true }))),
  ],
}
