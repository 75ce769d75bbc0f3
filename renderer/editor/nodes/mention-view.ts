import { colorForSurface } from '@pages/foundation/concepts/concept-style'
import {
  displayColors,
  type EntityDisplay,
  liveMentionLabel,
  type SubscribeMentionDisplay,
} from '@pages/foundation/data/mentions/entity-display'
import { readToken, subscribeToThemeChanges } from '@pages/foundation/kit/watch/theme-changes'
import { translate } from '@pages/foundation/texts/translate'
import { cssColorToHex } from '@pages/foundation/themes/page-colors'
import { parseEntityHref } from '@shared/content/entity-href'
import { getEntityMentionLabel } from '@shared/content/entity-mentions'
import type { RichContentAttributes } from '@shared/content/rich-content'
import { mentionHtmlAttributes } from '@shared/content/schema/entity-mention'
import type { NodeViewRendererProps } from '@tiptap/core'
import { DOMSerializer } from '@tiptap/pm/model'
import type { NodeView } from '@tiptap/pm/view'

export const mentionView = ({ node, editor }: NodeViewRendererProps): NodeView =>
  drawMention(node.attrs, editor.storage.mentionDisplays?.subscribe)

/**
 * A mention with the current name and colour of its entity. The address is in `data-to`: the browser
 * would show an `href` over the footer.
 */
export function drawMention(
  attrs: RichContentAttributes,
  subscribe: SubscribeMentionDisplay | undefined,
): NodeView {
  const { href, ...stored } = mentionHtmlAttributes(attrs)
  const attributes = { ...stored, class: 'mention', role: 'link', 'data-to': href }
  const label = getEntityMentionLabel(attrs)
  const dom = DOMSerializer.renderSpec(document, ['a', attributes, label]).dom as HTMLElement
  const target = parseEntityHref(String(href))
  if (!target || !subscribe) return { dom }

  let shown: EntityDisplay | undefined
  const stopTheme = subscribeToThemeChanges(() => drawColor(dom, shown))
  const stopDisplay = subscribe({ type: target.entityType, id: target.entityId }, display => {
    shown = display
    drawLabel(dom, attrs, display)
    drawColor(dom, display)
  })
  return {
    dom,
    ignoreMutation: ({ type }) => type !== 'selection',
    destroy() {
      stopDisplay()
      stopTheme()
    },
  }
}

function drawLabel(dom: HTMLElement, attrs: RichContentAttributes, display: EntityDisplay): void {
  const { label, isStale } = liveMentionLabel(attrs, display)
  if (dom.textContent !== label) dom.textContent = label
  dom.classList.toggle('entity-mention-stale', isStale)
  if (isStale) dom.title = translate('editor.mention.aliasDeleted')
  else dom.removeAttribute('title')
}

function drawColor(dom: HTMLElement, display: EntityDisplay | undefined): void {
  const color = displayColors(display)
    .map(each => each && colorForSurface(each, cssColorToHex(readToken('background'))))
    .find(Boolean)
  dom.style.setProperty('--mention', color ?? null)
}

/** Where a link or a mention in a text leads. */
export const addressOf = (link: HTMLElement) => link.dataset.to ?? link.getAttribute('href') ?? ''
