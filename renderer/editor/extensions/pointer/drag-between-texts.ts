import { Extension } from '@tiptap/core'
import { closeHistory } from '@tiptap/pm/history'
import type { Node } from '@tiptap/pm/model'
import { Plugin } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'
import { draggedSelection } from '../paste/into-line'
import { dropsCopy } from './drops-copy'
import { followMoves, rememberMove } from './moved-passages'

/**
 * What is dragged from one text into another leaves the first, and nothing else does. Tiptap would delete what is
 * selected there once for each of its paste rules: when a picture was taken away, the one behind it went too.
 */
export const DragBetweenTexts = Extension.create({
  name: 'dragBetweenTexts',
  // hears of a drop before the paste rules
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

/** Blocks that were just made have an id of their own in each pane. */
const holdSame = (one: Node, other: Node) =>
  one.content.size === other.content.size && one.textContent === other.textContent

function takeFromSource(view: EditorView, event: DragEvent): void {
  const from = [...texts].find(text => text !== view && text.dragging)
  if (!from?.dragging) return
  // for Tiptap, the drag is over
  window.dispatchEvent(new Event('dragend'))
  if (dropsCopy(event) || !from.editable) return
  const { doc } = view.state
  const dragged = draggedSelection(from)
  // the same text in both panes keeps it twice: two changes at once would be a conflict between them
  if (holdSame(doc, from.state.doc)) return
  setTimeout(() => {
    const isTaken = view.state.doc !== doc
    if (!isTaken || from.isDestroyed || dragged.$from.doc !== from.state.doc) return
    const { tr } = from.state
    const passage = from.state.doc.slice(dragged.from, dragged.to)
    dragged.replace(tr)
    from.dispatch(closeHistory(tr))
    rememberMove({ source: from, target: view, passage, from: tr.mapping.map(dragged.from) })
  })
}
