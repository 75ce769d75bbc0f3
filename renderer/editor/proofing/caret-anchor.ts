import type { Editor } from '@tiptap/core'

/** An anchor for popups: the caret's rectangle at a position, also after scrolling. */
export const caretAnchor = ({ view }: Editor, position: number) => ({
  contextElement: view.dom,
  getBoundingClientRect() {
    if (view.isDestroyed) return new DOMRect()
    const { left, top, bottom } = view.coordsAtPos(Math.min(position, view.state.doc.content.size))
    return new DOMRect(left, top, 1, bottom - top)
  },
})
