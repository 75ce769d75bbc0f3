/*
 * Measures the step-based matcher against the browser's own: equal matches for supported
 * expressions, an end for those that make backtracking explode, and an error for the rest.
 */
import { expect, test } from 'vitest'
import { compileExpression } from './bounded-expression'

const find = (source: string, text: string) => compileExpression(source, 'iu', ['', ''])(text)

const TEXT = 'Nineteen bells, 19 BELLS; a 🔔 (or two)… “aaab” abab\nsaid Éa [sic].'

test.each([
  'bells?',
  '\\b\\w+\\s+\\w+\\b',
  '(ab|a)(b|ab)*',
  '(?:a|aa)+?b',
  '(?<pair>ab){2}|a{1,2}',
  'e{2,}|l{1,2}?',
  '“.*?”|\\(.*\\)',
  '[^\\]a-z ]+',
  '^\\p{L}+|\\.$',
  '\\u{1F514}|\\x41\\u0062',
  'a*',
  '(?<!a|\\p{Lu})b|bells(?![,.])',
  '\\w+(?=\\))',
  'a*b|a',
  '.',
])('%s finds what the browser finds', source => {
  // Empty matches are left out because `findAll` records a match only if it has a length; `a*` has
  // many without one.
  const expected = [...TEXT.matchAll(new RegExp(source, 'giu'))]
    .filter(([words]) => words !== '')
    .map(({ index, 0: words }) => ({ from: index, to: index + words.length }))
  expect(expected).not.toEqual([])
  expect(find(source, TEXT)).toEqual(expected)
})

test.each(['((a+))+b', '(a|aa)*b', '.*.*.*.*.*.*b', '(a*)*b', `${'a?'.repeat(40)}a{40}b`])(
  '%s comes to an end',
  source => expect(find(source, 'a'.repeat(20_000))).toEqual([]),
)

test.each(['(', 'a**', '(a+)\\1', '(?=(a+)+b)', '(a)(?=\\1)', '((){9999}){9999}'])(
  '%s is refused',
  source => {
    // The last source is valid, but its nested counts exceed the limit on steps.
    expect(() => find(source, TEXT)).toThrow()
  },
)
