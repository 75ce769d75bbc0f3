/*
 * Checks how stored content becomes plain text and a word count. One sample chapter is read twice,
 * with default and with changed options; a table of raw column values then goes through both the
 * text reader and the word counter.
 */
import { describe, expect, it } from 'vitest'
import {
  countWordsInContent,
  richContentToPlainText,
  safeExtractTextFromContent,
} from './plain-text'

const block = (type: string, ...content: (string | object)[]) => ({
  type,
  content: content.map(each => (typeof each === 'string' ? { type: 'text', text: each } : each)),
})
const mention = { type: 'entityMention', attrs: { entityId: 5, labelSnapshot: 'Alice Grey' } }

const chapter = block(
  'doc',
  block('entityHeading', 'Storm'),
  block('paragraph', 'Wind, ', mention, { type: 'hardBreak' }, 'rain.'),
  block('paragraph'),
  block('codeBlock', 'x = 1'),
  block('verse', block('bulletList', block('listItem', block('paragraph', 'One')))),
)

describe('plain text', () => {
  it('reads blocks, mentions and breaks, also inside nodes it does not know', () => {
    // The title is dropped, the empty paragraph adds no separator, and the list item is found
    // although nothing handles "verse" by name.
    expect(richContentToPlainText(chapter, 'asWritten')).toBe(
      'Wind, Alice Grey\nrain.\n\nx = 1\n\nOne',
    )
  })

  it('follows its options, and calls people by the names it is given', () => {
    const names = { concept: { 5: 'Al' }, segment: {}, alias: {} }
    // The separator stands between blocks only: the hard break in the first paragraph stays a line
    // feed.
    const options = { blockSeparator: '|', keepTitle: true, skipCode: true }
    expect(richContentToPlainText(chapter, names, options)).toBe('Storm|Wind, Al\nrain.|One')
  })

  // "12" is valid JSON but stays text, while "null" counts as empty. The last row is cut off
  // inside its title: the salvaged words become a title again, which is left out, hence no words.
  it.each([
    [null, '', 0],
    ['', '', 0],
    ['Once upon a time', 'Once upon a time', 4],
    ['null', '', 0],
    ['12', '12', 1],
    [JSON.stringify(block('doc', block('paragraph', mention))), 'Alice Grey', 2],
    [block('doc', block('entityHeading', 'Storm')), '', 0],
    [
      '{"type":"doc","content":[{"type":"entityHeading","content":[{"type":"text","text":"Ebb',
      '',
      0,
    ],
  ])('reads %j as a column holds it', (content, text, words) => {
    expect(safeExtractTextFromContent(content, 'asWritten')).toBe(text)
    expect(countWordsInContent(content)).toBe(words)
  })
})
