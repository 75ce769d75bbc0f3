import { Mark } from '@tiptap/core'
import { idAttribute, textAttribute } from './html-attribute'

/** The words that a note is pinned to. */
export const NoteAnchor = Mark.create({
  name: 'noteAnchor',
  inclusive: false, // what is typed after the passage is no part of it
  keepOnSplit: false,
  excludes: '', // the passages of two notes may overlap
  clearable: false, // clearing the look of words must not lose what is said of them

  addAttributes() {
    return {
      ...idAttribute('noteId', 'data-note-id'),
      ...idAttribute('anchorId', 'data-note-anchor-id'),
      ...textAttribute('blockId', 'data-note-block-id'),
    }
  },

  parseHTML() {
    return [{ tag: 'span[data-note-id]' }]
  },

  renderHTML({ HTMLAttributes }) {
    return ['span', HTMLAttributes, 0]
  },
})
