import { Extension } from '@tiptap/core'
import { Plugin } from '@tiptap/pm/state'

/**
 * Selected words can be dragged. When the first move is a fast one, ProseMirror selects other words before the
 * browser begins to drag, so it hears of no move until then.
 */
export const QuickDrag = Extension.create({
  name: 'quickDrag',
  addProseMirrorPlugins: () => [
    new Plugin({ props: { handleDOMEvents: { mousedown: (_view, press) => holdMoves(press) } } }),
  ],
})

function holdMoves(press: MouseEvent): void {
  if (press.button !== 0) return
  const listeners = new AbortController()
  const options = { capture: true, signal: listeners.signal }
  const end = () => listeners.abort()
  const onMove = (move: MouseEvent) => {
    // ProseMirror leaves a press to the browser only where something can be dragged
    const canDrag = !press.defaultPrevented && move.buttons !== 0
    if (canDrag) move.stopPropagation()
    else end()
  }
  window.addEventListener('mousemove', onMove, options)
  window.addEventListener('dragstart', end, options)
  window.addEventListener('mouseup', end, options)
}
