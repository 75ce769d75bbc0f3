/*
 * Places a table's rows one below the other, and moves to the next column or page when a row has
 * no room. The rows are first measured whole, to settle where the table may start. Then each goes
 * down as one piece or as several, and what is left of merged cells passes from one row to the
 * next as flows. Position, notes and entries are shared through the pass, so pieces have to be
 * committed in reading order.
 */
import {
  type CellFlow,
  fitRowHeight,
  forceRowPiece,
  type RowPiece,
  rowFlows,
  rowPiece,
  stillOpen,
  wholeRows,
} from '../blocks/table-rows'
import { sizeTable } from '../blocks/table-widths'
import { furthestCut } from '../lines/measuring'
import type { LayoutTable } from '../model'
import { sum, TOLERANCE } from '../utils'
import { admitLine, commitNotes, postponeNotes } from './footnotes'
import { lineSpans } from './line-spans'
import {
  advanceTo,
  bottomLimit,
  columnOf,
  mayMoveOn,
  type Pass,
  recordPlaces,
  report,
  sectionOf,
} from './pass'
import { nextColumn } from './start-page'

type Job = Readonly<{
  pass: Pass
  table: LayoutTable
  block: number
  columns: readonly number[]
  headers: readonly RowPiece[]
}>

/** Places a table's rows from the current position on, across columns and pages. */
export function placeTable(pass: Pass, table: LayoutTable, block: number): void {
  const { state, measuring } = pass
  const { columns, unsupported } = sizeTable(table, columnOf(pass).width, measuring)
  const rows = wholeRows(table, columns, measuring)
  const headers = rows.filter((_, index) => table.rows[index]!.header)
  state.position += state.spaceAfter
  state.spaceAfter = 0
  // The spacing owed by the block before is added first, since the test against drawings starts
  // from the current position.
  moveTablePastDrawings(pass, table, sum(columns), heightOf(rows))
  // The headers must fit together with the first row below them. With two header rows, the heights
  // of the first three rows are summed; if they pass the bottom limit, the whole table begins in
  // the next column.
  if (
    headers.length > 0 &&
    mayMoveOn(pass) &&
    state.position + heightOf(rows.slice(0, headers.length + 1)) > bottomLimit(pass)
  )
    nextColumn(pass)
  report(pass, table.unsupported, unsupported)
  // headers that leave no room below them are not repeated
  const repeats = heightOf(headers) < (state.pageBottom - state.top) / 2
  // With text between 50 and 250, headers 100 tall or more are not repeated. They still appear
  // once, as ordinary rows, because the empty list affects just the repeating in placeRow.
  const job = { pass, table, block, columns, headers: repeats ? headers : [] }
  let merged: CellFlow[] = []
  for (const index of table.rows.keys())
    merged = placeRow(job, index, rowFlows(table, index, columns, merged, measuring))
}

const heightOf = (rows: readonly RowPiece[]) => sum(rows.map(({ height }) => height))

