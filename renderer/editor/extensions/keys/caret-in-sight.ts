import { Extension } from '@tiptap/core'
import { Plugin } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'
import { pageOf, ROOM_AROUND_CARET } from '../../host/scroller'

/**
 * After each key ProseMirror measures every element around the caret, to scroll those that hide it. In a plain
 * block only the page can, so the key is spared the rest while the caret stands well inside that.
 */
export const CaretInSight = Extension.create({
  name: 'caretInSight',
  addProseMirrorPlugins: () => [new Plugin({ props: { handleScrollToSelection: isInSight } })],
})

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
