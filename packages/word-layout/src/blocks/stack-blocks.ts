/*
 * Turns a run of paragraphs and tables into one flat list of lines, where a table row counts as a
 * line. Every line carries its height, the gap above it and whether a cut may fall before it. The
 * space after a block is held back until the next block is known, because the two spaces may
 * merge.
 */
import type { Measuring, Stack, StackLine } from '../lines/measuring'
import { paragraphLines } from '../lines/paragraph-lines'
import { markersIn } from '../markers'
import type { LayoutBlock, LayoutTable } from '../model'
import { isReason } from '../utils'
import {
  mayCutBefore,
  measureParagraphBlock,
  paragraphOrNothing,
  spaceBetween,
} from './paragraph-measure'
import { wholeRows } from './table-rows'
import { sizeTable } from './table-widths'

/** Sets blocks one below the other, with no page or drawing in their way. */
export function stackBlocks(
  blocks: readonly LayoutBlock[],
  width: number,
  measuring: Measuring,
): Stack {
  // Carried from block to block, so the blocks must be handled in document order.
  let spaceAfter = 0
  const lines = blocks.flatMap((block, index): StackLine[] => {
    const previous = blocks[index - 1]
    const isFree = !paragraphOrNothing(previous)?.format.keepNext
    const above = spaceAfter
    if (block.type === 'table') {
      spaceAfter = 0
      return tableLines(block, width, measuring).map((row, at) =>
        at === 0 ? { ...row, gap: above, mayCutBefore: isFree } : row,
      )
    }
    const measure = measureParagraphBlock(block, previous, blocks[index + 1], measuring.settings)
    spaceAfter = measure.spaceAfter
    // With 10 after the previous block and 6 before this one, the gap is 10, or 16 if the settings
    // add spacing. A paragraph of one line takes both borders.
    return paragraphLines(block, width, measuring).map(
      ({ height, markers, reasons }, at, { length }) => ({
        gap: at === 0 ? spaceBetween(above, measure.spaceBefore, measuring.settings) : 0,
        height:
          height +
          (at === 0 ? measure.borderAbove : 0) +
          (at === length - 1 ? measure.borderBelow : 0),
        mayCutBefore: at === 0 ? isFree : mayCutBefore(block, at, length),
        markers,
        reasons,
      }),
    )
  })
  // The last block's space belongs to no gap, so the caller gets it separately.
  return { lines, spaceAfter }
}

function tableLines(table: LayoutTable, width: number, measuring: Measuring): StackLine[] {
  const { columns, unsupported } = sizeTable(table, width, measuring)
  // Emptying the rows leaves the markers of the table itself, which then go with its first row.
  const anchored = markersIn([{ ...table, rows: [] }]).map(({ name }) => name)
  return wholeRows(table, columns, measuring).map(({ height, markers, reasons }, index) => ({
    gap: 0,
    height,
    markers: index === 0 ? [...anchored, ...markers] : markers,
    reasons: [table.unsupported, unsupported, ...reasons].filter(isReason),
    mayCutBefore: !table.rows[index - 1]?.header,
  }))
}
