import { Extension } from '@tiptap/core'
import { closeHistory } from '@tiptap/pm/history'
import { Plugin } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'
import { draggedSelection } from '../paste/into-line'
import { dropsCopy } from './drops-copy'
import { followMoves, rememberMove } from './moved-passages'

/**
 * Moves dragged content from one editor to another. Tiptap would delete the selection in the first one once per paste
 * rule: after an image was moved, the block after it was deleted too.
 * @workaround @tiptap/core 3.35.3
 */
export const DragBetweenTexts = Extension.create({
  name: 'dragBetweenTexts',
  // before Tiptap's paste rules
  priority: 1100,
  onTransaction: followMoves,
  addProseMirrorPlugins: () => [
    new Plugin({ view: listText, props: { handleDOMEvents: { drop: takeFromSource } } }),
  ],
})

const texts = new Set<EditorView>()

function listText(view: EditorView) {
  texts.add(view)
  return { destroy: () => texts.delete(view) }
}

function takeFromSource(view: EditorView, event: DragEvent): void {
  const from = [...texts].find(text => text !== view && text.dragging)
  if (!from?.dragging) return
  // makes Tiptap forget its source of the drag
  window.dispatchEvent(new Event('dragend'))
  if (dropsCopy(event) || !from.editable) return
  const { doc } = view.state
  const dragged = draggedSelection(from)
  setTimeout(() => {
    const isTaken = view.state.doc !== doc
    // two panes of one text: the drop has changed the source as well, and the passage is copied
    if (!isTaken || from.isDestroyed || dragged.$from.doc !== from.state.doc) return
    const { tr } = from.state
    const passage = from.state.doc.slice(dragged.from, dragged.to)
    dragged.replace(tr)
    from.dispatch(closeHistory(tr))
    rememberMove({ source: from, target: view, passage, from: tr.mapping.map(dragged.from) })
  })
}
