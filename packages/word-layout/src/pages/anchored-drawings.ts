/*
 * Places the drawings anchored in a paragraph, lays its text around them, and starts a page again
 * when a drawing lands on text that is there already. linesBesideDrawings only computes;
 * registerDrawings writes drawings and their anchors to `pass.state`. What one attempt at a page
 * finds out goes into its lesson: placeAnchored reuses the boxes kept there, and recallDrawings
 * adds those drawings to the page's own. forgetStrayDrawing removes a lesson's drawing whose
 * anchor was not registered on the page.
 */
import type { FloatingDrawing, Reason } from '../model'
import { isReason, TOLERANCE } from '../utils'
import { overlap } from './line-spans'
import {
  columnOf,
  lessonOf,
  type Pass,
  type PlacedDrawing,
  report,
  retryPage,
  sectionOf,
} from './pass'
import {
  keepOutOf,
  movesWithText,
  type PlacingContext,
  placeDrawing,
  sizeToText,
} from './place-drawing'
import { type Flow, type Laid, layRows } from './rows-beside-drawings'

/**
 * Given to retryPage both when a drawing is learnt and when one is forgotten, two steps that can
 * undo each other.
 */
export const UNSETTLED_DRAWINGS =
  "drawings whose places on the page don't settle as the text goes round them"

type Anchor = Pick<PlacingContext, 'paragraph' | 'line'> & {
  readonly block: number
  readonly item: number
}

/** A drawing that the page remembers keeps its box. One that cannot be placed takes no room. */
export function placeAnchored(
  pass: Pass,
  given: FloatingDrawing,
  at: Anchor,
): { placed?: PlacedDrawing; reasons: Reason[] } {
  // Must be built just as linesBesideDrawings builds the key that it looks up in `anchored`: block
  // 4 and item 2 give "4 2".
  const anchor = `${at.block} ${at.item}`
  const column = columnOf(pass)
  const { drawing, reasons } = sizeToText(given, column.width, pass.measuring)
  const known = lessonOf(pass).drawings.find(each => each.anchor === anchor)
  if (known) return { placed: known, reasons }
  let box = placeDrawing(drawing, {
    ...at,
    column,
    section: sectionOf(pass),
    oddPage: pass.state.pageNumber % 2 === 1,
  })
  if (isReason(box)) return { reasons: [...reasons, box] }
  if (drawing.horizontal.from === 'character')
    reasons.push('a drawing placed against where it is anchored along its line')
  // How far the drawing, with its effects, sticks out above the page's text. With the text's top
  // at 72, a box at 70 and effects of 3, this is 5, and the box moves down to 75. A negative block
  // is left where it is.
  const above =
    movesWithText(drawing) && at.block >= 0 ? pass.state.top - (box.top - drawing.effects.top) : 0
  if (above > TOLERANCE) {
    if (drawing.distances.top > 0)
      reasons.push(
        "a drawing that would go above the page's text, with a distance from the text above it",
      )
    box = { ...box, top: box.top + above, bottom: box.bottom + above }
  }
  return {
    placed: { drawing, box, keepOut: keepOutOf(drawing, box), block: at.block, anchor },
    reasons,
  }
}

export type LaidWithDrawings = Laid & {
  readonly placed: readonly (PlacedDrawing & { readonly line: number })[]
}

