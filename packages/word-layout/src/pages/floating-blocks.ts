/*
 * Places drawings and floating tables at the current position, ahead of the table or paragraph
 * they are anchored to. Each one is registered with the pass as it is placed, so that what follows
 * can take account of it. A floating table that passes the bottom of the page is laid out as
 * ordinary rows instead, and what stands on its last page is then registered as the drawing.
 */
import { markersIn } from '../markers'
import type { FloatingDrawing, LayoutBlock, LayoutTable } from '../model'
import { TOLERANCE } from '../utils'
import { placeAnchored, registerDrawings } from './anchored-drawings'
import { type Pass, type PlacedDrawing, recordPlaces, report, sectionOf } from './pass'
import { keepOutOf } from './place-drawing'
import { placeTable } from './place-table'

function placeAtPosition(pass: Pass, drawing: FloatingDrawing, block: number, item: number) {
  // The anchor's own lines are not laid yet, so a line of no height just below the pending space
  // stands in for them.
  const top = pass.state.position + pass.state.spaceAfter
  return placeAnchored(pass, drawing, { block, item, paragraph: top, line: { top, height: 0 } })
}

/** Frames and floating tables that are anchored to a table stand on the page before its rows do. */
export function placeFramesBeforeTable(pass: Pass, table: LayoutTable, block: number): void {
  // The rows are emptied so that the markers inside them are not recorded here, before the rows
  // are placed.
  const markers = markersIn([{ ...table, rows: [] }]).map(({ name }) => name)
  recordPlaces(pass, markers)
  if (markers.some(name => /^(foot|end)note /.test(name)))
    report(pass, 'a footnote or endnote in a text frame before a table')
  for (const [item, each] of table.anchored?.entries() ?? []) {
    if (each.type !== 'drawing') continue
    const { placed, reasons } = placeAtPosition(pass, each.drawing, block, item)
    report(pass, ...reasons)
    if (!placed) continue
    // Going past the text area is only reported; the drawing is still registered where it was
    // placed.
    if (
      placed.box.top < pass.state.top - TOLERANCE ||
      placed.box.bottom > pass.state.pageBottom + TOLERANCE
    ) {
      const kind = each.drawing.table ? 'a table that text flows around' : 'a text frame'
      report(pass, `${kind} before a table going past the top or bottom of the page's text`)
    }
    registerDrawings(pass, [placed])
  }
}

/** A floating table that is too long for its page runs on like any other; its anchor follows it to its last page. */
export function continueFloatingTables(pass: Pass, anchor: LayoutBlock, block: number): void {
  if (anchor.type !== 'paragraph') return
  for (const [item, each] of anchor.items.entries()) {
    if (each.type !== 'drawing' || !each.drawing.table) continue
    // This placement serves to find the box. A table that ends above the page bottom is left alone
    // here.
    const { placed } = placeAtPosition(pass, each.drawing, block, item)
    if (placed && placed.box.bottom > pass.state.pageBottom + TOLERANCE)
      continueFloatingTable(pass, placed, each.drawing.table)
  }
}

function continueFloatingTable(pass: Pass, placed: PlacedDrawing, table: LayoutTable): void {
  const { state } = pass
  const hasNotes =
    state.notes.waiting.length > 0 ||
    markersIn([table]).some(({ name }) => pass.document.footnotes.has(name))
  if (hasNotes || placed.drawing.distances.top > 0 || sectionOf(pass).columns.length > 1) {
    report(pass, 'a table that text flows around going past the bottom of the page')
  }
  // The rows start at the top of the floating box, but not above text that is already placed.
  // Clearing the pending space keeps it from pushing them further down.
  Object.assign(state, { position: Math.max(state.position, placed.box.top), spaceAfter: 0 })
  placeTable(pass, table, placed.block)
  // By now the position is where the last rows ended, so the box covers just the part in the
  // current column, from its top to there.
  const box = { ...placed.box, top: state.columnTop, bottom: state.position }
  registerDrawings(pass, [{ ...placed, box, keepOut: keepOutOf(placed.drawing, box) }])
  // The anchor's text starts again at the top of the column, beside the registered part and not
  // below it.
  state.position = state.columnTop
}
