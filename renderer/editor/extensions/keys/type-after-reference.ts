/*
 * After an edit or caret move, takes superscript out of the stored marks if the caret follows a
 * raised number such as [12].
 */
import { Extension } from '@tiptap/core'
import { Plugin } from '@tiptap/pm/state'

/** As in imported files. */
const REFERENCE = /\[\d+\]$/

/** Text after the superscript number of a footnote is not superscript. */
export const TypeAfterReference = Extension.create({
  name: 'typeAfterReference',

  addProseMirrorPlugins: () => [
    new Plugin({
      appendTransaction(transactions, _oldState, { selection, storedMarks, schema, tr }) {
        const hasMoved = transactions.some(each => each.selectionSet || each.docChanged)
        // Stored marks already set, even an empty list, decide the next letter and are kept.
        if (!hasMoved || storedMarks || !selection.empty) return null
        const { $from } = selection
        const raised = schema.marks.superscript!.isInSet($from.marks())
        if (!raised || !REFERENCE.test($from.nodeBefore?.text ?? '')) return null
        // Other marks, such as bold, carry on.
        return tr.setStoredMarks(raised.removeFromSet($from.marks()))
      },
    }),
  ],
})
