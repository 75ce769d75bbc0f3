/*
 * Checks how typed text becomes colour entries, how a typed opacity is applied, and which colour
 * the popover opens with.
 */
import { expect, test } from 'vitest'
import { colorWithOpacity, entriesOf, openedEntries, typedEntries } from './color-entries'

/**
 * The starting colour for the typing cases, so a result of #000000 there means that the old colour
 * was kept.
 */
const black = entriesOf('#000000')

test.each([
  ['#abc', { digits: 'ABC', color: '#AABBCC' }],
  ['#AABBCCDD', { digits: 'AABBCCDD', color: '#AABBCCDD' }],
  // half typed: the last whole colour stays
  ['abcde', { digits: 'ABCDE', color: '#000000' }],
])('typing %j leaves %j', (text, entries) => {
  expect(typedEntries(black, text)).toEqual(entries)
})

// Out of range numbers are clamped and fractions rounded: 49.6 becomes 50 percent, alpha 80.
test.each([
  ['150', '#AABBCCFF'],
  ['-3', '#AABBCC00'],
  ['49.6', '#AABBCC80'],
  ['', '#AABBCC'],
  ['half', '#AABBCC'],
])('an opacity typed as %j gives %j', (text, color) => {
  expect(colorWithOpacity('#AABBCC', text)).toBe(color)
})

test('opening shows the value, else what was typed, else black', () => {
  expect(openedEntries('#fff', black).digits).toBe('FFFFFF')
  expect(openedEntries(null, { color: '#000000', digits: 'ABC' }).digits).toBe('AABBCC')
  expect(openedEntries('red', { color: '#000000', digits: 'AB' }).digits).toBe('000000')
})
