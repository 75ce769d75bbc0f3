/*
 * Runs one pass over a document, section by section, and assembles the recorded entries into a
 * result. The steps share one mutable `Pass`, whose state says where the next block goes. A
 * `Stopped` error ends the pass early, and what was recorded until then is assembled with the
 * reason. The result of one pass can serve the next as `before`, so that page fields find their
 * texts.
 */
import { stackBlocks } from '../blocks/stack-blocks'
import type { Measuring, Stack } from '../lines/measuring'
import type { LayoutBlock, LayoutDocument, PageItem } from '../model'
import type { PassResult } from '../result'
import { remember } from '../utils'
import { assembleResult } from './assemble-pages'
import { fieldText } from './field-texts'
import { layOutBlocks, startSection } from './lay-out-blocks'
import { NO_NOTES, type Pass, type PassState, Stopped } from './pass'
import { closePage, startPage } from './start-page'

export type PassOptions = Pick<Measuring, 'measurer' | 'hyphenation' | 'lineCache'> &
  Readonly<{
    guess: boolean
    /** The pass before, which tells page fields their texts. */
    before?: PassResult
  }>

/** One pass over the whole document. */
export function layOutPages(document: LayoutDocument, options: PassOptions): PassResult {
  const pass = createPass(document, options)
  try {
    let from = 0
    for (const section of document.sections.keys()) {
      let to = from
      // The blocks of a section stand together: sections 0, 0, 1 give the ranges 0 to 2 and 2 to
      // 3. A section without blocks gets an empty range but is still started.
      while (document.blocks[to]?.section === section) to++
      startSection(pass, section, from)
      layOutBlocks(pass, from, to)
      from = to
    }
    // Notes can outlast the text, so the last page is closed only when none are waiting.
    while (pass.state.notes.waiting.length > 0) startPage(pass)
    closePage(pass)
    return assembleResult(document, pass.entries)
  } catch (error) {
    if (error instanceof Stopped) return assembleResult(document, pass.entries, error.message)
    throw error
  }
}

const START: PassState = {
  section: 0,
  pageCount: 0,
  pageNumber: 0,
  pageEntry: 0,
  top: 0,
  pageBottom: 0,
  column: 0,
  columnTop: 0,
  position: 0,
  deepest: 0,
  placedInColumn: false,
  keepsSpaceBefore: true,
  spaceAfter: 0,
  inEndnotes: false,
  endnotePages: 0,
  notes: NO_NOTES,
  drawings: [],
  anchored: [],
}

function createPass(document: LayoutDocument, { guess, before, ...shared }: PassOptions): Pass {
  const stacks = new WeakMap<readonly LayoutBlock[], Map<number, Stack>>()
  const measuring: Measuring = {
    ...shared,
    settings: document.settings,
    // Reads `pass.state` at each call, because going back replaces that object.
    fieldText: (item: PageItem) => fieldText(item, pass.state.section, before),
    stack: (blocks, width) =>
      remember(
        remember(stacks, blocks, () => new Map<number, Stack>()),
        width,
        () => stackBlocks(blocks, width, measuring),
      ),
  }
  // Both marks can share `START` because restoring copies it; the working state is a copy too, as
  // it is changed in place.
  const mark = { state: START, entryCount: 0, index: 0 }
  const pass: Pass = {
    document,
    measuring,
    guess,
    entries: [],
    lessons: new Map(),
    laterPages: new Map(),
    state: { ...START },
    blockMark: mark,
    pageMark: mark,
  }
  return pass
}
