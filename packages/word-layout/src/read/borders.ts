/*
 * Reads borders and works out how much room they take, then sums up those of a paragraph. A drawn
 * style with no known width factor gives NaN, which carries through the additions until
 * summarizeParagraphBorders returns a reason instead of sizes.
 */
import type { Border, ParagraphBorders, ParagraphFormat, Reason } from '../model'
import { integer, type MaybeElement, toBoolean } from '../package/xml'

/** How many times its nominal width a style is drawn. Borders of other styles are pictures. */
const WIDTH_FACTORS = new Map([
  ...[
    'single',
    'thick',
    'dotted',
    'dashed',
    'dashSmallGap',
    'dotDash',
    'dotDotDash',
    'inset',
    'outset',
  ].map(style => [style, 1] as const),
  ['double', 3],
  ['triple', 5],
])

export function readBorder(element: MaybeElement): Border | undefined {
  if (!element) return undefined
  const { 'w:val': style = 'none', 'w:color': color = 'auto' } = element.attributes
  // Sizes are stored in eighths of a point, so 12 means 1.5 points.
  const width = (integer(element, 'w:sz') ?? 0) / 8
  const space = integer(element, 'w:space') ?? 0
  const shadow = toBoolean(element.attributes['w:shadow']) ?? false
  return { style, width, space, shadow, key: [style, width, space, shadow, color].join(' ') }
}

export const isDrawn = (border: Border | undefined): border is Border =>
  border !== undefined && border.style !== 'none' && border.style !== 'nil'

/** NaN for a style that is not followed. */
export function borderWidth(border: Border | undefined): number {
  if (!isDrawn(border)) return 0
  // A double border of 1.5 points takes 4.5, and a shadow adds its nominal width once more, making
  // 6.
  return border.width * ((WIDTH_FACTORS.get(border.style) ?? Number.NaN) + (border.shadow ? 1 : 0))
}

/** Word stores a border's space in five bits. */
export const borderRoom = (border: Border | undefined) =>
  isDrawn(border) ? borderWidth(border) + (border.space % 32) : 0

export function summarizeParagraphBorders(
  format: ParagraphFormat,
): ParagraphBorders | Reason | undefined {
  const top = borderRoom(format.borderTop)
  const bottom = borderRoom(format.borderBottom)
  const between = borderRoom(format.borderBetween)
  // One unknown width makes the whole sum NaN. Without this test NaN would also slip past the
  // comparison with zero.
  if (Number.isNaN(top + bottom + between)) return 'a paragraph border of a style not yet followed'
  // Borders at the sides or the bar alone take no height, so they give no summary either.
  if (top + bottom + between === 0) return undefined
  const keyOf = (border: Border | undefined) => (isDrawn(border) ? border.key : '')
  const { borderTop, borderBottom, borderLeft, borderRight, borderBar } = format
  const sides = [borderTop, borderBottom, borderLeft, borderRight, borderBar].map(keyOf)
  // The indents are part of the text, so equal borders at different indents still give different
  // outlines.
  const outline = [...sides, format.indentLeft ?? 0, format.indentRight ?? 0].join('|')
  // Wraps like the room above: a stored space of 33 counts as 1.
  const betweenSpace = between > 0 ? (format.borderBetween?.space ?? 0) % 32 : 0
  return {
    top,
    bottom,
    between,
    betweenSpace,
    outline,
    box: `${outline}|${keyOf(format.borderBetween)}`,
  }
}
