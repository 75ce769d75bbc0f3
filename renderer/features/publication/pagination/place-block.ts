import {
  type DecorationBlock,
  type ImageBlock,
  isTextBlock,
  type PublicationBlock,
  type RuleBlock,
  type SceneBreakBlock,
  type StructureBlock,
} from '../blocks/publication-blocks'
import type { PublicationPageLayouter } from './page-layouter'
import type { FragmentContent, ImageSize, PaginationContext } from './page-records'
import { placeTextBlock } from './place-text'

/** A page break with less room than this below it is not marked on its page. */
const MIN_PAGE_BREAK_FILL_PX = 12
const IMAGE_SPACING_PX = 16

/** No step looks at a later block, so a run can resume after any block. */
export function placeBlock(
  layouter: PublicationPageLayouter,
  block: PublicationBlock,
  context: PaginationContext,
): void {
  if (block.sectionId)
    layouter.beginSection(
      block.sectionId,
      context.sectionStartRules.get(block.sectionId) ?? 'continuous',
    )
  if (isTextBlock(block)) placeTextBlock(layouter, block, context)
  else if (block.kind === 'structure') placeStructureBlock(layouter, block, context)
  else if (block.kind === 'image') placeImage(layouter, block, context)
  else if (block.kind === 'decoration') placeDecorationBlock(layouter, block, context)
  else if (block.kind === 'rule') placeRuleBlock(layouter, block, context)
  else placeSceneBreak(layouter, block)
}

const blockGap = ({ style }: PaginationContext) =>
  Math.max(style.paragraphSpacingPx, (style.fontSizePx * style.lineHeight) / 2)

function placeStructureBlock(
  layouter: PublicationPageLayouter,
  block: StructureBlock,
  context: PaginationContext,
) {
  const structure = context.measurer.measureStructure(block, context)
  const { height, breaks } = structure
  layouter.leaveSpace(blockGap(context))
  layouter.startNextPageIfNeeded(breaks[0] ?? height)
  for (let placed = 0; placed < height; ) {
    const headHeight = placed > 0 ? structure.headHeight : 0
    const fitsUpTo = (offset: number) => layouter.fits(headHeight + offset - placed)
    const lastBreak = fitsUpTo(height)
      ? height
      : breaks.findLast(offset => offset > placed && fitsUpTo(offset))
    // Without a break on a whole page, the slice ends where the page does.
    const end =
      lastBreak ?? (layouter.isAtTop ? placed + context.contentHeight - headHeight : placed)
    if (end > placed) {
      const html = structure.htmlBetween(placed, end)
      layouter.place(
        { kind: 'structure', block, html, contentOffsetY: placed, headHeight },
        headHeight + end - placed,
        block.entryId,
      )
    }
    placed = end
    if (placed < height) layouter.startNextPage()
  }
  layouter.leaveSpace(blockGap(context))
}

/** An image that can't be loaded is left out, as in all exports. */
function placeImage(
  layouter: PublicationPageLayouter,
  block: ImageBlock,
  context: PaginationContext,
) {
  const natural = context.imageSizes.get(String(block.attributes.src))
  if (!natural) return
  const authored = String(block.attributes.width)
  const wanted =
    Number.parseFloat(authored) * (authored.endsWith('%') ? context.contentWidth / 100 : 1)
  const spacing = Math.max(IMAGE_SPACING_PX, blockGap(context))
  layouter.leaveSpace(spacing)
  const caption = spacing + 2 * context.style.fontSizePx * context.style.lineHeight
  const { width, height } = fitOnPage(
    wanted > 0 ? wanted : natural.width,
    natural.width / natural.height,
    // a full-page image is shrunk to leave room for its heading and a short caption, but not for a page of headings
    {
      contentWidth: context.contentWidth,
      contentHeight: Math.max(layouter.roomBelowHeadings - caption, context.contentHeight / 2),
    },
  )
  placeWhole(layouter, { kind: 'image', block, width }, height, spacing)
}

function placeDecorationBlock(
  layouter: PublicationPageLayouter,
  block: DecorationBlock,
  context: PaginationContext,
) {
  const { width, height } = fitOnPage(
    context.contentWidth * block.widthRatio,
    block.aspectRatio,
    context,
  )
  placeWhole(layouter, { kind: 'decoration', block, width }, height, blockGap(context))
}

function placeRuleBlock(
  layouter: PublicationPageLayouter,
  block: RuleBlock,
  context: PaginationContext,
) {
  const padding = Math.max(14, context.style.paragraphSpacingPx / 2)
  placeWhole(layouter, { kind: 'rule', block }, 1 + 2 * padding, blockGap(context))
}

function fitOnPage(
  wantedWidth: number,
  aspectRatio: number,
  { contentWidth, contentHeight }: Pick<PaginationContext, 'contentWidth' | 'contentHeight'>,
): ImageSize {
  const width = Math.min(wantedWidth, contentWidth, contentHeight * aspectRatio)
  return { width, height: width / aspectRatio }
}

function placeWhole(
  layouter: PublicationPageLayouter,
  content: Extract<FragmentContent, { block: unknown }>,
  height: number,
  spacing: number,
) {
  layouter.leaveSpace(spacing)
  layouter.startNextPageIfNeeded(height)
  layouter.place(content, height, content.block.entryId)
  layouter.leaveSpace(spacing)
}

/** At the top of a page the writer's own break leaves that page empty; an automatic one does nothing. */
function placeSceneBreak(
  layouter: PublicationPageLayouter,
  { height, pageBreak, automaticPageBreak, entryId }: SceneBreakBlock,
) {
  if (!pageBreak) {
    layouter.startNextPageIfNeeded(height)
    layouter.place({ kind: 'space' }, height, entryId)
    return
  }
  if (layouter.isAtTop && automaticPageBreak) return
  if (!layouter.isAtTop && layouter.remainingHeight > MIN_PAGE_BREAK_FILL_PX) {
    layouter.place({ kind: 'space' }, layouter.remainingHeight, entryId)
  }
  layouter.startNextPage()
}
