/*
 * Builds drawings of people for a map, as a table from key to title and draw function. Several
 * start from the shared robed body or a ready figure and then lay clothes, headgear and gear over
 * it at offsets that fit its pose. The arms go to robed as a path string or as the shared
 * raisedArms, so a thing held in the hand has coordinates of its own that must follow the end of
 * that path. No state is kept between calls.
 */
import { shield, standard } from '../parts/craft.mjs'
import { arches } from '../parts/facades.mjs'
import { brazier, crate } from '../parts/furnishings.mjs'
import { onLand } from '../parts/scenery.mjs'
import { crownOfGold, plinth, raisedArms, robed, tentacle } from '../parts/statuary.mjs'
import { cone, dome } from '../parts/towers.mjs'
import { figure } from '../pen/figure.mjs'
import { at, flip, limb, line, pair, shape, solid, stretch, turn } from '../pen/marks.mjs'
import { rect } from '../pen/outlines.mjs'
import {
  accent,
  gold,
  iron,
  paper,
  snow,
  soot,
  stone,
  straw,
  tints,
  wood,
} from '../pen/palette.mjs'

/**
 * In the archer, string and bow both run from 22,-112 to 22,-12, and the arm ends at x 31, close
 * to the bow's middle at x 33, so the three must move together. The ancient king is built standing
 * and then turned by -90 degrees: his crown at 0,-96 goes to -96,0, which the scale of 1.1 and the
 * offset 54,-12 bring to about -52,-12, still over the 130 wide plinth. That is why the offset
 * places his feet, not his middle.
 */
export const characters = {
  'horrors-king': [
    'King of horrors',
    () =>
      onLand(
        tints.violet,
        [-1, 1].map(side => [
          at(side * 24, 0, tentacle(84, side)),
          at(side * 44, 2, tentacle(52, side)),
        ]),
        at(0, 0, robed({ robe: soot, arms: raisedArms }), 1.3),
        at(0, -100, figure('crowned-skull', 48)),
      ),
  ],
  knight: ['Knight', () => onLand(figure('mounted-knight', 140), at(-12, -62, shield(), 0.85))],
  'nomadic-merchant': [
    'Nomadic merchant',
    () =>
      onLand(
        tints.teal,
        figure('camel', 130, straw),
        at(-14, -72, [
          shape('M-24 -24h44l-3 30h-38z', accent, line('M-24 -2h44', 1.4, gold)),
          at(-2, -24, crate(22)),
          at(-28, 6, figure('amphora', 26, wood)),
        ]),
        line('M56 -108Q64 -70 72 -48', 0.6),
        at(84, 4, [robed({ arms: 'M9 -74Q18 -62 15 -52' }), at(0, -94, dome(20, 12, snow))], 0.88),
      ),
  ],
  shepherdess: [
    'Shepherdess',
    () =>
      onLand(
        tints.slate,
        at(-48, -4, figure('sheep', 52, snow)),
        limb('M28 2V-104c0 -18 20 -18 18 -2', 3, 3, wood),
        robed({ hasHair: true, arms: 'M9 -74Q16 -60 26 -62' }),
        shape('M-7 -54h14l5 36h-24z', snow, [], 0.6),
        at(0, -95, cone(34, 9, straw)),
        at(56, 10, flip(figure('sheep', 42, snow))),
      ),
  ],
  'standard-bearer': [
    'Standard bearer',
    () =>
      onLand(
        tints.crimson,
        at(26, 0, standard(160, 64)),
        robed({ robe: iron, arms: 'M9 -74Q16 -60 25 -64' }),
        shape('M-8 -76h16l4 50h-24z', accent, line('M0 -68v26M-6 -60h12', 1.2, paper), 0.7),
        at(0, -92, dome(18, 12, iron)),
        at(-24, -36, shield()),
      ),
  ],
  tombofanancientking: [
    'Tomb of an ancient king',
    () =>
      onLand(
        plinth(
          130,
          34,
          at(
            54,
            -12,
            turn(-90, [
              stretch(0.75, 1, robed({ robe: stone, skin: stone })),
              at(0, -96, crownOfGold()),
            ]),
            1.1,
          ),
        ),
        at(0, -6, arches(120, 0, 12, 22)),
        pair(90, 8, brazier, 1.3),
        tints.fire,
      ),
  ],
  archer: [
    'Archer',
    () =>
      onLand(
        tints.moss,
        at(
          -12,
          -56,
          turn(-18, [line('M-3 0v-44M1 0v-47M5 0v-43', 0.8), solid(rect(0, 0, 13, 34), wood)]),
        ),
        robed({ arms: 'M9 -74Q20 -62 31 -62' }),
        line('M22 -112V-12', 0.45),
        limb('M22 -112Q44 -62 22 -12', 3.5, 3.5, wood),
        solid('M-12 -93L2 -108L13 -94z', accent),
        limb('M2 -100q8 -4 12 -14', 4, 1, snow),
      ),
  ],
}
