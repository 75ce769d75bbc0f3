import { Fragment, type Node } from '@tiptap/pm/model'
import { getEntityMentionLabel } from '../content/entity-mentions'
import type { RichContentNode } from '../content/rich-content'
import { richContentSchema } from '../content/schema/rich-content-schema'
import { isTie } from './keep-tied'

/**
 * A block in two forms that are the same for whoever wrote the same. `text` is its words and their look alone: who links a
 * name, hangs a note on it or says who speaks writes nothing. `tied` also tells these apart.
 */
export function writtenForms(block: RichContentNode) {
  const node = readNode(block)
  return { node, text: formOf(node ? withoutTies(node) : block), tied: formOf(node ?? block) }
}

/** Null if a newer version of the program wrote a block that this one doesn't know. */
function readNode(block: RichContentNode): Node | null {
  try {
    return richContentSchema.nodeFromJSON(block)
  } catch {
    return null
  }
}

/** Each branch or computer adds its own ids. Whoever folds details away, or opens them, reads and doesn't write. */
const formOf = (block: Node | RichContentNode) =>
  JSON.stringify(block, (key, value) => (key === 'blockId' || key === 'open' ? undefined : value))

function withoutTies(node: Node): Node {
  const marks = node.marks.filter(({ type, attrs }) => !isTie(type.name, attrs))
  if (node.type.name === 'entityMention')
    return node.type.schema.text(getEntityMentionLabel(node.attrs), marks)
  const content = Fragment.fromArray(node.children.map(withoutTies))
  return (node.isText ? node : node.copy(content)).mark(marks)
}
