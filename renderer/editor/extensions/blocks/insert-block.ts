import type { Node, NodeType, ResolvedPos } from '@tiptap/pm/model'
import { Selection, TextSelection, type Transaction } from '@tiptap/pm/state'

/**
 * Inserts a block without text at the caret, or after what is selected. The caret goes after it: if the block stayed
 * selected, the next key would replace it.
 */
export function insertBlockAndGoOn(tr: Transaction, block: Node): void {
  const { $to } = tr.selection
  if ($to.parent.type.isInGroup('unsplittable')) tr.insert(placeBelow($to, block.type), block)
  else if ($to.parent.isTextblock)
    tr.setSelection(TextSelection.create(tr.doc, $to.pos)).replaceSelectionWith(block, false)
  else tr.insert($to.pos, block)
  let end = tr.selection.to
  tr.mapping.maps.at(-1)?.forEach((_from, _to, from, to) => {
    tr.doc.nodesBetween(from, to, (node, position) => {
      if (node === block) end = position + node.nodeSize
    })
  })
  if (!tr.doc.resolve(end).nodeAfter?.isTextblock) {
    tr.insert(end, tr.doc.type.schema.nodes.paragraph!.create())
  }
  tr.setSelection(Selection.near(tr.doc.resolve(end))).scrollIntoView()
}

/** Below the title, the code, or the details that a summary belongs to. */
function placeBelow($place: ResolvedPos, type: NodeType): number {
  let { depth } = $place
  const fits = (index: number) => $place.node(depth - 1).canReplaceWith(index, index, type)
  while (!fits($place.indexAfter(depth - 1))) depth -= 1
  return $place.after(depth)
}
