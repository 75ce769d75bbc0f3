import { moveCaretAfterSelection } from '@pages/foundation/kit/focus/caret-after-selection'
import type { Selection } from '@tiptap/pm/state'
import type { Paste } from '../paste/handlers'
import { selectUpToBorder } from './selection-boundary-delete'

/** For selected cells, the first range is that of the cell where the pointer was released. */
export const endOf = ({ ranges }: Selection): number =>
  Math.max(...ranges.map(({ $to }) => $to.pos))

/** For paste handlers that leave the pasted or linked text selected. */
export const thenMoveCaretAfter =
  (paste: Paste): Paste =>
  (view, event, slice) => {
    if (!paste(view, event, slice)) return false
    selectUpToBorder(view)
    view.dispatch(moveCaretAfterSelection(view.state.tr))
    return true
  }
