import { Extension } from '@tiptap/core'
import { NodeSelection, Plugin, TextSelection } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'

/**
 * A picture, divider or decoration stays selected after its menu was used. Who types on then wants to write below
 * it, and not to replace it.
 */
export const TypeBelowPicture = Extension.create({
  name: 'typeBelowPicture',
  addProseMirrorPlugins: () => [new Plugin({ props: { handleTextInput: typeBelow } })],
})

function typeBelow(view: EditorView, _from: number, _to: number, text: string): boolean {
  const { selection, schema, tr } = view.state
  if (!(selection instanceof NodeSelection)) return false
  const { node, to } = selection
  if (!node.isBlock || !node.isLeaf) return false
  tr.insert(to, schema.nodes.paragraph!.create(null, schema.text(text)))
  tr.setSelection(TextSelection.create(tr.doc, to + 1 + text.length))
  view.dispatch(tr.scrollIntoView())
  return true
}
