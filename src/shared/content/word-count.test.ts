/*
 * Checks `countWords` against fixed texts with known counts, and then against a plain segmenter
 * run over long random texts. The second check matters because `countWords` matches simple words
 * by pattern and cuts the rest into pieces, and neither shortcut may change the total.
 */
import { describe, expect, it } from 'vitest'
import { seededRandom } from '../../../tests/soak/lib/soak'
import { countWords } from './word-count'

const segmenter = new Intl.Segmenter(undefined, { granularity: 'word' })
const countInOnePiece = (text: string) =>
  [...segmenter.segment(text)].filter(segment => segment.isWordLike).length

describe('countWords', () => {
  // Apostrophes and decimal points join, hyphens part: "didn't", "he’d" and "3.5" are one word
  // each, which makes 7, while "well-known" and "sea-song" count as two each.
  it.each([
    ['', 0],
    [null, 0],
    ['Once upon a time', 4],
    ['— … – !', 0],
    ["She didn't; he’d been 3.5 miles away.", 7],
    ['a well-known “sea-song”', 5],
    ['“Ach, die Größe!” Élodie sighed', 5],
    ['春眠不覚暁', 3],
    ['สวัสดีชาวโลก', 3],
    ['one\n\ntwo\u00a0three', 3],
  ])('counts %j', (text, words) => {
    expect(countWords(text)).toBe(words)
  })

  it('counts the same as the whole text in one piece, in any mixture of scripts', () => {
    const { integer, pick } = seededRandom(11)
    // Each pair is the first code point of a range and the range's size: 0x61 with 26 covers a to
    // z.
    const scripts = [
      [0x61, 26],
      [0x41, 26],
      [0x30, 10],
      [0x21, 15],
      [0x3a, 7],
      [0x5b, 6],
      [0xa0, 96],
      [0x300, 40],
      [0x3b1, 25],
      [0x430, 32],
      [0x5d0, 27],
      [0x627, 36],
      [0x905, 70],
      [0xe01, 58],
      [0x1780, 50],
      [0x2010, 32],
      [0x3001, 12],
      [0x3041, 80],
      [0x30a1, 90],
      [0x4e00, 2000],
      [0xac00, 900],
      [0x1f1e6, 26],
      [0x1f600, 60],
      [0x200b, 5],
    ] as const
    const word = () => {
      const [first, size] = pick(scripts)
      const letters = Array.from({ length: integer(9) }, () => first + integer(size))
      return String.fromCodePoint(...letters)
    }
    // The empty joint puts two scripts side by side with nothing between them.
    const joints = [
      ' ',
      ' ',
      ' ',
      '  ',
      '\n',
      '\r\n\n',
      "'",
      '’',
      '-',
      '. ',
      ', ',
      ' “',
      '” ',
      '',
      '_',
    ]
    for (let round = 0; round < 400; round += 1) {
      const text = Array.from({ length: 300 }, () => word() + pick(joints)).join('')
      // The text itself is the failure message, quoted as JSON so that line breaks stay visible.
      expect(countWords(text), JSON.stringify(text)).toBe(countInOnePiece(text))
    }
  })
})
