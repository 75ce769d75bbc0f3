import type { RichContentNode } from '@shared/content/rich-content'
import type { Editor } from '@tiptap/core'
import type { Transaction } from '@tiptap/pm/state'
import { ReplaceStep } from '@tiptap/pm/transform'

const PROGRAM_EDIT = 'programEdit'

/**
 * Marks a change as the program's own: stored text that comes in, a renamed title, the upkeep of block
 * ids. Rules that hold the writer back let it pass.
 */
export const markProgramEdit = (transaction: Transaction) => transaction.setMeta(PROGRAM_EDIT, true)

export const isProgramEdit = (transaction: Transaction) =>
  transaction.getMeta(PROGRAM_EDIT) === true

type ReplaceOptions = {
  /** False for text that is stored already: nobody is told of a change, and undo does not bring it back. */
  readonly isUpdate?: boolean
}

/** Shows another document. Only what differs is replaced, so that caret and marks elsewhere stay. */
export function replaceDocument(
  editor: Editor,
  content: RichContentNode,
  { isUpdate = true }: ReplaceOptions = {},
): void {
  const { doc, tr } = editor.state
  const next = editor.schema.nodeFromJSON(content)
  const start = doc.content.findDiffStart(next.content)
  if (start === null) return
  const end = doc.content.findDiffEnd(next.content)!
  // Repeated text may count for both the equal beginning and the equal end.
  const overlap = Math.max(0, start - Math.min(end.a, end.b))
  const slice = next.slice(start, end.b + overlap)
  const transaction = tr.step(new ReplaceStep(start, end.a + overlap, slice))
  if (!isUpdate) transaction.setMeta('addToHistory', false).setMeta('preventUpdate', true)
  editor.view.dispatch(markProgramEdit(transaction))
}
