import { type Plugin, Selection } from '@tiptap/pm/state'

/**
 * For plugins of libraries that leave selected what they have pasted, or linked with a pasted address: the next letter
 * would replace it.
 */
export function goOnBehindPasted(plugin: Plugin): Plugin {
  const { handlePaste } = plugin.props
  if (!handlePaste) return plugin
  const pasteAndGoOn: typeof handlePaste = (view, event, slice) => {
    if (!handlePaste.call(plugin, view, event, slice)) return false
    const { tr } = view.state
    view.dispatch(tr.setSelection(Selection.near(tr.selection.$to, -1)))
    return true
  }
  return Object.assign(plugin, { props: { ...plugin.props, handlePaste: pasteAndGoOn } })
}
