import { Fragment, Slice } from '@tiptap/pm/model'
import { type EditorState, TextSelection } from '@tiptap/pm/state'
import {
  CellSelection,
  cellAround,
  __pastedCells as cellsOf,
  handlePaste,
  isInTable,
  selectionCell,
  TableMap,
} from '@tiptap/pm/tables'
import { thenMoveCaretAfter } from '../keys/caret-after-selection'
import type { Paste } from './handlers'

type Cells = NonNullable<ReturnType<typeof cellsOf>>

const pasteOverCells = thenMoveCaretAfter(handlePaste)

/**
 * When cells are pasted into a table, the package overwrites the cells below them with all their text. Here they only
 * fill empty cells: a single pasted cell is inserted as text at the caret, and several as a table.
 * @workaround prosemirror-tables 1.8.5
 */
export const pasteCells: Paste = (view, event, slice) => {
  const { state } = view
  const { selection } = state
  const isText = selection instanceof TextSelection
  // when the selection ends in a table, the package pastes there and keeps the selected text.
  // @workaround prosemirror-tables 1.8.5
  if (isText && cellAround(selection.$from)?.pos !== cellAround(selection.$to)?.pos) return false
  const isAtCaret = isInTable(state) && !(selection instanceof CellSelection)
  const cells = isAtCaret ? cellsOf(slice) : null
  if (!cells || !coversWords(state, cells)) return pasteOverCells(view, event, slice) ?? false
  const isOne = cells.width * cells.height === 1
  if (!isOne && slice.content.firstChild!.type.name === 'table') return false
  const pasted = isOne
    ? Slice.maxOpen(cells.rows[0]!.firstChild!.content)
    : withOwnTable(slice, state)
  view.dispatch(state.tr.replaceSelection(pasted).scrollIntoView().setMeta('uiEvent', 'paste'))
  return true
}

/** Some cells of a table are copied without it. They would join the rows of the one that they are pasted into. */
const withOwnTable = ({ content, openStart, openEnd }: Slice, { schema }: EditorState) =>
  new Slice(Fragment.from(schema.nodes.table!.create(null, content)), openStart, openEnd)

function coversWords(state: EditorState, { width, height }: Cells): boolean {
  const cell = selectionCell(state)
  const table = cell.node(-1)
  const map = TableMap.get(table)
  const { left, top } = map.findCell(cell.pos - cell.start(-1))
  const covered = map.cellsInRect({
    left,
    top,
    right: Math.min(left + width, map.width),
    bottom: Math.min(top + height, map.height),
  })
  // an empty cell holds one empty paragraph
  return covered.some(at => table.nodeAt(at)!.content.size > 2)
}
