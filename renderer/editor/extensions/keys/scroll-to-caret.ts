import { Extension } from '@tiptap/core'
import { Plugin } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'
import { pageOf, ROOM_AROUND_CARET } from '../../host/scroller'

/** Decides when ProseMirror need not, or must not, scroll to the caret. */
export const ScrollToCaret = Extension.create({
  name: 'scrollToCaret',
  addProseMirrorPlugins: () => [
    new Plugin({
      props: { handleScrollToSelection: view => isInSight(view) || isMovedByPointer() },
    }),
  ],
})

/**
 * After each key ProseMirror measures all elements around the caret, to scroll it into view. In a plain block only the
 * page can scroll, so this skips the rest while the caret is well inside the page.
 * @workaround prosemirror-view 1.44.4
 */
function isInSight(view: EditorView): boolean {
  const { empty, $head } = view.state.selection
  const isInPlainBlock =
    empty && $head.depth === 1 && $head.parent.isTextblock && !$head.parent.type.spec.code
  const page = isInPlainBlock && pageOf(view.dom)?.getBoundingClientRect()
  if (!page) return false
  const { top, right, bottom, left } = view.coordsAtPos($head.pos, 1)
  return (
    top >= page.top + ROOM_AROUND_CARET.top &&
    right <= page.right - ROOM_AROUND_CARET.right &&
    bottom <= page.bottom - ROOM_AROUND_CARET.bottom &&
    left >= page.left + ROOM_AROUND_CARET.left
  )
}

/**
 * The scroll margin around the caret is for typing. A click near the edge of the page must not scroll, or the second
 * click of a double click would hit another line. `SelectPastEdge` scrolls for the pointer.
 */
function isMovedByPointer(): boolean {
  // ProseMirror does not pass the event to this prop
  const { event } = window
  return event instanceof MouseEvent && event.type.startsWith('mouse')
}
