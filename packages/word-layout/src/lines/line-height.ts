/*
 * Works out the height of a line from the fonts and boxes on it. The caller starts with
 * NO_METRICS, adds each piece of text and each box, which keeps the largest extents so far, and
 * passes the result to lineHeight with the paragraph's spacing. The adding functions leave the
 * metrics they are given unchanged, so NO_METRICS can be shared.
 */
import type { Measurer } from '../fonts/measurer'
import type { LineSpacing, Reason, RunFont } from '../model'
import { TOLERANCE } from '../utils'

type Extent = Readonly<{ ascent: number; descent: number; tallest: number }>

export type LineMetrics = Extent &
  Readonly<{
    picture: number
    marks?: { readonly above?: boolean; readonly below?: boolean }
    /**
     * Kept apart from the text, because only its ascent counts towards the line.
     */
    listNumber?: Extent
  }>

export type LineHeight = Readonly<{
  height: number
  /** Empty room under the text, which may hang over the bottom of a page. */
  spacingBelow?: number
  unsupported?: Reason
}>

export const NO_METRICS: LineMetrics = { ascent: 0, descent: 0, tallest: 0, picture: 0 }

export function addPieceMetrics(
  metrics: LineMetrics,
  font: RunFont,
  measurer: Measurer,
  text?: string,
): LineMetrics {
  if (font.listNumber === 'separator') return metrics
  const marks = font.emphasis ? { ...metrics.marks, [font.emphasis]: true } : metrics.marks
  if (font.listNumber)
    return {
      ...metrics,
      marks,
      listNumber: extend(metrics.listNumber ?? NO_METRICS, font, measurer),
    }
  return { ...metrics, marks, ...extend(metrics, font, measurer, text) }
}

/**
 * A raise moves height from below the baseline to above it, and a border adds its room on both
 * sides. With height 12, descent 3, raise 2 and border 1, the ascent is 12, the descent 2 and the
 * tallest 14.
 */
function extend(extent: Extent, font: RunFont, measurer: Measurer, text?: string): Extent {
  const own = text ? measurer.measureTextHeight?.(text, font) : undefined
  const height = own?.lineHeight ?? measurer.measureLineHeight(font)
  const descent = own?.descent ?? measurer.measureDescent(font)
  // A border room may be NaN, which || turns into 0; with ?? it would pass through each Math.max
  // into the line's height.
  const [raise, border] = [font.raise ?? 0, font.border?.room || 0]
  return {
    ascent: Math.max(extent.ascent, Math.max(0, height - descent + raise) + border),
    descent: Math.max(extent.descent, Math.max(0, descent - raise) + border),
    tallest: Math.max(extent.tallest, height + 2 * border),
  }
}

export const addBoxMetrics = (
  metrics: LineMetrics,
  ascent: number,
  descent: number,
): LineMetrics => ({
  ...metrics,
  ascent: Math.max(metrics.ascent, ascent),
  descent: Math.max(metrics.descent, descent),
  picture: Math.max(metrics.picture, ascent + descent),
})

/** A list number raises its line, but does not deepen it. */
export function lineHeight(
  metrics: LineMetrics,
  spacing: LineSpacing | undefined,
  linePitch?: number,
): LineHeight {
  const natural = Math.max(metrics.ascent, metrics.listNumber?.ascent ?? 0) + metrics.descent
  // An exact height wins over the grid, emphasis marks and pictures, so this test comes first.
  if (spacing?.rule === 'exact') return { height: spacing.height }
  if (linePitch) {
    // On a grid the line takes whole pitches, at least one: a natural 20 on a pitch of 18 gives
    // 36. The tolerance keeps a rounding error from adding a pitch.
    const snapped = Math.max(1, Math.ceil(natural / linePitch - TOLERANCE)) * linePitch
    return {
      height: Math.max(
        snapped,
        spacing?.rule === 'multiple' ? spacing.multiple * linePitch : (spacing?.height ?? 0),
      ),
    }
  }
  if (metrics.marks) return lineHeightWithEmphasisMarks(metrics, natural, spacing)
  if (spacing?.rule !== 'multiple') return { height: Math.max(natural, spacing?.height ?? 0) }
  // Only the tallest text is multiplied, so a picture does not grow with the spacing. A multiple
  // below 1 makes this negative and shortens the line.
  const extra = (spacing.multiple - 1) * metrics.tallest
  return { height: natural + extra, spacingBelow: Math.max(0, extra) }
}

const UNKNOWN_SPACING = "emphasis marks on a line whose line spacing Word hasn't shown with them"

export function lineHeightWithEmphasisMarks(
  { marks, picture, tallest }: LineMetrics,
  natural: number,
  spacing?: LineSpacing,
): LineHeight {
  const mark = natural / 4
  const onBothSides = marks?.above && marks.below
  const height = natural + (onBothSides ? 2 : 1) * mark
  if (!spacing || (spacing.rule === 'multiple' && spacing.multiple === 1)) return { height }
  if (spacing.rule === 'exact') return { height: spacing.height }
  if (onBothSides)
    return {
      height,
      unsupported: 'emphasis marks over and under text on one line with line spacing',
    }
  if (picture > 0)
    return { height, unsupported: 'emphasis marks on a line with a picture and line spacing' }
  // Differs when fonts or boxes of unlike ascent and descent share the line.
  const isEven = Math.abs(natural - tallest) <= TOLERANCE
  if (spacing.rule === 'multiple' && spacing.multiple < 1) {
    return isEven ? { height: height * spacing.multiple } : { height, unsupported: UNKNOWN_SPACING }
  }
  const extra =
    spacing.rule === 'multiple'
      ? (spacing.multiple - 1) * tallest
      : Math.max(0, spacing.height - natural)
  if (spacing.rule === 'atLeast' && extra > 0 && !isEven)
    return { height, unsupported: UNKNOWN_SPACING }
  // The mark uses the extra room if it fits there and is added on top otherwise. For natural and
  // tallest 16 the mark is 4: a multiple of 1.1 gives 1.6 extra, too little, so the height is 16 +
  // 1.6 + 4 = 21.6.
  const sitsInExtra = extra >= mark - TOLERANCE
  const below = sitsInExtra ? extra - mark : extra
  return {
    height: natural + extra + (sitsInExtra ? 0 : mark),
    ...(spacing.rule === 'multiple' && below > TOLERANCE && { spacingBelow: below }),
  }
}
