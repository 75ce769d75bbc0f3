/*
 * Works out column widths from what the cells' text needs and what the table asks for. Cells are
 * measured as a range from least to wanted width, and nested tables are measured by the same
 * route, so the measuring is recursive. The ranges are gathered per column, then stretched,
 * squeezed or kept to suit the room. Turned text complicates this, since its width depends on the
 * height of its lines.
 */
import type { Measuring } from '../lines/measuring'
import { paragraphWidthRange, type WidthRange } from '../lines/width-range'
import type { LayoutBlock, LayoutTable, Reason, TableCell } from '../model'
import { largest, sum, TOLERANCE } from '../utils'

const sideMargins = (cell: TableCell) => cell.marginLeft + cell.marginRight
const cellsOf = (table: LayoutTable) => table.rows.flatMap(row => row.cells)

/**
 * With columns of 50, 70 and 30, a cell at column 1 that spans 2 and has margins of 5 on both
 * sides leaves 90 for text.
 */
export const cellTextWidth = (cell: TableCell, columns: readonly number[]) =>
  sum(columns.slice(cell.column, cell.column + cell.span)) - sideMargins(cell)

export function blocksWidthRange(blocks: readonly LayoutBlock[], measuring: Measuring): WidthRange {
  const ranges = blocks.map(block =>
    block.type === 'table'
      ? tableWidthRange(block, measuring)
      : paragraphWidthRange(block, measuring),
  )
  return { min: largest(ranges.map(({ min }) => min)), max: largest(ranges.map(({ max }) => max)) }
}

function tableWidthRange(table: LayoutTable, measuring: Measuring): WidthRange {
  const borders = (table.borderLeft + table.borderRight) / 2
  const ownWidth = table.widen?.width ?? (table.widen?.fixed ? sum(table.columns) : undefined)
  if (ownWidth !== undefined) return { min: ownWidth + borders, max: ownWidth + borders }
  // The room is not known yet, so a table width of 0 makes preferred shares count as nothing and
  // the text decides.
  const { least, wanted } = columnNeeds(table, 0, cell => blocksWidthRange(cell.blocks, measuring))
  return { min: sum(least) + borders, max: sum(wanted) + borders }
}

/** The widths of a table's columns in the room that it stands in. */
export function sizeTable(
  table: LayoutTable,
  room: number,
  measuring: Measuring,
): { columns: number[]; unsupported?: Reason } {
  // Measured once and kept, because the columns may be sized twice. A fixed table returns before
  // it asks for a range, so its map can stay empty.
  const ranges = new Map(
    table.widen?.fixed
      ? []
      : cellsOf(table).map(cell => [cell, blocksWidthRange(cell.blocks, measuring)]),
  )
  const size = (verticalScale: number) =>
    columnWidths(table, room, cell => {
      const range = ranges.get(cell)!
      if (!cell.vertical) return range
      // text that runs up or down needs the width of its lines' heights, however many they come to be
      const width = verticalScale * (measuring.stack(cell.blocks, range.max).lines[0]?.height ?? 0)
      return { min: width, max: width }
    })
  const columns = size(1)
  // Sizing again with turned lines twice as high shows whether their height affects the columns at
  // all. If no column moves, the first result holds.
  const isUncertain =
    cellsOf(table).some(cell => cell.vertical) &&
    size(2).some((width, index) => Math.abs(width - columns[index]!) > TOLERANCE)
  if (!isUncertain) return { columns }
  return {
    columns,
    unsupported: table.fit
      ? 'text that runs up or down a cell of a table sized to its text, narrowed or fitted to its width'
      : 'a table cell given less width than a line of its text that runs up or down',
  }
}

type MeasureCell = (cell: TableCell) => WidthRange

function columnWidths(table: LayoutTable, room: number, measure: MeasureCell): number[] {
  const { width, share, fixed } = table.widen ?? {}
  const target = width ?? (share && share * room)
  if (fixed) return scaledTo(fixedColumns(table), target)
  const { least, wanted } = columnNeeds(table, target ?? room, measure)
  // Without a width of its own, a table has the room less its indent.
  const limit = target ?? room - table.indent
  if (sum(wanted) <= limit) return scaledTo(wanted, target)
  // Even the longest words do not fit, so the columns shrink below them in proportion.
  if (sum(least) >= limit) return scaledTo(least, limit)
  // each column gives up the same share of what it has beyond its longest word
  const kept = (limit - sum(least)) / (sum(wanted) - sum(least))
  // Least widths of 30 and 50, wanted 50 and 150 and a limit of 140 keep half of the excess,
  // giving 40 and 100. The checks above ensure that the divisor is above zero.
  return least.map((each, index) => each + (wanted[index]! - each) * kept)
}

function scaledTo(widths: number[], total: number | undefined): number[] {
  const given = sum(widths)
  // Columns without any width share the total equally, which also avoids a division by zero.
  return total
    ? widths.map(width => (given > 0 ? (width * total) / given : total / widths.length))
    : widths
}

const emptyColumns = (table: LayoutTable) =>
  new Array<number>(largest(cellsOf(table).map(cell => cell.column + cell.span))).fill(0)

function fixedColumns(table: LayoutTable): number[] {
  const asked = emptyColumns(table)
  for (const cell of cellsOf(table))
    if (cell.span === 1) widen(asked, cell, cell.preferred?.width ?? 0)
  // Columns that no unspanned cell gives a width fall back to the table's stored ones.
  return asked.map((width, index) => width || (table.columns[index] ?? 0))
}

/** For each column, what its longest word needs, and what its cells ask for or their text would fill. */
function columnNeeds(table: LayoutTable, tableWidth: number, measure: MeasureCell) {
  const [least, wanted] = [emptyColumns(table), emptyColumns(table)]
  // Narrow cells go first, so that a spanning cell adds just what its columns still lack. The sort
  // works on a fresh array and leaves the table's order alone.
  for (const cell of cellsOf(table).sort((a, b) => a.span - b.span)) {
    const { min, max } = measure(cell)
    const asked = cell.preferred?.width ?? (cell.preferred?.share ?? 0) * tableWidth
    widen(least, cell, min + sideMargins(cell))
    // A preferred width of 0 counts as none.
    widen(wanted, cell, asked || max + sideMargins(cell))
  }
  return { least, wanted: wanted.map((width, index) => Math.max(width, least[index]!)) }
}

/** Spreads what a cell's columns lack evenly over them. */
function widen(columns: number[], { column, span }: TableCell, needed: number): void {
  // Columns of 20 and 40 under a cell that needs 100 lack 40, so they become 40 and 60. Columns
  // that are wide enough stay as they are.
  const lacking = Math.max(0, needed - sum(columns.slice(column, column + span)))
  for (let index = column; index < column + span; index++) columns[index]! += lacking / span
}
