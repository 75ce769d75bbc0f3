/*
 * Turns a VML picture into items for the line it stands in: a box, a text box or a floating
 * drawing. Where something can't be followed, the reason itself becomes the item, so the paragraph
 * around it can report it.
 */
import { markersIn } from '../markers'
import type { RunFont } from '../model'
import { child, toBoolean, type XmlElement } from '../package/xml'
import { isReason } from '../utils'
import type { Items, ReadContext } from './context'
import { floatingItems } from './drawings'
import { readVmlShape, type VmlShape, vmlLength, vmlSize, vmlStroke } from './vml-shape'
import { readVmlWrap, sidesOrReason } from './vml-wrap'

const ROOM_BELOW_TEXT_BOX = 0.75

/** A picture in the older vector format: `w:pict` or `w:object`. */
export function readVmlPicture(picture: XmlElement, font: RunFont, context: ReadContext): Items {
  const shape = readVmlShape(picture)
  if (!shape || isReason(shape)) return shape ? [shape] : []
  const floats = shape.style.get('position') === 'absolute'
  const wrap = child(shape.element, 'w10:wrap')
  // A floating shape without wrapping takes no room from the text. It is left out before its size
  // is read, so a bad size can't hold up the paragraph.
  if (floats && (wrap?.attributes.type ?? 'none') === 'none') return []
  if (!floats && shape.text) return readVmlTextBox(shape, shape.text, font, context)
  const [width, height] = [vmlSize(shape, 'width'), vmlSize(shape, 'height')]
  if (isReason(width)) return [width]
  if (isReason(height)) return [height]
  if (floats && wrap) return floatingItems(readVmlWrap(shape, wrap, { width, height }), context)
  // Half the outline sticks out on either side, which makes one full line width in each direction.
  const { drawn } = vmlStroke(shape)
  return [{ type: 'box', width: width + drawn, height: height + drawn, font }]
}

function readVmlTextBox(
  shape: VmlShape,
  text: readonly XmlElement[],
  font: RunFont,
  context: ReadContext,
): Items {
  const width = vmlSize(shape, 'width')
  if (isReason(width)) return [width]
  const inset = readInsets(shape)
  if (isReason(inset)) return [inset]
  const grows = toBoolean(shape.textStyle.get('mso-fit-shape-to-text'))
  // A box that grows with its text has no fixed height, so a height in its style is neither read
  // nor able to cause a refusal.
  const height = grows ? undefined : vmlSize(shape, 'height')
  if (isReason(height)) return [height]
  // The content is a flow of its own: fields open outside and layers from a surrounding table
  // style don't reach in.
  const blocks = context.readBlocks(text, {
    ...context,
    inTextBox: true,
    openFields: [],
    layers: [],
  })
  const { weight, drawn } = vmlStroke(shape)
  const around = drawn + (grows && weight === 0.72 ? 0 : ROOM_BELOW_TEXT_BOX)
  // With default insets and a drawn line of 0.75, `within` is 7.95 and `around` 1.5. A fixed
  // height of 100 then takes 101.5 in the line and leaves 92.05 for text.
  const within = inset.top + inset.bottom + weight
  // Reasons and markers inside the box are lifted out in front of it, so they are seen without
  // opening the box.
  return [
    ...blocks.flatMap(block => block.unsupported ?? []),
    ...markersIn(blocks),
    {
      type: 'textBox',
      width: width + drawn,
      textWidth: width - inset.left - inset.right - weight,
      room: within + around,
      fixed: height === undefined ? undefined : { height: height + around, inner: height - within },
      blocks,
      font,
    },
  ]
}

function readInsets({ element }: VmlShape) {
  // The order is left, top, right, bottom. Blank entries, as in `,,0,0`, fall back to their
  // defaults.
  const [left, top, right, bottom] = child(element, 'v:textbox')?.attributes.inset?.split(',') ?? []
  return sidesOrReason({
    left: vmlLength(left, 7.2),
    top: vmlLength(top, 3.6),
    right: vmlLength(right, 7.2),
    bottom: vmlLength(bottom, 3.6),
  })
}
