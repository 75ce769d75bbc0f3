/*
 * Draws statues, body parts and emblems that stand alone or serve as ornaments on other drawings.
 * Several are drawn at one fixed size in plain numbers and scaled at the end, so their inner
 * coordinates must be changed in that unscaled space. Symmetric parts are given for one side and
 * mirrored. Painting order hides the joints: roots and wrists are drawn before the part that
 * covers them.
 */
import { figure } from '../pen/figure.mjs'
import { at, ball, dot, limb, line, mirrored, shape, solid, wash } from '../pen/marks.mjs'
import { along, oval, symmetric } from '../pen/outlines.mjs'
import { accent, gold, paper, snow, stone } from '../pen/palette.mjs'
import { skins } from './facades.mjs'
import { block } from './houses.mjs'

/**
 * The footing is 7 high from y 5, so its top is at -2, where the main block stands. `top` is set 2
 * above that block's front edge and a little to the right, which puts it on the visible upper
 * face.
 */
export const plinth = (w, h, top, fill = stone) => [
  at(0, 5, block(w * 1.25, 7, w * 0.2, fill)),
  at(0, -2, block(w, h, w * 0.18, fill, skins.masonry(w, h))),
  at(w * 0.08, -h - 4, top),
]

/** A robed person, 100 high. `arms` are path data for the right arm; the left one mirrors it. */
export function robed({
  robe = accent,
  arms = 'M9 -74Q22 -58 4 -52',
  hasHair = false,
  skin = paper,
} = {}) {
  // A fold is narrow at the belt and wide at the hem: -10 starts at x -4 and ends at -15.
  const folds = [-10, -2, 7].map(x => line(`M${x * 0.4} -52Q${x} -25 ${x * 1.5} 0`, 0.45))
  // Hair comes first so the robe and head cover its inner part. It is gold only on the default
  // skin and otherwise takes the skin's colour, so a stone figure stays all stone. The hand sits
  // on the last point of the `arms` path, so a new path moves it along.
  return [
    hasHair &&
      solid('M-9 -94Q0 -106 9 -94Q12 -80 16 -68H-16Q-12 -80 -9 -94', skin === paper ? gold : skin),
    solid(symmetric('M0 2Q-14 3 -22 0Q-12 -30 -8 -56L-12 -76L-3 -81'), robe, [
      folds,
      line('M-9 -55h18', 0.8),
    ]),
    mirrored([limb(arms, 8, 5.5, robe), ball(...along(arms, 2)[1], 3.2, skin)]),
    shape(
      oval(0, -89, 7, 8.5),
      skin,
      [dot(-2.8, -90, 0.9), dot(2.8, -90, 0.9), line('M-2 -85h4', 0.4)],
      0.85,
    ),
  ]
}

/**
 * For the `arms` option of `robed`; the hands end at -98, level with the top of the head.
 */
export const raisedArms = 'M9 -75Q26 -76 29 -98'

export const crownOfGold = () => shape('M-8 0l-3 -13l6 6l5 -9l5 9l6 -6l-3 13z', gold, [], 0.7)

/**
 * The lids' control points at 0.52 of the width make an opening 0.26 high on each side, so the
 * iris of 0.21 fits without touching them.
 */
export const eye = (w, iris = accent) =>
  shape(`M${-w / 2} 0Q0 ${-w * 0.52} ${w / 2} 0Q0 ${w * 0.52} ${-w / 2} 0`, snow, [
    shape(oval(0, 0, w * 0.21), iris, [], 0.7),
    wash(oval(0, 0, w * 0.06, w * 0.16)),
  ])

/**
 * Drawn for a width of 50, with brows that reach 25 to each side, and then scaled.
 */
export const face = (w, isAngry = true) =>
  at(
    0,
    0,
    [
      mirrored([
        wash(isAngry ? 'M5 -4L22 -13Q22 2 5 -4' : 'M7 -6Q15 2 23 -6Q15 -2 7 -6'),
        line(isAngry ? 'M3 -8L25 -19' : 'M5 -13q10 -6 19 0', 0.9),
      ]),
      line('M-2 -4l-5 17h12', 0.7),
      wash(isAngry ? 'M-15 30Q0 12 15 30Q0 24 -15 30' : 'M-11 22Q0 30 11 22Q0 25 -11 22'),
    ],
    w / 50,
  )

export const skull = (size, fill = paper) => figure('death-skull', size, fill)

/**
 * `side` of -1 flips every bend. The eight suckers skip the root and stop before the tip,
 * shrinking from 0.032 to 0.0145 of the height; about five more would bring their radius to zero.
 */
export const tentacle = (h, side = 1, fill = accent) => {
  const path = `M0 0C${side * h * 0.4} ${-h * 0.3} ${-side * h * 0.25} ${-h * 0.6} ${side * h * 0.1} ${-h * 0.92}c${side * h * 0.15} ${-h * 0.12} ${side * h * 0.32} ${h * 0.08} ${side * h * 0.14} ${h * 0.15}`
  return [
    limb(path, h * 0.2, 1, fill),
    along(path, 13)
      .slice(1, 9)
      .map(([x, y], i) => shape(oval(x, y, h * (0.032 - i * 0.0025)), paper, [], 0.4)),
  ]
}

/**
 * The tusk bows outwards and its tip comes back past its root: `x` 20 and height 34 put the tip at
 * 13.2.
 */
export const tusks = (x, h, fill = paper) =>
  mirrored(limb(`M${x} 0Q${x + h * 0.4} ${-h * 0.6} ${x - h * 0.2} ${-h}`, h * 0.16, 0.5, fill, 12))

/** A raised hand on its wrist; `palm` is drawn in its hollow. */
export function stoneHand(size, palm = []) {
  const finger = (x, tipX, tipY) => [
    ball(tipX, tipY, 6, stone),
    limb(`M${x} -60L${tipX} ${tipY}`, 15, 12, stone, 20),
  ]
  // Fingers and thumb come before the palm, which hides where they begin.
  const hand = [
    finger(21, 31, -100),
    finger(8, 13, -119),
    finger(-6, -6, -124),
    finger(-19, -25, -115),
    ball(-48, -72, 6.5, stone),
    limb('M-14 -34Q-40 -44 -48 -72', 22, 13, stone, 30),
    solid('M-19 0L-17 -22Q-30 -40 -27 -72Q2 -80 29 -68Q32 -38 18 -22L20 0z', stone, [
      line('M-22 -58Q-4 -50 -4 -28M-18 -64Q6 -56 24 -60', 0.45),
      at(0, -50, palm),
    ]),
  ]
  // The longest finger ends at -124 with a tip of radius 6, so the unscaled hand is 130 high.
  return at(0, 0, hand, size / 130)
}

/**
 * The horns are painted first so that the skull covers their roots.
 */
export const hornedSkull = size => [
  at(0, -size * 0.55, tusks(size * 0.28, size * 0.62)),
  skull(size * 0.8),
]

export const bone = length => [
  [-length, 0].map(y => [-4, 4].map(x => shape(oval(x, y, 5)))),
  limb(`M0 0V${-length}`, 7, 7, paper),
]
