import { Extension } from '@tiptap/core'
import { Plugin } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'
import { scrollerOf } from '../../host/scroller'

/**
 * The room that is kept around the caret is for typing. A press near the edge of the page must not move
 * the text: the second one of a double click would meet another line. A selection that is drawn beyond
 * the edge still scrolls.
 */
export const SteadyUnderPointer = Extension.create({
  name: 'steadyUnderPointer',
  addProseMirrorPlugins: () => [
    new Plugin({ props: { handleScrollToSelection: isMovedByPointerOnPage } }),
  ],
})

function isMovedByPointerOnPage(view: EditorView): boolean {
  // the editor tells nobody which event it is answering
  const { event } = window
  if (!(event instanceof MouseEvent) || !event.type.startsWith('mouse')) return false
  const page = scrollerOf(view.dom)?.getBoundingClientRect()
  return page !== undefined && event.clientY >= page.top && event.clientY < page.bottom
}
