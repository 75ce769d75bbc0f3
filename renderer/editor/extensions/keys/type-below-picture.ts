import { Extension } from '@tiptap/core'
import { NodeSelection, Plugin, TextSelection } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'

/**
 * A picture, divider or decoration stays selected after its menu was used. Who types on or pastes then wants to
 * write below it, and not to replace it.
 */
export const TypeBelowPicture = Extension.create({
  name: 'typeBelowPicture',
  addProseMirrorPlugins: () => [
    new Plugin({
      props: {
        handleTextInput: (view, _from, _to, text) => goBelow(view, text),
        handlePaste: (view, _event, { size }) => size > 0 && goBelow(view) && false,
        // an input method, or a dead key, puts its letters where the caret is by then
        handleDOMEvents: { compositionstart: view => goBelow(view) && false },
      },
    }),
  ],
})

function goBelow(view: EditorView, text = ''): boolean {
  const { selection, schema, tr } = view.state
  if (!(selection instanceof NodeSelection)) return false
  const { node, to } = selection
  if (!node.isBlock || !node.isLeaf || !view.editable) return false
  tr.insert(to, schema.nodes.paragraph!.create(null, text ? schema.text(text) : null))
  tr.setSelection(TextSelection.create(tr.doc, to + 1 + text.length))
  view.dispatch(tr.scrollIntoView())
  return true
}
