/*
 * Draws things that stand in yards and squares, built from the shapes of houses, towers and
 * scenery. They rest on the origin and are painted from back to front.
 */
import { between, jitter } from '../pen/chance.mjs'
import { at, line, shape, solid, turn } from '../pen/marks.mjs'
import { arc, arch, oval } from '../pen/outlines.mjs'
import { accent, iron, paper, stone, water, wood } from '../pen/palette.mjs'
import { skins } from './facades.mjs'
import { block } from './houses.mjs'
import { flame, jet, post } from './scenery.mjs'
import { column, dome } from './towers.mjs'

/**
 * `middle` is placed on the water and painted before the front wall, which hides whatever hangs
 * below the near rim. The wall joins two half ovals that run in opposite directions, as its
 * outline would cross itself otherwise.
 */
export const basin = (rx, h = 14, middle = [], fill = water) => [
  shape(oval(0, -h, rx, rx * 0.32), paper),
  shape(oval(0, -h, rx * 0.84, rx * 0.25), fill, [], 0.7),
  at(0, -h, middle),
  solid(
    [...arc(0, 0, rx, rx * 0.32, 0, 180), ...arc(0, -h, rx, rx * 0.32, 180, 0)],
    stone,
    at(0, rx * 0.3, skins.masonry(rx * 2, h * 2)),
  ),
]

/**
 * A basin within a basin: the upper one has 0.45 of the radius, 25.2 for 56, and stands 34 above
 * the lower water.
 */
export const fountain = (rx = 56) =>
  basin(rx, 12, [column(34, 11), at(0, -34, basin(rx * 0.45, 6, jet(rx * 0.9, rx * 0.6)))])

export const well = () => [
  basin(32, 22),
  [-28, 28].map(x => post(x, -20, 52, 6)),
  line('M-28 -58h64v9M0 -58v14', 1),
  solid('M-7 -45h14l-2 12h-10z', wood),
  solid('M-42 -68L-28 -94H28L42 -68z', accent, at(0, -68, skins.logs(60, 26))),
]

export const brazier = () => [
  at(0, -24, flame(24)),
  post(0, 0, 20, 5, iron),
  solid('M-11 -26h22q-2 9 -11 9t-11 -9', iron),
]

/**
 * The tilt and the choice between cross and slab are drawn anew at each call.
 */
export const gravestone = () =>
  turn(
    jitter(9),
    between(0, 1) < 0.4
      ? shape('M-3 0v-16h-7v-6h7v-7h6v7h7v6h-7v16z', stone)
      : solid(arch(0, 0, 17, 24), stone, line('M-4 -15h7M-4 -10h7', 0.5)),
  )

export const barrel = () =>
  solid('M-7 0Q-11 -10 -7 -20H7Q11 -10 7 0z', wood, line('M-10 -6h20M-10 -14h20', 0.55))

export const crate = (w = 20) =>
  block(w, w, w * 0.35, wood, line(`M${-w / 2} 0l${w} ${-w}m${-w} 0l${w} ${w}`, 0.55))

export const parasol = () => [line('M0 0V-34', 0.9), at(0, -30, dome(36, 13))]
