import { expect, it } from 'vitest'
import { loadHyphenator, resolveHyphenationLocale, SOFT_HYPHEN } from './hyphenation'

it.each([
  ['en_GB', 'en-gb'],
  ['en-AU', 'en'],
  ['de-CH', 'de'],
  ['pt-BR', 'pt'],
  ['sv', 'en'],
  ['constructor', 'en'],
])('hyphenates %s by the patterns of %s', (tag, locale) => {
  expect(resolveHyphenationLocale(tag)).toBe(locale)
})

it.each([
  ['an understanding', 'an un|der|stand|ing'],
  ['Understanding something', 'Understanding something'],
  [
    'www.example.org/understanding understanding@example.org',
    'www.example.org/understanding understanding@example.org',
  ],
  [`un${SOFT_HYPHEN}do understanding`, 'un|do understanding'],
])('hyphenates %j', async (text, expected) => {
  const { hyphenateText } = await loadHyphenator('en')
  expect(hyphenateText(text).replaceAll(SOFT_HYPHEN, '|')).toBe(expected)
})
