import { mergeAttributes, Node } from '@tiptap/core'

/**
 * The title of a segment or concept, its first block. Like summaries and code it is `unsplittable`: no paste, drop or
 * command may split it into blocks.
 */
export const EntityHeading = Node.create({
  name: 'entityHeading',
  group: 'block unsplittable',
  content: 'inline*',
  defining: true,

  parseHTML() {
    return [{ tag: 'h1[data-entity-heading]', priority: 60 }]
  },

  renderHTML({ HTMLAttributes }) {
    return ['h1', mergeAttributes(HTMLAttributes, { 'data-entity-heading': 'true' }), 0]
  },
})
