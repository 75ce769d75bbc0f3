/*
 * Picks the header and footer for a page and works out how much room they take from it. Drawings
 * in both are placed first, because the header's height depends on the lines that must run beside
 * them. A header without drawings is measured as a plain stack, while one with drawings is laid
 * row by row. Cases that the arithmetic does not cover are reported to the pass and the layout
 * goes on.
 */
import { measureParagraphBlock, spaceBetween } from '../blocks/paragraph-measure'
import { stackHeight } from '../lines/measuring'
import type { LayoutBlock } from '../model'
import { TOLERANCE } from '../utils'
import { placeAnchored } from './anchored-drawings'
import { lineSpans, overlap } from './line-spans'
import { type Pass, type PlacedDrawing, report, sectionOf, textWidthOf } from './pass'
import { layRows } from './rows-beside-drawings'

/** Chooses the page's header and footer, and finds how far they reach in from the page's edges. */
export function layOutHeaderAndFooter(pass: Pass, isFirstOfSection: boolean) {
  const section = sectionOf(pass)
  const isEven = pass.document.settings.evenAndOddHeaders && pass.state.pageNumber % 2 === 0
  // The first page's kind wins over the even one, so a section with a title page that opens on
  // page 2 uses "first". A kind the section lacks gives an empty story, not the default one.
  const kind = isFirstOfSection && section.titlePage ? 'first' : isEven ? 'even' : 'default'
  const [header, footer] = [section.headers[kind] ?? [], section.footers[kind] ?? []]
  // The extent is measured from the page's bottom edge: a footer 36 from the edge and 20 high
  // takes 56, and its text then starts 56 above the edge.
  const footerExtent = footer.length > 0 ? section.footer + storyHeight(pass, footer) : 0
  const footerTop = section.pageHeight - footerExtent
  const all = [
    ...storyDrawings(pass, header, section.header, -1),
    ...storyDrawings(pass, footer, footerTop, -2),
  ]
  const left = section.columns[0]!.start
  const footerText = {
    left,
    right: left + textWidthOf(section),
    top: footerTop,
    bottom: section.pageHeight - section.footer,
  }
  // The footer's text is not laid around drawings, so one that overlaps it is reported and left
  // out of those that text must avoid.
  const drawings = all.filter(({ keepOut }) => !overlap(keepOut, footerText))
  if (drawings.length < all.length)
    report(pass, "a drawing that text flows around in a header or footer, beside a footer's text")
  if (section.textRunsDown && footerExtent > section.marginRight + TOLERANCE) {
    report(pass, 'a footer that goes above the bottom margin of text that runs down the page')
  }
  // Measured even when drawings replace the result, because measuring also reports the reasons
  // found on the header's lines.
  const plainHeight = storyHeight(pass, header)
  const headerHeight =
    drawings.length > 0 ? layOutHeaderAroundDrawings(pass, header, drawings) : plainHeight
  return {
    header,
    footer,
    drawings,
    footerExtent,
    headerExtent: header.length > 0 ? section.header + headerHeight : 0,
  }
}

function storyHeight(pass: Pass, blocks: readonly LayoutBlock[]): number {
  const section = sectionOf(pass)
  // Text that runs down the page has lines as long as the page is high, less its top and bottom
  // margins.
  const width = section.textRunsDown
    ? section.pageHeight - section.marginTop - section.marginBottom
    : textWidthOf(section)
  const stack = pass.measuring.stack(blocks, width)
  report(pass, ...new Set(stack.lines.flatMap(line => line.reasons)))
  return stackHeight(stack)
}

/** `block` is negative, so that these anchors meet none of the body. */
function storyDrawings(
  pass: Pass,
  blocks: readonly LayoutBlock[],
  top: number,
  block: number,
): PlacedDrawing[] {
  // A table gives only the drawings anchored to it; those inside its cells are not looked for
  // here.
  const items = blocks.flatMap(each =>
    each.type === 'paragraph' ? each.items : (each.anchored ?? []),
  )
  return items.flatMap((each, item) => {
    if (each.type !== 'drawing') return []
    const { placed, reasons } = placeAnchored(pass, each.drawing, {
      block,
      item,
      paragraph: top,
      line: { top, height: 0 },
    })
    report(pass, ...reasons)
    return placed ?? []
  })
}

/**
 * Walks down the header as the body would, and returns the height from the header's top to the end
 * of its last space.
 */
function layOutHeaderAroundDrawings(
  pass: Pass,
  blocks: readonly LayoutBlock[],
  drawings: readonly PlacedDrawing[],
): number {
  const { measuring } = pass
  const section = sectionOf(pass)
  const column = { start: section.columns[0]!.start, width: textWidthOf(section) }
  let position = section.header
  let spaceAfter = 0
  for (const [index, block] of blocks.entries()) {
    if (block.type === 'table') {
      // The table is measured at full width, so its height holds only while no drawing stands
      // beside it.
      const height = stackHeight(measuring.stack([block], column.width))
      const { beside } = lineSpans(drawings, position + spaceAfter, height, {
        start: column.start,
        end: column.start + column.width,
      })
      if (beside.length > 0)
        report(pass, 'a table in a header beside a drawing that text flows around')
      position += spaceAfter + height
      spaceAfter = 0
      continue
    }
    const measure = measureParagraphBlock(
      block,
      blocks[index - 1],
      blocks[index + 1],
      measuring.settings,
    )
    position +=
      spaceBetween(spaceAfter, measure.spaceBefore, measuring.settings) + measure.borderAbove
    // Each paragraph gets a flow of its own, starting at its first line and bounded by the page's
    // bottom edge.
    const flow = {
      paragraph: block,
      column,
      widths: [{ from: 0, width: column.width }],
      rooms: new Map(),
      first: 0,
      top: position,
      bottom: section.pageHeight,
    }
    for (const row of layRows(flow, drawings, measuring).rows) {
      // The sum of row heights is right only for rows that have one stretch of text and start
      // where the row before ended, so others are reported.
      if (row.count > 1 || row.top > position + TOLERANCE)
        report(
          pass,
          'a line of a header with room either side of a drawing that text flows around, or none',
        )
      position += row.height
    }
    position += measure.borderBelow
    spaceAfter = measure.spaceAfter
  }
  return position + spaceAfter - section.header
}
