/*
 * Checks the tint of a strong red on a light and on a dark surface: its lightness moves slightly
 * towards that of the text, and the text on it keeps a contrast of at least 4.5.
 */
import { getColorContrast } from '@themes/color/contrast'
import { parseOklch } from '@themes/color/read-color'
import { expect, it } from 'vitest'
import { noteTintColors } from './note-tint'

const lightnessOf = (color: string) => parseOklch(color)!.channels[0]

it.each([
  [{ background: '#faf9f5', foreground: '#222222' }, -0.04],
  [{ background: '#222833', foreground: '#eeeeee' }, 0.04],
])('on %j a tint stays near the surface and its text is readable', (surface, shift) => {
  const { background, text } = noteTintColors('#FF0000', surface)!
  // One digit of precision accepts a difference of less than 0.05.
  expect(lightnessOf(background) - lightnessOf(surface.background)).toBeCloseTo(shift, 1)
  expect(getColorContrast(text, background)).toBeGreaterThanOrEqual(4.5)
  expect(noteTintColors(null, surface)).toBeUndefined()
})
