import { Extension } from '@tiptap/core'
import type { Slice } from '@tiptap/pm/model'
import { Plugin, TextSelection } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'
import { draggedSelection } from '../title/drop-below-title'
import { putIntoLine } from '../title/paste-below-title'

/**
 * What is dropped on a title, a summary or code comes to it as a paste does: ProseMirror would split the title, and
 * tear the fold or the code in two.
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
  const isWholeBlock = slice.openStart === 0 && slice.content.firstChild?.isBlock
  // whole blocks have their own places
  if (place === undefined || isWholeBlock) return false
  const { tr } = view.state
  if (isMoved) draggedSelection(view).replace(tr)
  const $place = tr.doc.resolve(tr.mapping.map(place))
  const { name, spec } = $place.parent.type
  if (!spec.code && !/^(entityHeading|detailsSummary)$/.test(name)) return false
  tr.setSelection(TextSelection.create(tr.doc, $place.pos))
  if (spec.code) tr.insertText(view.serializeForClipboard(slice).text)
  else putIntoLine(tr, slice)
  view.focus()
  view.dispatch(tr.setMeta('uiEvent', 'drop'))
  return true
}
