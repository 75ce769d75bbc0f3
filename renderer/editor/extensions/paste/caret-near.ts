import { GapCursor } from '@tiptap/pm/gapcursor'
import type { Node } from '@tiptap/pm/model'
import type { EditorState, Selection, Transaction } from '@tiptap/pm/state'
import { rangesChangedBy } from '../blocks/changed-ranges'

/** A gap cursor where no words are, such as below a table that ends the text, else the nearest caret. */
export const caretNear = (doc: Node, place: number): Selection =>
  new GapCursor(doc.resolve(place)).getBookmark().resolve(doc)

/**
 * After a pasted table or image, one goes on right below it. ProseMirror puts the caret into the nearest words: those
 * of the last cell, or those below the details that it was pasted into.
 */
export function goOnBelowPaste(
  transactions: readonly Transaction[],
  _before: EditorState,
  { doc, tr }: EditorState,
): Transaction | null {
  const isPaste = transactions.some(each => each.getMeta('paste'))
  const pasted = isPaste && rangesChangedBy(transactions).at(-1)
  if (!pasted) return null
  let $end = doc.resolve(pasted.to)
  while ($end.depth > 0 && !$end.nodeAfter && $end.before() >= pasted.from)
    $end = doc.resolve($end.after())
  const { pos, nodeBefore: last } = $end
  // the change may also hold the end of a table that it was pasted into
  if (!last || pos - last.nodeSize < pasted.from) return null
  const isWordless = last.type.name === 'table' || (last.isBlock && last.isAtom)
  return isWordless ? tr.setSelection(caretNear(doc, pos)) : null
}
