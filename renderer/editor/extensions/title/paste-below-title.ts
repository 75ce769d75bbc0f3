import { Extension, getTextSerializersFromSchema } from '@tiptap/core'
import { Fragment, Slice } from '@tiptap/pm/model'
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
          return pasteIntoLine(view, slice)
        },
      },
    }),
  ],
})

export function pasteIntoLine(view: EditorView, slice: Slice): boolean {
  if (slice.size === 0) return false
  const { tr } = view.state
  putIntoLine(tr, slice)
  view.dispatch(tr.scrollIntoView().setMeta('paste', true).setMeta('uiEvent', 'paste'))
  return true
}

/** Words go into the title or summary with the caret, blocks to the place below it. */
export function putIntoLine(tr: Transaction, slice: Slice): void {
  const { $from, $to } = tr.selection
  const line = lineWithin(slice)
  if (!line && !$from.sameParent($to)) tr.deleteSelection()
  if (line) tr.replaceSelection(new Slice(inWords(line), 0, 0))
  else pasteBlocks(tr, slice, $from.after() + ($from.parent.type.name === 'detailsSummary' ? 1 : 0))
}

/** Pastes into the empty line at this place, or into a new one. */
function pasteBlocks(tr: Transaction, slice: Slice, place: number): void {
  const line = tr.doc.nodeAt(place)
  const isEmptyLine = line?.type.name === 'paragraph' && line.content.size === 0
  if (!isEmptyLine) tr.insert(place, tr.doc.type.schema.nodes.paragraph!.create())
  tr.setSelection(TextSelection.create(tr.doc, place + 1)).replaceSelection(slice)
}

/** Words copied from a list, a quotation, a cell or a fold come with the blocks around them. */
function lineWithin({ content, openStart, openEnd }: Slice): Fragment | null {
  const { firstChild, childCount } = content
  if (firstChild?.isInline) return content
  if (!firstChild || childCount > 1) return null
  if (firstChild.isTextblock) return firstChild.content
  const isOpen = Math.min(openStart, openEnd) > 0
  return isOpen ? lineWithin(new Slice(firstChild.content, openStart - 1, openEnd - 1)) : null
}

/** A summary holds only text: a name that leads to its page would tear the fold in two. A line has no breaks. */
const inWords = ({ content }: Fragment) =>
  Fragment.fromArray(
    content.map(node => {
      const { schema, name } = node.type
      const range = { from: 0, to: node.nodeSize }
      const write = getTextSerializersFromSchema(schema)[name]
      const words = write?.({ node, parent: node, pos: 0, index: 0, range }) ?? node.textContent
      return words ? schema.text(words.replaceAll('\n', ' '), node.marks) : node
    }),
  )

const isWholeBlockSelected = ({ selection: { $from, $to } }: EditorState) =>
  $from.parentOffset === 0 && $to.parentOffset === $to.parent.content.size
