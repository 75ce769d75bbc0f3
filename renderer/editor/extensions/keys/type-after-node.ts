import { Extension } from '@tiptap/core'
import { closeHistory } from '@tiptap/pm/history'
import type { Node } from '@tiptap/pm/model'
import { type EditorState, NodeSelection, Plugin, Selection, TextSelection } from '@tiptap/pm/state'
import { CellSelection } from '@tiptap/pm/tables'
import type { EditorView } from '@tiptap/pm/view'
import type { Paste } from '../paste/handlers'
import { endOf } from './caret-after-selection'

/**
 * After dragging or copying, a block stays selected, and so does a picture after its menu was used. Text that is
 * typed or pasted then goes to the end of the block, or below it if it has no text, and does not replace it. The same
 * applies to a mention, which a click selects.
 */
export const TypeAfterNode = Extension.create({
  name: 'typeAfterNode',
  // before shortcuts and input rules, which would change the selected block
  priority: 1000,

  addProseMirrorPlugins: () => [
    new Plugin({
      props: {
        handleTextInput: (view, _from, _to, text) => goBehind(view, text),
        handleKeyDown: (view, event) => goInto(view, event) || breakAfterName(view, event),
        handleDoubleClickOn: (view, _position, node, start) => selectName(view, node, start),
        // a composition starts at the caret, so move that first
        handleDOMEvents: {
          compositionstart: view => (goBehind(view) || removeNames(view)) && false,
        },
      },
    }),
  ],
})

/** Moves the caret after the selected node, and leaves the paste to the next handler. */
export const pasteAfterNode: Paste = (view, _event, { size }) => size > 0 && goBehind(view) && false

/** For a selected table, prosemirror-tables selects all cells. */
const selectsBlock = ({ selection }: EditorState) =>
  selection instanceof CellSelection
    ? selection.isRowSelection() && selection.isColSelection()
    : selection instanceof NodeSelection && selection.node.isBlock

const selectsMention = ({ selection }: EditorState) =>
  selection instanceof NodeSelection && selection.node.isInline

/**
 * A double click selects a mention like a word, so that the next letter replaces it. The browser sees no word there,
 * and selects the space before it.
 */
function selectName({ state, dispatch }: EditorView, node: Node, start: number): boolean {
  if (node.type.name !== 'entityMention') return false
  dispatch(state.tr.setSelection(TextSelection.create(state.doc, start, start + node.nodeSize)))
  return true
}

/**
 * The browser would leave a name at either end of the selected words, and compose the new ones beside it. They look like
 * the first of the selected ones, as typed ones do.
 */
function removeNames({ state, dispatch }: EditorView): boolean {
  const { empty, from, to, $from, $to } = state.selection
  const isName = (node: Node | null) => node?.type.name === 'entityMention'
  if (empty || !(isName($from.nodeAfter) || isName($to.nodeBefore))) return false
  dispatch(state.tr.delete(from, to).ensureMarks($from.marksAcross($to) ?? []))
  return true
}

/** Alt+Enter asks for the name's menu. */
function breakAfterName(view: EditorView, { key, altKey }: KeyboardEvent): false {
  if (key === 'Enter' && !altKey && selectsMention(view.state)) goBehind(view)
  return false
}

/** Home and End go to the ends of a selected block. By default they act on the line after it. */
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
  // undoing the typed words doesn't move the block back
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
