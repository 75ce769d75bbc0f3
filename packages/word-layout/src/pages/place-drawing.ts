/*
 * Works out where a floating drawing stands on its page and how far it keeps text away. A position
 * is resolved against a reference, a start and a length along one axis, taken from the page, its
 * margins, the column or the anchoring text. What cannot be followed comes back as a reason in
 * place of a box. Text frames and floating tables take their size from their content, so they need
 * `sizeToText` before `placeDrawing`, which reads width and height; `keepOutOf` then widens the
 * resulting box.
 */
import { blocksWidthRange, sizeTable } from '../blocks/table-widths'
import { type Measuring, stackHeight } from '../lines/measuring'
import type {
  Column,
  DrawingPosition,
  FloatingDrawing,
  LayoutSection,
  Reason,
  RelativeSize,
  Sides,
} from '../model'
import { isDrawn } from '../read/borders'
import { isReason, sum, TOLERANCE } from '../utils'

/**
 * Everything a position may refer to, in points from the page's top left corner.
 */
export type PlacingContext = Readonly<{
  section: LayoutSection
  /** By the number that the page shows. */
  oddPage: boolean
  column: Column
  /** The top of the anchoring paragraph. */
  paragraph: number
  line: { readonly top: number; readonly height: number }
}>

/** What a drawing is placed against: where it starts, and its length. */
type Measure = readonly [start: number, length: number]

function horizontalReference(
  from: string,
  { section, oddPage, column }: PlacingContext,
): Measure | undefined {
  // The side margins are references of their own: with a page 600 wide and a right margin of 100,
  // `rightMargin` starts at 500 and is 100 long. Inside is the left one on odd pages and the right
  // one on even pages.
  const { pageWidth, marginLeft, marginRight } = section
  const left: Measure = [0, marginLeft]
  const right: Measure = [pageWidth - marginRight, marginRight]
  return new Map<string, Measure>([
    ['page', [0, pageWidth]],
    ['margin', [marginLeft, pageWidth - marginLeft - marginRight]],
    ['column', [column.start, column.width]],
    ['character', [column.start, 0]],
    ['leftMargin', left],
    ['rightMargin', right],
    ['insideMargin', oddPage ? left : right],
    ['outsideMargin', oddPage ? right : left],
  ]).get(from)
}

function verticalReference(
  from: string,
  { section, oddPage, paragraph, line }: PlacingContext,
): Measure | undefined {
  // Word marks a fixed margin by a negative number, so only its size counts here.
  const [marginTop, marginBottom] = [Math.abs(section.marginTop), Math.abs(section.marginBottom)]
  const top: Measure = [0, marginTop]
  const bottom: Measure = [section.pageHeight - marginBottom, marginBottom]
  return new Map<string, Measure>([
    ['page', [0, section.pageHeight]],
    ['margin', [marginTop, section.pageHeight - marginTop - marginBottom]],
    ['paragraph', [paragraph, 0]],
    ['line', [line.top, line.height]],
    ['topMargin', top],
    ['bottomMargin', bottom],
    ['insideMargin', oddPage ? top : bottom],
    ['outsideMargin', oddPage ? bottom : top],
  ]).get(from)
}

/**
 * Such a drawing hangs from its row: `neededBottom` counts its box towards the room that the row
 * needs.
 */
export const movesWithText = ({ vertical }: FloatingDrawing) =>
  vertical.from === 'paragraph' || vertical.from === 'line'

const isByPageSide = ({ align }: DrawingPosition) => align === 'inside' || align === 'outside'

