import { Extension } from '@tiptap/core'
import { Plugin } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'

/**
 * ProseMirror ignores a selection change to the start of the text within 200 ms after focus, since some browsers
 * cause one by themselves. It thereby undoes Ctrl+Home too, and the next words go where the caret was before. Resets
 * the view's private `input.lastFocus`.
 * @workaround prosemirror-view 1.44.4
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
