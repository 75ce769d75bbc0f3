/*
 * Checks which colour words get for print, depending on their own colour, their highlight and the
 * background of their table cell.
 */
import { node, paragraph, text, withAttrs } from '@shared/content/testing/documents'
import { expect, test } from 'vitest'
import { withInkOnPaper } from './ink-on-paper'

/**
 * Not quite white and black, so that a colour that was kept can be told from the pure `#ffffff`
 * and `#000000` chosen for a highlight.
 */
const white = '#f5f5f5'
const black = '#262626'

test.for([
  { words: 'white', color: white, printed: '#8c8c8c' },
  { words: 'dark', color: black, printed: black },
  { words: 'unmarked', printed: undefined },
  { words: 'plain on a black highlight', highlight: black, printed: '#ffffff' },
  { words: 'plain on a white highlight', highlight: white, printed: '#000000' },
  { words: 'white on a black highlight', color: white, highlight: black, printed: white },
])('$words words are printed in $printed', ({ color, highlight, printed }) => {
  // The font size is there to show that other attributes of the mark outlive a change of colour.
  const marks = [
    ...(color ? [{ type: 'textStyle', attrs: { color, fontSize: '20px' } }] : []),
    ...(highlight ? [{ type: 'highlight', attrs: { color: highlight } }] : []),
  ]
  const [block] = withInkOnPaper([paragraph(text('Ebb', ...marks))])
  const shown = block!.content![0]!.marks ?? []
  const style = shown.find(({ type }) => type === 'textStyle')
  // With `printed` undefined there must be no text style at all. Words without a colour of their
  // own get one that holds the colour alone.
  expect(style?.attrs).toEqual(printed && { color: printed, ...(color && { fontSize: '20px' }) })
  expect(shown.some(({ type }) => type === 'highlight')).toBe(Boolean(highlight))
})

test('white words in a dark table cell are printed in white', () => {
  const words = paragraph(text('Ebb', { type: 'textStyle', attrs: { color: white } }))
  const cell = withAttrs({ cellBackground: black }, node('tableCell', words))
  // The whole cell is compared, so nothing in it may change. On bare paper the same words become
  // `#8c8c8c`.
  expect(withInkOnPaper([cell])).toEqual([cell])
})
