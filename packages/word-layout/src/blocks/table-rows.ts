import {
  type Carried,
  furthestCut,
  type Measuring,
  type Stack,
  stackHeight,
} from '../lines/measuring'
import type { LayoutTable, TableCell, TableRow } from '../model'
import { largest, TOLERANCE } from '../utils'
import { cellTextWidth } from './table-widths'

/** The text of a cell that is still to be placed. */
export type CellFlow = Readonly<{
  cell: TableCell
  stack: Stack
  from: number
  /** For a cell merged down rows: the height that the rows above give it on this page. */
  given: number
  /** False while the cell is merged with the one below. */
  endsHere: boolean
  startsInHeader: boolean
}>

/** A row, or the part of one that stands on a page. `cuts` are where each cell's text stops. */
export type RowPiece = Carried &
  Readonly<{ height: number; cuts: readonly number[]; isWhole: boolean }>

/** `merged` are the flows that the row above left open. */
export function rowFlows(
  table: LayoutTable,
  index: number,
  columns: readonly number[],
  merged: readonly CellFlow[],
  measuring: Measuring,
): CellFlow[] {
  const row = table.rows[index]!
  const below = table.rows[index + 1]?.cells ?? []
  return row.cells.map(cell => {
    const goesOn = below.some(
      each => each.column === cell.column && each.verticalMerge === 'continue',
    )
    const endsHere = !(cell.verticalMerge && goesOn)
    const open =
      cell.verticalMerge === 'continue' && merged.find(flow => flow.cell.column === cell.column)
    if (open) return { ...open, endsHere }
    const stack = measuring.stack(
      cell.blocks,
      cell.vertical ? Number.POSITIVE_INFINITY : cellTextWidth(cell, columns),
    )
    return { cell, stack, from: 0, given: 0, endsHere, startsInHeader: Boolean(row.header) }
  })
}

export const stillOpen = (flows: readonly CellFlow[], height: number): CellFlow[] =>
  flows.filter(flow => !flow.endsHere).map(flow => ({ ...flow, given: flow.given + height }))

const marginsOf = (flows: readonly CellFlow[]) =>
  largest(flows.map(({ cell }) => cell.marginTop)) +
  largest(flows.map(({ cell }) => cell.marginBottom))

/** Cells with turned text take the height that the others give, unless there are no others. */
function sizingFlows(flows: readonly CellFlow[]): readonly CellFlow[] {
  const ending = flows.filter(flow => flow.endsHere)
  return ending.some(({ cell }) => !cell.vertical)
    ? ending.filter(({ cell }) => !cell.vertical)
    : ending
}

/** Without `cuts`, the piece runs to the row's end. */
export function rowPiece(
  row: TableRow,
  flows: readonly CellFlow[],
  cuts = flows.map(({ stack }) => stack.lines.length),
): RowPiece {
  const sizing = sizingFlows(flows)
  const isWhole = flows.every(
    (flow, index) => !sizing.includes(flow) || cuts[index] === flow.stack.lines.length,
  )
  const text = largest(
    flows.map((flow, index) =>
      sizing.includes(flow) ? stackHeight(flow.stack, flow.from, cuts[index]) - flow.given : 0,
    ),
  )
  const isBroken = !isWhole || sizing.some(flow => flow.from > 0)
  const content = Math.max(text + marginsOf(flows), isBroken ? 0 : (row.height?.value ?? 0))
  const { borderTop, borderBottom, edgeTop, edgeBottom } = row
  const height =
    row.height?.rule === 'exact'
      ? Math.max(row.height.value, borderTop - edgeTop + borderBottom - edgeBottom) +
        edgeTop +
        edgeBottom
      : content + borderTop + (isWhole ? borderBottom : (row.breakBorder ?? 0))
  // a merged cell hands over all that it carries with its first row
  const lines = flows.flatMap((flow, index) =>
    flow.given > 0
      ? []
      : flow.stack.lines.slice(flow.from, flow.endsHere ? cuts[index] : undefined),
  )
  return {
    height,
    cuts,
    isWhole,
    markers: lines.flatMap(line => line.markers),
    reasons: lines.flatMap(line => line.reasons),
  }
}

/** The tallest piece of a row that `accepts`; nothing when a cell would get no line. */
export function fitRowHeight(
  row: TableRow,
  flows: readonly CellFlow[],
  room: number,
  accepts: (piece: RowPiece) => boolean,
): RowPiece | undefined {
  const fixed = marginsOf(flows) + row.borderTop + (row.breakBorder ?? row.borderBottom)
  const sizing = sizingFlows(flows)
  for (let limit = room; limit > fixed; ) {
    const cuts = flows.map(flow =>
      sizing.includes(flow)
        ? furthestCut(flow.stack, flow.from, limit - fixed + flow.given + TOLERANCE)
        : flow.from,
    )
    const getsNoLine = (flow: CellFlow, index: number) =>
      sizing.includes(flow) && cuts[index] === flow.from && flow.from < flow.stack.lines.length
    if (flows.some(getsNoLine)) return undefined
    const piece = rowPiece(row, flows, cuts)
    if (accepts(piece)) return piece
    limit = Math.min(limit, piece.height) - 1
  }
  return undefined
}

/** For a row that fits no page: what fits of each cell, and at least one line. */
export function forceRowPiece(row: TableRow, flows: readonly CellFlow[], room: number): RowPiece {
  if (row.height?.rule === 'exact') return rowPiece(row, flows)
  const textRoom = room - marginsOf(flows) - row.borderTop
  const cutOf = ({ stack, from }: CellFlow) =>
    Math.min(stack.lines.length, Math.max(from + 1, furthestCut(stack, from, textRoom, true)))
  return rowPiece(
    row,
    flows,
    flows.map(flow => (flow.endsHere ? cutOf(flow) : flow.from)),
  )
}

/** The rows of a table that stands on one page. */
export function wholeRows(
  table: LayoutTable,
  columns: readonly number[],
  measuring: Measuring,
): RowPiece[] {
  let merged: CellFlow[] = []
  return table.rows.map((row, index) => {
    const flows = rowFlows(table, index, columns, merged, measuring)
    const piece = rowPiece(row, flows)
    merged = stillOpen(flows, piece.height)
    return piece
  })
}
