import { type Editor, posToDOMRect } from '@tiptap/core'
import { AllSelection, type EditorState, TextSelection } from '@tiptap/pm/state'
import { CellSelection } from '@tiptap/pm/tables'
import type { DocumentRange } from '../../extensions/blocks/changed-ranges'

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

/**
 * The rectangle of the range. For several lines it is as wide as the column, since the two ends say nothing about the
 * lines between them.
 */
export function rectOfText({ view, state }: Editor, range: DocumentRange): DOMRect {
  // a menu that fades out may still be positioned after its text was deleted
  const to = Math.min(range.to, state.doc.content.size)
  const from = Math.min(range.from, to)
  const ends = posToDOMRect(view, from, to)
  if (view.coordsAtPos(to, -1).top < view.coordsAtPos(from).bottom) return ends
  const { left, width } = view.dom.getBoundingClientRect()
  return new DOMRect(left, ends.top, width, ends.height)
}
