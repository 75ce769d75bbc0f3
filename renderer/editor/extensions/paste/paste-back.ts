import { Extension } from '@tiptap/core'
import type { Fragment } from '@tiptap/pm/model'
import { type EditorState, Plugin, PluginKey, Selection, type Transaction } from '@tiptap/pm/state'
import { CellSelection } from '@tiptap/pm/tables'
import { endOf } from '../keys/caret-after-selection'
import type { Paste } from './handlers'

type Cut = {
  readonly before: EditorState
  /** The cut, and the appended transactions after it. */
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
 * Pasting at the place of the cut undoes the cut. A normal paste of several blocks would not restore them: the halves
 * of a list or of details were joined by the cut, so the text would come back as a list inside a list.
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

/** A normal paste of cells would fill the table from the cell where the pointer was released. */
const isOverBlocks = (selection: Selection) =>
  selection instanceof CellSelection || !selection.$from.sameParent(selection.$to)

const isWhereItWas = ({ changes }: Cut, { selection }: EditorState) =>
  selection.empty && selection.from === changes.at(-1)!.selection.from

/** Whether the clipboard still contains what was cut. In code, only its text is compared. */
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