/** Returns the merged cells that stay open for the row below. */
function placeRow(job: Job, index: number, given: readonly CellFlow[]): CellFlow[] {
  const { pass } = job
  const { state } = pass
  const row = job.table.rows[index]!
  // Gives the notes to commit, or nothing when the piece and its footnotes don't fit at the
  // current position. The answer holds for that position alone, so ask before anything advances
  // it.
  const admit = (piece: RowPiece) =>
    admitLine(pass, state.notes, piece.markers, state.position + piece.height)
  const maySplit = !row.cantSplit && !row.header && row.height?.rule !== 'exact'
  let flows = given
  // Each round places a piece of the row or nothing, then moves on; a whole piece ends the loop.
  for (let hasMoreRoomAhead = mayMoveOn(pass); ; ) {
    const whole = rowPiece(row, flows)
    const room = bottomLimit(pass) - state.position
    const fitting = admit(whole)
      ? whole
      : maySplit
        ? fitRowHeight(row, flows, room, piece => !piece.isWhole && Boolean(admit(piece)))
        : undefined
    // Nothing is placed while moving on may still bring more room, and the row is tried again
    // there. Once it can't, a piece is forced, or the row would move from page to page for ever.
    const piece = fitting ?? (hasMoreRoomAhead ? undefined : forceRowPiece(row, flows, room))
    if (piece) {
      // This comes before commitPiece, which advances the position that admit measures from.
      commitNotes(pass, admit(piece) ?? postponeNotes(pass, state.notes, piece.markers))
      recordPlaces(pass, piece.markers)
      report(pass, ...piece.reasons)
      commitPiece(job, piece)
      if (piece.isWhole) return stillOpen(flows, piece.height)
    }
    // A cell that ends in this row goes on from where the piece cut it. A cell merged further down
    // has no cut here, so its progress comes from the height it was given.
    flows = flows.map((flow, at) =>
      piece && flow.endsHere
        ? { ...flow, from: piece.cuts[at]!, given: 0 }
        : continueMergedCell(pass, flow, piece?.height ?? 0),
    )
    nextColumn(pass)
    hasMoreRoomAhead = mayMoveOn(pass)
    // A header row that moves on itself gets no repeated headers above it.
    if (!row.header) for (const header of job.headers) commitPiece(job, header)
  }
}

function commitPiece({ pass, table, block, columns }: Job, { height }: RowPiece): void {
  const y = pass.state.position
  pass.entries.push({
    kind: 'box',
    block,
    box: { x: columnOf(pass).start + table.indent, y, width: sum(columns), height },
  })
  advanceTo(pass, y + height)
}

/** A merged cell leaves on this page the lines that its rows here have room for, and starts afresh on the next. */
function continueMergedCell(pass: Pass, flow: CellFlow, pieceHeight: number): CellFlow {
  // Adds the height from earlier rows here to that of this piece: 30 given and a piece of 20 leave
  // behind the lines that fit in 50. Zero means that nothing was shown yet, so the flow stays as
  // it is.
  const room = flow.given + pieceHeight
  if (room === 0) return flow
  const from = furthestCut(flow.stack, flow.from, room)
  const rest = flow.stack.lines.slice(from)
  if (rest.some(line => line.markers.some(name => pass.document.footnotes.has(name)))) {
    report(pass, 'a footnote in a cell merged down table rows whose text goes on across pages')
  }
  if (rest.length > 0 && flow.startsInHeader)
    report(pass, "a cell merged down from a table's header rows whose text goes on across pages")
  if (rest.length > 0 && sectionOf(pass).columns.length > 1)
    report(pass, 'a cell merged down table rows whose text goes on across columns')
  // its markers went with its first row; any room given, however little, says so
  return { ...flow, from, given: Number.MIN_VALUE }
}

/** A table stands beside drawings where its whole width fits, and below them otherwise. */
function moveTablePastDrawings(
  pass: Pass,
  table: LayoutTable,
  width: number,
  height: number,
): void {
  const { state } = pass
  const column = columnOf(pass)
  const left = column.start + table.indent
  while (state.position < state.pageBottom) {
    // The band is cut at the page bottom, as drawings further down can't touch the part of the
    // table on this page.
    const band = Math.min(height, state.pageBottom - state.position)
    const { spans, beside, below } = lineSpans(state.drawings, state.position, band, {
      start: column.start,
      end: column.start + column.width,
    })
    if (beside.length === 0) return
    // Room left of the table's own edge doesn't count. For a table 140 wide starting at 100, a
    // span from 80 to 230 offers 130 and is too narrow.
    const span = spans.find(({ start, end }) => end - Math.max(start, left) >= width - TOLERANCE)
    if (table.fit && !span && spans.length > 0)
      report(pass, 'a table sized to its text beside a drawing that text flows around')
    if (span && table.indent < 0 && span.start > column.start)
      report(pass, 'an indented table moved past a drawing on its left')
    if (span) return
    advanceTo(pass, below)
  }
}
