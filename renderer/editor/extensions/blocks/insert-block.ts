import type { Node, NodeType, ResolvedPos } from '@tiptap/pm/model'
import { Selection, TextSelection, type Transaction } from '@tiptap/pm/state'

/** Inserts a block without text at the caret, or after what is selected. */
export function insertBlockAndGoOn(tr: Transaction, block: Node): void {
  const { to } = tr.selection
  const steps = tr.steps.length
  const end = insertBlock(tr, block)
  goOnAfter(tr, end, tr.mapping.slice(steps).map(to))
}

/** Returns where the block ends, and leaves it to the caller where the caret goes. */
export function insertBlock(tr: Transaction, block: Node): number {
  const { $to } = tr.selection
  if ($to.parent.type.isInGroup('unsplittable')) tr.insert(placeBelow($to, block.type), block)
  else if ($to.parent.isTextblock) tr.replaceRangeWith($to.pos, $to.pos, block)
  else tr.insert($to.pos, block)
  let end = $to.pos
  tr.mapping.maps.at(-1)?.forEach((_from, _to, from, to) => {
    tr.doc.nodesBetween(from, to, (node, position) => {
      if (node === block) end = position + node.nodeSize
    })
  })
  return end
}

/**
 * After something was put in, one goes on at its end if it ends in words, else in a line of its own. Only who put it
 * before words goes on there: `caret` is where the caret was, as it is mapped by now.
 */
export function goOnAfter(tr: Transaction, end: number, caret: number): void {
  const $end = tr.doc.resolve(end)
  const { nodeBefore, nodeAfter } = $end
  const isBeforeWords = caret === end + 1 && nodeAfter?.isTextblock
  if (!isBeforeWords && nodeBefore && endsInWords(nodeBefore))
    tr.setSelection(Selection.near($end, -1))
  else {
    const isEmptyLine = nodeAfter?.isTextblock && nodeAfter.content.size === 0
    if (!isBeforeWords && !isEmptyLine) tr.insert(end, tr.doc.type.schema.nodes.paragraph!.create())
    tr.setSelection(TextSelection.create(tr.doc, end + 1))
  }
  tr.scrollIntoView()
}

/** Nobody goes on in the last cell of a table. */
const endsInWords = ({ type, isTextblock, lastChild }: Node): boolean =>
  isTextblock || (type.name !== 'table' && lastChild !== null && endsInWords(lastChild))

/** Below the title, the code, or the details that a summary belongs to. */
function placeBelow($place: ResolvedPos, type: NodeType): number {
  let { depth } = $place
  const fits = (index: number) => $place.node(depth - 1).canReplaceWith(index, index, type)
  while (!fits($place.indexAfter(depth - 1))) depth -= 1
  return $place.after(depth)
}
