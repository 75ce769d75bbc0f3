import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import type { PlacedNode } from '../../extensions/blocks/selected-blocks'

/** The block of the text itself, not one inside another, that stands at a height on the page. */
export function blockAtHeight({ view }: Editor, clientY: number): PlacedNode | null {
  const { left, width } = view.dom.getBoundingClientRect()
  const place = view.posAtCoords({ left: left + width / 2, top: clientY })
  if (!place) return null
  const position = place.inside >= 0 ? place.inside : place.pos
  return topBlockAt(view.state.doc, position)
}

/** A title stays where it is, and what it is. */
export function topBlockAt(doc: Node, position: number): PlacedNode | null {
  const { node, offset } = doc.childAfter(Math.min(position, doc.content.size - 1))
  return node && node.type.name !== 'entityHeading' ? { node, position: offset } : null
}

const HANDLE_HEIGHT = 24

/** Where the handle stands to be level with the first line of a block, from the top of its layer. */
export function handlePlace({ view }: Editor, { position }: PlacedNode, layer: HTMLElement) {
  const element = view.nodeDOM(position)
  if (!(element instanceof HTMLElement)) return null
  const { top, height } = element.getBoundingClientRect()
  const origin = layer.getBoundingClientRect()
  const { lineHeight, paddingTop } = getComputedStyle(element)
  const firstLine = Math.min(Number.parseFloat(lineHeight) || HANDLE_HEIGHT, height)
  const padding = Number.parseFloat(getComputedStyle(view.dom).paddingLeft) || 0
  const middle = top + (Number.parseFloat(paddingTop) || 0) + firstLine / 2
  return {
    top: middle - origin.top - HANDLE_HEIGHT / 2,
    left: view.dom.getBoundingClientRect().left - origin.left + padding,
  }
}
