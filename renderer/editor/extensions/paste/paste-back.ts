import { Extension } from '@tiptap/core'
import type { Fragment } from '@tiptap/pm/model'
import { type EditorState, Plugin, PluginKey, Selection, type Transaction } from '@tiptap/pm/state'
import { CellSelection } from '@tiptap/pm/tables'
import type { EditorView } from '@tiptap/pm/view'
import { endOf } from '../keys/caret-after-selection'
import { buildSelectionBoundaryDelete, selectDeletedWords } from '../keys/selection-boundary-delete'
import type { Paste } from './handlers'

type Cut = {
  readonly before: EditorState
  /** The cut, and the appended transactions after it. */
  readonly changes: readonly Transaction[]
}

const cutKey = new PluginKey<Cut | null>('followCut')

/** Remembers the last cut, for `pasteBack`, and cuts up to the start of a block without joining it. */
export const FollowCut = Extension.create({
  name: 'followCut',
  addProseMirrorPlugins: () => [
    new Plugin<Cut | null>({
      key: cutKey,
      state: { init: () => null, apply: followCut },
      props: { handleDOMEvents: { cut: cutUpToBorder } },
    }),
  ],
})

/** As Backspace and Delete do. ProseMirror would take a heading, or the first cell of a table, into the line before. */
function cutUpToBorder(view: EditorView, event: ClipboardEvent): boolean {
  if (selectDeletedWords(view)) return false
  const { clipboardData } = event
  const deleted = view.editable && clipboardData && buildSelectionBoundaryDelete(view.state)
  if (!deleted) return false
  const { dom, text } = view.serializeForClipboard(view.state.selection.content())
  event.preventDefault()
  clipboardData.clearData()
  clipboardData.setData('text/html', dom.innerHTML)
  clipboardData.setData('text/plain', text)
  view.dispatch(deleted.setMeta('uiEvent', 'cut'))
  return true
}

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