export function placeDrawing(drawing: FloatingDrawing, context: PlacingContext): Sides | Reason {
  const { horizontal, vertical, effects } = drawing
  const { section, oddPage } = context
  // A relative size is a share of the reference's length: 0.5 of a `margin` 400 long gives 200. An
  // unknown reference gives NaN, which the check on the sum catches for both axes at once.
  const sized = (
    own: number,
    relative: RelativeSize | undefined,
    reference: typeof horizontalReference,
  ) => (relative ? relative.share * (reference(relative.from, context)?.[1] ?? Number.NaN) : own)
  const width = sized(drawing.width, drawing.relativeWidth, horizontalReference)
  const height = sized(drawing.height, drawing.relativeHeight, verticalReference)
  if (Number.isNaN(width + height)) return "a drawing sized by a share of what isn't followed yet"
  const [across, down] = [
    horizontalReference(horizontal.from, context),
    verticalReference(vertical.from, context),
  ]
  if (!across || !down) return "a drawing placed against what isn't followed yet"
  // Inside and outside are followed only against the margins, or against the page vertically;
  // other combinations must stop here, because `positionIn` would give them a place.
  if (
    (isByPageSide(horizontal) && horizontal.from !== 'margin') ||
    (isByPageSide(vertical) && !['margin', 'page'].includes(vertical.from))
  ) {
    return 'a drawing lined up inside or outside, not against the margins or down the page'
  }
  // Against the page's top or bottom edge, half the header or footer distance takes the place of
  // the effects: a header distance of 36 puts the top at 18.
  const byEdge = vertical.from === 'page' && isByPageSide(vertical)
  const x = positionIn(across, horizontal, width, [effects.left, effects.right], oddPage)
  const top = positionIn(
    down,
    vertical,
    height,
    byEdge ? [section.header / 2, section.footer / 2] : [effects.top, effects.bottom],
    oddPage,
  )
  if (x === undefined || top === undefined) return 'a drawing lined up in a way not yet followed'
  // A drawing kept on the page is pushed back from the right edge: 200 wide at 450 on a page of
  // 600, it moves to 400. One wider than the page ends up left of 0, which the next check reports.
  const left = drawing.keptOnPage ? Math.min(x, section.pageWidth - width) : x
  if (drawing.keptOnPage && Math.min(left, top, section.pageHeight - top - height) < -TOLERANCE) {
    return 'a VML drawing past an edge of the page other than its right edge'
  }
  return { left, right: left + width, top, bottom: top + height }
}

function positionIn(
  [start, length]: Measure,
  position: DrawingPosition,
  size: number,
  [before, after]: Measure,
  oddPage: boolean,
) {
  // An alignment goes before a share, and a share before an offset, which counts as 0 when
  // missing.
  const { align, share, offset = 0 } = position
  if (align === undefined) return start + (share === undefined ? offset : share * length)
  // Centring leaves the effects out: 100 in a length of 400 from 100 on stands at 250.
  if (align === 'center') return start + (length - size) / 2
  // On odd pages `inside` means the near edge, on even pages `outside` does. The other of the two
  // falls through to the far edge below, so the order of these tests matters.
  if (['left', 'top', oddPage ? 'inside' : 'outside'].includes(align)) return start + before
  return ['right', 'bottom', 'inside', 'outside'].includes(align)
    ? start + length - size - after
    : undefined
}

/**
 * Effects and distances both reach outwards; `lineSpans` tests lines against this larger box, not
 * the drawing's own.
 */
export function keepOutOf({ effects, distances }: FloatingDrawing, box: Sides): Sides {
  const reach = (side: keyof Sides) => effects[side] + distances[side]
  return {
    left: box.left - reach('left'),
    right: box.right + reach('right'),
    top: box.top - reach('top'),
    bottom: box.bottom + reach('bottom'),
  }
}

/** Gives a text frame or a floating table the size that its text gives it. */
export function sizeToText(
  drawing: FloatingDrawing,
  room: number,
  measuring: Measuring,
): { drawing: FloatingDrawing; reasons: Reason[] } {
  const { frame, table } = drawing
  const blocks = table ? [table] : frame?.blocks
  if (!blocks) return { drawing, reasons: [] }
  const insets = frame ? frame.inset.left + frame.inset.right : 0
  const natural = () => Math.min(room, blocksWidthRange(blocks, measuring).max + insets)
  // A table is as wide as its columns, and a fitting frame as its widest text with insets, but no
  // wider than `room`. Another frame keeps its given width.
  const width = table
    ? sum(sizeTable(table, room, measuring).columns)
    : frame?.fitsWidth
      ? natural()
      : drawing.width
  // A table is stacked with the same `room` that sized its columns; a frame's text gets the width
  // without its insets.
  const stack = measuring.stack(blocks, table ? room : width - insets)
  const text = stackHeight({ ...stack, spaceAfter: 0 })
  const rule = frame?.heightRule
  // With text of 50 and a given height of 30, `exact` gives 30 and `atLeast` 50; for a text of 20,
  // `atLeast` gives 30. An exact height of 0 falls back to the text.
  const height =
    rule === 'exact' && drawing.height > 0
      ? drawing.height
      : Math.max(text, rule === 'atLeast' ? drawing.height : 0)
  const hasShadow = blocks.some(
    block =>
      block.type === 'paragraph' &&
      [block.format.borderTop, block.format.borderBottom, block.format.borderBetween].some(
        border => isDrawn(border) && border.shadow,
      ),
  )
  // Is `false` when there is nothing to report, which the filter below drops.
  const shadowed =
    hasShadow &&
    height > drawing.height + TOLERANCE &&
    'a text frame with a shadowed border, as tall as its text'
  return {
    drawing: { ...drawing, width, height },
    reasons: [shadowed, ...stack.lines.flatMap(line => line.reasons)].filter(isReason),
  }
}
