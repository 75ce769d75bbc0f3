/*
 * Checks text measuring, break positions, small capitals and the height of lines with emphasis
 * marks, on inputs small enough to work out by hand. Stub width functions return fixed numbers, so
 * the expected values show what the measurer adds or which source it used. One case reads a real
 * font file from node_modules, by a path relative to the working directory.
 */
import { readFileSync } from 'node:fs'
import { describe, expect, it, vi } from 'vitest'
import { withEmbeddedFonts } from '../fonts/embedded-fonts'
import { createMeasurer, preferBuiltInWidths } from '../fonts/measurer'
import { measureWithTextLayout } from '../fonts/text-layout-width'
import { findBreakOpportunities } from './break-opportunities'
import { lineHeightWithEmphasisMarks, NO_METRICS } from './line-height'
import { splitRunByFontSlot } from './run-pieces'

describe('measuring', () => {
  it('adds scale, spacing and tab stops to the widths it is given', () => {
    const { measureWidth } = createMeasurer(text => 5 * [...text].length)
    // The tab reaches 36 and two letters add 10. Below, eight letters end at 40, past that stop,
    // so the tab goes on to 72.
    expect(measureWidth('a\tbb', {})).toBe(46)
    expect(measureWidth('aaaaaaaa\t', {})).toBe(72)
    // The emoji counts as one character: 2 × 5 doubled is 20, and spacing adds 1 for each
    // character, unscaled.
    expect(measureWidth('a😀', { scale: 200, characterSpacing: 1 })).toBe(22)
  })

  it('leaves to the caller only the fonts and characters that it has no widths for', () => {
    // No real width is negative, so -1 shows that the fallback was asked.
    const measure = preferBuiltInWidths(() => -1)
    const font = { name: 'Times New Roman', size: 10, bold: false, italic: false }
    expect(measure('AV', font)).toBeCloseTo(14.44, 1)
    expect([measure('A海', font), measure('AV', { ...font, name: 'Nunito' })]).toEqual([-1, -1])
  })

  it('measures each letter once, in a quoted family, and words of joined letters whole', () => {
    const prepareWithSegments = vi.fn((text: string) => text)
    const width = measureWithTextLayout({
      prepareWithSegments,
      measureNaturalWidth: text => (text === 'سلام' ? 20 : 4),
    })
    const font = { name: 'A"b', size: 12, bold: true, italic: false }
    // 12 points are 16 pixels, so a letter of 4 pixels is 3 points wide and the Arabic word of 20
    // pixels is 15.
    expect([width('tat', font), width('at', font), width('سلام', font)]).toEqual([9, 6, 15])
    // "at" causes no call, since both letters were kept from "tat".
    expect(prepareWithSegments.mock.calls).toEqual(
      ['t', 'a', 'سلام'].map(text => [text, 'bold 16px "A\\"b"', { whiteSpace: 'pre-wrap' }]),
    )
  })

  it("prefers a document's own font, and passes over a damaged one", () => {
    const bytes = readFileSync('node_modules/@fontsource/lato/files/lato-latin-400-normal.woff')
    const face = { bold: false, italic: false }
    const measurer = withEmbeddedFonts(
      createMeasurer(() => 1),
      [
        { ...face, name: 'Lato', bytes },
        { ...face, name: 'Broken', bytes: bytes.subarray(9) },
      ],
    )
    // The fallback gives 1 for any text, so a width near 16.4 must come from the font's bytes.
    expect(measurer.measureWidth('mm', { font: 'Lato' })).toBeCloseTo(16.4, 0)
    expect([
      measurer.measureWidth('mm', { font: 'Broken' }),
      measurer.unknownFont('Broken'),
      measurer.unknownFont('Lato'),
    ]).toEqual([1, true, false])
  })
})

it.each([
  [{ text: 'a-b a-1 a--b' }, {}, [2, 11]],
  [{ text: '猫「犬」、っ', language: 'ja-JP' }, {}, [1]],
  [{ text: '猫、犬' }, { kinsoku: false }, [1, 2]],
  [{ text: 'abc', eastAsian: true }, { wordWrap: false }, [1, 2]],
])('breaks %j with %j before %j', (run, rules, positions) => {
  // The set keeps the order of insertion, which is ascending, so the positions need no sorting.
  expect([...findBreakOpportunities([run], rules)]).toEqual(positions)
})

// 10 × 0.8 is 8, while lineSize keeps the 10.
it('sets small capitals smaller, on a line of the full size', () => {
  expect(splitRunByFontSlot('Hello', { smallCaps: true })).toMatchObject([
    { text: 'H' },
    { text: 'ELLO', size: 8, lineSize: 10 },
  ])
})

it.each([
  [undefined, { height: 20 }],
  [{ rule: 'exact', height: 14 }, { height: 14 }],
  [
    { rule: 'multiple', multiple: 2 },
    { height: 32, spacingBelow: 12 },
  ],
] as const)('makes room for emphasis marks with spacing %j', (spacing, expected) => {
  expect(
    lineHeightWithEmphasisMarks(
      { ...NO_METRICS, tallest: 16, marks: { above: true } },
      16,
      spacing,
    ),
  ).toEqual(expected)
})
