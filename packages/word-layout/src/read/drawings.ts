/*
 * Turns a drawing element into layout items. An inline drawing becomes a box that stands in the
 * line like a character, while an anchored one becomes a floating drawing with its place, size and
 * wrapping. What can't be followed comes back as a reason in place of the item, so callers have to
 * expect both.
 */
import type {
  DrawingPosition,
  FloatingDrawing,
  Reason,
  RelativeSize,
  RunFont,
  Sides,
} from '../model'
import {
  child,
  emus,
  type MaybeElement,
  toBoolean,
  toNumber,
  type XmlElement,
} from '../package/xml'
import { isReason } from '../utils'
import type { Items, ReadContext } from './context'

/**
 * An anchor whose children match none of these keys is reported as a reason, so a new way of
 * wrapping has to be added here first.
 */
const WRAPS = new Map<string, FloatingDrawing['wrap']>([
  ['wp:wrapSquare', 'square'],
  ['wp:wrapTight', 'tight'],
  ['wp:wrapThrough', 'through'],
  ['wp:wrapTopAndBottom', 'topAndBottom'],
])

export const WRAP_SIDES = ['bothSides', 'left', 'right', 'largest'] as const

export function readDrawing(element: XmlElement, font: RunFont, context: ReadContext): Items {
  const inline = child(element, 'wp:inline')
  if (inline) return [readInlineDrawing(inline, font)]
  const anchor = child(element, 'wp:anchor')
  // A drawing that text doesn't flow around yields no items at all, not even a reason.
  if (!anchor || child(anchor, 'wp:wrapNone')) return []
  return floatingItems(readAnchoredDrawing(anchor), context)
}

/** Text flows around drawings only in the body, headers and footers. */
export function floatingItems(drawing: FloatingDrawing | Reason, context: ReadContext): Items {
  // This check comes first, so its reason replaces one that reading the drawing may have given.
  if (context.inCell || context.inNote || context.inTextBox) {
    return ['a drawing that text flows around in a table cell, a note or a text box']
  }
  return [isReason(drawing) ? drawing : { type: 'drawing', drawing }]
}

function readInlineDrawing(inline: XmlElement, font: RunFont): Items[number] {
  const extent = child(inline, 'wp:extent')
  const [effects, distances] = [readEffects(inline), readDistances(inline)]
  // A border room of 0 becomes undefined. With a room of 2, a drawing 100 high gives a box 102
  // high, 2 of them below.
  const below = font.border?.room || undefined
  const width = emus(extent, 'cx') + effects.left + effects.right + distances.left + distances.right
  const height =
    emus(extent, 'cy') + effects.top + effects.bottom + distances.top + distances.bottom
  return { type: 'box', width, height: height + (below ?? 0), below, font }
}

/**
 * The simple position counts only if its attribute is on and its element is there; otherwise the
 * two axes are read one by one. Distances on the wrapping element win over those of the same name
 * on the anchor, because its attributes are spread last.
 */
function readAnchoredDrawing(anchor: XmlElement): FloatingDrawing | Reason {
  const wrapping = anchor.children.find(({ name }) => WRAPS.has(name))
  if (!wrapping) return 'a drawing that text flows around in a way not yet followed'
  const simple = toBoolean(anchor.attributes.simplePos) && child(anchor, 'wp:simplePos')
  return {
    wrap: WRAPS.get(wrapping.name)!,
    side: WRAP_SIDES.find(side => side === wrapping.attributes.wrapText) ?? 'bothSides',
    width: emus(child(anchor, 'wp:extent'), 'cx'),
    height: emus(child(anchor, 'wp:extent'), 'cy'),
    relativeWidth: readRelativeSize(child(anchor, 'wp14:sizeRelH')),
    relativeHeight: readRelativeSize(child(anchor, 'wp14:sizeRelV')),
    horizontal: simple ? { from: 'page', offset: emus(simple, 'x') } : readPosition(anchor, 'H'),
    vertical: simple ? { from: 'page', offset: emus(simple, 'y') } : readPosition(anchor, 'V'),
    effects: readEffects(anchor),
    distances: readDistances({
      ...anchor,
      attributes: { ...anchor.attributes, ...wrapping.attributes },
    }),
    mayOverlap: toBoolean(anchor.attributes.allowOverlap) ?? true,
  }
}

/** Percentages are stored in thousandths. */
const shareOf = (element: MaybeElement) => element && (toNumber(element.text) ?? 0) / 100_000

/**
 * The offset is stored in EMUs, 12,700 to a point, so 914,400 becomes 72. It is 0 when absent,
 * whereas `align` and `share` stay undefined, which tells the ways of placing apart.
 */
function readPosition(anchor: XmlElement, axis: 'H' | 'V'): DrawingPosition {
  const position = child(anchor, `wp:position${axis}`)
  return {
    from: position?.attributes.relativeFrom ?? 'page',
    align: child(position, 'wp:align')?.text.trim(),
    share: shareOf(child(position, `wp14:pctPos${axis}Offset`)),
    offset: (toNumber(child(position, 'wp:posOffset')?.text) ?? 0) / 12_700,
  }
}

/** Word writes a share of 0 for a size that is not relative. */
function readRelativeSize(element: MaybeElement): RelativeSize | undefined {
  // The share is the text of the first child, whatever its name: 50000 gives 0.5. A missing
  // element and a share of 0 both end as undefined.
  const share = shareOf(element?.children[0])
  return share ? { from: element?.attributes.relativeFrom ?? 'page', share } : undefined
}

function readEffects(drawing: XmlElement): Sides {
  const extent = child(drawing, 'wp:effectExtent')
  return {
    top: emus(extent, 't'),
    bottom: emus(extent, 'b'),
    left: emus(extent, 'l'),
    right: emus(extent, 'r'),
  }
}

const readDistances = (element: XmlElement): Sides => ({
  top: emus(element, 'distT'),
  bottom: emus(element, 'distB'),
  left: emus(element, 'distL'),
  right: emus(element, 'distR'),
})
