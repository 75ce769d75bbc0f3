/*
 * Checks three helpers that read note and chapter content: a bounded excerpt, a one-line label,
 * and a merge of an old separate title into the text. Content goes in as node trees, JSON strings
 * or plain text, since stored values come in each of these forms. The small builders below make
 * the trees.
 */
import { describe, expect, it } from 'vitest'
import { buildSegmentPlanningProjection, getBoundedRichTextExcerpt } from './excerpt'
import { deriveNoteLabel } from './note-label'
import { mergeNoteTitleIntoContent } from './note-title'

const block = (type: string, ...words: string[]) => ({
  type,
  content: words.map(text => ({ type: 'text', text })),
})
const doc = (...content: object[]) => ({ type: 'doc', content })

describe('getBoundedRichTextExcerpt', () => {
  const chapter = doc(
    block('entityHeading', 'Storm'),
    block('codeBlock', 'x = 1'),
    block('paragraph', 'Wind and ', 'rain.'),
    { type: 'paragraph', content: [{ type: 'entityMention', attrs: { labelSnapshot: 'Wren' } }] },
  )

  // The heading and the code block yield no pieces. The paragraph yields "Wind and ", "rain." and
  // a blank line, which the projection collapses to one space.
  it('holds the words of the text, without title and code', () => {
    expect(getBoundedRichTextExcerpt(chapter, 'asWritten', 100)).toBe('Wind and rain.\n\nWren')
    expect(buildSegmentPlanningProjection(JSON.stringify(chapter), 'asWritten')).toEqual({
      planning_excerpt: 'Wind and rain. Wren',
    })
  })

  it('looks at nothing beyond its length', () => {
    // Reading the content throws, so the test fails if the walk goes on after the first 30 letters
    // have filled the 10 asked for.
    const trap = {
      type: 'paragraph',
      get content(): never {
        throw new Error('looked')
      },
    }
    const long = doc(block('paragraph', 'a'.repeat(30)), trap)
    expect(getBoundedRichTextExcerpt(long, 'asWritten', 10)).toBe('a'.repeat(10))
    expect(getBoundedRichTextExcerpt(chapter, 'asWritten', 0)).toBe('')
  })

  // Plain text keeps its outer blanks. Valid JSON that is no document gives nothing. The moon
  // takes two UTF-16 units, so a cut at 7 would split it.
  it.each([
    ['  Once upon a time', 6, '  Once'],
    ['"quoted"', 6, ''],
    ['12', 6, ''],
    ['night 🌙', 7, 'night '],
  ])('of the stored text %j, %i long, is %j', (content, length, excerpt) => {
    expect(getBoundedRichTextExcerpt(content, 'asWritten', length)).toBe(excerpt)
  })
})

describe('deriveNoteLabel', () => {
  // Headings win over earlier paragraphs. 80 characters stay whole; 81 are cut, and the blank
  // before the ellipsis goes.
  it.each([
    [doc(block('paragraph', 'Words'), block('heading', ' The  tide ')), 'The tide'],
    [doc(block('paragraph'), block('paragraph', 'One\nTwo')), 'One'],
    [doc(block('entityHeading', 'Storm'), block('heading', 'Tide')), 'Storm'],
    ['\n  \nOlder note\nmore', 'Older note'],
    [null, 'Untitled note'],
    [doc({ type: 'image' }), 'Untitled note'],
    ['x'.repeat(80), 'x'.repeat(80)],
    [`${'x'.repeat(78)} xx`, `${'x'.repeat(78)}…`],
  ])('of %j is %j', (content, label) => expect(deriveNoteLabel(content, 'asWritten')).toBe(label))

  it('falls back on the id', () => expect(deriveNoteLabel('', 'asWritten', 12)).toBe('Note #12'))
})

describe('mergeNoteTitleIntoContent', () => {
  const empty = { type: 'paragraph' }
  const bold = (text: string) => ({
    type: 'paragraph',
    content: [{ type: 'text', text, marks: [{ type: 'bold' }] }],
  })

  // Null means that the content is no document to merge into.
  it.each([
    [
      'a default title changes nothing',
      'Tide',
      ' Untitled  Note ',
      doc(block('paragraph', 'Tide')),
    ],
    [
      'a title that opens the text too',
      'the  tide\n\nrose',
      'The Tide',
      doc(block('paragraph', 'the  tide'), empty, block('paragraph', 'rose')),
    ],
    ['an empty note', '', 'Tide', doc(bold('Tide'), empty)],
    ['a picture', doc({ type: 'image' }), 'Tide', doc(bold('Tide'), { type: 'image' })],
    ['no note at all', '[1]', 'Tide', null],
    ['a number', '7', 'Tide', null],
  ])('%s', (_name, content, title, merged) => {
    expect(mergeNoteTitleIntoContent(content, title)).toEqual(merged)
  })
})
