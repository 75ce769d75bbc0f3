/*
 * Reads the one shape of a VML picture into attributes and parsed styles, and offers the helpers
 * that turn its lengths and outline into points. A length that can't be read comes back as a
 * reason, so callers have to test for one before they calculate.
 */
import type { Reason } from '../model'
import { child, childrenNamed, toBoolean, toPoints, type XmlElement } from '../package/xml'

type VmlStyle = ReadonlyMap<string, string>

export type VmlShape = Readonly<{
  element: XmlElement
  /** Those of its shape type, overlaid by its own. */
  attributes: XmlElement['attributes']
  style: VmlStyle
  textStyle: VmlStyle
  text?: readonly XmlElement[]
}>

const SHAPE = /^v:(shape|rect|roundrect|oval|line|polyline|curve|arc|image|group)$/

export function readVmlShape(picture: XmlElement): VmlShape | Reason | undefined {
  const [element, ...others] = picture.children.filter(({ name }) => SHAPE.test(name))
  if (!element) return undefined
  if (others.length > 0) return 'a VML drawing of more than one shape'
  // A shape refers to its type as `#` and the id.
  const type = childrenNamed(picture, 'v:shapetype').find(
    ({ attributes }) => `#${attributes.id}` === element.attributes.type,
  )
  const textBox = child(element, 'v:textbox')
  // The type's id is cleared before the shape's own attributes are laid over it, so a shape
  // without an id does not take on that of its type.
  return {
    element,
    attributes: { ...type?.attributes, id: undefined, ...element.attributes },
    style: readStyle(element.attributes.style),
    textStyle: readStyle(textBox?.attributes.style),
    text: child(textBox, 'w:txbxContent')?.children,
  }
}

const readStyle = (text = ''): VmlStyle =>
  new Map(
    [...text.matchAll(/([\w-]+)\s*:([^;]*)/g)].map(([, name, value]) => [name!, value!.trim()]),
  )

/** A bare number is in pixels. */
export function vmlLength(value: string | undefined, fallback: number | Reason): number | Reason {
  if (!value?.trim()) return fallback
  return toPoints(value, 4 / 3) ?? 'a VML drawing with a length in a unit not yet followed'
}

export const vmlSize = (shape: VmlShape, side: 'width' | 'height') =>
  vmlLength(shape.style.get(side), 'a VML drawing with no size')

export function vmlStroke({ attributes }: VmlShape) {
  // A bare weight is in EMU: 9525 / 12700 = 0.75. The weight is kept even when no line is drawn.
  const weight = toPoints(attributes.strokeweight, 12_700) ?? 0.75
  return { weight, drawn: toBoolean(attributes.stroked) === false ? 0 : weight }
}
