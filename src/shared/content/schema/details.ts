/*
 * Defines a folding block from three nodes that depend on one another: the outer one requires
 * exactly one summary followed by one content node. In HTML they are a details element, a summary
 * and a marked div.
 */
import { mergeAttributes, Node } from '@tiptap/core'
import { textAttribute } from './html-attribute'

/** A part of the text that folds away under its summary. */
export const Details = Node.create({
  name: 'details',
  group: 'block',
  content: 'detailsSummary detailsContent',
  defining: true,
  isolating: true,
  allowGapCursor: false, // above the summary there is no room for a line

  addAttributes() {
    return {
      open: {
        default: false,
        // The presence of the attribute counts, not its value: an empty one means open.
        parseHTML: element => element.hasAttribute('open'),
        renderHTML: ({ open }) => (open ? { open: '' } : {}),
      },
      ...textAttribute('detailsBackground', 'data-details-background'),
      ...textAttribute('detailsBorder', 'data-details-border'),
      ...textAttribute('detailsFillMode', 'data-details-fill-mode'),
    }
  },

  parseHTML() {
    return [{ tag: 'details' }]
  },

  renderHTML({ HTMLAttributes }) {
    return ['details', HTMLAttributes, 0]
  },
})

/**
 * Takes text only, so a mention does not fit here; repairDocument turns those in stored documents
 * into linked text.
 */
export const DetailsSummary = Node.create({
  name: 'detailsSummary',
  group: 'unsplittable',
  content: 'text*',
  defining: true,
  selectable: false,
  isolating: true,

  parseHTML() {
    return [{ tag: 'summary' }]
  },

  renderHTML({ HTMLAttributes }) {
    return ['summary', HTMLAttributes, 0]
  },
})

/**
 * It belongs to no group, so it stands only where a node names it. It needs at least one block,
 * which may be another folding part.
 */
export const DetailsContent = Node.create({
  name: 'detailsContent',
  content: 'block+',
  defining: true,
  selectable: false,

  parseHTML() {
    return [{ tag: 'div[data-type="detailsContent"]' }]
  },

  renderHTML({ HTMLAttributes }) {
    return ['div', mergeAttributes(HTMLAttributes, { 'data-type': 'detailsContent' }), 0]
  },
})
