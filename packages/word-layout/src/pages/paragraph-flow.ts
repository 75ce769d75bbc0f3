import {
  measureParagraphBlock,
  type ParagraphMeasure,
  spaceBetween,
} from '../blocks/paragraph-measure'
import type { LayoutParagraph } from '../model'
import { TOLERANCE } from '../utils'
import type { LaidWithDrawings } from './anchored-drawings'
import { bottomLimit, columnOf, type Pass } from './pass'
import { movesWithText } from './place-drawing'
import type { Flow, Row } from './rows-beside-drawings'

export function measureAt(
  { document }: Pass,
  paragraph: LayoutParagraph,
  index: number,
): ParagraphMeasure {
  return measureParagraphBlock(
    paragraph,
    document.blocks[index - 1]?.block,
    document.blocks[index + 1]?.block,
    document.settings,
  )
}

/** The space above a block that starts at the current position. */
export function spaceAbove({ state, document }: Pass, spaceBefore: number): number {
  if (!state.placedInColumn && !state.keepsSpaceBefore) return 0
  return spaceBetween(state.spaceAfter, spaceBefore, document.settings)
}

/** A whole paragraph whose first line is to stand at `top` in the current column. */
export function flowFrom(pass: Pass, paragraph: LayoutParagraph, top: number): Flow {
  const column = columnOf(pass)
  return {
    paragraph,
    column,
    widths: [{ from: 0, width: column.width }],
    rooms: new Map(),
    first: 0,
    top,
    bottom: bottomLimit(pass),
  }
}

export const linesOfRow = ({ lines }: LaidWithDrawings, { first, count }: Row) =>
  lines.slice(first, first + count)

/** How far down a row needs the page: its text, the border after the last row, and drawings that hang from it. */
export function neededBottom(laid: LaidWithDrawings, row: Row, borderBelow: number): number {
  const end = row.first + row.count
  const bottom =
    row.top +
    row.height +
    (end === laid.lines.length && borderBelow > TOLERANCE
      ? borderBelow
      : -laid.lines[row.first]!.spacingBelow)
  const hanging = laid.placed.filter(
    ({ drawing, line }) => movesWithText(drawing) && line >= row.first && line < end,
  )
  return Math.max(bottom, ...hanging.map(({ box }) => box.bottom))
}
