import { Extension } from '@tiptap/core'
import { Plugin, Selection } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'
import { endOfTitle } from './title-block'

/** A block that is carried to the head of the page lands below the title, which has to stay the first. */
export const DropBelowTitle = Extension.create({
  name: 'dropBelowTitle',

  addProseMirrorPlugins: () => [
    new Plugin({
      props: {
        handleDrop(view, { clientX: left, clientY: top }, slice, isMoved) {
          const { doc, tr } = view.state
          const below = endOfTitle(doc)
          const isOnTitle = (view.posAtCoords({ left, top })?.pos ?? below) < below
          if (!isOnTitle || slice.openStart > 0 || !slice.content.firstChild?.isBlock) return false
          if (isMoved) draggedSelection(view).replace(tr)
          tr.insert(below, slice.content).setSelection(Selection.near(tr.doc.resolve(below)))
          view.focus()
          view.dispatch(tr.setMeta('uiEvent', 'drop'))
          return true
        },
      },
    }),
  ],
})

/** A block can be dragged without being selected; `view.dragging` then names it. */
export const draggedSelection = ({ dragging, state }: EditorView) =>
  (dragging as { readonly node?: Selection } | null)?.node ?? state.selection
