import type { Node } from '@tiptap/pm/model'
import { Selection, type Transaction } from '@tiptap/pm/state'

/**
 * Inserts a block without text in place of the selection, or below the title when the caret is there. The caret goes
 * after it: if the block stayed selected, the next key would replace it.
 */
export function insertBlockAndGoOn(tr: Transaction, block: Node): void {
  const { $from } = tr.selection
  if ($from.parent.type.name === 'entityHeading') tr.insert($from.after(), block)
  else tr.replaceSelectionWith(block)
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
