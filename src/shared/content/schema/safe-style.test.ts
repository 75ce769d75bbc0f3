/*
 * Feeds `safeStyleValue` values it must return unchanged, then values for which it must return
 * null.
 */
import { expect, it } from 'vitest'
import { safeStyleValue } from './safe-style'

it.each([
  'Times New Roman, serif',
  '"Crimson Text", serif',
  '18px',
  'rgb(10 20 30 / 50%)',
  'color-mix(in srgb, var(--muted) 35%, transparent)',
  '100%',
])('takes %s', value => {
  expect(safeStyleValue(value)).toBe(value)
})

// In CSS the escape `\3b` is a semicolon, so a backslash is refused even where no semicolon can be
// seen.
it.each([
  'serif; background-image: url(https://example.com/seen)',
  'x; position: fixed',
  'url(https://example.com/seen)',
  '"open, serif',
  'a } body { display: none',
  '\\3b color: red',
  '  ',
  7,
  null,
])('refuses %s', value => {
  expect(safeStyleValue(value)).toBeNull()
})
