import { GapCursor } from '@tiptap/pm/gapcursor'
import type { Node } from '@tiptap/pm/model'
import type { EditorState, Selection, Transaction } from '@tiptap/pm/state'
import { rangesChangedBy } from '../blocks/changed-ranges'
import { goOnAfter } from '../blocks/insert-block'

/** A gap cursor where no words are, such as below a table that ends the text, else the nearest caret. */
export const caretNear = (doc: Node, place: number): Selection =>
  new GapCursor(doc.resolve(place)).getBookmark().resolve(doc)

/** ProseMirror would put the caret into the words below a pasted block, or into the last cell of a pasted table. */
export function goOnAfterPaste(
  transactions: readonly Transaction[],
  { selection }: EditorState,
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
  if (!last?.isBlock || pos - last.nodeSize < pasted.from) return null
  const caret = transactions.reduce((place, { mapping }) => mapping.map(place), selection.to)
  goOnAfter(tr, pos, caret)
  return tr
}
