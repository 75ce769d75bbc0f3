import { mergeAttributes, Node } from '@tiptap/core'

/** The title of a segment or concept, its first block. */
export const EntityHeading = Node.create({
  name: 'entityHeading',
  group: 'block',
  content: 'inline*',
  defining: true,

  parseHTML() {
    return [{ tag: 'h1[data-entity-heading]', priority: 60 }]
  },

  renderHTML({ HTMLAttributes }) {
    return ['h1', mergeAttributes(HTMLAttributes, { 'data-entity-heading': 'true' }), 0]
  },
})
