import { Extension } from '@tiptap/core'
import { closeHistory } from '@tiptap/pm/history'
import type { Node } from '@tiptap/pm/model'
import { type EditorState, NodeSelection, Plugin, Selection, TextSelection } from '@tiptap/pm/state'
import { CellSelection } from '@tiptap/pm/tables'
import type { EditorView } from '@tiptap/pm/view'
import type { Paste } from '../paste/handlers'
import { endOf } from './caret-after-selection'

/**
 * A block stays selected after it was dragged or copied, a picture or divider also after its menu was used. Who types
 * on or pastes then wants to go on at the end of it, or below what has no text, and not to replace it. The same goes
 * for a mention: a click that is meant for the caret selects the whole name.
 */
export const TypeAfterNode = Extension.create({
  name: 'typeAfterNode',
  // before the keys and input rules of blocks, which would change what is selected
  priority: 1000,

  addProseMirrorPlugins: () => [
    new Plugin({
      props: {
        handleTextInput: (view, _from, _to, text) => goBehind(view, text),
        handleKeyDown: (view, event) => goInto(view, event) || breakAfterName(view, event),
        handleDoubleClickOn: (view, _position, node, start) => selectName(view, node, start),
        // an input method, or a dead key, puts its letters where the caret is by then
        handleDOMEvents: { compositionstart: view => goBehind(view) && false },
      },
    }),
  ],
})

/** Takes no paste, but leads it behind what is selected. */
export const pasteAfterNode: Paste = (view, _event, { size }) => size > 0 && goBehind(view) && false

/** Of a selected table, the library selects all cells. */
const selectsBlock = ({ selection }: EditorState) =>
  selection instanceof CellSelection
    ? selection.isRowSelection() && selection.isColSelection()
    : selection instanceof NodeSelection && selection.node.isBlock

const selectsMention = ({ selection }: EditorState) =>
  selection instanceof NodeSelection && selection.node.isInline

/**
 * A double click selects a name like any word, to be replaced by the next letter. The browser sees no word in a
 * mention, and selects the blank before it.
 */
function selectName({ state, dispatch }: EditorView, node: Node, start: number): boolean {
  if (node.type.name !== 'entityMention') return false
  dispatch(state.tr.setSelection(TextSelection.create(state.doc, start, start + node.nodeSize)))
  return true
}

/** Alt+Enter asks for the name's menu. */
function breakAfterName(view: EditorView, { key, altKey }: KeyboardEvent): false {
  if (key === 'Enter' && !altKey && selectsMention(view.state)) goBehind(view)
  return false
}

/** Home and End lead from behind a selected block, to the line that follows it. They mean its own. */
function goInto({ state, dispatch }: EditorView, { key, ctrlKey, metaKey }: KeyboardEvent): false {
  if (!/^(Home|End)$/.test(key) || ctrlKey || metaKey || !selectsBlock(state)) return false
  const { selection, doc, tr } = state
  const { from, to } = selection
  const isHome = key === 'Home'
  const edge = Selection.findFrom(doc.resolve(isHome ? from + 1 : to - 1), isHome ? 1 : -1, true)
  if (edge && edge.from > from && edge.to < to) dispatch(tr.setSelection(edge))
  return false
}

function goBehind(view: EditorView, text = ''): boolean {
  const { selection, schema, tr } = view.state
  const isMention = selectsMention(view.state)
  if (!(isMention || selectsBlock(view.state)) || !view.editable) return false
  const { from } = selection
  const to = endOf(selection)
  const end = isMention
    ? TextSelection.create(tr.doc, to)
    : Selection.findFrom(tr.doc.resolve(to - 1), -1, true)
  // undoing these words leaves the block where it was dragged to
  closeHistory(tr)
  if (end && end.from > from) tr.setSelection(end)
  else {
    tr.insert(to, schema.nodes.paragraph!.create())
    tr.setSelection(TextSelection.create(tr.doc, to + 1))
  }
  if (text) tr.insertText(text)
  view.dispatch(tr.scrollIntoView())
  return true
}
