/*
 * Moves the pass on to a new page or column and resets the state that placing text relies on. A
 * new page first closes the one before, then gets its number and entry, then its header and
 * footer, whose extents settle where text may stand, and last its first column. Moving past the
 * last column of a page leads back to startPage. The steps work on shared state, so their order
 * matters.
 */
import { stackHeight } from '../lines/measuring'
import { writeNumber } from '../numbers/number-formats'
import { forgetStrayDrawing, recallDrawings } from './anchored-drawings'
import { openNoteArea, placeNotes } from './footnotes'
import { layOutHeaderAndFooter } from './header-and-footer'
import { NO_NOTES, type Pass, report, Stopped, sectionOf, TrialFailed, textWidthOf } from './pass'

type PageStart = Readonly<{
  /** The section that begins with this page. */
  section?: number
  /** The document asks for this page: text did not just flow on. */
  isForced?: boolean
}>

export function closePage(pass: Pass): void {
  // Before the first page there is nothing to close.
  if (pass.state.pageCount === 0) return
  forgetStrayDrawing(pass)
  placeNotes(pass)
}

export function startPage(pass: Pass, { section: begins, isForced = false }: PageStart = {}): void {
  const { state, entries } = pass
  // Thrown before the old page is closed, so a trial that runs past its last page adds nothing
  // more.
  if (pass.trial && state.pageCount >= pass.trial.page) throw new TrialFailed()
  closePage(pass)
  // Read after closePage has placed the old page's notes and before the notes are reset below;
  // openNoteArea takes them over on the new page.
  const { waiting } = state.notes
  state.section = begins ?? state.section
  const section = sectionOf(pass)
  // A section that begins here uses its own first number, and other pages use a pending restart.
  // With neither, page 4 is followed by 5.
  state.pageCount++
  state.pageNumber =
    (begins === undefined ? state.restart : section.firstNumber) ?? state.pageNumber + 1
  state.pageEntry = entries.length
  state.column = 0
  state.notes = NO_NOTES
  pass.pageMark = pass.blockMark
  const page = {
    section: state.section,
    width: section.pageWidth,
    height: section.pageHeight,
    textRunsDown: section.textRunsDown,
    header: [],
    footer: [],
  }
  const entry = {
    kind: 'page',
    page,
    pageNumber: state.pageNumber,
    text: writeNumber(state.pageNumber, section.numberFormat),
  } as const
  // the page stands before its header is laid out, so that the header's guesses are this page's
  entries.push(entry)
  const { header, footer, drawings, headerExtent, footerExtent } = layOutHeaderAndFooter(
    pass,
    begins !== undefined,
  )
  // The entry is replaced at its remembered index, as laying out the header may have added entries
  // after it.
  entries[state.pageEntry] = { ...entry, page: { ...page, header, footer } }
  // A positive margin gives way to a tall header: 50 with an extent of 100 becomes 100. A negative
  // one is fixed, so -50 stays 50 and the header may overlap the text.
  const margin = (given: number, extent: number, gutter = 0) =>
    given < 0 || section.textRunsDown ? Math.abs(given) + gutter : Math.max(given + gutter, extent)
  state.top = margin(section.marginTop, headerExtent, section.topGutter) + endnoteContinuation(pass)
  state.pageBottom = section.pageHeight - margin(section.marginBottom, footerExtent)
  if (state.pageBottom <= state.top) throw new Stopped('a page with no room for text')
  state.drawings = drawings
  state.anchored = []
  recallDrawings(pass)
  state.notes = openNoteArea(pass, waiting)
  state.restart = undefined
  state.deepest = 0
  // Space before a paragraph is kept at the top after a forced break or a new section, not where
  // text flowed on.
  startColumns(pass, state.top, isForced || begins !== undefined)
}

/**
 * Counts the endnote pages as it goes, so it must run once per page.
 */
function endnoteContinuation(pass: Pass): number {
  const section = sectionOf(pass)
  if (!pass.state.inEndnotes) return 0
  if (++pass.state.endnotePages > 1 && section.columns.length > 1)
    report(pass, 'endnotes in columns across more than two pages')
  return stackHeight(
    pass.measuring.stack(pass.document.endnoteSeparators.continuation, textWidthOf(section)),
  )
}

/** Begins the current section's columns at a height of the page. */
export function startColumns(pass: Pass, top: number, keepsSpaceBefore: boolean): void {
  if (sectionOf(pass).columns.some(({ width }) => width <= 0))
    throw new Stopped('a page with no room for text')
  // Later columns start at this height too, which lies below the page's top when a section begins
  // partway down.
  pass.state.columnTop = top
  startColumn(pass, 0, keepsSpaceBefore)
}

function startColumn({ state }: Pass, column: number, keepsSpaceBefore: boolean): void {
  Object.assign(state, {
    column,
    keepsSpaceBefore,
    position: state.columnTop,
    placedInColumn: false,
    spaceAfter: 0,
    owedBreak: undefined,
  })
}

export function nextColumn(pass: Pass, isForced = false): void {
  const next = pass.state.column + 1
  if (next < sectionOf(pass).columns.length) startColumn(pass, next, isForced)
  else startPage(pass, { isForced })
}

/** Follows a page or column break of the document. */
export function takeBreak(pass: Pass, kind: 'column' | 'page'): void {
  if (kind === 'page') startPage(pass, { isForced: true })
  else nextColumn(pass, true)
}
