import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import type { NodeView } from '@tiptap/pm/view'

type Context = {
  readonly node: Node
  readonly editor: Editor
  readonly getPos: () => number | undefined
}

/** A line with a box that can be ticked. */
export function taskItemView({ node, editor, getPos }: Context): NodeView {
  const item = document.createElement('li')
  const label = document.createElement('label')
  const box = document.createElement('input')
  const content = document.createElement('div')
  item.dataset.type = 'taskItem'
  label.contentEditable = 'false'
  box.type = 'checkbox'
  label.append(box)
  item.append(label, content)

  const show = ({ attrs, firstChild }: Node) => {
    box.checked = attrs.checked === true
    box.ariaLabel = firstChild?.textContent || null
    item.dataset.checked = String(box.checked)
  }
  // the caret stays where it is
  box.addEventListener('mousedown', event => event.preventDefault())
  box.addEventListener('change', () => {
    const position = getPos()
    if (position === undefined || !editor.isEditable) {
      box.checked = !box.checked
      return
    }
    const { tr } = editor.state
    editor.view.dispatch(tr.setNodeAttribute(position, 'checked', box.checked))
  })
  show(node)

  return {
    dom: item,
    contentDOM: content,
    update(updated) {
      if (updated.type !== node.type) return false
      show(updated)
      return true
    },
  }
}
