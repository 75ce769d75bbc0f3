import { Fragment, type Node } from '@tiptap/pm/model'
import { renewDialogueIds } from '../../dialogue/dialogue-identity'

/** Blocks to be put in a second time: their speech is another speech of the same speakers. */
export const copiedContent = (content: Fragment): Fragment =>
  renewDialogueIds(withoutIdentity(content))

/** Removes the ids from a copy, and the anchors of notes, which stay with the original. */
export function withoutIdentity(content: Fragment): Fragment {
  return Fragment.fromArray(content.content.map(copyOf))
}

function copyOf(node: Node): Node {
  if (node.isInline) return node.mark(node.marks.filter(({ type }) => type.name !== 'noteAnchor'))
  const attributes = node.attrs.blockId ? { ...node.attrs, blockId: null } : node.attrs
  return node.type.create(attributes, withoutIdentity(node.content), node.marks)
}
