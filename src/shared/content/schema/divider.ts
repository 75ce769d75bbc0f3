/*
 * Defines the block for a horizontal rule, written as `hr`, with its look kept in data attributes.
 * Each value passes through a reader both on the way in from HTML and on the way out, so what the
 * reader refuses in a stored document is left out of the markup. The main colour is also written
 * as an inline style, and can be read back from one.
 */
import { Node } from '@tiptap/core'
import { getDividerColor, getDividerLine, getOrnamentMark } from '../divider'
import type { HtmlElement } from './html-attribute'

type Reader = (value: unknown) => string | null

const dividerAttribute = (name: string, htmlName: string, read: Reader) => ({
  [name]: {
    default: null,
    parseHTML: (element: HtmlElement) => read(element.getAttribute(htmlName)),
    renderHTML: ({ [name]: value }: Record<string, unknown>) =>
      read(value) === null ? {} : { [htmlName]: read(value) },
  },
})

export const Divider = Node.create({
  name: 'horizontalRule',
  group: 'block',

  addAttributes() {
    return {
      ...dividerAttribute('dividerStyle', 'data-divider-style', textOrNull),
      ...dividerAttribute('dividerLine', 'data-divider-line', getDividerLine),
      ...dividerAttribute('dividerMark', 'data-divider-mark', getOrnamentMark),
      dividerColor: {
        default: null,
        // The data attribute wins; the inline style counts only where that one is missing or
        // refused.
        parseHTML: element =>
          getDividerColor(element.getAttribute('data-divider-color')) ?? readInlineColor(element),
        renderHTML: ({ dividerColor }) => renderColor(getDividerColor(dividerColor)),
      },
      ...dividerAttribute('dividerMarkColor', 'data-divider-mark-color', getDividerColor),
    }
  },

  parseHTML() {
    return [{ tag: 'hr' }]
  },

  renderHTML({ HTMLAttributes }) {
    return ['hr', HTMLAttributes]
  },
})

/** Pasted rules bring their colour as a style, which browsers write as red, green and blue. */
function readInlineColor({ style }: HtmlElement): string | null {
  const color = style.borderTopColor || style.color
  // `rgb(255, 0, 10)` gives the parts 255, 0 and 10, and so `#ff000a`: without the padding, 0 and
  // 10 would take one digit each. Other notations do not match and go to `getDividerColor` as they
  // are.
  const parts = /^rgb\((\d+), (\d+), (\d+)\)$/.exec(color)?.slice(1)
  if (!parts) return getDividerColor(color)
  return getDividerColor(
    `#${parts.map(part => Number(part).toString(16).padStart(2, '0')).join('')}`,
  )
}

function renderColor(color: string | null) {
  if (!color) return {}
  return { 'data-divider-color': color, style: `color: ${color}; border-top-color: ${color}` }
}

function textOrNull(value: unknown): string | null {
  return typeof value === 'string' ? value : null
}
