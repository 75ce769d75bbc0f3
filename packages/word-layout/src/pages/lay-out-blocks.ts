/*
 * Runs the layout block by block and handles the jumps back that placing a block may ask for. Such
 * a jump arrives as a thrown `GoBack`: the pass is restored to its page mark and the loop resumes
 * at the block stored there. Starting a section sets a new mark, after choosing between going on
 * below, moving to the next column and opening a page. Evening out columns uses the same loop for
 * trial layouts, with `TrialFailed` as the sign that a height is too small.
 */
import { markersIn } from '../markers'
import type { LayoutBlock } from '../model'
import { bisect } from '../utils'
import { forgetStrayDrawing, recallDrawings } from './anchored-drawings'
import { continueFloatingTables, placeFramesBeforeTable } from './floating-blocks'
import {
  GoBack,
  type Pass,
  recordPlaces,
  report,
  restoreMark,
  sectionOf,
  TrialFailed,
  takeMark,
} from './pass'
import { placeParagraph } from './place-paragraph'
import { placeTable } from './place-table'
import { nextColumn, startColumns, startPage, takeBreak } from './start-page'

/** Places the blocks of one section, going back to the page mark whenever the page learns something. */
export function layOutBlocks(pass: Pass, from: number, to: number): void {
  // The extra round at `to` places nothing. It keeps the closing check inside the `try`, so that a
  // `GoBack` from there is also caught.
  for (let index = from; index <= to; index++) {
    try {
      if (index < to) placeBlock(pass, index)
      else forgetStrayDrawing(pass)
    } catch (error) {
      // Other errors must get through, among them the `TrialFailed` that `evenOutColumns` waits
      // for.
      if (!(error instanceof GoBack)) throw error
      // The loop adds one before its next round, hence the index before the wanted one.
      index = goBack(pass) - 1
    }
  }
}

/** Returns the index of the block to go on with. */
function goBack(pass: Pass): number {
  restoreMark(pass, pass.pageMark)
  recallDrawings(pass)
  return pass.pageMark.index
}

/** An empty paragraph that only carries a section break takes no line after other text. */
const isBareSectionBreak = (block: LayoutBlock) =>
  block.type === 'paragraph' &&
  block.sectionBreak &&
  block.items.every(({ type }) => type === 'marker')

function placeBlock(pass: Pass, index: number): void {
  const { block, endnote } = pass.document.blocks[index]!
  const { state } = pass
  // Taken before anything is placed, so that the mark holds the state as it was ahead of this
  // block.
  pass.blockMark = takeMark(pass, index)
  // Its markers are still recorded, so that names on the paragraph get a place although it has no
  // line.
  if (isBareSectionBreak(block) && state.placedInColumn) {
    recordPlaces(
      pass,
      markersIn([block]).map(({ name }) => name),
    )
    return
  }
  if (state.owedBreak) takeBreak(pass, state.owedBreak)
  // A block may be held back to a later page: with 3 stored for it and a page count of 1, two
  // pages are started first.
  while (state.pageCount < (pass.laterPages.get(index) ?? 0)) startPage(pass)
  state.inEndnotes = endnote !== undefined && endnote >= 0
  if (block.type === 'table') {
    placeFramesBeforeTable(pass, block, index)
    placeTable(pass, block, index)
  } else {
    continueFloatingTables(pass, block, index)
    placeParagraph(pass, block, index)
  }
}

/** Ends the section before, whose blocks end at `index`, and begins this one. */
export function startSection(pass: Pass, section: number, index: number): void {
  const { start, firstNumber, pageWidth, pageHeight, columns, unsupported } =
    pass.document.sections[section]!
  // Read before the state moves to the new section, since the sizes and columns of both are
  // compared.
  const before = sectionOf(pass)
  const sharesPage =
    section > 0 &&
    !pass.state.owedBreak &&
    pageWidth === before.pageWidth &&
    pageHeight === before.pageHeight
  if (sharesPage && start === 'continuous') {
    if (before.columns.length > 1) evenOutColumns(pass, index)
    // Read after the columns are evened out, because that lays the page's blocks again and changes
    // where they end.
    const { state } = pass
    const { spaceAfter } = state
    Object.assign(state, {
      section,
      restart: firstNumber === undefined ? state.restart : firstNumber + 1,
    })
    startColumns(pass, Math.max(state.deepest, state.top), true)
    // Put back after the columns are started, so that the space owed below the last paragraph
    // still counts at the new section's first one.
    state.spaceAfter = spaceAfter
  } else if (sharesPage && start === 'nextColumn' && columns.length === before.columns.length) {
    pass.state.section = section
    nextColumn(pass, true)
  } else {
    pass.state.inEndnotes = false
    const isOdd = (firstNumber ?? pass.state.pageNumber + 1) % 2 === 1
    // If the next page would have the wrong parity, one more page is started first: after page 4,
    // a section that must start on an even page leaves page 5 to the old section and begins on 6.
    if (section > 0 && firstNumber === undefined && start === (isOdd ? 'evenPage' : 'oddPage'))
      startPage(pass)
    startPage(pass, { section })
  }
  report(pass, unsupported)
  pass.state.endnotePages = 0
  // From here on, going back returns to this section's first block and not into the section
  // before.
  pass.pageMark = takeMark(pass, index)
}

/** Finds the least column height at which the page's blocks up to `end` still fit, and lays them out at it. */
function evenOutColumns(pass: Pass, end: number): void {
  const { pageMark } = pass
  const { pageCount: page, columnTop, pageBottom, anchored } = pass.state
  if (anchored.length > 0) {
    report(pass, 'columns evened out beside a drawing placed beside text before it')
    return
  }
  const fits = (height: number) => {
    pass.trial = { page, height }
    // Each trial must start from the same mark, which an earlier trial may have moved on.
    pass.pageMark = pageMark
    try {
      layOutBlocks(pass, goBack(pass), end)
      return true
    } catch (error) {
      if (error instanceof TrialFailed) return false
      throw error
    } finally {
      // Cleared on success and failure alike, so that later layout is not held to the trial
      // height.
      pass.trial = undefined
    }
  }
  // The height found is tried once more, because the last trial of the search may have been at
  // another height, and its layout is the one that stays.
  if (fits(bisect(0, pageBottom - columnTop, fits))) return
  // If even that fails, the blocks are laid again from the first mark with no trial height.
  pass.pageMark = pageMark
  layOutBlocks(pass, goBack(pass), end)
}
