/*
 * Covers speech detection in plain text first, then the attributions built on it. The second half
 * shares one marked paragraph, `spoken`, and its expected result, `first`, so that stored and
 * editor input are held to the same answer.
 */
import { describe, expect, it } from 'vitest'
import { extractDialogueAttributions, extractDialogueBlock } from './dialogue-attributions'
import {
  getDialogueHighlightRanges,
  getDialogueRanges,
  hasOtherSpeechMarks,
} from './dialogue-ranges'
import { parseRichContent } from './schema/rich-content-schema'

/**
 * Turns offsets back into words, so that the expected values can be read as text.
 */
const cut = (text: string, ranges: readonly { from: number; to: number }[]) =>
  ranges.map(({ from, to }) => text.slice(from, to))

describe('dialogue ranges', () => {
  // An opening mark without a closing one gives nothing, and an empty pair is used up without a
  // range. In the Hebrew rows, a mark before the last letter of a word does not close the
  // quotation, while the one in ה"חבר" still opens it.
  it.each([
    ['He said "yes" and "no".', ['yes', 'no']],
    ['An "open end', []],
    ['"" then "so"', ['so']],
    ['“She cried "fire" twice,”', ['She cried "fire" twice,', 'fire']],
    ["'single' «guillemets»", []],
    ['"לא," אמר ד"ר כהן. "צה"ל כאן."', ['לא,', 'צה"ל כאן.']],
    ['ה"חבר" שלו', ['חבר']],
    ['他说"你好"。', ['你好']],
  ])('finds quotations in %s', (text, speeches) => {
    expect(cut(text, getDialogueHighlightRanges(text))).toEqual(speeches)
  })

  // A dash inside a word does not end speech, since only one after a space does. Narration ends at
  // a dash before a space or punctuation; the punctuation and a further dash are then skipped. A
  // line that opens with a word or a hyphen has no speech.
  it.each([
    ['—Hola —dijo ella—. ¿Vienes?', ['Hola', '¿Vienes?']],
    ['—Hola —dijo—. —¿Vienes?', ['Hola', '¿Vienes?']],
    ['—Hola — dijo él — y se fue.', ['Hola', 'y se fue.']],
    ['  — Ho—la \nword —no\n–Sí', ['Ho—la', 'Sí']],
    ['-Hola', []],
    ['—', []],
  ])('finds speeches after a dash in %j', (text, speeches) => {
    expect(cut(text, getDialogueHighlightRanges(text, 'raya'))).toEqual(speeches)
  })

  // The false rows hold near misses: an apostrophe after a full stop but before "s", hyphens
  // within a line, and a rule of hyphens with no letter after it.
  it.each([
    ['‘You’re late,’ said Rook.', true],
    ["'Late again?' said Rook.", true],
    ['«Zu spät», sagte Rook.', true],
    ['”Du är sen”, sa Rook.', true],
    ['Llovía.\n-¿Vienes? -dijo Ana.', true],
    ['Il pleuvait.\n- Entrez, dit-elle.', true],
    ["Rook’s dogs slept on the M.P.'s coat. ’Twas ’89.", false],
    ['A half-empty U.S.-built boat - hers.\n---\nMorning.', false],
  ])('knows whether %s has other marks of speech', (text, hasOthers) => {
    expect(hasOtherSpeechMarks(text)).toBe(hasOthers)
  })

  it('joins both, the inner into the outer', () => {
    const text = '—He said “no” to me.\n“Then "go"”'
    expect(cut(text, getDialogueRanges(text))).toEqual(['He said “no” to me.', 'Then "go"'])
  })
})

describe('dialogue attributions', () => {
  // The parameters are unknown so that tests can also build marks with unusable values.
  const speaker = (dialogueId: unknown, speakerConceptId: unknown = 7) => ({
    type: 'dialogueSpeaker',
    attrs: { dialogueId, speakerConceptId },
  })
  const text = (words: string, ...marks: object[]) => ({ type: 'text', text: words, marks })
  const block = (type: string, blockId: string, ...content: object[]) => ({
    type,
    attrs: { blockId },
    content,
  })
  const mention = {
    type: 'entityMention',
    attrs: { labelSnapshot: 'Alice Grey' },
    marks: [speaker('a')],
  }
  // The opening word and the closing marks carry no speaker, so the result is right only if the
  // marked words are widened to the whole quotation.
  const spoken = block(
    'paragraph',
    'p1',
    text('“Come, '),
    mention,
    text(', ', speaker('a')),
    text('now', speaker('a'), { type: 'bold' }),
    text('!” she said.'),
  )
  // The quotation mark takes offset 0, so speech starts at 1. "Come, " ends at 7, the mention
  // takes 7–8, and the rest runs to the closing mark at 14.
  const first = {
    dialogueId: 'a',
    speakerConceptId: 7,
    blockId: 'p1',
    dialogueText: 'Come, Alice Grey, now!',
    wordCount: 4,
    startOffset: 1,
    endOffset: 14,
  }

  it('widens marked words to the speech around them, and reads mentions as names', () => {
    expect(extractDialogueAttributions({ type: 'doc', content: [spoken] })).toEqual([first])
  })

  it('reads the same from the editor as from the stored text', () => {
    const node = parseRichContent({ type: 'doc', content: [spoken] }).firstChild!
    const { attributions, readText, text: blockText } = extractDialogueBlock(node)
    expect(attributions).toEqual([first])
    // One unit of text for each editor position is what lets the offsets serve as positions inside
    // the block.
    expect(blockText).toHaveLength(node.content.size)
    expect(readText(7, 8)).toBe('Alice Grey')
  })

  it('joins a speech that runs over paragraphs, once for each of them', () => {
    // "Go" names speaker 9, yet the joined result keeps 7 from the first paragraph. "on" is a
    // separate span with the same id and adds no words, so the count is 4 + 1.
    const again = block(
      'heading',
      'p2',
      text('Go', speaker('a', 9)),
      text(' '),
      text('on', speaker('a')),
    )
    const document = { type: 'doc', content: [spoken, { type: 'blockquote', content: [again] }] }
    expect(extractDialogueAttributions(JSON.stringify(document))).toEqual([
      { ...first, dialogueText: 'Come, Alice Grey, now!\nGo', wordCount: 5 },
    ])
  })

  // The marks fail in turn for a blank id, an id that is no string, a zero, a fraction and a
  // number in a string.
  it('passes over titles, code and marks without a usable speaker', () => {
    const marks = [speaker(' '), speaker(3), speaker('b', 0), speaker('b', 1.5), speaker('b', '7')]
    const content = [
      block('entityHeading', 'h', text('x', speaker('b'))),
      block('codeBlock', 'c', text('x', speaker('b'))),
      ...marks.map(mark => block('paragraph', 'p', text('x', mark))),
    ]
    expect(extractDialogueAttributions({ type: 'doc', content })).toEqual([])
    expect(extractDialogueAttributions(null)).toEqual([])
    expect(() => extractDialogueAttributions('Once upon a time')).toThrow('Invalid document')
  })
})
