/*
 * Looks ahead from the first paragraph of a keep-with-next chain to decide whether the chain
 * should start in the next column. It measures the chain and the start of the block that follows
 * without placing anything, then asks whether a line ending at that depth, with the chain's note
 * markers, would be admitted. The position, space and drawings it moves along are local copies, so
 * the pass's own position stays as it was.
 */
import { keptLineCount, paragraphOrNothing, spaceBetween } from '../blocks/paragraph-measure'
import { wholeRows } from '../blocks/table-rows'
import { sizeTable } from '../blocks/table-widths'
import type { LayoutTable } from '../model'
import { sum } from '../utils'
import { linesBesideDrawings } from './anchored-drawings'
import { admitLine } from './footnotes'
import { flowFrom, linesOfRow, measureAt, neededBottom, spaceAbove } from './paragraph-flow'
import { columnOf, mayMoveOn, type Pass } from './pass'

/** Whether the keep-with-next chain that starts at a block must go to the next column to stay together. */
export function mustMoveChain(pass: Pass, index: number): boolean {
  const keepsNext = (at: number) =>
    paragraphOrNothing(pass.document.blocks[at]?.block)?.format.keepNext
  // Only the first block of a chain decides. Asking again at a later one could split a chain that
  // is already partly placed.
  if (!keepsNext(index) || keepsNext(index - 1) || !mayMoveOn(pass)) return false
  const { state } = pass
  const { bottom, markers } = keptExtent(pass, index)
  // A chain longer than a whole page's text stays where it is: with 650 of text height, one of 700
  // would not fit after moving either.
  const fitsNoPage = bottom - state.position > state.pageBottom - state.top
  return !fitsNoPage && !admitLine(pass, state.notes, markers, bottom)
}

/** Where the chain and the start of the block after it would end, and the markers on those lines. */
function keptExtent(pass: Pass, start: number): { bottom: number; markers: string[] } {
  const { blocks, settings } = pass.document
  const markers: string[] = []
  let drawings = pass.state.drawings
  let { position, spaceAfter } = pass.state
  let bottom = position
  // The section test also ends the loop after the last block, where there is no section to
  // compare.
  for (let index = start; blocks[index]?.section === pass.state.section; index++) {
    const { block } = blocks[index]!
    // A table ends the chain, and only its leading rows have to stay with the text above.
    if (block.type === 'table')
      return { bottom: position + spaceAfter + keptRowsHeight(pass, block), markers }
    if (index > start && block.format.pageBreakBefore) break
    const measure = measureAt(pass, block, index)
    const top =
      position +
      (index === start
        ? spaceAbove(pass, measure.spaceBefore)
        : spaceBetween(spaceAfter, measure.spaceBefore, settings))
    const laid = linesBesideDrawings(
      pass,
      flowFrom(pass, block, top + measure.borderAbove),
      index,
      top,
      drawings,
    )
    // A paragraph inside the chain counts with all its lines, the one that ends it only with the
    // lines that must stay together at its start.
    const kept = block.format.keepNext ? laid.lines.length : keptLineCount(block, laid.lines.length)
    for (const row of laid.rows.filter(({ first }) => first < kept)) {
      const lines = linesOfRow(laid, row)
      markers.push(...lines.flatMap(line => line.markers))
      bottom = Math.max(bottom, neededBottom(laid, row, measure.borderBelow))
      position = row.top + row.height + measure.borderBelow
      // Text after a break goes elsewhere anyway, so the chain need not reach past it.
      if (lines.some(line => line.breakAfter)) return { bottom, markers }
    }
    // Far beyond the page's bottom the chain already counts as too long, so measuring more would
    // not change the answer.
    if (!block.format.keepNext || bottom > 2 * pass.state.pageBottom) break
    spaceAfter = measure.spaceAfter
    drawings = [...drawings, ...laid.placed]
  }
  return { bottom, markers }
}

/** The header rows and the first row after them. */
export function keptRowsHeight(pass: Pass, table: LayoutTable): number {
  const { columns } = sizeTable(table, columnOf(pass).width, pass.measuring)
  // With two header rows the slice takes three. If all rows are headers, `findIndex` gives -1, the
  // sum is 0, and `undefined` makes the slice take the whole table.
  const rows = table.rows.slice(0, table.rows.findIndex(row => !row.header) + 1 || undefined)
  return sum(wholeRows({ ...table, rows }, columns, pass.measuring).map(({ height }) => height))
}
