import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import type { PlacedNode } from '../../extensions/blocks/selected-blocks'
import { drawnPartOf } from '../blocks/block-place'

/** The top-level block at this height on the page. */
export function blockAtHeight({ view }: Editor, clientY: number): PlacedNode | null {
  const { left, width } = view.dom.getBoundingClientRect()
  const place = view.posAtCoords({ left: left + width / 2, top: clientY })
  if (!place) return null
  const position = place.inside >= 0 ? place.inside : place.pos
  return topBlockAt(view.state.doc, position)
}

/** The top-level block at this position; null for the title, which can't be moved or changed. */
export function topBlockAt(doc: Node, position: number): PlacedNode | null {
  const { node, offset } = doc.childAfter(Math.min(position, doc.content.size - 1))
  return node && node.type.name !== 'entityHeading' ? { node, position: offset } : null
}

const HANDLE_HEIGHT = 24
const HANDLE_WIDTH = 32
const GAP_TO_TEXT = 8

/** The position of the handle, level with the first line of its block. A narrow margin only has room for the handle. */
export function handlePlace({ view }: Editor, { position }: PlacedNode, layer: HTMLElement) {
  const block = view.nodeDOM(position)
  if (!(block instanceof HTMLElement)) return null
  const element = drawnPartOf(block)
  const { top, height } = element.getBoundingClientRect()
  const origin = layer.getBoundingClientRect()
  const { lineHeight, paddingTop } = getComputedStyle(element)
  // rectangles are in zoomed pixels, computed styles are not
  const zoom = element.currentCSSZoom
  const line = Number.parseFloat(lineHeight) || HANDLE_HEIGHT
  const middle =
    top + Math.min(((Number.parseFloat(paddingTop) || 0) + line / 2) * zoom, height / 2)
  const gutter = (Number.parseFloat(getComputedStyle(view.dom).paddingLeft) || 0) * zoom
  const textStart = view.dom.getBoundingClientRect().left + gutter
  return {
    top: (middle - origin.top) / layer.currentCSSZoom - HANDLE_HEIGHT / 2,
    left: Math.max(
      0,
      (textStart - origin.left) / layer.currentCSSZoom - GAP_TO_TEXT - HANDLE_WIDTH,
    ),
  }
}
