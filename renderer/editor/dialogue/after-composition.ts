import type { EditorView } from '@tiptap/pm/view'

/** ProseMirror reads the composed text 20 ms after the event. */
const SETTLED_MS = 25

/**
 * DOM handlers that call back once an input method is done. Marks and
 * decorations that change under a composition break it off, so plugins catch up then.
 */
export const afterComposition = (run: (view: EditorView) => void) => ({
  compositionend(view: EditorView) {
    setTimeout(() => view.isDestroyed || view.composing || run(view), SETTLED_MS)
  },
})
