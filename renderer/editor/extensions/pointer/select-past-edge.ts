import { Extension } from '@tiptap/core'
import { Plugin } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'
import { scrollerOf } from '../../host/scroller'

/**
 * Scrolls on while words are selected past the edge of the page, also under a pointer at rest. ProseMirror would scroll
 * only as the pointer moves, and then by leaps.
 * @workaround prosemirror-view 1.44.4
 */
export const SelectPastEdge = Extension.create({
  name: 'selectPastEdge',
  addProseMirrorPlugins: () => [
    new Plugin({ props: { handleDOMEvents: { mousedown: scrollUnderPointer } } }),
  ],
})

function scrollUnderPointer(view: EditorView, press: MouseEvent): void {
  const page = scrollerOf(view.dom)
  if (press.button !== 0 || !page) return
  let pointer: MouseEvent | null = press
  const listeners = new AbortController()
  const follow = (event: MouseEvent) => {
    pointer = event.type === 'mouseup' || event.buttons === 0 ? null : event
    if (!pointer) listeners.abort()
  }
  for (const type of ['mousemove', 'mouseup'] as const) {
    window.addEventListener(type, follow, { capture: true, signal: listeners.signal })
  }
  const scroll = () => {
    // ProseMirror prevents the default of a press that selects; otherwise the browser drags, and scrolls by itself
    if (!pointer || !press.defaultPrevented) return
    requestAnimationFrame(scroll)
    const { top, bottom } = page.getBoundingClientRect()
    // the lowest pixels count: in full screen, the pointer can't go further
    const distance = Math.min(pointer.clientY - top, 0) || Math.max(pointer.clientY - bottom + 2, 0)
    // a click down there only places the caret, also under a hand that trembles
    if (distance === 0 || press.clientY >= bottom - 2) return
    page.scrollTop += distance / 2 + Math.sign(distance) * 6
    // selects up to the words that are under the pointer now
    document.dispatchEvent(new MouseEvent('mousemove', pointer))
  }
  requestAnimationFrame(scroll)
}
