/*
 * Runs real blocks through the paginator with a fake measurer, so that page breaks follow from
 * plain arithmetic and need no browser layout. Documents are built from small helpers, and the
 * pages are compared by fragment heights, counts, offsets or folios. The fake breakLines is a mock
 * that also counts its calls, which the last test uses to prove that unchanged blocks are not set
 * again.
 */
import type { RichContentNode } from '@shared/content/rich-content'
import { doc, node, paragraph, text, withAttrs } from '@shared/content/testing/documents'
import { APPLICATION_DOCUMENT_STYLE } from '@shared/manuscript/publication-layout'
import type { PrintedSection } from '@shared/manuscript/running-texts'
import { expect, test, vi } from 'vitest'
import { buildPublicationBlocks } from '../blocks/publication-blocks'

import { resolvePageFolios } from './folios'
import type { Measurer, PaginationContext, PublicationPage } from './page-records'
import { type PaginationRun, paginatePublicationBlocks } from './paginate'

const LINE_PX = 20
const LINES_A_PAGE = 10

/** Each word is a line. */
const breakLines = vi.fn<Measurer['breakLines']>(runs =>
  runs.flatMap(run =>
    run.text.split(' ').map(text => ({ runs: [{ ...run, text }], isClosed: false })),
  ),
)

/**
 * The type size of 10 px times the line height of 2 gives LINE_PX, and ten such lines fill the 200
 * px page. The two have to be changed together.
 */
const context: PaginationContext = {
  contentWidth: 400,
  contentHeight: LINES_A_PAGE * LINE_PX,
  style: {
    ...APPLICATION_DOCUMENT_STYLE,
    fontSizePx: 10,
    lineHeight: 2,
    paragraphSpacingPx: 0,
  },
  language: 'en',
  imageSizes: new Map([['ebb.png', { width: 100, height: 100 }]]),
  sectionStartRules: new Map([[2, 'recto']]),
  measurer: {
    breakLines,
    widthOf: () => 10,
    descentOf: run => (run.text === 'Q' ? 15 : 0),
    // Whatever the node holds, it is 450 px tall and may be cut at 150 and 300, so it never fits
    // on one page.
    measureStructure: ({ node }) => ({
      htmlBetween: () => '',
      height: 450,
      breaks: [150, 300],
      headHeight: node.type === 'table' ? 40 : 0,
    }),
  },
  measurerVersion: 0,
}

/**
 * As each word is a line, lines(3) is a paragraph of three lines.
 */
const lines = (count: number) => paragraph(Array.from({ length: count }, () => 'word').join(' '))
const inSection = (manuscriptSectionId: number, block: RichContentNode) =>
  withAttrs({ manuscriptSectionId }, block)
const paginate = (blocks: RichContentNode[], run?: PaginationRun) =>
  paginatePublicationBlocks(buildPublicationBlocks(doc(...blocks)), context, run)
/**
 * Heights are counted in lines, so 150 px reads as 7.5.
 */
const heights = (pages: readonly PublicationPage[]) =>
  pages.map(({ fragments }) => fragments.map(({ height }) => height / LINE_PX))

// With 6 and 5 lines, four would fit below the first paragraph, but one would be left over, so
// three stay and two move. With 8 and 3, either split leaves a line alone, and the whole paragraph
// moves. The 21 lines break as 10, 9 and 2 for the same reason.
test.for([
  { paragraphs: [6, 4], pages: [[6, 4]] },
  { paragraphs: [6, 8], pages: [[6, 4], [4]] },
  { paragraphs: [6, 5], pages: [[6, 3], [2]] },
  { paragraphs: [9, 5], pages: [[9], [5]] },
  { paragraphs: [8, 3], pages: [[8], [3]] },
  { paragraphs: [21], pages: [[10], [9], [2]] },
])(
  'paragraphs of $paragraphs lines fill pages and leave no line alone',
  async ({ paragraphs, pages }) => {
    expect(heights((await paginate(paragraphs.map(lines))).pages)).toEqual(pages)
  },
)

// The space after "Then" yields an empty second line, and BOOM is the third, 25 px times 2 high.
// These 90 px leave 110, which hold five of the next seven lines.
test('a larger word raises its own line only', async () => {
  const large = { type: 'textStyle', attrs: { fontSize: '25px' } }
  const { pages } = await paginate([paragraph('Then ', text('BOOM', large)), lines(7)])
  const [fragment] = pages[0]!.fragments
  expect(fragment).toMatchObject({
    lines: [{}, {}, { heightPx: 50 }].map(line => ({ heightPx: 20, ...line })),
  })
  expect(heights(pages)).toEqual([[4.5, 5], [2]])
})

test('a paragraph set apart has its space above and below it, as in the editor', async () => {
  const { pages } = await paginate([
    lines(1),
    withAttrs({ paragraphDensity: 2 }, lines(1)),
    lines(1),
  ])
  // Each line is 20 px high, so offsets of 40 mean a gap of 20 px on either side of the middle
  // paragraph.
  expect(pages[0]!.fragments.map(({ y }) => y)).toEqual([0, 40, 80])
})

