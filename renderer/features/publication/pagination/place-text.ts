import {
  dropCapFontSize,
  dropCapInitial,
  dropCapOpticalGap,
  normalizeDropCapLines,
} from '@shared/typography/drop-cap'
import { type BlockStyle, codeBlockGap, resolveBlockStyle } from '../blocks/block-style'
import type { InlineRun } from '../blocks/inline-runs'
import type { TextBlock } from '../blocks/publication-blocks'
import { FIT_TOLERANCE_PX, type PublicationPageLayouter } from './page-layouter'
import type { DropCap, PaginationContext, TextLine } from './page-records'

/** What a row of the contents keeps free for its leader and page number. */
const FOLIO_SAMPLE: InlineRun = { text: 'xxviii', marks: [] }
const FOLIO_GAP_EM = 1.5

/** A heading needs room below it for the longest paragraph that cannot be broken. */
const LINES_BELOW_HEADING = 3

/** No page begins or ends with a single line of a longer paragraph. */
const FEWEST_LINES = 2

type SetText = {
  readonly lines: readonly TextLine[]
  readonly dropCap?: DropCap
  /** How many of the first lines have to stand on one page. */
  readonly unbrokenLines: number
}

export function placeTextBlock(
  layouter: PublicationPageLayouter,
  block: TextBlock,
  context: PaginationContext,
): void {
  const style = resolveBlockStyle(block, context.style)
  const { lines, dropCap, unbrokenLines } = setText(block, style, context)
  const bodyLine = context.style.fontSizePx * context.style.lineHeight
  if (block.kind === 'code') layouter.leaveSpace(codeBlockGap(context.style))
  if (block.kind === 'heading') {
    layouter.leaveSpace(bodyLine * (block.isTitle ? 1.5 : 1))
    layouter.startNextPageIfNeeded(
      lines.length * style.lineHeightPx + style.spacingAfterPx + LINES_BELOW_HEADING * bodyLine,
    )
  }
  for (let placed = 0; placed < lines.length; ) {
    const left = lines.length - placed
    const opening = Math.max(FEWEST_LINES, placed === 0 ? unbrokenLines : 0)
    const fewest = left < opening + FEWEST_LINES ? left : opening
    layouter.startNextPageIfNeeded(style.lineHeightPx * fewest)
    // A line that is taller than a page is placed all the same.
    const room = Math.max(
      1,
      Math.floor((layouter.remainingHeight + FIT_TOLERANCE_PX) / style.lineHeightPx),
    )
    const fitting = room >= left ? left : Math.min(room, Math.max(fewest, left - FEWEST_LINES))
    const onPage = lines.slice(placed, placed + fitting)
    const continuesOnNextPage = placed + fitting < lines.length
    layouter.place(
      {
        kind: 'text',
        block,
        style,
        lines: onPage,
        dropCap: placed === 0 ? dropCap : undefined,
        continuesOnNextPage,
      },
      onPage.length * style.lineHeightPx,
      block.entryId,
    )
    placed += fitting
  }
  layouter.leaveSpace(style.spacingAfterPx)
}

function setText(block: TextBlock, style: BlockStyle, context: PaginationContext): SetText {
  const { measurer, contentWidth, hyphenator } = context
  const isContentsRow = block.tocTargetEntryId !== undefined
  const runs =
    hyphenator && block.kind !== 'code' && !isContentsRow
      ? block.runs.map(run => ({ ...run, text: hyphenator.hyphenateText(run.text) }))
      : block.runs
  const initial = splitInitial(runs, block, style, context)
  if (initial) return initial
  const reserve = isContentsRow
    ? Math.min(
        contentWidth / 2,
        measurer.widthOf(FOLIO_SAMPLE, style) + style.fontSizePx * FOLIO_GAP_EM,
      )
    : 0
  const indent =
    block.attributes.indentFirstLine === true
      ? context.style.firstLineIndentEm * style.fontSizePx
      : 0
  const indentOf = (line: number) => (line === 0 ? indent : 0)
  const lines = measurer.breakLines(runs, style, line => contentWidth - reserve - indentOf(line))
  return {
    lines: lines.map((line, index) => ({ ...line, indentPx: indentOf(index) })),
    unbrokenLines: 1,
  }
}

/** A block with a drop cap is at least as many lines high as its letter. */
function splitInitial(
  [first, ...others]: readonly InlineRun[],
  block: TextBlock,
  style: BlockStyle,
  { measurer, contentWidth }: PaginationContext,
): SetText | undefined {
  const height = normalizeDropCapLines(block.attributes.dropCapLines)
  const letter = height && first ? dropCapInitial(first.text) : ''
  if (!height || !first || !letter.trim()) return undefined
  const run = {
    ...first,
    text: letter,
    fontSizePx: dropCapFontSize(height, style.fontSizePx, style.lineHeightPx),
  }
  const { opticalGapPx, occupiedWidthPx } = dropCapOpticalGap(
    measurer.widthOf(run, style),
    style.fontSizePx,
  )
  const rest = [{ ...first, text: first.text.slice(letter.length) }, ...others]
  const broken = measurer.breakLines(
    rest,
    style,
    line => contentWidth - (line < height ? occupiedWidthPx : 0),
  )
  const lines = Array.from({ length: Math.max(height, broken.length) }, (_, index) => ({
    ...(broken[index] ?? { runs: [], isClosed: true }),
    // The letter itself stands in the first line.
    indentPx: index > 0 && index < height ? occupiedWidthPx : 0,
  }))
  return {
    lines,
    dropCap: { run, dropPx: (height - 1) * style.lineHeightPx, gapPx: opticalGapPx },
    unbrokenLines: height,
  }
}
