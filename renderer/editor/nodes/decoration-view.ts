import type { NodeView } from '@tiptap/pm/view'

/** An ornament that this program has no drawing of. It keeps its place, and can be taken away. */
export function decorationView(): NodeView {
  const dom = document.createElement('div')
  dom.className = 'unknown-decoration'
  dom.contentEditable = 'false'
  dom.textContent = 'Unknown decoration'
  return { dom }
}
