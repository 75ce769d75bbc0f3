/*
 * Checks that `tokenValue` brings shortened CSS values into the stored form, and that a radius it
 * can't use, such as a `calc()`, becomes the default token.
 */
import { DEFAULT_THEME_TOKENS } from '@themes/theme/default-tokens'
import { expect, it } from 'vitest'
import { tokenValue } from './read-theme-tokens'

it.each([
  ['radius', ' 8px', '8px'],
  ['radius', '.25rem', '0.25rem'],
  ['radius', '0', '0px'],
  ['radius', 'calc(1rem + 2px)', DEFAULT_THEME_TOKENS.radius],
  ['primary', 'oklch(50% .1 30)', 'oklch(0.5 0.1 30)'],
  ['primary', '', DEFAULT_THEME_TOKENS.primary],
] as const)('reads the %s "%s" of a minified style sheet as %s', (token, css, value) => {
  expect(tokenValue(token, css)).toBe(value)
})
