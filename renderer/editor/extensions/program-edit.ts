import type { RichContentNode } from '@shared/content/rich-content'
import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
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
  /** False for text that is stored already: no update event, and no undo step. */
  readonly isUpdate?: boolean
}

/** Shows another document. Only what differs is replaced, so that caret and marks elsewhere stay. */
export function replaceDocument(
  editor: Editor,
  content: RichContentNode,
  { isUpdate = true }: ReplaceOptions = {},
): void {
  const { doc, schema, tr } = editor.state
  const step = differenceStep(doc, schema.nodeFromJSON(content))
  if (!step) return
  const transaction = tr.step(step)
  if (!isUpdate) transaction.setMeta('addToHistory', false).setMeta('preventUpdate', true)
  editor.view.dispatch(markProgramEdit(transaction))
}

/** The one step that makes a document into another; none when they are equal. */
export function differenceStep(doc: Node, next: Node): ReplaceStep | null {
  const start = doc.content.findDiffStart(next.content)
  if (start === null) return null
  const end = doc.content.findDiffEnd(next.content)!
  // Repeated text may count for both the equal beginning and the equal end.
  const overlap = Math.max(0, start - Math.min(end.a, end.b))
  return new ReplaceStep(start, end.a + overlap, next.slice(start, end.b + overlap))
}
