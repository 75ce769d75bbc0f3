import { Extension } from '@tiptap/core'
import { Plugin } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'

/**
 * ProseMirror puts a caret back that comes to the start of the text within 200 ms after the focus, for some browsers
 * move it there by themselves. Ctrl+Home does so, too: the next words would go where the caret had been. This relies
 * on the view's private `input.lastFocus`.
 */
export function letCaretMove(view: EditorView): void {
  Object.assign((view as unknown as { input: object }).input, { lastFocus: 0 })
}

export const CaretToStart = Extension.create({
  name: 'caretToStart',

  addProseMirrorPlugins: () => [
    new Plugin({
      props: {
        handleDOMEvents: {
          keydown: view => {
            letCaretMove(view)
            return false
          },
        },
      },
    }),
  ],
})
