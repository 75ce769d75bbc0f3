/*
 * Defines the block for an image and how it is read from and written to `img`; one without `src`
 * is not parsed. Most attributes map to a single HTML attribute, while width and alignment have
 * several sources, tried in a fixed order by `readWidth` and `readAlignment`.
 */
import { Node } from '@tiptap/core'
import { flagAttribute, type HtmlElement, idAttribute, textAttribute } from './html-attribute'
import { safeStyleValue } from './safe-style'

export const Image = Node.create({
  name: 'image',
  group: 'block',
  draggable: true,

  addAttributes() {
    return {
      ...textAttribute('src', 'src'),
      ...textAttribute('alt', 'alt'),
      ...textAttribute('title', 'title'),
      ...idAttribute('imageId', 'data-image-id'),
      width: { default: null, parseHTML: readWidth, renderHTML: renderWidth },
      ...textAttribute('height', 'height'),
      alignment: {
        default: 'center',
        parseHTML: readAlignment,
        renderHTML: ({ alignment }) => ({ 'data-alignment': alignment }),
      },
      ...flagAttribute('flipX', 'data-flip-x'),
      ...flagAttribute('flipY', 'data-flip-y'),
    }
  },

  parseHTML() {
    return [{ tag: 'img[src]' }]
  },

  renderHTML({ HTMLAttributes }) {
    return ['img', HTMLAttributes]
  },
})

/**
 * `data-width` comes first because `renderWidth` writes it. '320' and '320px' both become the
 * number 320, while '50%' stays text.
 */
function readWidth(element: HtmlElement): number | string | null {
  const text =
    element.getAttribute('data-width') || element.style.width || element.getAttribute('width')
  if (!text) return null
  return /^\d+(px)?$/.test(text) ? Number.parseInt(text, 10) : text
}

/**
 * The number 320 gives '320px' as data attribute and style, and a plain `width` of 320. Text such
 * as '50%' gets no plain `width`, and text that `safeStyleValue` refuses writes nothing.
 */
function renderWidth({ width }: Record<string, unknown>) {
  if (width === null || width === undefined) return {}
  const isNumber = typeof width === 'number'
  const text = safeStyleValue(isNumber ? `${width}px` : String(width))
  if (!text) return {}
  return { 'data-width': text, style: `width: ${text};`, ...(isNumber && { width }) }
}

/**
 * Pasted images often have only a float, which stands in for the alignment when `data-alignment`
 * is missing or blank.
 */
function readAlignment(element: HtmlElement): string {
  const { cssFloat } = element.style
  const isFloating = cssFloat === 'left' || cssFloat === 'right'
  return element.getAttribute('data-alignment') || (isFloating ? cssFloat : 'center')
}
