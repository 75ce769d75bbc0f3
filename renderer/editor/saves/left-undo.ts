import type { Editor } from '@tiptap/core'
import { undoDepth, undoNoScroll } from '@tiptap/pm/history'
import type { Node } from '@tiptap/pm/model'
import { EditorState, Selection } from '@tiptap/pm/state'
import { Step, Transform } from '@tiptap/pm/transform'
import { endMoves } from '../extensions/pointer/moved-passages'
import { setUndoHistory, undoHistory } from '../extensions/undo-history'

/** The last states of texts that were closed, by save key, without any plugin but the history. */
const leftTexts = new Map<string, EditorState>()

export function keepUndo({ view }: Editor, saveKey: string): void {
  endMoves(view)
  const { state } = view
  if (undoDepth(state) > 0) leftTexts.set(saveKey, state.reconfigure({ plugins: [undoHistory] }))
}

/** Restores the undo history that the text had when it was closed, unless the text has changed since. */
export function restoreUndo({ schema, state, view }: Editor, saveKey: string): void {
  let left = leftTexts.get(saveKey)
  leftTexts.delete(saveKey)
  if (!left || !isSameText(left.doc, state.doc)) return
  // Each editor has a schema of its own, which the steps of another one don't fit. So all changes are undone
  // in this editor's document, and applied again.
  const undone: { readonly steps: Step[]; readonly selection: unknown }[] = []
  let { doc } = state
  for (let depth = undoDepth(left); depth > 0; depth -= 1) {
    let undo = left.tr
    undoNoScroll(left, transaction => {
      undo = transaction
    })
    const back = new Transform(doc)
    for (const step of undo.steps) {
      if (back.maybeStep(Step.fromJSON(schema, step.toJSON())).failed) return
    }
    const steps = back.steps.map((step, at) => step.invert(back.docs[at]!)).reverse()
    undone.push({ steps, selection: undo.selection.toJSON() })
    left = left.apply(undo)
    doc = back.doc
  }
  let again = EditorState.create({ doc, plugins: [undoHistory] })
  for (const { steps, selection } of undone.reverse()) {
    again = again.apply(again.tr.setSelection(Selection.fromJSON(again.doc, selection)))
    const { tr } = again
    for (const step of steps) tr.step(step)
    // without a time, each is an undo step of its own
    again = again.apply(tr.setTime(0))
  }
  setUndoHistory(view, again)
}

const isSameText = (left: Node, now: Node) =>
  left.content.size === now.content.size && left.textContent === now.textContent
