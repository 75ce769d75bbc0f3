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
import type { Node } from '@tiptap/pm/model'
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
  /** Takes it back without the history, or makes it again. Follows what is written in the text. */
  change: ReplaceStep
  /** The words that `change` replaces. */
  replaced: string
  /** Whether `change` has taken it back. */
  isTakenBack: boolean
}

/** A passage that was dragged out of one text and into another. */
type MovedPassage = { readonly removal: Half; readonly drop: Half }

const moved = new Set<MovedPassage>()

/** Removes a passage from the text that it was dragged out of. `before` is the other text without it. */
export function removeMoved(
  source: EditorView,
  target: EditorView,
  removal: Transaction,
  before: Node,
): void {
  const { doc } = source.state
  source.dispatch(closeHistory(removal))
  const [removed, drop] = [newestStep(source, doc), newestStep(target, before)]
  if (removed && drop) moved.add({ removal: removed, drop })
}

function newestStep(view: EditorView, before: Node): Half | null {
  const depth = undoDepth(view.state)
  const back = changeTo(view, before)
  return back && { view, step: depth, depth, isDone: true, isTakenBack: false, ...back }
}

function changeTo({ state: { doc } }: EditorView, other: Node) {
  const change = differenceStep(doc, other)
  return change && { change, replaced: doc.textBetween(change.from, change.to) }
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
    const half = [removal, drop].find(each => each.view === view)
    if (half) followPlace(half, [transaction, ...appendedTransactions])
    return half && followHistory(half, transaction)
  })
  for (const { removal, drop } of changed) {
    if (drop.view === view) followHalf(drop, removal)
    else followHalf(removal, drop)
    takeBackOnce(removal, drop)
    takeBackOnce(drop, removal)
    // its undo step has nothing left to take back
    if (drop.isTakenBack) drop.step = 0
  }
}

function followPlace(half: Half, changes: readonly Transaction[]): void {
  for (const { mapping } of changes) {
    const { from, to, slice } = half.change
    const start = mapping.map(from)
    half.change = new ReplaceStep(start, Math.max(start, mapping.map(to, -1)), slice)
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

/** Takes one half back while the other one is undone, but the history can't undo this one. */
function takeBackOnce(half: Half, other: Half): void {
  const { view, change, replaced } = half
  const isTakenBack = half.isDone && !other.isDone
  if (isTakenBack === half.isTakenBack || view.isDestroyed) return
  const { doc, tr } = view.state
  const { from, to, slice } = change
  const isUnchanged = doc.textBetween(from, to) === replaced
  // what the writer has changed since stays
  if (!isUnchanged && slice.size === 0) return
  const start = isUnchanged ? from : to
  if (tr.maybeStep(new ReplaceStep(start, to, slice)).failed) tr.replace(start, to, slice)
  view.dispatch(tr.setMeta('addToHistory', false))
  Object.assign(half, { isTakenBack }, changeTo(view, doc))
}
