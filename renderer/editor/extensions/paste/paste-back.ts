import { Extension } from '@tiptap/core'
import type { Fragment } from '@tiptap/pm/model'
import { type EditorState, Plugin, PluginKey, Selection, type Transaction } from '@tiptap/pm/state'
import { CellSelection } from '@tiptap/pm/tables'
import { endOf } from '../keys/caret-after-selection'
import type { Paste } from './handlers'

type Cut = {
  readonly before: EditorState
  /** The cut itself, then what the program has settled after it. */
  readonly changes: readonly Transaction[]
}

const cutKey = new PluginKey<Cut | null>('followCut')

/** Remembers the last cut, for `pasteBack`. */
export const FollowCut = Extension.create({
  name: 'followCut',
  addProseMirrorPlugins: () => [
    new Plugin<Cut | null>({ key: cutKey, state: { init: () => null, apply: followCut } }),
  ],
})

/**
 * What is pasted right where it was cut from becomes what it was. A passage over several blocks would not: the parts of
 * a list or a fold that it was torn out of are joined by then, so that it came back as a list in a list.
 */
export const pasteBack: Paste = ({ state, dispatch }, event, { content }) => {
  const cut = cutKey.getState(state)
  if (!cut || !isWhereItWas(cut, state) || !isPassage(state, cut, content, event)) return false
  dispatch(undoCut(cut, state.tr))
  return true
}

function followCut(tr: Transaction, cut: Cut | null, before: EditorState): Cut | null {
  if (!tr.docChanged) return cut
  if (tr.getMeta('uiEvent') === 'cut') {
    return isOverBlocks(before.selection) ? { before, changes: [tr] } : null
  }
  const isSettling = cut !== null && tr.getMeta('appendedTransaction') === cut.changes[0]
  return isSettling ? { ...cut, changes: [...cut.changes, tr] } : null
}

/** Cells are emptied from the one that the pointer has reached, and would be filled from there on. */
const isOverBlocks = (selection: Selection) =>
  selection instanceof CellSelection || !selection.$from.sameParent(selection.$to)

const isWhereItWas = ({ changes }: Cut, { selection }: EditorState) =>
  selection.empty && selection.from === changes.at(-1)!.selection.from

/** Whether the clipboard still holds what was cut. Code takes only the words of it, with the signs of lists. */
function isPassage(
  { selection: { $from } }: EditorState,
  { before }: Cut,
  pasted: Fragment,
  { clipboardData }: ClipboardEvent,
): boolean {
  const { content } = before.selection.content()
  if (!$from.parent.type.spec.code) return isSame(pasted, content)
  const html = clipboardData?.getData('text/html') ?? ''
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  return html !== '' && body.textContent === content.textBetween(0, content.size)
}

const isSame = (one: Fragment, other: Fragment): boolean =>
  one.childCount === other.childCount &&
  one.content.every((node, index) => {
    const { type, text, marks, content } = other.child(index)
    const isSameNode = node.type === type && node.text === text
    return isSameNode && node.marks.length === marks.length && isSame(node.content, content)
  })

function undoCut({ before, changes }: Cut, tr: Transaction): Transaction {
  for (const { steps, docs } of changes.toReversed()) {
    for (const [index, step] of [...steps.entries()].reverse()) tr.step(step.invert(docs[index]!))
  }
  tr.setSelection(Selection.near(tr.doc.resolve(endOf(before.selection)), -1))
  return tr.scrollIntoView().setMeta('paste', true).setMeta('uiEvent', 'paste')
}
