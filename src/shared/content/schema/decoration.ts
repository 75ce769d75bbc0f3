/*
 * Defines the editor node for an ornament: a block without editable content, kept in HTML as an
 * empty div whose data attributes hold its settings. Each attribute is read from and written to
 * that div, so both directions must agree on names and defaults.
 */
import { Node } from '@tiptap/core'
import { flagAttribute, textAttribute } from './html-attribute'

const SIZES: readonly unknown[] = ['small', 'medium', 'large']
/**
 * Used for reading and for writing, so a size outside the list, say "huge", becomes "medium"
 * either way.
 */
const sizeOr = (value: unknown) => (SIZES.includes(value) ? value : 'medium')

/** An ornament of the catalogue, on a line of its own. */
export const Decoration = Node.create({
  name: 'decoration',
  group: 'block',
  atom: true,
  draggable: true,

  addAttributes() {
    return {
      ...textAttribute('decorationId', 'data-decoration-id'),
      size: {
        default: 'medium',
        parseHTML: element => sizeOr(element.getAttribute('data-decoration-size')),
        renderHTML: ({ size }) => ({ 'data-decoration-size': sizeOr(size) }),
      },
      ...textAttribute('width', 'data-decoration-width'),
      alignment: {
        default: 'center',
        parseHTML: element => element.getAttribute('data-decoration-alignment') || 'center',
        // The default is not written; reading a div without the attribute gives "center" again.
        renderHTML: ({ alignment }) =>
          alignment === 'center' ? {} : { 'data-decoration-alignment': alignment },
      },
      ...flagAttribute('flipX', 'data-flip-x'),
      ...flagAttribute('flipY', 'data-flip-y'),
      ...textAttribute('color', 'data-decoration-color'),
    }
  },

  parseHTML() {
    return [{ tag: 'div[data-decoration-id]' }]
  },

  renderHTML({ HTMLAttributes }) {
    return ['div', HTMLAttributes]
  },
})
