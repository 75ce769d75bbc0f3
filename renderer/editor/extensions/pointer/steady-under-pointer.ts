import { Extension } from '@tiptap/core'
import { Plugin } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'
import { scrollerOf } from '../../host/scroller'

/**
 * The scroll margin around the caret is for typing. A click near the edge of the page must not scroll, or the second
 * click of a double click would hit another line. Dragging a selection past the edge still scrolls.
 */
export const SteadyUnderPointer = Extension.create({
  name: 'steadyUnderPointer',
  addProseMirrorPlugins: () => [
    new Plugin({ props: { handleScrollToSelection: isMovedByPointerOnPage } }),
  ],
})

function isMovedByPointerOnPage(view: EditorView): boolean {
  // ProseMirror does not pass the event to this prop
  const { event } = window
  if (!(event instanceof MouseEvent) || !event.type.startsWith('mouse')) return false
  const page = scrollerOf(view.dom)?.getBoundingClientRect()
  return page !== undefined && event.clientY >= page.top && event.clientY < page.bottom
}
