/*
 * Turns a VML shape and its wrap element into a floating drawing, or into the first reason why it
 * can't be followed. Unsupported wraps, polygons and rotation are ruled out first; then the two
 * positions and the distances are read, with a stop at the first reason. The outline and the
 * relative sizes are added at the end.
 */
import type { DrawingPosition, FloatingDrawing, Reason, RelativeSize, Sides } from '../model'
import { toBoolean, toNumber, type XmlElement } from '../package/xml'
import { isReason } from '../utils'
import { WRAP_SIDES } from './drawings'
import { type VmlShape, vmlLength, vmlStroke } from './vml-shape'

const WRAPS = ['square', 'tight', 'through', 'topAndBottom'] as const
const ALIGNMENTS = ['left', 'center', 'right', 'top', 'bottom', 'inside', 'outside']

/** What a shape is placed against, by VML's names. "text" depends on the axis. */
const REFERENCES = new Map([
  ['page', 'page'],
  ['margin', 'margin'],
  ['char', 'character'],
  ['line', 'line'],
  ['left-margin-area', 'leftMargin'],
  ['right-margin-area', 'rightMargin'],
  ['top-margin-area', 'topMargin'],
  ['bottom-margin-area', 'bottomMargin'],
  ['inner-margin-area', 'insideMargin'],
  ['outer-margin-area', 'outsideMargin'],
])

/** Text wrapped tightly comes this much nearer on the right than the shape's box suggests. */
const TIGHT_WRAP_RELIEF = 0.75

function readVmlPosition(
  { style }: VmlShape,
  axis: 'horizontal' | 'vertical',
  anchor = 'text',
): DrawingPosition | Reason {
  // The shape's style goes before the anchor on the wrap element, and without either the shape is
  // placed against the text: the column across, the paragraph down.
  const relative = style.get(`mso-position-${axis}-relative`) ?? anchor
  const [text, side] = axis === 'horizontal' ? ['column', 'left'] : ['paragraph', 'top']
  const from = relative === 'text' ? text : REFERENCES.get(relative)
  if (!from) return "a VML drawing placed against what isn't followed yet"
  const align = style.get(`mso-position-${axis}`) ?? 'absolute'
  // An alignment settles the position by itself, so offsets in the style are ignored from here on.
  if (ALIGNMENTS.includes(align)) return { from, align }
  if (align !== 'absolute') return 'a VML drawing lined up in a way not yet followed'
  // The offset may stand in `left` or in `margin-left`, and likewise for the top. If both are
  // given, even as zero, the shape is refused instead of guessing how they combine. With neither,
  // the offset is 0.
  const [edge, margin] = [style.get(side!), style.get(`margin-${side}`)]
  if (edge && margin) return 'a VML drawing placed by its left or top and its margins'
  const offset = vmlLength(margin ?? edge, 0)
  return isReason(offset) ? offset : { from, offset }
}

export function readVmlWrap(
  shape: VmlShape,
  element: XmlElement,
  size: { width: number; height: number },
): FloatingDrawing | Reason {
  const { type, side: named = 'both', anchorx, anchory } = element.attributes
  // Searching the list, instead of testing membership, narrows a free string to one of the known
  // names. An absent type finds nothing and is refused.
  const wrap = WRAPS.find(each => each === type)
  const side = WRAP_SIDES.find(each => each === (named === 'both' ? 'bothSides' : named))
  if (!wrap || !side) return 'a VML drawing that text flows around in a way not yet followed'
  const isTight = wrap === 'tight' || wrap === 'through'
  if (isTight && shape.attributes.wrapcoords)
    return 'a VML drawing wrapped tightly round a polygon of its own'
  // Text that isn't a number parses to NaN, which differs from 0, so an unreadable rotation is
  // refused as well.
  if (Number.parseFloat(shape.style.get('rotation') ?? '0') !== 0)
    return 'a turned VML drawing that text flows around'
  const horizontal = readVmlPosition(shape, 'horizontal', anchorx)
  if (isReason(horizontal)) return horizontal
  const vertical = readVmlPosition(shape, 'vertical', anchory)
  if (isReason(vertical)) return vertical
  const distances = readDistances(shape)
  if (isReason(distances)) return distances
  // The outline is centred on the edge, so half of it lies outside: a line of 0.75 adds 0.375 to
  // each side, and one not drawn adds nothing.
  const effect = vmlStroke(shape).drawn / 2
  // With the default distance of 9, a tight wrap leaves 8.25 on the right. The distance can't drop
  // below zero.
  return {
    ...size,
    wrap,
    side,
    horizontal,
    vertical,
    relativeWidth: readRelativeSize(shape, 'width'),
    relativeHeight: readRelativeSize(shape, 'height'),
    effects: { top: effect, bottom: effect, left: effect, right: effect },
    distances: {
      ...distances,
      right: Math.max(0, distances.right - (isTight ? TIGHT_WRAP_RELIEF : 0)),
    },
    mayOverlap: toBoolean(shape.attributes['o:allowoverlap']) ?? true,
    keptOnPage: true,
  }
}

/** The sides, or the first reason among them. */
export const sidesOrReason = (sides: Record<keyof Sides, number | Reason>): Sides | Reason =>
  Object.values(sides).find(isReason) ?? (sides as Sides)

function readDistances({ style }: VmlShape): Sides | Reason {
  const distance = (side: string, fallback: number) =>
    vmlLength(style.get(`mso-wrap-distance-${side}`), fallback)
  // If several distances are unreadable, the reason reported is the first in this order.
  return sidesOrReason({
    top: distance('top', 0),
    bottom: distance('bottom', 0),
    left: distance('left', 9),
    right: distance('right', 9),
  })
}

/** Percentages are stored in tenths. */
function readRelativeSize({ style }: VmlShape, side: 'width' | 'height'): RelativeSize | undefined {
  // A value of 500 is a share of 0.5. Zero counts as no relative size, so the shape keeps its own.
  const percent = toNumber(style.get(`mso-${side}-percent`))
  const relative = style.get(`mso-${side}-relative`) ?? 'margin'
  return percent ? { from: REFERENCES.get(relative) ?? relative, share: percent / 1000 } : undefined
}
