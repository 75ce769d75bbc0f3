import type { NodeViewRendererProps } from '@tiptap/core'
import { DOMSerializer } from '@tiptap/pm/model'
import type { NodeView } from '@tiptap/pm/view'

/** A mention as it is stored, but for its address, which under the pointer would show over the footer. */
export function mentionView({ node }: NodeViewRendererProps): NodeView {
  const dom = DOMSerializer.renderSpec(document, node.type.spec.toDOM!(node)).dom as HTMLElement
  dom.dataset.to = dom.getAttribute('href') ?? ''
  dom.removeAttribute('href')
  dom.role = 'link'
  return { dom }
}

/** Where a link or a mention in a text leads. */
export const addressOf = (link: HTMLElement) => link.dataset.to ?? link.getAttribute('href') ?? ''
