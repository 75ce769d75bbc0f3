/*
 * Places one paragraph, over as many columns and pages as it needs. Each round lays the remaining
 * lines out from the current position, decides which rows may stay, commits them and moves on.
 * Nothing is recorded for a row before that decision, because footnotes, drawings and the rules
 * for cutting can all send it to the next column.
 */
import { mayCutBefore, type ParagraphMeasure } from '../blocks/paragraph-measure'
import { indentedSpan } from '../lines/paragraph-lines'
import type { LayoutParagraph } from '../model'
import { type LaidWithDrawings, linesBesideDrawings, registerDrawings } from './anchored-drawings'
import { admitLine, commitNotes, postponeNotes } from './footnotes'
import { mustMoveChain } from './keep-with-next'
import { flowFrom, linesOfRow, measureAt, neededBottom, spaceAbove } from './paragraph-flow'
import { advanceTo, mayMoveOn, type PageNotes, type Pass, recordPlaces, report } from './pass'
import type { Flow } from './rows-beside-drawings'
import { nextColumn, startPage, takeBreak } from './start-page'

export function placeParagraph(pass: Pass, paragraph: LayoutParagraph, index: number): void {
  // The loop reads this object again after each move to a new column, so such moves must change it
  // in place.
  const { state } = pass
  if (paragraph.format.pageBreakBefore) {
    // A page on which nothing was placed yet serves as it is, so the break leaves no empty page.
    if (state.deepest > 0) startPage(pass, { isForced: true })
    state.keepsSpaceBefore = true
  }
  // Must come before the position is read, since it may change the column.
  if (mustMoveChain(pass, index)) nextColumn(pass)
  const measure = measureAt(pass, paragraph, index)
  for (let done: Done | undefined; ; ) {
    // Space and border above belong to the first part only. `done` stays unset while no row was
    // placed, so a paragraph moved whole still gets them.
    const paragraphTop = state.position + (done ? 0 : spaceAbove(pass, measure.spaceBefore))
    const flow = continued(
      flowFrom(pass, paragraph, paragraphTop + (done ? 0 : measure.borderAbove)),
      done,
    )
    const laid = linesBesideDrawings(pass, flow, index, paragraphTop)
    const notesAfterRows = rowsThatStay(pass, laid, flow, measure)
    const last = laid.rows[notesAfterRows.length - 1]
    // Ends in a placed row at last, because `rowsThatStay` returns at least one entry where moving
    // on gains nothing.
    if (!last) {
      nextColumn(pass)
      continue
    }
    const next = last.first + last.count
    commitRows(pass, laid, flow, index, notesAfterRows)
    const { breakAfter } = laid.lines[next - 1]!
    if (next === laid.lines.length) {
      advanceTo(pass, state.position + measure.borderBelow)
      // Space and a closing break are left for the next block: the break takes effect only if
      // something follows.
      Object.assign(state, { spaceAfter: measure.spaceAfter, owedBreak: breakAfter })
      return
    }
    done = {
      first: next,
      widths: flow.widths,
      rooms: new Map([...laid.rooms].filter(([line]) => line < next)),
    }
    if (breakAfter) takeBreak(pass, breakAfter)
    else nextColumn(pass)
  }
}

/** The lines that earlier columns hold keep their widths and rooms, so that they break as they did. */
type Done = Pick<Flow, 'first' | 'widths' | 'rooms'>

function continued(flow: Flow, done: Done | undefined): Flow {
  if (!done) return flow
  const { width } = flow.column
  return {
    ...flow,
    ...done,
    widths:
      done.widths.at(-1)?.width === width
        ? done.widths
        : [...done.widths, { from: done.first, width }],
  }
}

/** One entry for each row that stays in this column: the page's notes once that row is placed. */
function rowsThatStay(
  pass: Pass,
  laid: LaidWithDrawings,
  { paragraph, first }: Flow,
  measure: ParagraphMeasure,
): PageNotes[] {
  const fitting: PageNotes[] = []
  const markersOf = (index: number) =>
    linesOfRow(laid, laid.rows[index]!).flatMap(line => line.markers)
  for (const [index, row] of laid.rows.entries()) {
    const notes = admitLine(
      pass,
      fitting.at(-1) ?? pass.state.notes,
      markersOf(index),
      neededBottom(laid, row, measure.borderBelow),
    )
    if (!notes) break
    fitting.push(notes)
    // A break ends the column here whatever the rules for cutting say.
    if (linesOfRow(laid, row).some(line => line.breakAfter)) return fitting
  }
  let count = fitting.length
  // Gives rows back until a cut is allowed: if two of three rows fit but no cut is allowed before
  // the third or the second, the count falls to 0.
  while (
    count > 0 &&
    !mayCutBefore(paragraph, laid.rows[count]?.first ?? laid.lines.length, laid.lines.length)
  )
    count--
  // Placing nothing is right only if there is more room further on, and either no line was placed
  // before or none fits here. A continued paragraph otherwise keeps the rows that fit, even with a
  // cut that is not allowed.
  if (count > 0 || (mayMoveOn(pass) && (first === 0 || fitting.length === 0)))
    return fitting.slice(0, count)
  // no column has more room than this one
  return fitting.length > 0 ? fitting : [postponeNotes(pass, pass.state.notes, markersOf(0))]
}

function commitRows(
  pass: Pass,
  laid: LaidWithDrawings,
  { paragraph, column }: Flow,
  block: number,
  notesAfterRows: readonly PageNotes[],
): void {
  const rows = laid.rows.slice(0, notesAfterRows.length)
  // The first line that does not stay; drawings anchored from there on are registered with their
  // own rows later.
  const end = laid.rows[rows.length]?.first ?? laid.lines.length
  // Comes first, as it throws in a pass that may not guess, before any row is recorded.
  report(pass, ...laid.reasons)
  registerDrawings(
    pass,
    laid.placed.filter(({ line }) => line < end),
  )
  commitNotes(pass, notesAfterRows.at(-1)!)
  for (const row of rows) {
    // Lines of one row stand side by side between drawings and share its top and height, so the
    // position advances once per row.
    for (const [offset, line] of linesOfRow(laid, row).entries()) {
      // A line without a room beside drawings gets the column's width less its indents.
      const room =
        laid.rooms.get(row.first + offset) ??
        indentedSpan(paragraph, row.first + offset, column.width)
      pass.entries.push({
        kind: 'box',
        block,
        box: {
          x: column.start + room.start,
          y: row.top,
          width: room.end - room.start,
          height: row.height,
        },
      })
      recordPlaces(pass, line.markers)
      report(pass, ...line.reasons)
    }
    advanceTo(pass, row.top + row.height)
  }
}
