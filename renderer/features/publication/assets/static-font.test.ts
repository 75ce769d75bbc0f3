/*
 * Checks the fonts that `makeStaticFont` writes and the two steps of geometry behind them. One
 * test reads a real variable font and compares glyphs with what fontkit draws for the same weight;
 * the others use shapes whose right result is known beforehand, a quarter circle and a square with
 * a hole.
 */
import { readFileSync } from 'node:fs'
import { create, type Font } from 'fontkit'
import { expect, test } from 'vitest'
import { boldOutlines } from './bold-outlines'
import { makeStaticFont, quadraticCurves } from './static-font'

test('a static font draws and sets a text like its variable font at that weight', () => {
  const file = readFileSync(
    'node_modules/@fontsource-variable/nunito/files/nunito-latin-wght-normal.woff2',
  )
  const bold = (create(file) as Font).getVariation({ wght: 700 })
  const made = create(makeStaticFont(file, 700, 'Nunito-700')) as Font
  expect(made.postscriptName).toBe('Nunito-700')
  expect(made.variationAxes).toEqual({})
  // Both sides are rounded because the made font stores whole units, while a variation can have
  // fractions.
  const shapesIn = (font: Font) =>
    font.layout('Übel, AVAST!').glyphs.map(({ id, advanceWidth, path }) => ({
      id,
      width: Math.round(advanceWidth),
      outline: path.commands.map(({ command, args }) => [command, ...args.map(Math.round)]),
    }))
  expect(shapesIn(made)).toEqual(shapesIn(bold))
})

test('the curves of a PostScript font keep their form', () => {
  // With these control points, the cubic curve follows a quarter circle of radius 500 around the
  // origin.
  const round = 0.5523 * 500
  const curves = quadraticCurves({ x: 500, y: 0 }, [500, round, round, 500, 0, 500])
  let [x, y] = [500, 0]
  // Four numbers make a curve, its control point and its end; it starts where the one before
  // ended.
  for (let at = 0; at < curves.length; at += 4) {
    const [controlX, controlY, endX, endY] = curves.slice(at) as [number, number, number, number]
    // A quadratic curve is at (start + 2 × control + end) / 4 halfway, which has to lie on the
    // circle too.
    const middle = Math.hypot((x + 2 * controlX + endX) / 4, (y + 2 * controlY + endY) / 4)
    expect(Math.abs(middle - 500)).toBeLessThan(0.5)
    ;[x, y] = [endX, endY]
  }
  expect([x, y].map(Math.round)).toEqual([0, 500])
})

test('a bold letter grows outwards and into its holes, whichever way its outlines run', () => {
  const square = (from: number, to: number) =>
    [
      [from, from],
      [to, from],
      [to, to],
      [from, to],
    ].map(([x = 0, y = 0]) => ({ x, y, isOnCurve: true }))
  // The hole runs against the outer square, which is what makes it shrink from 30–70 to 35–65
  // while the square grows.
  const letter = [square(0, 100), square(30, 70).reverse()]
  const grown = [square(-5, 105), square(35, 65).reverse()]
  expect(boldOutlines(letter, 5)).toEqual(grown)
  // some fonts have an outline without any extent, for which a browser would refuse them
  expect(boldOutlines([...letter, square(50, 50)], 5)).toEqual(grown)
  // Turning every contour flips the sign of the total area, and with it the side to which points
  // move.
  const turned = letter.map(contour => contour.toReversed())
  expect(boldOutlines(turned, 5)).toEqual(grown.map(contour => contour.toReversed()))
})
