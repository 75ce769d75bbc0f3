import { Extension } from '@tiptap/core'
import { Slice } from '@tiptap/pm/model'
import { type EditorState, Plugin, TextSelection, type Transaction } from '@tiptap/pm/state'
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
          if (!isInTitle(state) || (isWholeBlockSelected(state) && !lineWithin(slice))) return false
          return pasteIntoLine(view, slice, state.selection.$from.after())
        },
      },
    }),
  ],
})

/** Words go into the line with the caret, blocks to the place below it. False leaves them to ProseMirror. */
export function pasteIntoLine(view: EditorView, slice: Slice, below: number): boolean {
  if (isLine(slice)) return false
  const { tr } = view.state
  const line = lineWithin(slice)
  if (line) tr.replaceSelection(line)
  else pasteBlocks(tr, slice, below)
  view.dispatch(tr.scrollIntoView().setMeta('paste', true).setMeta('uiEvent', 'paste'))
  return true
}

/** Pastes into the empty line at this place, or into a new one. */
function pasteBlocks(tr: Transaction, slice: Slice, place: number): void {
  const line = tr.doc.nodeAt(place)
  const isEmptyLine = line?.type.name === 'paragraph' && line.content.size === 0
  if (!isEmptyLine) tr.insert(place, tr.doc.type.schema.nodes.paragraph!.create())
  tr.setSelection(TextSelection.create(tr.doc, place + 1)).replaceSelection(slice)
}

const isLine = ({ content: { childCount, firstChild } }: Slice) =>
  childCount === 0 || (childCount === 1 && (firstChild!.isInline || firstChild!.isTextblock))

/** Words copied from a list, a quotation, a cell or a fold come with the blocks around them. */
function lineWithin(slice: Slice): Slice | null {
  const { content, openStart, openEnd } = slice
  if (isLine(slice)) return slice
  if (content.childCount > 1 || Math.min(openStart, openEnd) === 0) return null
  return lineWithin(new Slice(content.firstChild!.content, openStart - 1, openEnd - 1))
}

const isWholeBlockSelected = ({ selection: { $from, $to } }: EditorState) =>
  $from.parentOffset === 0 && $to.parentOffset === $to.parent.content.size
