import { type Plugin, Selection, type Transaction } from '@tiptap/pm/state'

/** Of selected cells, the first range is that of the cell where the pointer was released. */
export const endOf = ({ ranges }: Selection): number =>
  Math.max(...ranges.map(({ $to }) => $to.pos))

/** Puts the caret behind what is selected: the next letter would replace it. */
export const goOnBehind = (tr: Transaction) => tr.setSelection(Selection.near(tr.selection.$to, -1))

/** For plugins of libraries that leave selected what they have pasted, or linked with a pasted address. */
export function goOnBehindPasted(plugin: Plugin): Plugin {
  const { handlePaste } = plugin.props
  if (!handlePaste) return plugin
  const pasteAndGoOn: typeof handlePaste = (view, event, slice) => {
    if (!handlePaste.call(plugin, view, event, slice)) return false
    view.dispatch(goOnBehind(view.state.tr))
    return true
  }
  return Object.assign(plugin, { props: { ...plugin.props, handlePaste: pasteAndGoOn } })
}
