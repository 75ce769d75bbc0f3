/*
 * Defines the marks for lowered, raised, highlighted and styled words. `TextStyle` declares no
 * attributes itself: `SavedContentAttributes` adds them under the name `textStyle`. `simpleMark`
 * can be called above its place because function declarations are hoisted.
 */
import { Mark, mergeAttributes } from '@tiptap/core'
import { safeStyleValue } from './safe-style'

export const Subscript = simpleMark('subscript', 'sub')

export const Superscript = simpleMark('superscript', 'sup')

export const Highlight = Mark.create({
  name: 'highlight',

  addAttributes() {
    return {
      color: {
        default: null,
        parseHTML: element => element.getAttribute('data-color') || element.style.backgroundColor,
        renderHTML: ({ color }) => {
          const safe = safeStyleValue(color)
          if (!safe) return {}
          // Browsers give `mark` a text colour of its own; `inherit` keeps that of the words
          // around it.
          return { 'data-color': safe, style: `background-color: ${safe}; color: inherit` }
        },
      },
    }
  },

  parseHTML() {
    return [{ tag: 'mark' }]
  },

  renderHTML({ HTMLAttributes }) {
    return ['mark', mergeAttributes(HTMLAttributes), 0]
  },
})

/** Carries the size, font and colour of some words; the attributes are those every block may have. */
export const TextStyle = Mark.create({
  name: 'textStyle',
  priority: 101,

  parseHTML() {
    return [
      {
        tag: 'span',
        consuming: false,
        // The result is false, no match, for a `span` without any of these styles, and otherwise
        // null, which matches and leaves the values to the attributes' own parse functions. As the
        // rule is not `consuming`, other rules can still match the same `span`.
        getAttrs: ({ style }) => Boolean(style.color || style.fontFamily || style.fontSize) && null,
      },
    ]
  },

  renderHTML({ HTMLAttributes }) {
    return ['span', HTMLAttributes, 0]
  },
})

function simpleMark(name: string, tag: string) {
  return Mark.create({
    name,
    parseHTML: () => [{ tag }],
    renderHTML: ({ HTMLAttributes }) => [tag, HTMLAttributes, 0],
  })
}
