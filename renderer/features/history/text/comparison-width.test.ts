/*
 * Checks the steps of widthAfterKey around the least open width, where 30 narrows to 25 but 29
 * closes.
 */
import { expect, test } from 'vitest'
import { widthAfterKey } from './comparison-width'

test.each([
  ['ArrowLeft', 0, 25],
  ['ArrowLeft', 72, 75],
  ['ArrowRight', 30, 25],
  ['ArrowRight', 29, 0],
  ['Enter', 10, 75],
  [' ', 40, 0],
  ['[', 40, null],
])('%j at %i percent gives %j', (key, percent, width) => {
  expect(widthAfterKey(key, percent)).toBe(width)
})
