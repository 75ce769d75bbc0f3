/*
 * Builds drawings of machines and working buildings as nested lists of marks around a local
 * origin, with the ground at y 0 and height running into negative y. Most measures are shares of a
 * size passed in, so a drawing keeps its proportions when that size changes. Lists are painted in
 * order, so a later mark covers an earlier one. Larger drawings place smaller ones, from here or
 * from sibling modules, with `at` and `turn`.
 */
import { spread, times } from '../pen/chance.mjs'
import { at, ball, dot, limb, line, shape, solid, turn, wash } from '../pen/marks.mjs'
import { oval, polar, rect } from '../pen/outlines.mjs'
import { bark, gold, ink, paper, snow, wood } from '../pen/palette.mjs'
import { skins } from './facades.mjs'
import { crate } from './furnishings.mjs'
import { post } from './scenery.mjs'
import { dome, tower } from './towers.mjs'

/**
 * Forty rim points stand 9 degrees apart, two at full radius and then two at 0.8 of it, which
 * gives ten teeth. A change to 40 must keep 40 times 9 at 360, and a multiple of four, or the last
 * tooth will not meet the first.
 */
export function gear(r, fill = gold) {
  const teeth = times(40, i => polar(i * 9, i % 4 < 2 ? r : r * 0.8))
  return solid(
    teeth,
    fill,
    [
      line(oval(0, 0, r * 0.58), 0.5),
      times(6, i => dot(...polar(i * 60, r * 0.38), r * 0.1)),
      dot(0, 0, r * 0.12),
    ],
    0.12,
  )
}

/**
 * The inner oval is reversed so that it winds against the outer one, which under a nonzero fill
 * rule leaves a hole between the spokes. Four full-width lines, 45 degrees apart, make the eight
 * spokes.
 */
export const wheel = (x, y, r) =>
  at(x, y, [
    shape([oval(0, 0, r), oval(0, 0, r * 0.76).toReversed()], bark, [], 0.8),
    times(4, i => turn(i * 45 + 10, line(`M${-r * 0.8} 0H${r * 0.8}`, 0.75))),
    shape(oval(0, 0, r * 0.17), wood, [], 0.7),
  ])

/**
 * Both hands are one stroke, down from the top to the centre and out to the lower right, so the
 * clock shows about four o'clock.
 */
export const clock = r =>
  shape(oval(0, 0, r), snow, line(`M0 ${-r * 0.7}V0l${r * 0.5} ${r * 0.3}`, 0.8))

/**
 * Each sail is drawn upright and then turned. The extra 32 degrees keep the four from standing as
 * a plain cross, and the spar runs 5% past the cloth.
 */
export const sails = r =>
  times(4, i =>
    turn(i * 90 + 32, [
      shape(
        `M0 ${-r * 0.2}h${r * 0.26}V${-r}H0z`,
        paper,
        [skins.logs(r, r * 0.6), line(`M${r * 0.13} 0V${-r}`, 0.4)],
        0.8,
      ),
      line(`M0 0V${-r * 1.05}`, 1.3),
    ]),
  )

/**
 * The hub sits at the tower's full height of 84, so sails of 70 clear the ground. Change the two
 * heights together.
 */
export const windmill = () => [
  tower(56, 84, 'cone', { taper: 0.62, hasDoor: true, isBlind: true }),
  at(-4, -84, [sails(70), ball(0, 0, 5, wood)]),
]

/**
 * The rope drops to half the height, and the crate's foot is at 0.38 of it with a size of 0.13.
 * Those shares add up to 0.51, so load and rope meet at any `h`.
 */
export const crane = (h = 110) => [
  line(`M0 ${-h}L${h * 0.55} ${-h * 0.92}V${-h * 0.5}`, 0.6),
  post(0, 0, h, 6),
  limb(`M-14 ${-h * 0.5}L${h * 0.58} ${-h * 0.94}`, 6, 4, wood),
  at(h * 0.55, -h * 0.38, crate(h * 0.13)),
]

/**
 * The extra post closes the far end: a width of 72 gives 72 / 24 + 1 = 4 posts. Only whole storeys
 * of 26 get a brace and a plank, so a height of 60 has two.
 */
export const scaffold = (w, h) => [
  spread(Math.round(w / 24) + 1, -w / 2, w / 2, x => post(x, 3, h + 8, 3)),
  times(Math.floor(h / 26), i => [
    line(`M${-w / 2} ${-i * 26}l24 -26`, 0.6),
    shape(rect(0, -i * 26 - 24, w + 10, 3.5), wood, [], 0.6),
  ]),
]

export const telescope = (length = 80) =>
  turn(48, [
    limb(`M0 0V${-length}`, length * 0.13, length * 0.2, gold, 14),
    shape(oval(0, -length, length * 0.11, length * 0.04), ink),
  ])

/**
 * The dark slit is painted over the dome and before the telescope, so the tube seems to come out
 * of it.
 */
export const observatory = (w = 76) => [
  tower(w, w * 0.6, 'none', { taper: 0.96, hasDoor: true }),
  at(0, -w * 0.6, [
    dome(w, w * 0.52),
    wash(`M2 0Q4 ${-w * 0.3} 0 ${-w * 0.52}q${w * 0.22} 4 ${w * 0.26} ${w * 0.52}z`),
    at(w * 0.12, -w * 0.24, telescope(w * 0.75)),
  ]),
]
