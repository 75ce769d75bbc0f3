import { Fragment, type Node } from '@tiptap/pm/model'

/** Blocks as copies: a copy must not pass for what it was copied from, nor take its notes away. */
export function copiedContent(content: Fragment): Fragment {
  return Fragment.fromArray(content.content.map(copyOf))
}

export function copyOf(node: Node): Node {
  if (node.isInline) return node.mark(node.marks.filter(({ type }) => type.name !== 'noteAnchor'))
  const attributes = node.attrs.blockId ? { ...node.attrs, blockId: null } : node.attrs
  return node.type.create(attributes, copiedContent(node.content), node.marks)
}
