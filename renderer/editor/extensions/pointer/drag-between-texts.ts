import { type Editor, Extension } from '@tiptap/core'
import { NodeSelection, Plugin, Selection } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'
import { draggedSelection } from '../paste/into-line'
import { dropsCopy } from './drops-copy'
import { followMoves, removeMoved } from './moved-passages'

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
  addProseMirrorPlugins() {
    const drop = (_view: EditorView, event: DragEvent) => takeFromSource(this.editor, event)
    const handleDOMEvents = { drop, beforeinput: keepInText }
    return [new Plugin({ view: listText, props: { handleDOMEvents } })]
  },
})

/**
 * Where words are dropped on a field, the browser would take them out of the text: those that somebody drags there to
 * search for them would be lost. The field gets a copy.
 */
function keepInText(_view: EditorView, event: InputEvent): void {
  if (event.inputType === 'deleteByDrag') event.preventDefault()
}

const texts = new Set<EditorView>()

function listText(view: EditorView) {
  texts.add(view)
  return { destroy: () => texts.delete(view) }
}

function takeFromSource({ view, storage }: Editor, event: DragEvent): void {
  const from = [...texts].find(text => text !== view && text.dragging)
  if (!from?.dragging) return
  // makes Tiptap forget its source of the drag
  window.dispatchEvent(new Event('dragend'))
  const { doc } = view.state
  const dragged = draggedSelection(from)
  if ([...storage.sharedSteps.editors].some(pane => pane.view === from)) {
    // two panes of one text: as if it had been selected and dragged within this one
    const selection = Selection.fromJSON(doc, dragged.toJSON())
    view.dispatch(view.state.tr.setSelection(selection))
    // only a block may be named here: ProseMirror looks for it again after the move
    const node = selection instanceof NodeSelection ? selection : undefined
    const dragging = { slice: selection.content(), move: true, node }
    view.dragging = dragging
    return
  }
  if (dropsCopy(event) || !from.editable) return
  setTimeout(() => {
    const isTaken = view.state.doc !== doc
    if (!isTaken || from.isDestroyed || dragged.$from.doc !== from.state.doc) return
    const { tr } = from.state
    dragged.replace(tr)
    removeMoved(from, view, tr, doc)
  })
}
