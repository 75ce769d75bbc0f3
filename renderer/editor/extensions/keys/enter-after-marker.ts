import { Extension } from '@tiptap/core'

/** Followed by a space, such a marker starts a heading, a list or a quotation. */
const SIGN = /^(?:#{1,6}|[-+*>]|\d+\.)$/

/**
 * A "#" alone on its line separates scenes, and a "1." begins a chapter. Tiptap runs the input rules on Enter as if
 * it were a space: the marker would be removed, and the next words would become a heading.
 * @workaround @tiptap/core 3.35.3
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
