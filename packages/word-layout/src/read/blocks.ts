/*
 * Turns prepared elements into paragraph and table blocks for the layout. One walk in document
 * order reads the blocks and holds back bookmarks and hidden paragraphs until a visible block can
 * take them. A second walk settles automatic spacing, which needs the neighbours on both sides and
 * so has to wait for the finished list. Outside cells, notes and text boxes, text frames are
 * anchored at the end.
 */
import { markersIn, withLeadingItems } from '../markers'
import type { LayoutBlock, LayoutItem, LayoutParagraph } from '../model'
import type { XmlElement } from '../package/xml'
import type { ReadContext } from './context'
import { anchorTextFrames } from './frames'
import { readParagraph } from './paragraph'
import { type PreparedBlock, prepareBodyBlocks } from './prepare-blocks'
import { readBookmark } from './runs'
import { readTable } from './table'

/**
 * `body` is the index that the prepared block carried. It can differ from the entry's place in the
 * list, since hidden paragraphs get no entry.
 */
type Entry = { readonly block: LayoutBlock; readonly body: number }

/** The blocks of a cell, note, text box, header or footer. */
export const readBlocks = (elements: readonly XmlElement[], context: ReadContext): LayoutBlock[] =>
  readPreparedBlocks(prepareBodyBlocks(elements, context.styles), context).map(({ block }) => block)

/** Bookmarks between blocks, and those of left-out paragraphs, go to the next block. */
export function readPreparedBlocks(
  prepared: readonly PreparedBlock[],
  context: ReadContext,
): Entry[] {
  const entries: Entry[] = []
  let markers: LayoutItem[] = []
  let hidden: LayoutParagraph | undefined
  for (const each of prepared) {
    if (each.element.name === 'w:bookmarkStart') markers.push(readBookmark(each.element, context))
    const block = readBlock(each, context)
    if (block?.type === 'paragraph' && block.hidden) {
      // From a run of hidden paragraphs, the visible paragraph before it gets the first and the
      // one after it the last. For A, h1, h2, B, A has h1 as `hiddenAfter` and B has h2 as
      // `hiddenBefore`. A table on either side gets neither.
      if (!hidden) changeLastParagraph(entries, () => ({ hiddenAfter: block }))
      markers.push(...markersIn([block]))
      hidden = block
    } else if (block) {
      const placed =
        hidden && block.type === 'paragraph' ? { ...block, hiddenBefore: hidden } : block
      entries.push({ block: withLeadingItems(placed, markers), body: each.index })
      markers = []
      hidden = undefined
    }
  }
  // Markers still waiting have no next block, so they go to the end of the last paragraph.
  changeLastParagraph(entries, ({ items }) => ({ items: [...items, ...markers] }))
  const spaced = entries.map((entry, index) => ({
    ...entry,
    block: withoutAutoSpace(entry.block, entries[index - 1]?.block, entries[index + 1]?.block),
  }))
  return context.inCell || context.inNote || context.inTextBox ? spaced : anchorTextFrames(spaced)
}

function readBlock(block: PreparedBlock, context: ReadContext): LayoutBlock | undefined {
  switch (block.element.name) {
    case 'w:p':
      return readParagraph(block, context)
    case 'w:tbl':
      return readTable(block.element, context)
    // Imported content isn't read; a paragraph with a reason stands in its place.
    case 'w:altChunk':
      return readParagraph({ ...block, reason: 'a document imported into this one' }, context)
    default:
      return undefined
  }
}

/**
 * Swaps in a changed copy of the last entry and leaves the old block as it was. Nothing happens
 * when the list is empty or ends with a table.
 */
export function changeLastParagraph<Listed extends Entry>(
  entries: Listed[],
  change: (last: LayoutParagraph) => Partial<LayoutParagraph>,
): void {
  const last = entries.at(-1)
  if (last?.block.type === 'paragraph')
    entries[entries.length - 1] = { ...last, block: { ...last.block, ...change(last.block) } }
}

/** As on a web page, automatic spacing falls away at a container's edges and inside a list. */
function withoutAutoSpace(
  block: LayoutBlock,
  previous?: LayoutBlock,
  next?: LayoutBlock,
): LayoutBlock {
  if (block.type !== 'paragraph' || !(block.format.autoSpaceBefore || block.format.autoSpaceAfter))
    return block
  // A missing neighbour means the container's edge. A neighbouring table never counts as part of
  // the list.
  const touches = (other?: LayoutBlock) =>
    !other || (other.type === 'paragraph' && block.list !== undefined && other.list === block.list)
  const { autoSpaceBefore, autoSpaceAfter } = block.format
  return {
    ...block,
    leftOut: {
      before: autoSpaceBefore && touches(previous),
      after: autoSpaceAfter && touches(next),
    },
  }
}
