import { type Editor, posToDOMRect } from '@tiptap/core'
import { AllSelection, type EditorState, TextSelection } from '@tiptap/pm/state'
import { CellSelection } from '@tiptap/pm/tables'
import type { EditorView } from '@tiptap/pm/view'
import type { DocumentRange } from '../../extensions/blocks/changed-ranges'
import { scrollerOf } from '../../host/typewriter-scroll'

/** The selected words; none for a caret, and for a block that is selected as a whole. */
export function selectedText({ doc, selection }: EditorState): DocumentRange | null {
  const { from, to, empty } = selection
  const isOfWords = selection instanceof TextSelection || selection instanceof AllSelection
  if (empty || !isOfWords) return null
  return doc.textBetween(from, Math.min(to, from + 1000)).length > 0 ? { from, to } : null
}

/** The same, or the cells of a table that are selected. */
export function selectedTextOrCells(state: EditorState): DocumentRange | null {
  const { selection } = state
  if (!(selection instanceof CellSelection)) return selectedText(state)
  const { ranges } = selection
  return {
    from: Math.min(...ranges.map(({ $from }) => $from.pos)),
    to: Math.max(...ranges.map(({ $to }) => $to.pos)),
  }
}

/** Where they stand, as far as they can be seen: a whole chapter begins far above the window. */
export function rectOfText(editor: Editor, { from, to }: DocumentRange): DOMRect {
  // a menu is still placed while it fades over words that were just deleted
  const end = editor.state.doc.content.size
  const text = rectOfLines(editor.view, Math.min(from, end), Math.min(to, end))
  const page = scrollerOf(editor.view.dom)?.getBoundingClientRect()
  if (!page) return text
  const top = Math.max(text.top, page.top)
  const bottom = Math.min(text.bottom, page.bottom)
  return bottom > top ? new DOMRect(text.left, top, text.width, bottom - top) : text
}

/** Of several lines the two ends say nothing about the middle: they fill the column. */
function rectOfLines(view: EditorView, from: number, to: number): DOMRect {
  const ends = posToDOMRect(view, from, to)
  if (view.coordsAtPos(to, -1).top < view.coordsAtPos(from).bottom) return ends
  const { left, width } = view.dom.getBoundingClientRect()
  return new DOMRect(left, ends.top, width, ends.height)
}
