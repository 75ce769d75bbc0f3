import { Extension } from '@tiptap/core'
import { Plugin } from '@tiptap/pm/state'

/**
 * If the first move after pressing selected text is a fast one, ProseMirror changes the selection before the browser
 * starts to drag. Hides mouse moves from it until then.
 * @workaround prosemirror-view 1.44.4
 */
export const QuickDrag = Extension.create({
  name: 'quickDrag',
  addProseMirrorPlugins: () => [
    new Plugin({ props: { handleDOMEvents: { mousedown: (_view, press) => hideMoves(press) } } }),
  ],
})

function hideMoves(press: MouseEvent): void {
  if (press.button !== 0) return
  const listeners = new AbortController()
  const options = { capture: true, signal: listeners.signal }
  const end = () => listeners.abort()
  const onMove = (move: MouseEvent) => {
    // ProseMirror prevents the default of a press where nothing can be dragged
    const canDrag = !press.defaultPrevented && move.buttons !== 0
    if (canDrag) move.stopPropagation()
    else end()
  }
  window.addEventListener('mousemove', onMove, options)
  window.addEventListener('dragstart', end, options)
  window.addEventListener('mouseup', end, options)
}