/** Lays a paragraph out beside the page's drawings and its own. Changes nothing on the page. */
export function linesBesideDrawings(
  pass: Pass,
  flow: Flow,
  block: number,
  paragraphTop: number,
  others = pass.state.drawings,
): LaidWithDrawings {
  // Keyed by the item's index in the paragraph.
  const own = new Map<number, PlacedDrawing>()
  const reasons: Reason[] = []
  // A remembered drawing can be in `others` too, as the very same object; the filter keeps it from
  // being counted twice.
  const lay = () =>
    layRows(
      flow,
      [...others, ...[...own.values()].filter(each => !others.includes(each))],
      pass.measuring,
    )
  let laid = lay()
  // Reads `laid` at the time of the call, so it follows each new layout. An item on none of the
  // lines gives -1.
  const lineOf = (item: number) => laid.lines.findIndex(({ drawings }) => drawings.includes(item))
  // those that hang from a line come last, when it is known where their line lands
  for (const hangsFromLine of [false, true]) {
    const before = own.size
    for (const [item, each] of flow.paragraph.items.entries()) {
      if (each.type !== 'drawing' || (each.drawing.vertical.from === 'line') !== hangsFromLine)
        continue
      // The row that holds the item's line: the last one to start at or before it. An item that
      // isn't on these lines finds no row and is skipped, as is one whose anchor is registered
      // already.
      const line = laid.rows.findLast(row => row.first <= lineOf(item))
      if (!line || pass.state.anchored.includes(`${block} ${item}`)) continue
      const outcome = placeAnchored(pass, each.drawing, {
        block,
        item,
        paragraph: paragraphTop,
        line,
      })
      reasons.push(...outcome.reasons)
      if (outcome.placed) own.set(item, outcome.placed)
    }
    // Lays out again only after the whole round, so drawings of one round are all placed against
    // the same lines.
    if (own.size > before) laid = lay()
  }
  // The last layout may have moved an item off these lines; its -1 then becomes the flow's first
  // line.
  const placed = [...own].map(([item, drawing]) => ({
    ...drawing,
    line: Math.max(flow.first, lineOf(item)),
  }))
  return { ...laid, placed, reasons: [...reasons, ...laid.reasons] }
}

/** Adds drawings to the page, or goes back when one covers text that is placed already. */
export function registerDrawings(pass: Pass, drawings: readonly PlacedDrawing[]): void {
  for (const added of drawings) {
    // Leaves out a recalled copy of the same drawing, which would otherwise collide with it and
    // stay on the page twice.
    const others = pass.state.drawings.filter(({ anchor }) => anchor !== added.anchor)
    const collides = (other: PlacedDrawing) =>
      !(other.drawing.mayOverlap && added.drawing.mayOverlap) && overlap(other.box, added.box)
    if (others.some(collides))
      report(pass, 'drawings that text flows around that may not overlap, overlapping')
    // A drawing from the lesson needs no search for covered text, and retrying for it would only
    // add it to the lesson again.
    const isKnown = lessonOf(pass).drawings.some(({ anchor }) => anchor === added.anchor)
    if (!isKnown) retryWithDrawing(pass, added)
    pass.state.drawings = [...others, added]
    pass.state.anchored = [...pass.state.anchored, added.anchor]
  }
}

function retryWithDrawing(pass: Pass, drawing: PlacedDrawing): void {
  const { entries, state, pageMark } = pass
  // The index counts from `pageEntry`, hence the sum below. Boxes of the drawing's own block don't
  // count as covered.
  const covered = entries.slice(state.pageEntry).findIndex(entry => {
    if (entry.kind !== 'box' || entry.block === drawing.block) return false
    const { x, y, width, height } = entry.box
    return overlap(drawing.keepOut, { left: x, right: x + width, top: y, bottom: y + height })
  })
  if (covered < 0) return
  // With `pageEntry` 40 and `covered` 3, entry 43 is meant; if `entryCount` is 45, it lies before
  // the page mark and is reported instead of retried.
  if (state.pageEntry + covered < pageMark.entryCount)
    report(pass, 'a drawing beside text of a section before on its page')
  else {
    retryPage(pass, UNSETTLED_DRAWINGS, lesson => {
      lesson.drawings = [...lesson.drawings, drawing]
    })
  }
}

/** Puts the drawings that the page has learnt of among those that keep text out. */
export function recallDrawings(pass: Pass): void {
  const isOnPage = ({ anchor }: PlacedDrawing) =>
    pass.state.drawings.some(each => each.anchor === anchor)
  pass.state.drawings = [
    ...pass.state.drawings,
    ...lessonOf(pass).drawings.filter(each => !isOnPage(each)),
  ]
}

/** Text that flowed around a drawing may have pushed the drawing's own anchor off the page. */
export function forgetStrayDrawing(pass: Pass): void {
  // Must run once the page's anchors are registered, since one still to come would count as stray.
  // Takes one drawing per retry.
  const stray = lessonOf(pass).drawings.find(({ anchor }) => !pass.state.anchored.includes(anchor))
  if (!stray) return
  retryPage(pass, UNSETTLED_DRAWINGS, lesson => {
    lesson.drawings = lesson.drawings.filter(each => each !== stray)
    pass.laterPages.set(stray.block, pass.state.pageCount + 1)
  })
}
