import { Extension } from '@tiptap/core'
import { NodeSelection, Plugin, Selection, TextSelection } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'

/**
 * A block stays selected after it was dragged or copied, a picture or divider also after its menu was used. Who types
 * on or pastes then wants to go on at the end of it, or below what has no text, and not to replace it.
 */
export const TypeBehindBlock = Extension.create({
  name: 'typeBehindBlock',
  addProseMirrorPlugins: () => [
    new Plugin({
      props: {
        handleTextInput: (view, _from, _to, text) => goBehind(view, text),
        handlePaste: (view, _event, { size }) => size > 0 && goBehind(view) && false,
        // an input method, or a dead key, puts its letters where the caret is by then
        handleDOMEvents: { compositionstart: view => goBehind(view) && false },
      },
    }),
  ],
})

function goBehind(view: EditorView, text = ''): boolean {
  const { selection, schema, tr } = view.state
  if (!(selection instanceof NodeSelection) || !selection.node.isBlock || !view.editable)
    return false
  const { from, to } = selection
  const end = Selection.findFrom(tr.doc.resolve(to - 1), -1, true)
  if (end && end.from > from) tr.setSelection(end)
  else {
    tr.insert(to, schema.nodes.paragraph!.create())
    tr.setSelection(TextSelection.create(tr.doc, to + 1))
  }
  if (text) tr.insertText(text)
  view.dispatch(tr.scrollIntoView())
  return true
}
