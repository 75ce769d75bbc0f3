/*
 * Writes a document's title into the heading that opens its text, adding that heading where it is
 * absent.
 */
import { markProgramEdit } from '@pages/editor/extensions/program-edit'
import type { Editor } from '@tiptap/core'

const UNTITLED = 'Untitled'

/** Writes a document's title into its editor. Returns whether that changed anything. It cannot be undone. */
export function setEntityHeadingTitle({ state, view }: Editor, title: string): boolean {
  const heading = state.schema.nodes.entityHeading
  if (!heading) throw new Error('Editor does not support entity headings')
  // ProseMirror refuses empty text nodes, so a blank title needs a word.
  const name = title.trim() || UNTITLED
  const text = state.schema.text(name)
  const first = state.doc.firstChild
  const isTitled = first?.type === heading
  if (isTitled && first.textContent === name) return false
  // Position 1 is just inside the heading: for "Tides", 1 to 6 is replaced.
  const transaction = isTitled
    ? state.tr.replaceWith(1, 1 + first.content.size, text)
    : state.tr.insert(0, heading.create(null, text))
  view.dispatch(markProgramEdit(transaction).setMeta('addToHistory', false))
  return true
}
