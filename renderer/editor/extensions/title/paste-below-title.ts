import { Extension } from '@tiptap/core'
import type { Slice } from '@tiptap/pm/model'
import { type EditorState, Plugin, TextSelection } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'
import { isInTitle } from './title-block'

/**
 * Puts blocks that are pasted into a title below it: they would split the title, and make a whole paragraph
 * part of the document's name. A title that is selected whole gives way to the first of them.
 */
export const PasteBelowTitle = Extension.create({
  name: 'pasteBelowTitle',
  // after all that takes a paste in its own way, such as pictures
  priority: 50,

  addProseMirrorPlugins: () => [
    new Plugin({
      props: {
        handlePaste(view, _event, slice) {
          const { state } = view
          if (!isInTitle(state) || isLine(slice) || isWholeBlockSelected(state)) return false
          pasteBlocks(view, slice, state.selection.$from.after())
          return true
        },
      },
    }),
  ],
})

/** Pastes into the empty line at this place, or into a new one. */
export function pasteBlocks(view: EditorView, slice: Slice, place: number): void {
  const { tr, schema } = view.state
  const line = tr.doc.nodeAt(place)
  const isEmptyLine = line?.type.name === 'paragraph' && line.content.size === 0
  if (!isEmptyLine) tr.insert(place, schema.nodes.paragraph!.create())
  tr.setSelection(TextSelection.create(tr.doc, place + 1)).replaceSelection(slice)
  view.dispatch(tr.scrollIntoView().setMeta('paste', true).setMeta('uiEvent', 'paste'))
}

export const isLine = ({ content: { childCount, firstChild } }: Slice) =>
  childCount === 0 || (childCount === 1 && (firstChild!.isInline || firstChild!.isTextblock))

const isWholeBlockSelected = ({ selection: { $from, $to } }: EditorState) =>
  $from.parentOffset === 0 && $to.parentOffset === $to.parent.content.size
