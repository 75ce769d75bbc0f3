import type { EditorEvents } from '@tiptap/core'
import {
  closeHistory,
  isHistoryTransaction,
  redoDepth,
  undoDepth,
  undoNoScroll,
} from '@tiptap/pm/history'
import type { Slice } from '@tiptap/pm/model'
import { type EditorState, Selection, type Transaction } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'

/** A passage that was dragged out of one text and into another. */
type MovedPassage = {
  readonly source: EditorView
  readonly target: EditorView
  readonly passage: Slice
  /** Which undo step of the target holds the drop. */
  readonly dropStep: number
  /** How many steps the target can undo. */
  targetDepth: number
  /** The source without the passage, as it was when that left. */
  sourceAfter: EditorState
  isBack: boolean
  /** Its place in the source, empty while it is not back. */
  from: number
  to: number
}

const moved = new Set<MovedPassage>()

type Move = Pick<MovedPassage, 'source' | 'target' | 'passage' | 'from'>

export function rememberMove({ source, target, passage, from }: Move): void {
  const dropStep = undoDepth(target.state)
  const sourceAfter = source.state
  const place = { from, to: from, isBack: false }
  moved.add({ source, target, passage, dropStep, targetDepth: dropStep, sourceAfter, ...place })
}

/**
 * Each text has its own undo steps: undoing the drop takes the passage out of the target alone, and it would be in
 * neither text. It goes back to the source then, and leaves it again when the drop is redone.
 */
export function followMoves({
  editor: { view },
  transaction,
  appendedTransactions,
}: EditorEvents['transaction']): void {
  for (const move of moved) {
    if (move.source.isDestroyed || move.target.isDestroyed) {
      moved.delete(move)
      continue
    }
    if (move.source === view) followPlace(move, [transaction, ...appendedTransactions])
    if (move.target === view) followTarget(move, isHistoryTransaction(transaction))
  }
}

function followPlace(move: MovedPassage, changes: readonly Transaction[]): void {
  for (const { mapping } of changes) {
    move.from = mapping.map(move.from)
    move.to = Math.max(move.from, mapping.map(move.to, -1))
  }
}

function followTarget(move: MovedPassage, isUndoOrRedo: boolean): void {
  const { state } = move.target
  const depth = undoDepth(state)
  // new changes replace what could be redone, and the oldest steps are dropped: the drop may be among them
  const isStepKnown = isUndoOrRedo
    ? Math.abs(depth - move.targetDepth) === 1
    : depth >= move.targetDepth && (!move.isBack || redoDepth(state) > 0)
  move.targetDepth = depth
  if (!isStepKnown) {
    moved.delete(move)
    return
  }
  const isUndone = depth < move.dropStep
  if (isUndone && !move.isBack) putBack(move)
  if (!isUndone && move.isBack) takeAgain(move)
}

function putBack(move: MovedPassage): void {
  const { source, passage, from } = move
  const { doc, tr } = source.state
  move.isBack = true
  const start = from - passage.size
  // the writer has undone it in the source as well
  if (start >= 0 && doc.slice(start, from).eq(passage)) {
    move.from = start
    move.to = from
    return
  }
  // else the next undo in the source would take the passage away once more
  if (isUnchanged(move)) undoNoScroll(source.state, source.dispatch)
  else source.dispatch(tr.replace(from, from, passage))
  move.from = from
  move.to = from + source.state.doc.content.size - doc.content.size
  // undoing selects the passage again, and whoever came back to the source would type over it
  const end = Selection.near(source.state.doc.resolve(move.to), -1)
  source.dispatch(source.state.tr.setSelection(end))
}

const isUnchanged = ({ source: { state }, sourceAfter }: MovedPassage) =>
  state.doc.eq(sourceAfter.doc) && undoDepth(state) === undoDepth(sourceAfter)

/** What was changed since it came back stays. */
function takeAgain(move: MovedPassage): void {
  const { source, passage, from, to } = move
  const { doc, tr } = source.state
  const { content } = passage
  if (doc.textBetween(from, to) !== content.textBetween(0, content.size)) {
    moved.delete(move)
    return
  }
  move.isBack = false
  source.dispatch(closeHistory(tr.deleteRange(from, to)))
  move.sourceAfter = source.state
}
