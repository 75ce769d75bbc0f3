import { Selection, type Transaction } from '@tiptap/pm/state'
import type { Paste } from '../paste/handlers'

/** Of selected cells, the first range is that of the cell where the pointer was released. */
export const endOf = ({ ranges }: Selection): number =>
  Math.max(...ranges.map(({ $to }) => $to.pos))

/** Puts the caret behind what is selected: the next letter would replace it. */
export const moveCaretAfterSelection = (tr: Transaction) =>
  tr.setSelection(Selection.near(tr.selection.$to, -1))

/** For libraries that leave selected what they have pasted, or linked with a pasted address. */
export const thenMoveCaretAfter =
  (paste: Paste): Paste =>
  (view, event, slice) => {
    if (!paste(view, event, slice)) return false
    view.dispatch(moveCaretAfterSelection(view.state.tr))
    return true
  }
