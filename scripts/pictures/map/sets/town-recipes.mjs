/*
 * Supplies the building blocks for town pictures: makers of draw functions, ready option objects
 * and two landmarks. `around` and `plain` only return a function, so the town, and with it the
 * landmark, is built when the picture is drawn. The landmark is passed as a function that has not
 * been called, such as `greatDome`, and the option objects go in as `options`.
 */
import { house } from '../parts/houses.mjs'
import { church } from '../parts/monuments.mjs'
import { tower } from '../parts/towers.mjs'
import { town } from '../parts/towns.mjs'
import { at } from '../pen/marks.mjs'

/** A town whose landmark is drawn by `drawLandmark`. */
export const around = (drawLandmark, style, count, options) => () =>
  town(style, count, { ...options, landmark: drawLandmark() })

/**
 * `options` is handed on as it is, so leaving it out passes undefined to `town`; in `around` it is
 * spread, which turns undefined into no options.
 */
export const plain = (style, count, options) => () => town(style, count, options)

/**
 * Copies the style with one field replaced, so the style passed in keeps its own tint. The copy is
 * shallow: nested values are still shared with the original.
 */
export const retinted = (style, tint) => ({ ...style, tint })

/**
 * Unlike `around` and `plain`, this builds the town at once and returns the drawing, so it has to
 * be called inside a draw function. The options are fixed; only the size can be changed, and `at`
 * is used for its scale alone, with no shift.
 */
export const cluster = (style, count, scale = 0.7) =>
  at(0, 0, town(style, count, { trees: 0, tall: 0.3 }), scale)

/**
 * Option objects like this one are shared by whoever imports them. To combine two, spread them
 * into a new object, as in `{ ...walled, ...village }`, and do not change them in place.
 */
export const walled = { walls: 'stone' }

export const fenced = { walls: 'wood' }

export const village = { tall: 0, trees: 0.3 }

/**
 * The offset of -60 equals the height of the house, so the dome rests on its flat roof; change
 * both together. The drum is 66 wide on a base of 84, which leaves a ledge on both sides.
 */
export const greatDome = () => [
  house(84, 60, 'flat', { d: 8 }),
  at(2, -60, tower(66, 26, 'dome', { taper: 1 })),
]

export const highChurch = () => at(0, 0, church(), 1.15)
