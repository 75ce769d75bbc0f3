import { Fragment, type Node } from '@tiptap/pm/model'

/** Adds required nodes that a cut has removed, such as the summary of details. */
export function completeNodes(node: Node): Node {
  if (node.isLeaf || node.isTextblock) return node
  const content = Fragment.fromArray(node.children.map(completeNodes))
  return node.type.createAndFill(node.attrs, content, node.marks) ?? node.copy(content)
}
