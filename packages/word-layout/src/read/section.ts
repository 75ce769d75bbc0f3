/*
 * Turns the properties of a section into the page geometry, columns, grid, headers, footers and
 * numbering that the layout works with. The page is read first and turned if its text runs down,
 * because the columns are measured from the turned page and the document grid from the columns.
 * Headers and footers are merged over those of the previous section, so sections have to be read
 * in document order.
 */
import { type Column, type LayoutSection, type Stories, sizeOf } from '../model'
import {
  child,
  childrenNamed,
  childValue,
  integer,
  type MaybeElement,
  onOff,
  toBoolean,
  toNumber,
  twips,
} from '../package/xml'
import { isReason } from '../utils'
import type { ReadContext } from './context'
import { readDocumentGrid } from './grid'

/** Word's own limit. */
const MOST_COLUMNS = 45

/** A section keeps the headers and footers of the one before, where it names none of its own. */
export function readSection(
  properties: MaybeElement,
  previous: LayoutSection | undefined,
  context: ReadContext,
): LayoutSection {
  // The ordinary direction `lrTb` also begins with `lr`, so it is taken out before the test;
  // otherwise horizontal text would count as running down.
  const textRunsDown = /^(tbRl|tbLr|btLr|rl|lr)/.test(
    childValue(properties, 'w:textDirection')?.replace('lrTb', '') ?? '',
  )
  const upright = readPage(properties, context.settings.gutterAtTop)
  // A Letter page of 612 by 792 with margins of 72 gets lines of 792 - 144 = 648 once turned,
  // instead of 468.
  const page = textRunsDown ? turned(upright) : upright
  const left = page.marginLeft + page.gutter
  const columns = readColumns(
    child(properties, 'w:cols'),
    left,
    page.pageWidth - left - page.marginRight,
  )
  const characterSize = sizeOf(context.styles.defaults.run)
  // The answer is a grid or a reason. The result below splits the two: a reason leaves `grid`
  // undefined and comes first in `unsupported`.
  const grid = readDocumentGrid(
    child(properties, 'w:docGrid'),
    characterSize,
    columns.map(({ width }) => width),
  )
  const numbering = child(properties, 'w:pgNumType')
  return {
    ...page,
    columns,
    textRunsDown,
    headers: { ...previous?.headers, ...readStories(properties, 'w:headerReference', context) },
    footers: { ...previous?.footers, ...readStories(properties, 'w:footerReference', context) },
    titlePage: onOff(properties, 'w:titlePg'),
    start: childValue(properties, 'w:type') ?? 'nextPage',
    firstNumber: integer(numbering, 'w:start'),
    numberFormat: numbering?.attributes['w:fmt'] ?? 'decimal',
    footnotesBeneathText: childValue(child(properties, 'w:footnotePr'), 'w:pos') === 'beneathText',
    noteColumns:
      Math.min(MOST_COLUMNS, toNumber(childValue(properties, 'w15:footnoteColumns')) ?? 0) ||
      undefined,
    grid: isReason(grid) ? undefined : grid,
    unsupported: [
      grid,
      numbering?.attributes['w:chapStyle'] && 'page numbers with their chapter number',
    ].find(isReason),
  }
}

/** The defaults are a Letter page with margins of an inch. */
function readPage(properties: MaybeElement, gutterAtTop = false) {
  const size = child(properties, 'w:pgSz')
  const margin = (name: string, fallback: number) =>
    twips(child(properties, 'w:pgMar'), name) ?? fallback
  // The gutter goes to the left or to the top, never to both, so that it is not taken off the page
  // twice.
  const gutter = margin('w:gutter', 0)
  return {
    pageWidth: twips(size, 'w:w') ?? 612,
    pageHeight: twips(size, 'w:h') ?? 792,
    marginTop: margin('w:top', 72),
    marginBottom: margin('w:bottom', 72),
    marginLeft: margin('w:left', 72),
    marginRight: margin('w:right', 72),
    header: margin('w:header', 36),
    footer: margin('w:footer', 36),
    gutter: gutterAtTop ? 0 : gutter,
    topGutter: gutterAtTop ? gutter : 0,
  }
}

/** Lines that run down start at the right edge, which so becomes the top. */
const turned = (page: ReturnType<typeof readPage>) => ({
  ...page,
  pageWidth: page.pageHeight,
  pageHeight: page.pageWidth,
  marginTop: page.marginRight,
  marginBottom: page.marginLeft + page.gutter,
  marginLeft: Math.abs(page.marginTop),
  marginRight: Math.abs(page.marginBottom),
  gutter: 0,
  topGutter: 0,
})

function readColumns(element: MaybeElement, left: number, textWidth: number): Column[] {
  const listed = childrenNamed(element, 'w:col').slice(0, MOST_COLUMNS)
  // Listed columns are ignored when the section asks for equal widths.
  if (listed.length === 0 || toBoolean(element?.attributes['w:equalWidth'])) {
    const count = Math.max(1, Math.min(MOST_COLUMNS, integer(element, 'w:num') ?? 1))
    return equalColumns(count, twips(element, 'w:space') ?? 36, left, textWidth)
  }
  // Starts add up from the left: with `left` at 72, a width of 200 and a space of 36 put the
  // second column at 308.
  let start = left
  return listed.map(each => {
    const column = { start, width: twips(each, 'w:w') ?? 0 }
    start += column.width + (twips(each, 'w:space') ?? 0)
    return column
  })
}

export function equalColumns(
  count: number,
  gap: number,
  left: number,
  textWidth: number,
): Column[] {
  // Two columns in 468 with a gap of 36 are (468 - 36) / 2 = 216 wide, and start at 72 and 324
  // when `left` is 72. The count must be at least 1.
  const width = (textWidth - gap * (count - 1)) / count
  return Array.from({ length: count }, (_, index) => ({
    start: left + index * (width + gap),
    width,
  }))
}

/**
 * The result is keyed by type, so of two references with the same type the later wins. A reference
 * whose part is not found gives a story read from no elements. Fields left open in the body are
 * not carried in.
 */
function readStories(properties: MaybeElement, name: string, context: ReadContext): Stories {
  const stories = childrenNamed(properties, name).map(({ attributes }) => {
    const elements = context.parts.headersAndFooters.get(attributes['r:id'] ?? '')?.children ?? []
    return [
      attributes['w:type'] ?? 'default',
      context.readBlocks(elements, { ...context, inHeader: true, openFields: [] }),
    ]
  })
  return Object.fromEntries(stories)
}
