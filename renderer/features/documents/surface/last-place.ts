import { parseJson } from '@shared/utils/parse-json'
import type { Editor } from '@tiptap/core'

export type ReadingPlace = { scrollTop: number; caret?: number }

type LastPlace = ReadingPlace & { readonly key: string; readonly textSize: number }

const STORAGE_KEY = 'lastReadingPlace'

const sizeOf = ({ state }: Editor) => state.doc.content.size

/** Keeps where the writer was when the window closed. */
export function storeLastPlace(key: string, editor: Editor, place: ReadingPlace): void {
  const last: LastPlace = { ...place, key, textSize: sizeOf(editor) }
  localStorage.setItem(STORAGE_KEY, JSON.stringify(last))
}

/** Undefined for another text, and for one that has changed since: the caret would be among other words. */
export function lastPlaceIn(
  key: string,
  editor: Editor | null | undefined,
): ReadingPlace | undefined {
  const last = parseJson(localStorage.getItem(STORAGE_KEY)) as LastPlace | undefined
  if (!editor || last?.key !== key || last.textSize !== sizeOf(editor)) return undefined
  return { scrollTop: last.scrollTop, caret: last.caret }
}
