/*
 * Draws two kinds of pictures: portals, which stand on the ground through onLand, and round
 * medallions centred on 0, 0 for portraits and map markers. The medallions share their frames, and
 * each recipe supplies only what goes inside. That content is handed to the inner oval instead of
 * being listed after it, so its coordinates count from the centre of the medallion.
 */
import { sailingShip } from '../parts/craft.mjs'
import { door, skins, stairs } from '../parts/facades.mjs'
import { brazier } from '../parts/furnishings.mjs'
import { rubble, stoneRing, vortex } from '../parts/monuments.mjs'
import { boulder } from '../parts/mountains.mjs'
import { onLand } from '../parts/scenery.mjs'
import { crownOfGold } from '../parts/statuary.mjs'
import { obelisk, tower } from '../parts/towers.mjs'
import { wall } from '../parts/walls.mjs'
import { jitter } from '../pen/chance.mjs'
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
  solid,
  turn,
} from '../pen/marks.mjs'
import { along, arch, oval, rect, star } from '../pen/outlines.mjs'
import { accent, bark, gold, iron, paper, rock, stone, tints, water } from '../pen/palette.mjs'

/**
 * The gold oval is 10 units larger than the inner one in both directions, and that difference is
 * the frame. The portrait parts are painted in the order given, from back to front.
 */
const cameo = (...portrait) => [
  shape(oval(0, 0, 66, 82), gold),
  shape(oval(0, 0, 56, 72), water, portrait),
]

/**
 * The neck opening reaches up to y = 30. The jester's chin at 37 overlaps it, but the queen's face
 * ends at 26, which is why her portrait adds a separate neck to bridge the gap.
 */
const shoulders = () => solid('M-52 80Q-46 34 0 30Q46 34 52 80z', accent)

/**
 * One radius makes a circle; the step from 62 to 52 leaves a rim 10 wide.
 */
const marker = (...emblem) => [shape(oval(0, 0, 62), accent), shape(oval(0, 0, 52), paper, emblem)]

/**
 * The boulder ring skips the first sample of its oval, since a closed outline begins and ends at
 * one point and would get two stones there. In the petrified portal each limb ends 8 units past
 * the middle, so the mirrored halves overlap at the top. The capital marker puts a star with the
 * radii 76 and 60 behind the disc of 62: the disc hides the notches and only the tips show.
 */
export const portalsAndMarkers = {
  'dimensional-portal': [
    'Ring portal',
    () =>
      onLand(tints.violet, at(0, -16, stoneRing(60, vortex(54))), at(0, 8, stairs(110, 22, 70))),
  ],
  'dimensional-portal2': [
    'Arch portal',
    () =>
      onLand(
        tints.teal,
        solid(arch(0, 0, 110, 150), stone, skins.masonry(110, 150), 0.1),
        shape(arch(0, 0, 72, 128), accent, at(0, -62, vortex(60, 76))),
        at(0, 12, stairs(110, 12, 84)),
        pair(74, 8, brazier, 1.3),
      ),
  ],
  'interdimensional-portal': [
    'Interdimensional portal',
    () =>
      onLand(
        tints.violet,
        at(0, -84, [
          vortex(44, 70),
          along(oval(0, 0, 60, 84), 12)
            .slice(1)
            .map(([x, y]) => at(x, y, turn(jitter(60), boulder(20)))),
        ]),
        pair(80, 6, () => obelisk(22, 90, iron)),
      ),
  ],
  'jester-portrait': [
    'Jester’s portrait',
    () => [
      tints.crimson,
      cameo(
        shoulders(),
        shape('M-34 34l8 22l14 -14l12 20l12 -20l14 14l8 -22z', gold),
        solid(
          oval(0, 8, 24, 29),
          paper,
          [pair(10, 4, () => dot(0, 0, 2.4)), line('M-13 18q13 16 26 0M0 6l-3 9h5', 0.8)],
          0.14,
        ),
        mirrored([limb('M10 -12Q30 -52 44 -16', 22, 3, accent), ball(44, -12, 5, gold)]),
        limb('M0 -12Q-4 -46 8 -56', 22, 3, gold),
        ball(10, -58, 5, accent),
        limb('M-25 -8Q0 -18 25 -8', 8, 8, gold),
      ),
    ],
  ],
  'petrified-portal-2': [
    'Petrified portal',
    () =>
      onLand(
        at(0, -66, vortex(46, 64, rock)),
        mirrored(limb('M56 4C80 -60 50 -120 -8 -140', 34, 10, stone, 6)),
        rubble(150),
      ),
  ],
  portmarker01: [
    'Port marker, anchor',
    () => [tints.slate, marker(at(0, 38, figure('anchor', 72, accent)))],
  ],
  portmarker02: [
    'Port marker, ship',
    () => marker(shape(rect(0, 60, 120, 34), water), at(-4, 34, sailingShip(), 0.42)),
  ],
  'queen-portrait': [
    'Queen’s portrait',
    () => [
      tints.violet,
      cameo(
        solid('M-26 -14Q0 -50 26 -14Q30 20 40 48H-40Q-30 20 -26 -14', bark),
        shoulders(),
        shape('M-8 18v14l-12 4Q0 60 20 36l-12 -4v-14z'),
        solid(
          oval(0, 0, 20, 26),
          paper,
          [
            mirrored([line('M4 -4q5 -5 11 0M4 -10q6 -4 12 -1', 0.6), dot(9, -3, 2)]),
            line('M0 -2l-2 9h4', 0.5),
            shape('M-6 14q6 -4 12 0q-6 6 -12 0', accent, [], 0.4),
          ],
          0.12,
        ),
        at(0, -20, crownOfGold(), 2.1),
        ball(0, 47, 4, gold),
      ),
    ],
  ],
  vintagecitymarkers01: [
    'City marker',
    () =>
      marker(
        at(0, 34, [
          at(0, -8, tower(24, 44, 'cone')),
          pair(26, 0, () => tower(18, 34, 'cone')),
          wall(44, 20, paper, door()),
        ]),
      ),
  ],
  vintagecitymarkers02: [
    'Capital marker',
    () => [
      tints.crimson,
      shape(star(16, 76, 60), gold),
      marker(shape(star(5, 44, 18), accent, shadow('M0 -50V0L50 50V-50z'))),
    ],
  ],
}
