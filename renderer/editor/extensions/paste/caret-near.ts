import { GapCursor } from '@tiptap/pm/gapcursor'
import type { Node } from '@tiptap/pm/model'
import type { Selection } from '@tiptap/pm/state'

/** A gap cursor where no words are, such as below a table that ends the text, else the nearest caret. */
export const caretNear = (doc: Node, place: number): Selection =>
  new GapCursor(doc.resolve(place)).getBookmark().resolve(doc)
