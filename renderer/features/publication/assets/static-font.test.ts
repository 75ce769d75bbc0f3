import { readFileSync } from 'node:fs'
import { create, type Font } from 'fontkit'
import { expect, test } from 'vitest'
import { makeStaticFont } from './static-font'

test('a static font draws and sets a text like its variable font at that weight', () => {
  const file = readFileSync(
    'node_modules/@fontsource-variable/nunito/files/nunito-latin-wght-normal.woff2',
  )
  const bold = (create(file) as Font).getVariation({ wght: 700 })
  const made = create(makeStaticFont(file, 700, 'Nunito-700')) as Font
  expect(made.postscriptName).toBe('Nunito-700')
  expect(made.variationAxes).toEqual({})
  const shapesIn = (font: Font) =>
    font.layout('Übel, AVAST!').glyphs.map(({ id, advanceWidth, path }) => ({
      id,
      width: Math.round(advanceWidth),
      outline: path.commands.map(({ command, args }) => [command, ...args.map(Math.round)]),
    }))
  expect(shapesIn(made)).toEqual(shapesIn(bold))
})
