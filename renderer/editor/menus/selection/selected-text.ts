import { type Editor, posToDOMRect } from '@tiptap/core'
import { type EditorState, TextSelection } from '@tiptap/pm/state'
import type { DocumentRange } from '../../extensions/blocks/changed-ranges'
import { scrollerOf } from '../../host/typewriter-scroll'

/** The selected words; none for a caret, and for a block that is selected as a whole. */
export function selectedText({ doc, selection }: EditorState): DocumentRange | null {
  const { from, to, empty } = selection
  if (empty || !(selection instanceof TextSelection)) return null
  return doc.textBetween(from, Math.min(to, from + 1000)).length > 0 ? { from, to } : null
}

/** Where they stand, as far as they can be seen: a whole chapter begins far above the window. */
export function rectOfText(editor: Editor, { from, to }: DocumentRange): DOMRect {
  const text = posToDOMRect(editor.view, from, to)
  const page = scrollerOf(editor.view.dom)?.getBoundingClientRect()
  if (!page) return text
  const top = Math.max(text.top, page.top)
  const bottom = Math.min(text.bottom, page.bottom)
  return bottom > top ? new DOMRect(text.left, top, text.width, bottom - top) : text
}
