import type { EditorView } from '@tiptap/pm/view'

/** ProseMirror reads the composed text 20 ms after the event. */
const SETTLED_MS = 25

/**
 * DOM handlers that call back once a composition has ended. Changed marks or decorations would interrupt it, so
 * plugins update theirs afterwards.
 */
export const afterComposition = (run: (view: EditorView) => void) => ({
  compositionend(view: EditorView) {
    setTimeout(() => view.isDestroyed || view.composing || run(view), SETTLED_MS)
  },
})
