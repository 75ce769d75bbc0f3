import { Extension, getTextSerializersFromSchema } from '@tiptap/core'
import { isHistoryTransaction } from '@tiptap/pm/history'
import { Plugin, type Transaction } from '@tiptap/pm/state'
import { Mapping, ReplaceStep } from '@tiptap/pm/transform'
import { isProgramEdit } from '../program-edit'

/**
 * When a line becomes code or is joined to code, ProseMirror deletes the inline nodes that code can't contain. This
 * inserts the names of mentions as text instead.
 */
export const NamesAsWords = Extension.create({
  name: 'namesAsWords',
  // before other plugins look at the change
  priority: 1000,

  addProseMirrorPlugins: () => [
    new Plugin({
      appendTransaction(transactions, _oldState, { doc, schema, storedMarks, tr }) {
        if (transactions.some(each => isHistoryTransaction(each) || isProgramEdit(each)))
          return null
        const names = namesTakenOut(transactions).filter(
          ({ pos }) => doc.resolve(pos).parent.type.spec.code,
        )
        const write = getTextSerializersFromSchema(schema).entityMention!
        // from the end, so that the places before stay true
        for (const { node, pos } of names.toSorted((a, b) => b.pos - a.pos)) {
          const range = { from: 0, to: node.nodeSize }
          tr.insertText(write({ node, parent: doc, pos, index: 0, range }), pos)
        }
        return tr.docChanged ? tr.setStoredMarks(storedMarks) : null
      },
    }),
  ],
})

/** The mentions that one of the steps deleted, with their positions in the new document. */
function namesTakenOut(transactions: readonly Transaction[]) {
  const mapping = new Mapping(transactions.flatMap(each => each.mapping.maps))
  const steps = transactions.flatMap(({ steps, docs }) =>
    steps.map((step, index) => ({ step, before: docs[index]! })),
  )
  return steps.flatMap(({ step, before }, index) => {
    const isDeletion = step instanceof ReplaceStep && step.slice.size === 0
    if (!isDeletion || step.to - step.from > 1) return []
    const node = before.nodeAt(step.from)
    if (node?.type.name !== 'entityMention') return []
    return { node, pos: mapping.slice(index + 1).map(step.from) }
  })
}
