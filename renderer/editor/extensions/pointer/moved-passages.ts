import type { EditorEvents } from '@tiptap/core'
import {
  closeHistory,
  isHistoryTransaction,
  redoDepth,
  redoNoScroll,
  undoDepth,
  undoNoScroll,
} from '@tiptap/pm/history'
import type { Node, Slice } from '@tiptap/pm/model'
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
  /** The state of the source right after the passage was removed. */
  sourceAfter: EditorState
  /** How often the same words stand right before it. */
  readonly likesBefore: number
  isBack: boolean
  /** The range of the passage in the source; empty while it isn't there. */
  from: number
  to: number
}

const moved = new Set<MovedPassage>()

type Move = Pick<MovedPassage, 'source' | 'target' | 'passage' | 'from'>

export function rememberMove({ source, target, passage, from }: Move): void {
  const dropStep = undoDepth(target.state)
  const sourceAfter = source.state
  const likesBefore = countBefore(sourceAfter.doc, from, passage)
  const place = { from, to: from, isBack: false, likesBefore }
  moved.add({ source, target, passage, dropStep, targetDepth: dropStep, sourceAfter, ...place })
}

function countBefore(doc: Node, end: number, passage: Slice): number {
  const start = end - passage.size
  const isThere = start >= 0 && start < end && doc.slice(start, end).eq(passage)
  return isThere ? 1 + countBefore(doc, start, passage) : 0
}

/**
 * Each editor has its own history. Undoing the drop removes the passage from the target, and then it would be in
 * neither text. So it is restored in the source, and removed again when the drop is redone.
 */
export function followMoves({
  editor: { view },
  transaction,
  appendedTransactions,
}: EditorEvents['transaction']): void {
  for (const move of moved) {
    if (move.target.isDestroyed) {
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
  // a new change clears the redo stack, and the oldest steps are dropped: the drop may be gone
  const isStepKnown = isUndoOrRedo
    ? Math.abs(depth - move.targetDepth) === 1
    : depth >= move.targetDepth && (!move.isBack || redoDepth(state) > 0)
  move.targetDepth = depth
  if (!isStepKnown) {
    moved.delete(move)
    return
  }
  const isUndone = depth < move.dropStep
  if (move.source.isDestroyed) {
    // a closed text can't take the passage back, so it stays where it was dropped
    if (isUndone && !move.isBack) redoNoScroll(state, move.target.dispatch)
    return
  }
  if (isUndone && !move.isBack) putBack(move)
  if (!isUndone && move.isBack) takeAgain(move)
}

function putBack(move: MovedPassage): void {
  const { source, passage, from } = move
  const { doc, tr } = source.state
  move.isBack = true
  // the writer has undone the removal in the source as well
  if (countBefore(doc, from, passage) > move.likesBefore) {
    move.from = from - passage.size
    move.to = from
    return
  }
  // otherwise the next undo in the source would remove the passage again
  if (isUnchanged(move)) undoNoScroll(source.state, source.dispatch)
  else source.dispatch(tr.replace(from, from, passage))
  move.from = from
  move.to = from + source.state.doc.content.size - doc.content.size
  // undo selects the passage, and the next letter would replace it
  const end = Selection.near(source.state.doc.resolve(move.to), -1)
  source.dispatch(source.state.tr.setSelection(end))
}

const isUnchanged = ({ source: { state }, sourceAfter }: MovedPassage) =>
  state.doc.eq(sourceAfter.doc) && undoDepth(state) === undoDepth(sourceAfter)

/** Keeps the passage if it was changed since it was restored. */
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