// The fake Q reaches 15 px below its baseline and so into the third line, which must be indented
// too. T has no descent and leaves that line alone.
test.for([
  { letter: 'T', indents: [0, 10 + 2, 0, 0] },
  { letter: 'Q', indents: [0, 10 + 2, 10 + 2, 0] },
])('the lines beside a dropped $letter clear it and its tail', async ({ letter, indents }) => {
  const { pages } = await paginate([withAttrs({ dropCapLines: 2 }, paragraph(`${letter}a b c d`))])
  expect(pages[0]!.fragments[0]).toMatchObject({
    lines: indents.map(indentPx => ({ indentPx })),
  })
})

const heading = withAttrs({ level: 2 }, node('heading', 'Ebb'))
/**
 * The known size is square, so the width given here is also the height before any fitting to the
 * page.
 */
const picture = (height: number) => withAttrs({ src: 'ebb.png', width: height }, node('image'))

// The counts are fragments on each page. The first page keeps only the six lines. A picture of 200
// px would fill a page by itself, so sharing one with the heading means that it is drawn smaller.
test.for([
  { name: 'text', below: [lines(3)], pages: [1, 2] },
  { name: 'another heading', below: [heading, lines(3)], pages: [1, 3] },
  { name: 'an ornament', below: [node('horizontalRule'), lines(3)], pages: [1, 3] },
  { name: 'a picture', below: [picture(60)], pages: [1, 2] },
  { name: 'a picture of a whole page', below: [picture(200)], pages: [1, 2] },
  { name: 'such a picture and its caption', below: [picture(200), lines(2)], pages: [1, 3] },
  { name: 'a list', below: [node('bulletList', node('listItem', lines(1)))], pages: [1, 2, 1, 1] },
])('a heading goes to the next page with $name', async ({ below, pages }) => {
  const result = await paginate([lines(6), heading, ...below])
  expect(result.pages.map(({ fragments }) => fragments.length)).toEqual(pages)
  // Counts alone would miss a fragment that hangs over the bottom edge. The margin allows for
  // rounding in summed heights.
  for (const { fragments } of result.pages) {
    const { y, height } = fragments.at(-1)!
    expect(y + height).toBeLessThanOrEqual(context.contentHeight + 0.01)
  }
})

// Three lines are short enough to pass for a caption and pull the picture along; five are not. A
// heading moves with its own text, without the picture.
test.for([
  { name: 'a caption takes its picture', below: [lines(3)], pages: [1, 2] },
  { name: 'a long text leaves the picture', below: [lines(5)], pages: [2, 1] },
  { name: 'a heading leaves the picture', below: [heading, lines(3)], pages: [2, 2] },
])('to the next page, $name', async ({ below, pages }) => {
  const result = await paginate([lines(4), picture(60), ...below])
  expect(result.pages.map(({ fragments }) => fragments.length)).toEqual(pages)
})

// The cuts at 150 and 300 make three slices of 7.5 lines. In the table, the head of 40 px adds two
// lines to each slice after the first.
test('a long list is cut between its lines, and a table repeats its head', async () => {
  const list = await paginate([node('bulletList', node('listItem', lines(1)))])
  expect(heights(list.pages)).toEqual([[7.5], [7.5], [7.5]])
  const table = await paginate([node('table', node('tableRow'))])
  expect(heights(table.pages)).toEqual([[7.5], [9.5], [9.5]])
})

test('a section on a right-hand page follows a blank one, and numbers its pages in its own way', async () => {
  const { pages } = await paginate([
    inSection(1, lines(2)),
    inSection(2, lines(14)),
    inSection(3, lines(10)),
  ])
  const section = (
    id: number,
    numbering: Partial<PrintedSection['pageNumbering']>,
  ): PrintedSection => ({
    ...{ id, manuscriptId: 1, kind: 'body', startRule: 'recto' },
    pageNumbering: { mode: 'restart', style: 'arabic', startAt: 1, ...numbering },
    footer: { textAlign: 'left', pieces: ['– ', ' –'] },
  })
  // Section 1 takes the first page, and the second is a left-hand one, so it stays blank and
  // section 2 begins on the third. Its 14 lines need two pages, numbered 1 and 2, and section 3
  // continues with III.
  const folios = resolvePageFolios(pages, [
    section(1, { style: 'roman_lower', startAt: 3 }),
    section(2, {}),
    section(3, { mode: 'continue', style: 'roman_upper' }),
  ])
  // A page without a footer gives undefined here, as the blank one does.
  expect(folios.map(folio => folio.footer && folio.formattedPageNumber)).toEqual([
    'iii',
    undefined,
    '1',
    '2',
    'III',
  ])
})

test('after any edit, only the blocks from there on are set again, to the same pages as from scratch', async () => {
  // Blocks of 1 to 13 lines, with headings among them and a section change at the tenth, place the
  // checkpoints at many different points of a page.
  const book = Array.from({ length: 30 }, (_, at) =>
    inSection(at < 10 ? 1 : 2, at % 4 === 1 ? heading : lines(1 + ((at * 7) % 13))),
  )
  const previous = await paginate(book)
  for (const at of book.keys()) {
    // Only this node is a new object. The others are passed on as they are, which lets their
    // blocks be recognised as unchanged.
    const edited = book.with(at, { ...book[at]!, content: lines(5).content })
    breakLines.mockClear()
    const resumed = await paginate(edited, { previous })
    // An edit at 10 resumes after block 9 and sets 20 blocks. This has to be checked before the
    // run from scratch below, which calls the same mock.
    expect(breakLines).toHaveBeenCalledTimes(book.length - at)
    expect(resumed.pages).toEqual((await paginate(edited)).pages)
  }
})
