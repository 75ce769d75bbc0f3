import { moveCaretAfterSelection } from '@pages/foundation/kit/focus/caret-after-selection'
import { Extension } from '@tiptap/core'
import { chainCommands } from '@tiptap/pm/commands'
import type { Node, Schema } from '@tiptap/pm/model'
import { type Command, type Plugin, TextSelection } from '@tiptap/pm/state'
import {
  addColumnAfter,
  addColumnBefore,
  addRowAfter,
  addRowBefore,
  cellAround,
  deleteColumn,
  deleteRow,
  deleteTable,
  fixTables,
  goToNextCell,
  mergeCells,
  setCellAttr,
  splitCell,
  tableEditing,
} from '@tiptap/pm/tables'

export const TABLE_BORDER_MODES = [
  'all',
  'none',
  'outer',
  'inner',
  'horizontal',
  'vertical',
] as const
export type TableBorderMode = (typeof TABLE_BORDER_MODES)[number]

type TableSize = {
  readonly rows: number
  readonly cols: number
  readonly withHeaderRow?: boolean
}

declare module '@tiptap/core' {
  interface Commands<ReturnType> {
    table: Record<keyof typeof plainCommands, () => ReturnType> & {
      insertTable: (size: TableSize) => ReturnType
      setCellAttribute: (name: string, value: unknown) => ReturnType
      setTableBorderMode: (mode: TableBorderMode) => ReturnType
    }
  }
}

/**
 * Some commands of the package leave whole cells selected: the next one, those that were merged or split, or those
 * beside a deleted column. The next letter would replace their words.
 * @workaround prosemirror-tables 1.8.5
 */
const thenWriteOn =
  (command: Command): Command =>
  (state, dispatch) =>
    command(state, dispatch && (tr => dispatch(moveCaretAfterSelection(tr))))

/**
 * When a selection crosses the border of a table and ends at the start of a line, the package extends it to the whole
 * first line: Shift+Down never got past a table, and the next key deleted words before the caret.
 * @workaround prosemirror-tables 1.8.5
 */
function selectOverBorder(plugin: Plugin): Plugin {
  const { appendTransaction } = plugin.spec
  plugin.spec.appendTransaction = (transactions, before, state) => {
    const { selection } = state
    const isOverBorder =
      selection instanceof TextSelection &&
      (cellAround(selection.$from) === null) !== (cellAround(selection.$to) === null)
    return isOverBorder
      ? fixTables(state, before)
      : appendTransaction?.call(plugin, transactions, before, state)
  }
  return plugin
}

/**
 * With the last words of a cell selected, Right went on to the next cell, and the next letters with it. It leads to
 * the end of the words, as everywhere; Left leads to their start. Up and Down lead on from there to the next row: they
 * went to the next cell, too.
 * @workaround prosemirror-tables 1.8.5
 */
function leaveSelectionFirst(plugin: Plugin): Plugin {
  const { handleKeyDown } = plugin.props
  plugin.props.handleKeyDown = (view, event) => {
    const { selection, doc, tr } = view.state
    const [, way] = /^Arrow(.*)$/.exec(event.key) ?? []
    if (way && selection instanceof TextSelection && !selection.empty && !event.shiftKey) {
      if (way === 'Left' || way === 'Right' || !cellAround(selection.$head)) return false
      const { from, to } = selection
      view.dispatch(tr.setSelection(TextSelection.create(doc, way === 'Up' ? from : to)))
    }
    return handleKeyDown?.call(plugin, view, event)
  }
  return plugin
}

/**
 * With nothing below the table, Down led from the last row to the last cell, and the next sentence with it. From there,
 * the same key goes on below the table.
 * @workaround prosemirror-tables 1.8.5
 */
function leaveTableDown(plugin: Plugin): Plugin {
  const { handleKeyDown } = plugin.props
  plugin.props.handleKeyDown = (view, event) => {
    const rowOfCaret = () => {
      const { empty, $head } = view.state.selection
      return empty ? cellAround($head)?.start() : undefined
    }
    const row = event.key === 'ArrowDown' ? rowOfCaret() : undefined
    const isTaken = handleKeyDown?.call(plugin, view, event)
    return isTaken && (row === undefined || row !== rowOfCaret())
  }
  return plugin
}

/** The package does nothing where all rows or all columns are to go. */
const orWholeTable = (command: Command) => thenWriteOn(chainCommands(command, deleteTable))

const plainCommands = {
  addColumnBefore,
  addColumnAfter,
  deleteColumn: orWholeTable(deleteColumn),
  addRowBefore,
  addRowAfter,
  deleteRow: orWholeTable(deleteRow),
  deleteTable,
  mergeCells: thenWriteOn(mergeCells),
  splitCell: thenWriteOn(splitCell),
  goToNextCell: thenWriteOn(goToNextCell(1)),
  goToPreviousCell: thenWriteOn(goToNextCell(-1)),
} satisfies Record<string, Command>

type PlainCommand = () => (context: {
  state: Parameters<Command>[0]
  dispatch?: unknown
}) => boolean

const offered = Object.fromEntries(
  Object.entries(plainCommands).map(([name, command]): [string, PlainCommand] => [
    name,
    () =>
      ({ state, dispatch }) =>
        command(state, dispatch as Parameters<Command>[1]),
  ]),
) as Record<keyof typeof plainCommands, PlainCommand>

export const TableEditing = Extension.create({
  name: 'tableEditing',

  addCommands() {
    return {
      ...offered,
      insertTable:
        size =>
        ({ tr, dispatch, editor }) => {
          if (!dispatch) return true
          const start = tr.selection.from + 1
          tr.replaceSelectionWith(createTable(editor.schema, size)).scrollIntoView()
          tr.setSelection(TextSelection.near(tr.doc.resolve(start)))
          return true
        },
      setCellAttribute:
        (name, value) =>
        ({ state, dispatch }) =>
          setCellAttr(name, value)(state, dispatch),
      setTableBorderMode:
        borderMode =>
        ({ commands }) =>
          commands.updateAttributes('table', { borderMode }),
    }
  },

  addProseMirrorPlugins() {
    const plugin = leaveTableDown(leaveSelectionFirst(selectOverBorder(tableEditing())))
    // `pasteCells` calls it
    plugin.props.handlePaste = undefined
    // it selected the cell, of whose words no concept, link or note could be made
    plugin.props.handleTripleClick = undefined
    return [plugin]
  },
})

function createTable(schema: Schema, { rows, cols, withHeaderRow = false }: TableSize): Node {
  const { table, tableRow, tableCell, tableHeader } = schema.nodes
  const row = (_: unknown, index: number) => {
    const cell = withHeaderRow && index === 0 ? tableHeader : tableCell
    return tableRow!.create(
      null,
      Array.from({ length: cols }, () => cell!.createAndFill()!),
    )
  }
  return table!.create(null, Array.from({ length: rows }, row))
}
