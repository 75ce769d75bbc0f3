/*
 * Works out the font, line height, alignment and spacing of a text block in pixels. A value set on
 * the block itself wins, and the style of the document fills in the rest, by whether the block is
 * a title, heading, code or paragraph. The font size is settled first, because line height, letter
 * spacing and paragraph spacing can all be multiples of it.
 */
import type { PublicationDocumentStyle } from '@shared/manuscript/publication-layout'
import { MONOSPACE_FONT_STACK } from '@shared/typography/font-names'
import { fontSizeToPx } from '@shared/typography/font-size'
import { TEXT_ALIGNMENTS, type TextAlignment } from '@shared/typography/text-alignments'
import { oneOf } from '@shared/utils/one-of'
import { type Font, type InlineRun, toFontFamily } from './inline-runs'
import type { TextBlock } from './publication-blocks'

export type BlockStyle = Font & {
  readonly lineHeightPx: number
  readonly textAlign: TextAlignment
  readonly spacingAfterPx: number
}

/** The type of one block. The pages and the Word file both take it from here. */
export function resolveBlockStyle(block: TextBlock, style: PublicationDocumentStyle): BlockStyle {
  const { attributes, runs, kind, isTitle } = block
  const { paragraphDensity, letterSpacing } = attributes
  // A size shared by all runs counts as the size of the block. Mixed sizes, or no runs, leave it
  // undefined, so that the default applies.
  const commonSize = runs.every(run => run.fontSizePx === runs[0]?.fontSizePx)
    ? runs[0]?.fontSizePx
    : undefined
  const fontSizePx =
    fontSizeToPx(attributes.fontSize) ?? commonSize ?? defaultFontSize(block, style)
  const family = {
    heading: style.titleFontFamily,
    code: MONOSPACE_FONT_STACK,
    paragraph: style.fontFamily,
  }[kind]
  // Letter spacing and paragraph density are multiples of the font size: a density of 0.5 at 16 px
  // gives 8 px. A negative density ends at 0, whereas negative letter spacing is kept.
  return {
    fontSizePx,
    fontFamily: toFontFamily(attributes.fontFamily) ?? family,
    fontWeight: kind === 'heading' ? style.titleFontWeight : style.fontWeight,
    lineHeightPx: lineHeightFor([], fontSizePx, block, style),
    textAlign:
      oneOf(TEXT_ALIGNMENTS, attributes.textAlign) ?? (isTitle ? style.titleTextAlign : 'left'),
    letterSpacingPx: typeof letterSpacing === 'number' ? letterSpacing * fontSizePx : 0,
    spacingAfterPx:
      typeof paragraphDensity === 'number'
        ? Math.max(0, paragraphDensity * fontSizePx)
        : defaultSpacing(block, style),
  }
}

/** Larger words need a higher line, or they would run into the one above. */
export function lineHeightFor(
  runs: readonly InlineRun[],
  fontSizePx: number,
  { attributes: { lineHeight } }: TextBlock,
  style: PublicationDocumentStyle,
): number {
  // A block's own line height multiplies the largest size, so 12 px at 1.5 gives 18. Without one,
  // the size of body text is the least that counts: with 16 px and 1.5 in the document, 12 px text
  // still gets 24, and a 24 px word gets 36.
  const largest = Math.max(fontSizePx, ...runs.map(run => run.fontSizePx ?? 0))
  return Math.max(
    1,
    typeof lineHeight === 'number'
      ? largest * lineHeight
      : Math.max(largest, style.fontSizePx) * style.lineHeight,
  )
}

/**
 * With 16 px text, a line height of 1.5 and a paragraph spacing of 8, the largest of the three is
 * 16.8 px.
 */
const codeBlockGap = (style: PublicationDocumentStyle) =>
  Math.max(style.paragraphSpacingPx, 12, style.fontSizePx * style.lineHeight * 0.7)

const HEADING_SIZE_SCALES = new Map<unknown, number>([
  [1, 1.65],
  [2, 1.35],
])

/**
 * A title takes its own size whatever its kind or level. For 16 px text, headings get 26.4 px at
 * level 1, 21.6 at level 2, and 18.4 at any other level or without one.
 */
function defaultFontSize(
  { kind, isTitle, attributes }: TextBlock,
  style: PublicationDocumentStyle,
): number {
  if (isTitle) return style.titleFontSizePx
  return (
    style.fontSizePx *
    (kind === 'heading' ? (HEADING_SIZE_SCALES.get(attributes.level) ?? 1.15) : 1)
  )
}

function defaultSpacing({ kind, isTitle }: TextBlock, style: PublicationDocumentStyle): number {
  if (isTitle) return style.titleSpacingPx
  return kind === 'code' ? codeBlockGap(style) : style.paragraphSpacingPx
}
