/*
 * Draws a divider as an SVG string on a canvas 480 wide and 24 high. `renderDividerMarkup` first
 * works out the clearance, the distance from the centre at which the lines may begin, then passes
 * it to `rails` and `approaches`, so that both agree on where they meet.
 */
import type { DividerOrnament } from '@shared/content/divider'
import { escapeHtml } from '@shared/utils/escape-html'
import { knownDrawing } from '../icons/icon-drawings'
import { iconMarkup } from '../icons/icon-markup'
import { DIVIDER_LINE_STYLES, GRID, type LineStyle } from './divider-lines'
import { markGap } from './divider-ornament'
import { markStrokeWidth } from './ornament-mark'

export const DIVIDER_EXPORT_SIZE = { width: 480, height: GRID } as const

const CENTRE = DIVIDER_EXPORT_SIZE.width / 2

type DividerLook = {
  readonly color?: string | null
  readonly markColor?: string | null
  readonly className?: string
  readonly style?: string
}

/**
 * A divider as one self-contained SVG, for pages and exports. Its mark must have been loaded
 * (`preloadDividerMarks`); without one the line runs through.
 */
export function renderDividerMarkup(
  { line, mark }: DividerOrnament,
  look: DividerLook = {},
): string {
  const { width, height } = DIVIDER_EXPORT_SIZE
  const style = DIVIDER_LINE_STYLES[line]
  const drawing = mark && knownDrawing(mark)
  const icon = drawing
    ? iconMarkup(drawing, {
        size: height,
        strokeWidth: markStrokeWidth(height),
        color: look.markColor ?? undefined,
      })
    : ''
  // At height 24 the gap is 4 and half the mark 12, so the lines keep 16 from the centre with a
  // mark and 4 without.
  const clearance = markGap(height) + (icon ? height / 2 : 0)
  // The colour comes last, so that it wins over a `color` in `look.style`.
  const css = [look.style, look.color && `color:${look.color}`].filter(Boolean).join(';')
  const attributes = `${look.className ? ` class="${look.className}"` : ''}${css && ` style="${escapeHtml(css)}"`}`
  return [
    `<svg xmlns="http://www.w3.org/2000/svg" aria-hidden="true" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}"${attributes}>`,
    `<g fill="none" stroke="currentColor" stroke-linecap="round">${rails(style, icon || style.approach ? clearance : null)}${approaches(style, clearance)}</g>`,
    icon && `<g transform="translate(${CENTRE - height / 2} 0)">${icon}</g>`,
    '</svg>',
  ].join('')
}

/** Each side runs outwards from the centre, so that dashes mirror each other. */
function rails({ rails, dash, approach }: LineStyle, clearance: number | null): string {
  // With a mark, `beaded` reaches 16 + 12 = 28, so its rails begin at 212 and 268 and leave room
  // for the approaches. A null clearance means one line from edge to edge.
  const reach = (clearance ?? 0) + (approach?.width ?? 0)
  const { width } = DIVIDER_EXPORT_SIZE
  const segments =
    clearance === null
      ? [[0, width]]
      : [
          [CENTRE - reach, 0],
          [CENTRE + reach, width],
        ]
  const dashes = dash ? ` stroke-dasharray="${dash}"` : ''
  return segments
    .flatMap(([from, to]) =>
      rails.map(y => `<line x1="${from}" y1="${y}" x2="${to}" y2="${y}"${dashes}/>`),
    )
    .join('')
}

/**
 * An approach is drawn outwards from x = 0; on the left, the scale of -1 mirrors it before it is
 * moved into place.
 */
function approaches({ approach }: LineStyle, clearance: number): string {
  if (!approach) return ''
  return [-1, 1]
    .map(
      side =>
        `<g transform="translate(${CENTRE + side * clearance} 0) scale(${side} 1)">${approach.markup}</g>`,
    )
    .join('')
}
