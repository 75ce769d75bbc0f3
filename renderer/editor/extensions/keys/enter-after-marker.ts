import { Extension } from '@tiptap/core'

/** With a blank behind it, such a sign begins a heading, a list or a quotation. */
const SIGN = /^(?:#{1,6}|[-+*>]|\d+\.)$/

/**
 * A "#" alone on its line parts scenes, and a "1." begins a chapter. Tiptap takes Enter for a blank: the sign
 * would go, and the next words would become a heading.
 */
export const EnterAfterMarker = Extension.create({
  name: 'enterAfterMarker',
  priority: 1000,

  addKeyboardShortcuts: () => ({
    Enter: ({ editor }) => {
      const { empty, $from } = editor.state.selection
      const { parent, depth, parentOffset } = $from
      const isAfterMarker =
        empty &&
        depth === 1 &&
        parent.type.name === 'paragraph' &&
        parentOffset === parent.content.size &&
        SIGN.test(parent.textContent)
      return isAfterMarker && editor.commands.splitBlock()
    },
  }),
})
