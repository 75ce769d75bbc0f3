/*
 * Checks how found words are marked and found again, in snippets and in plain text. The cases
 * write square brackets for the private characters U+E000 and U+E001, which open and close a match
 * in a snippet, and swap them in before each call. The last group needs no such marks: it renders
 * the highlighted text and reads its mark elements back as brackets.
 */
import { renderToStaticMarkup } from 'react-dom/server'
import { describe, expect, it } from 'vitest'
import { highlightQueryMatches } from './highlight-query-matches'
import { beginNearMatch, findShownWords, splitSnippetHighlights } from './search-snippet'

describe('words found in a text', () => {
  // A star stands for a highlighted run. Marks without a partner still split the text but never
  // show up in it, and empty runs are left out.
  it.each([
    ['[Crow]n of the north', ['*Crow', 'n of the north']],
    ['no marks', ['no marks']],
    ['', []],
    ['[]', []],
    ['x]y', ['x', 'y']],
    ['[a[b]', ['*a', '*b']],
    ['🦉[🦉]', ['🦉', '*🦉']],
  ])('come apart in the snippet %j', (snippet, runs) => {
    const marked = snippet.replaceAll('[', '\uE000').replaceAll(']', '\uE001')
    expect(
      splitSnippetHighlights(marked).map(run => (run.highlighted ? `*${run.text}` : run.text)),
    ).toEqual(runs)
  })

  // Of the 108 characters before the far match 37 stay, beginning with a whole word. Where no
  // blank offers such a beginning, everything before the match goes.
  it.each([
    ['a match near the start', 'The [bells] of the harbour', 'The [bells] of the harbour'],
    [
      'one far behind',
      `${'Rain fell. '.repeat(9)}Then the [bells]`,
      '...fell. Rain fell. Rain fell. Then the [bells]',
    ],
    ['one behind a text without blanks', `${'雨'.repeat(60)}[鐘]`, '...[鐘]'],
    ['no match', 'word '.repeat(30), 'word '.repeat(30)],
  ])('stand near the start of the snippet: %s', (_, snippet, shown) => {
    const marked = snippet.replaceAll('[', '\uE000').replaceAll(']', '\uE001')
    expect(beginNearMatch(marked).replaceAll('\uE000', '[').replaceAll('\uE001', ']')).toBe(shown)
  })

  // Words that stand together as in the query win over an earlier single match, so "said ann"
  // skips the first Ann. In another order only the first match counts. The passage runs on from
  // there, and a long one ends after a whole word.
  it.each([
    ['He was asleep.\n\nThen [Lee] stood...', 'Lee', 'Lee', 'Lee stood'],
    ['So [Ann] met [Anna]\n\n[said] [Ann].', 'said ann', 'said Ann', 'said Ann.'],
    ['An [old] dog, a [harbour]', 'harbour old', 'old', 'old dog, a harbour'],
    [`[Lee] ${'waited '.repeat(20)}`, 'lee', 'Lee', `Lee ${'waited '.repeat(10).trim()}`],
  ])('are found again from %j, for %j', (snippet, query, words, passage) => {
    const marked = snippet.replaceAll('[', '\uE000').replaceAll(']', '\uE001')
    expect(findShownWords(marked, query)).toEqual({ words, passage })
  })

  // At the same place the longer term wins: "an and" marks "and" in Bandit, not "an". Signs such
  // as the bracket are taken literally, and a blank query marks nothing.
  it.each([
    ['Crown of Mirrors', 'mir crown', '[Crown] of [Mir]rors'],
    ['Bandit and Fan', 'an and', 'B[and]it [and] F[an]'],
    ['Harbour', '  ', 'Harbour'],
    ['Who (else)?', '( *', 'Who [(]else)?'],
    ['Nothing', 'here', 'Nothing'],
  ])('are marked in %j for %j', (text, query, expected) => {
    const markup = renderToStaticMarkup(highlightQueryMatches(text, query))
    expect(markup.replaceAll('<mark>', '[').replaceAll('</mark>', ']')).toBe(expected)
  })
})
