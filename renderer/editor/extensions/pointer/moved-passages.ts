import { moveCaretAfterSelection } from '@pages/foundation/kit/focus/caret-after-selection'
import type { EditorEvents } from '@tiptap/core'
import {
  closeHistory,
  isHistoryTransaction,
  redoDepth,
  redoNoScroll,
  undoDepth,
  undoNoScroll,
} from '@tiptap/pm/history'
import type { Transaction } from '@tiptap/pm/state'
import { ReplaceStep } from '@tiptap/pm/transform'
import type { EditorView } from '@tiptap/pm/view'
import { differenceStep } from '../program-edit'

/** One half of a move, in the history of its text. */
type Half = {
  readonly view: EditorView
  /** Which undo step it is. */
  step: number
  /** How many steps the text can undo. */
  depth: number
  /** False while it is undone. */
  isDone: boolean
}

/** A passage that was dragged out of one text and into another. */
type MovedPassage = {
  readonly removal: Half
  readonly drop: Half
  /** Restores the passage in its own text, or removes it again. Follows what is written there. */
  change: ReplaceStep
  /** The words that `change` replaces. */
  replaced: string
  /** Whether `change` has restored it. */
  isRestored: boolean
}

const moved = new Set<MovedPassage>()

/** Removes a passage from the text that it was dragged out of. */
export function removeMoved(source: EditorView, target: EditorView, removal: Transaction): void {
  const back = changeText(source, closeHistory(removal))
  if (back) moved.add({ removal: newest(source), drop: newest(target), isRestored: false, ...back })
}

function newest(view: EditorView): Half {
  const depth = undoDepth(view.state)
  return { view, step: depth, depth, isDone: true }
}

/** Returns what takes the change back. */
function changeText(view: EditorView, transaction: Transaction) {
  const { doc } = view.state
  view.dispatch(transaction)
  const change = differenceStep(view.state.doc, doc)
  return change && { change, replaced: view.state.doc.textBetween(change.from, change.to) }
}

/**
 * Each editor has its own history. When one half of a move is undone or redone, the other one follows, or the passage
 * would be in neither text.
 */
export function followMoves({
  editor: { view },
  transaction,
  appendedTransactions,
}: EditorEvents['transaction']): void {
  const changed = [...moved].filter(move => {
    const { removal, drop } = move
    if (drop.view.isDestroyed) {
      moved.delete(move)
      return false
    }
    if (removal.view === view) followPlace(move, [transaction, ...appendedTransactions])
    const half = [removal, drop].find(each => each.view === view)
    return half && followHistory(half, transaction)
  })
  for (const move of changed) {
    const { removal, drop } = move
    if (drop.view === view) followHalf(drop, removal)
    else followHalf(removal, drop)
    restoreOnce(move)
  }
}

function followPlace(move: MovedPassage, changes: readonly Transaction[]): void {
  for (const { mapping } of changes) {
    const { from, to, slice } = move.change
    const start = mapping.map(from)
    move.change = new ReplaceStep(start, Math.max(start, mapping.map(to, -1)), slice)
  }
}

/** Returns whether it was undone or redone. */
function followHistory(half: Half, transaction: Transaction): boolean {
  const { state } = half.view
  const wasDone = half.isDone
  const depth = undoDepth(state)
  if (isHistoryTransaction(transaction)) half.isDone = depth >= half.step
  // the oldest steps are dropped
  else if (depth < half.depth) half.step -= half.depth + 1 - depth
  // a new change clears the redo stack
  else if (!wasDone && redoDepth(state) === 0) half.step = Number.POSITIVE_INFINITY
  half.depth = depth
  return half.isDone !== wasDone
}

/** Undoes or redoes the other half as well, if it is next. */
function followHalf({ isDone, view }: Half, other: Half): void {
  if (isDone === other.isDone) return
  if (other.view.isDestroyed) {
    // a closed text can't take the passage back, so it stays where it was dropped
    if (!isDone) redoNoScroll(view.state, view.dispatch)
    return
  }
  const { state, dispatch } = other.view
  const depth = undoDepth(state)
  if (isDone && depth === other.step - 1) redoNoScroll(state, dispatch)
  if (isDone || depth !== other.step) return
  undoNoScroll(state, dispatch)
  // undo selects the passage, and the next letter would replace it
  other.view.dispatch(moveCaretAfterSelection(other.view.state.tr))
}

/** Restores the passage in its own text while the drop is undone, but the removal can't be. */
function restoreOnce(move: MovedPassage): void {
  const { removal, drop, change, replaced, isRestored } = move
  const isWanted = !drop.isDone && removal.isDone
  if (isWanted === isRestored || removal.view.isDestroyed) return
  const { doc, tr } = removal.view.state
  const { from, to, slice } = change
  const isUnchanged = doc.textBetween(from, to) === replaced
  move.isRestored = isWanted
  // what the writer has changed since stays
  if (!isWanted && !isUnchanged) return
  const start = isUnchanged ? from : to
  if (tr.maybeStep(new ReplaceStep(start, to, slice)).failed) tr.replace(start, to, slice)
  Object.assign(move, changeText(removal.view, tr.setMeta('addToHistory', false)))
}
