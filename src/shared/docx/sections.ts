/*
 * Splits a flat list of blocks into Word sections and gives each its page start, page size,
 * numbering and running texts. The blocks of a division are mapped between startSection and
 * endSection, and all three work on the same `flow.pendingPageBreaks`. So divisions have to be
 * mapped in reading order: what one leaves owed decides how the next begins.
 */
import { type ISectionOptions, NumberFormat, Paragraph, SectionType } from 'docx'
import type { RichContentNode } from '../content/rich-content'
import type { PrintedSection } from '../manuscript/running-texts'
import { type BuildState, type DocxBlock, paragraphAfterBreaks } from './build-state'
import type { DocxPage } from './options'
import { createRunningTexts } from './running-texts'

/** Of a section that begins a page. */
const STARTS = {
  continuous: SectionType.NEXT_PAGE,
  next_page: SectionType.NEXT_PAGE,
  recto: SectionType.ODD_PAGE,
  verso: SectionType.EVEN_PAGE,
}
const NUMBER_FORMATS = {
  arabic: NumberFormat.DECIMAL,
  roman_lower: NumberFormat.LOWER_ROMAN,
  roman_upper: NumberFormat.UPPER_ROMAN,
}

/** One of Word's sections for each section of the book that has text, and one for any other text. */
export function mapSections(
  blocks: readonly RichContentNode[],
  state: BuildState,
  mapBlocks: (blocks: readonly RichContentNode[]) => DocxBlock[],
): ISectionOptions[] {
  const { sections = [], styleTokens = {} } = state
  const page = pageOf(styleTokens.page)
  const divided = divide(blocks, sections)
  return divided.map(({ section, blocks }, index) => {
    const type = section && startSection(section, index === 0, state)
    const children = mapBlocks(blocks)
    children.push(...endSection(index === divided.length - 1, state))
    return {
      properties: { type, page: { ...page, ...(section && numbersOf(section, index === 0)) } },
      ...(section && createRunningTexts(section, sections, styleTokens)),
      children: children.length > 0 ? children : [new Paragraph({})],
    }
  })
}

type Division = { readonly section?: PrintedSection; readonly blocks: RichContentNode[] }

/**
 * Groups neighbouring blocks only: a section that comes back after another gets a second division.
 * A block whose id matches no section stays with the one before it. Ids A, A, none, B, A give
 * three divisions: A with three blocks, B with one, A with one.
 */
function divide(
  blocks: readonly RichContentNode[],
  sections: readonly PrintedSection[],
): Division[] {
  const divided: Division[] = []
  for (const block of blocks) {
    const last = divided.at(-1)
    const section =
      sections.find(({ id }) => id === block.attrs?.manuscriptSectionId) ?? last?.section
    if (last && last.section === section) last.blocks.push(block)
    else divided.push({ section, blocks: [block] })
  }
  // Without blocks there is still one division, so the document gets a section to hold its empty
  // paragraph.
  return divided.length > 0 ? divided : [{ blocks: [] }]
}

/**
 * A page break that is still owed is the one that begins the section's page. LibreOffice ignores the page numbers
 * of a first section that is continuous.
 */
function startSection({ startRule }: PrintedSection, isFirst: boolean, { flow }: BuildState) {
  if (isFirst) return SectionType.NEXT_PAGE
  if (startRule === 'continuous' && flow.pendingPageBreaks === 0) return SectionType.CONTINUOUS
  // Set, not added to: a break owed from before and the section's own start count as one.
  flow.pendingPageBreaks = 1
  return STARTS[startRule]
}

/** Further page breaks at the end of a section leave empty pages there. */
function endSection(isLast: boolean, state: BuildState): Paragraph[] {
  const { flow } = state
  // One break at most is kept for the next section, and the rest are written here. With 3 owed, 2
  // go into this section and 1 stays; the last section writes all 3.
  const forNext = isLast ? 0 : Math.min(1, flow.pendingPageBreaks)
  flow.pendingPageBreaks -= forNext
  const emptyPages = flow.pendingPageBreaks > 0 ? paragraphAfterBreaks(state, {}) : []
  flow.pendingPageBreaks = forNext
  return emptyPages
}

/**
 * Without a `start` Word counts on from the section before, so `startAt` matters only for a
 * restart and for the first section.
 */
const numbersOf = (
  { pageNumbering: { mode, startAt, style } }: PrintedSection,
  isFirst: boolean,
) => ({
  pageNumbers: {
    start: isFirst || mode === 'restart' ? startAt : undefined,
    formatType: NUMBER_FORMATS[style],
  },
})

const pageOf = (page?: DocxPage) =>
  page && {
    size: { width: page.widthTwips, height: page.heightTwips },
    margin: {
      top: page.marginTopTwips,
      right: page.marginRightTwips,
      bottom: page.marginBottomTwips,
      left: page.marginLeftTwips,
      header: page.headerTwips,
      footer: page.footerTwips,
    },
  }
