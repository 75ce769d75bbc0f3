import { Extension } from '@tiptap/core'
import { Plugin } from '@tiptap/pm/state'
import { pasteIntoLine } from '../title/paste-below-title'

/** Puts blocks that are pasted into the summary of details below it: they would tear the details in two. */
export const PasteBelowSummary = Extension.create({
  name: 'pasteBelowSummary',
  // after all that takes a paste in its own way, such as pictures
  priority: 50,

  addProseMirrorPlugins: () => [
    new Plugin({
      props: {
        handlePaste(view, _event, slice) {
          const { $from } = view.state.selection
          return $from.parent.type.name === 'detailsSummary' && pasteIntoLine(view, slice)
        },
      },
    }),
  ],
})
