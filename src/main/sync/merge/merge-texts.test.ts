/*
 * Checks when two edited texts of one document can be joined without a writer, and when the answer
 * has to be null. The first group starts from paragraphs without block ids, so the same paragraph
 * has another id on each side. The later cases cover moved sentences, additions at one place and
 * an attribute that changes beside the text. The arguments go in as base, source and target, and
 * blocks that nobody changed are expected as the target has them.
 */
import type { RichContentNode } from '@shared/content/rich-content'
import { doc, node, text, withAttrs } from '@shared/content/testing/documents'
import { describe, expect, it } from 'vitest'
import { toBlock } from '../testing/chapters'
import { mergeWithoutConflict } from './merge-texts'

describe('a document that both computers save in the editor for the first time', () => {
  const imported = (...lines: string[]) => ({
    type: 'doc',
    content: lines.map(text => ({ type: 'paragraph', content: [{ type: 'text', text }] })),
  })
  // Ids are made of computer and position, so “Gulls” is boat-1 on one side and attic-1 on the
  // other.
  const savedOn = (computer: string, ...lines: string[]): RichContentNode => ({
    type: 'doc',
    content: imported(...lines).content.map((block, index) => ({
      ...block,
      attrs: { blockId: `${computer}-${index}`, textAlign: null },
    })),
  })
  const base = imported('Tide', 'Gulls', 'Night')
  const boat = savedOn('boat', 'Tide', 'Gulls', 'Night fell')

  it('is merged, and each block keeps the id of the side it came from', () => {
    const attic = savedOn('attic', 'Low tide', 'Gulls', 'Night')
    expect(mergeWithoutConflict(base, boat, attic)?.content).toEqual([
      attic.content?.[0],
      attic.content?.[1],
      boat.content?.[2],
    ])
  })

  it('is merged when the text that they share has the ids of one of them', () => {
    const lines = ['Tide.', 'No.', 'Night.']
    const [source, target] = [
      savedOn('boat', 'Tide. No.', 'No.', 'Night.'),
      savedOn('attic', 'Tide.', 'No.', 'Night. No.'),
    ]
    // “No.” stands once in the base and twice on each side. Three times in the result is still
    // within 2 + 2 - 1 = 3, so it does not pass for a passage that was moved twice.
    expect(mergeWithoutConflict(savedOn('boat', ...lines), source, target)?.content).toEqual([
      source.content?.[0],
      target.content?.[1],
      target.content?.[2],
    ])
  })

  // In the second row “Night.” is boat-3 on one side and attic-0 on the other, so ids cannot show
  // the double move. A result with both moves would have the sentence twice, against max(1, 1, 1 +
  // 1 - 1) = 1.
  it.each([
    ['both wrote', imported('Tide', 'Gulls', 'Night'), boat, ['Tide', 'Gulls', 'Dusk']],
    [
      'each took one line to another place',
      imported('Tide.', 'Gulls.', 'Night.', 'Fog.'),
      savedOn('boat', 'Tide.', 'Gulls.', 'Fog.', 'Night.'),
      ['Night.', 'Tide.', 'Gulls.', 'Fog.'],
    ],
  ])('still conflicts where %s', (_, base, boat, attic) => {
    expect(mergeWithoutConflict(base, boat, savedOn('attic', ...attic))).toBeNull()
  })
})

const [a, b, c, d, e] = ['a: Tide.', 'b: Gulls.', 'c: Night.', 'd: Fog.', 'e: “Rain.”'] as const

it.each([
  ['moved', [a, b, d, e, c], [c, a, b, d, e]],
  ['moved, and joined to the one before', [a, b, d, e, c], [a, `${b} ${c}`, d, e]],
  ['moved, and joined to a speech', [c, a, b, d, e], [a, b, d, `${e} ${c}`]],
  ['cut and pasted', [`${a} ${c}`, b, 'c:', d, e], [a, b, 'c:', d, `${e} ${c}`]],
])('does not let a sentence stand twice that two computers %s', (_, boat, attic) => {
  const write = (lines: readonly string[]) => doc(...lines.map(toBlock))
  const base = write([a, b, c, d, e])
  expect(mergeWithoutConflict(base, write(boat), write(attic))).toBeNull()
  // The same move on both sides leaves the sentence there once, so it must not be refused.
  expect(mergeWithoutConflict(base, write(boat), write(boat))).toEqual(write(boat))
})

it('leaves it to the writer when both computers went on at the same place', () => {
  const write = (...lines: string[]) => doc(...lines.map(toBlock))
  expect(mergeWithoutConflict(write(a), write(a, b, c), write(a, d))).toBeNull()
})

it('merges what one computer wrote in a fold-out block that the other only folded away', () => {
  const write = (open: boolean, line: string) =>
    doc(
      toBlock(a),
      withAttrs(
        { blockId: 'fold', open },
        node('details', node('detailsSummary', text('Ebb')), node('detailsContent', toBlock(line))),
      ),
    )
  const [base, written, folded] = [write(true, b), write(true, `${b} Rain.`), write(false, b)]
  // Folding alone gives way to the writing, whichever side is the source: the result is open
  // again.
  expect(mergeWithoutConflict(base, written, folded)).toEqual(written)
  expect(mergeWithoutConflict(base, folded, written)).toEqual(written)
  expect(mergeWithoutConflict(base, written, write(false, `${b} Fog.`))).toBeNull()
})
