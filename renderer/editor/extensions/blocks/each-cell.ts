import { type Command, commands, Extension, isActive } from '@tiptap/core'
import { EditorState, TextSelection } from '@tiptap/pm/state'
import { CellSelection } from '@tiptap/pm/tables'

/**
 * Toggles something in each selected cell, as in one text: only where all have it is it removed. Commands that wrap or
 * lift blocks would change a single cell.
 */
export const inEachCell =
  (isOn: (state: EditorState) => boolean, toggle: Command): Command =>
  props => {
    const { tr, chain } = props
    const { doc, selection: cells } = tr
    if (!(cells instanceof CellSelection)) return toggle(props)
    const states = cells.ranges.map(({ $from, $to }) =>
      EditorState.create({ doc, selection: TextSelection.between($from, $to) }),
    )
    const isOnInAll = states.every(isOn)
    const start = tr.steps.length
    for (const state of states) {
      if (isOn(state) !== isOnInAll) continue
      tr.setSelection(state.selection.map(tr.doc, tr.mapping.slice(start)))
      chain().command(toggle).run()
    }
    tr.setSelection(cells.map(tr.doc, tr.mapping.slice(start)))
    return true
  }

export const ListsInCells = Extension.create({
  name: 'listsInCells',
  addCommands: () => ({
    toggleList: (type, ...more) =>
      inEachCell(
        state => isActive(state, typeof type === 'string' ? type : type.name),
        commands.toggleList(type, ...more),
      ),
  }),
})
