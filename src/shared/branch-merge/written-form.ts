import type { RichContentMark, RichContentNode } from '../content/rich-content'
import { richContentSchema } from '../content/schema/rich-content-schema'

/**
 * A block as JSON that is the same for whoever wrote the same: without what reading changes, and what the editor adds
 * when it first saves a document, an imported one for instance. Each branch or computer adds its own ids.
 */
export const writtenForm = (block: RichContentNode) => JSON.stringify(withoutForm(block))

function withoutForm(node: RichContentNode): RichContentNode {
  const { type, attrs: _, content = [], marks = [], ...rest } = node
  return {
    type,
    attrs: Object.fromEntries(chosenAttributes(node).filter(([name]) => name !== 'blockId')),
    marks: marks.map(mark => ({
      type: mark.type,
      attrs: Object.fromEntries(chosenAttributes(mark)),
    })),
    content: content.map(withoutForm),
    ...rest,
  }
}

/** Whoever folds details away, or opens them, reads and doesn't write. */
const isFolding = (type: string, name: string) => type === 'details' && name === 'open'

function chosenAttributes({ type = '', attrs }: RichContentNode | RichContentMark) {
  const known = (richContentSchema.nodes[type] ?? richContentSchema.marks[type])?.spec.attrs
  return Object.entries(attrs ?? {})
    .filter(([name, value]) => value !== null && value !== known?.[name]?.default)
    .filter(([name]) => !isFolding(type, name))
    .toSorted(([one], [other]) => (one < other ? -1 : 1))
}
