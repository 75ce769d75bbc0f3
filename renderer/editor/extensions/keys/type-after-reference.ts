import { Extension } from '@tiptap/core'
import { Plugin } from '@tiptap/pm/state'

/** As imported files have them. */
const REFERENCE = /\[\d+\]$/

/** The raised number of a footnote ends with its bracket: what is typed behind it is text again. */
export const TypeAfterReference = Extension.create({
  name: 'typeAfterReference',

  addProseMirrorPlugins: () => [
    new Plugin({
      appendTransaction(transactions, _oldState, { selection, storedMarks, schema, tr }) {
        const hasMoved = transactions.some(each => each.selectionSet || each.docChanged)
        if (!hasMoved || storedMarks || !selection.empty) return null
        const { $from } = selection
        const raised = schema.marks.superscript!.isInSet($from.marks())
        if (!raised || !REFERENCE.test($from.nodeBefore?.text ?? '')) return null
        return tr.setStoredMarks(raised.removeFromSet($from.marks()))
      },
    }),
  ],
})
