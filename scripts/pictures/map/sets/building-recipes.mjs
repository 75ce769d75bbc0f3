/*
 * House options to spread into a call, and a hole pattern, for the sets in this folder.
 */
import { between } from '../pen/chance.mjs'
import { shaded } from '../pen/marks.mjs'
import { oval, scatter } from '../pen/outlines.mjs'
import { stone, straw, wood } from '../pen/palette.mjs'

export const timber = { skin: 'timber', hasSmoke: true }

export const logs = { wall: wood, skin: 'logs' }

export const masonry = { wall: stone, skin: 'masonry' }

/**
 * Scatter works around the origin, so each hole moves up by half of `h` to lie on a wall that
 * stands on the ground.
 */
export const cheeseHoles = (w, h) =>
  scatter(9, w / 2, h / 2, 24).map(([x, y]) => shaded(oval(x, y - h / 2, between(4, 8)), straw))
