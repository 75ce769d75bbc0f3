import { getEntityMentionLabel } from '@shared/content/entity-mentions'
import { mentionHtmlAttributes } from '@shared/content/schema/entity-mention'
import type { NodeViewRendererProps } from '@tiptap/core'
import { DOMSerializer } from '@tiptap/pm/model'
import type { NodeView } from '@tiptap/pm/view'

/** A mention as it is stored, but for its address, which under the pointer would show over the footer. */
export function mentionView({ node: { attrs } }: NodeViewRendererProps): NodeView {
  const { href, ...stored } = mentionHtmlAttributes(attrs)
  const attributes = { ...stored, role: 'link', 'data-to': href }
  const { dom } = DOMSerializer.renderSpec(document, [
    'a',
    attributes,
    getEntityMentionLabel(attrs),
  ])
  return { dom: dom as HTMLElement }
}

/** Where a link or a mention in a text leads. */
export const addressOf = (link: HTMLElement) => link.dataset.to ?? link.getAttribute('href') ?? ''
