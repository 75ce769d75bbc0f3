import { parseJson } from '@shared/utils/parse-json'
import type { Editor } from '@tiptap/core'

/** The size tells whether the text is still the same. */
export type Caret = { readonly at: number; readonly textSize: number }

type LastPlace = { readonly key: string; readonly scrollTop: number; readonly caret: Caret }

const STORAGE_KEY = 'lastReadingPlace'

const sizeOf = ({ state }: Editor) => state.doc.content.size

export const caretOf = (editor: Editor): Caret => ({
  at: editor.state.selection.head,
  textSize: sizeOf(editor),
})

/** Keeps where the writer was when the window closed. */
export function storeLastPlace(last: LastPlace): void {
  localStorage.setItem(STORAGE_KEY, JSON.stringify(last))
}

/** Undefined for another text, and for one that has changed since: the caret would be among other words. */
export function lastPlaceIn(key: string, editor: Editor | null | undefined): LastPlace | undefined {
  const last = parseJson(localStorage.getItem(STORAGE_KEY)) as LastPlace | undefined
  return editor && last?.key === key && last.caret?.textSize === sizeOf(editor) ? last : undefined
}
