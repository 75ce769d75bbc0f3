import { Fragment, type Node } from '@tiptap/pm/model'

/**
 * Adds what the schema requires and a cut has taken away: the paragraph before a nested list, the
 * summary of a disclosure.
 */
export function completeNodes(node: Node): Node {
  if (node.isLeaf || node.isTextblock) return node
  const content = Fragment.fromArray(node.children.map(completeNodes))
  return node.type.createAndFill(node.attrs, content, node.marks) ?? node.copy(content)
}
