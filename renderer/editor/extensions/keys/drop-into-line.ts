import { Extension } from '@tiptap/core'
import type { Slice } from '@tiptap/pm/model'
import { Plugin, TextSelection } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'
import { draggedSelection } from '../title/drop-below-title'
import { putIntoLine } from '../title/paste-below-title'

/**
 * Words of several blocks that are dropped on a title or a summary come to it as pasted ones do: ProseMirror would
 * split the title, and tear the fold in two.
 */
export const DropIntoLine = Extension.create({
  name: 'dropIntoLine',
  addProseMirrorPlugins: () => [
    new Plugin({
      props: {
        handleDrop: (view, event, slice, isMoved) => dropIntoLine(view, event, slice, isMoved),
      },
    }),
  ],
})

function dropIntoLine(
  view: EditorView,
  { clientX: left, clientY: top }: DragEvent,
  slice: Slice,
  isMoved: boolean,
): boolean {
  const place = view.posAtCoords({ left, top })?.pos
  // whole blocks have their own places
  if (place === undefined || slice.openStart === 0) return false
  const { tr } = view.state
  if (isMoved) draggedSelection(view).replace(tr)
  const $place = tr.doc.resolve(tr.mapping.map(place))
  if (!/^(entityHeading|detailsSummary)$/.test($place.parent.type.name)) return false
  putIntoLine(tr.setSelection(TextSelection.create(tr.doc, $place.pos)), slice)
  view.focus()
  view.dispatch(tr.setMeta('uiEvent', 'drop'))
  return true
}
