import type { DocumentSettings, LayoutBlock, LayoutParagraph } from '../model'

/** What stands around a paragraph's lines. */
export type ParagraphMeasure = Readonly<{
  spaceBefore: number
  spaceAfter: number
  borderAbove: number
  borderBelow: number
}>

const AUTO_SPACE = 14

export const paragraphOrNothing = (block: LayoutBlock | undefined) =>
  block?.type === 'paragraph' ? block : undefined

const ownSpaceBefore = ({ format }: LayoutParagraph) =>
  format.autoSpaceBefore ? AUTO_SPACE : (format.spaceBefore ?? 0)
const ownSpaceAfter = ({ format }: LayoutParagraph) =>
  format.autoSpaceAfter ? AUTO_SPACE : (format.spaceAfter ?? 0)

const dropsSpaceTo = (paragraph: LayoutParagraph, neighbour: LayoutParagraph | undefined) =>
  Boolean(paragraph.format.contextualSpacing && neighbour && neighbour.style === paragraph.style)

const shareBorders = (a: LayoutParagraph | undefined, b: LayoutParagraph | undefined) =>
  a?.borders !== undefined && a.borders.outline === b?.borders?.outline

export function measureParagraphBlock(
  paragraph: LayoutParagraph,
  previous: LayoutBlock | undefined,
  next: LayoutBlock | undefined,
  settings: DocumentSettings,
): ParagraphMeasure {
  const [before, after] = [paragraphOrNothing(previous), paragraphOrNothing(next)]
  const { borders, leftOut, hiddenBefore, hiddenAfter } = paragraph
  // the larger of two spaces counts, so the one that the paragraph before dropped still covers part of ours
  const covered =
    before && !before.sectionBreak && !settings.addsSpacing && dropsSpaceTo(before, paragraph)
      ? ownSpaceAfter(before)
      : 0
  const joined = shareBorders(before, paragraph) ? before?.borders : undefined
  return {
    spaceBefore:
      leftOut?.before || dropsSpaceTo(paragraph, hiddenBefore ?? before)
        ? 0
        : Math.max(0, ownSpaceBefore(paragraph) - covered),
    spaceAfter:
      leftOut?.after || dropsSpaceTo(paragraph, hiddenAfter ?? after)
        ? 0
        : ownSpaceAfter(paragraph),
    borderAbove: joined
      ? joined.between - joined.betweenSpace + (borders?.betweenSpace ?? 0)
      : (borders?.top ?? 0),
    borderBelow: (shareBorders(paragraph, after) ? borders?.betweenSpace : borders?.bottom) ?? 0,
  }
}

export const spaceBetween = (after: number, before: number, { addsSpacing }: DocumentSettings) =>
  addsSpacing ? after + before : Math.max(after, before)

/** Whether a paragraph of `count` lines may be cut before a line, by its widow control and "keep lines". */
export function mayCutBefore({ format }: LayoutParagraph, line: number, count: number): boolean {
  if (line === 0 || line === count) return true
  if (format.keepLines) return false
  return format.widowControl === false || (line >= 2 && count - line >= 2)
}

/** How many lines must stand together at a paragraph's start. */
export function keptLineCount(paragraph: LayoutParagraph, count: number): number {
  let kept = 1
  while (!mayCutBefore(paragraph, kept, count)) kept++
  return kept
}
