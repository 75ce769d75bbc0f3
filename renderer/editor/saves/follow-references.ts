import type { RichContentNode } from '@shared/content/rich-content'
import type { Editor } from '@tiptap/core'
import { Fragment, type Mark, type Node } from '@tiptap/pm/model'
import type { Transaction } from '@tiptap/pm/state'
import { markProgramEdit } from '../extensions/program-edit'
import { isUnsaved, noteKnown, openTextOf, type StoredDocument } from './open-text'

/**
 * Writes the names that the main process has given to mentions, and the pages that links lead to by now, into the
 * editor's text, whatever else was typed there meanwhile. Returns false if the stored text differs from the known
 * one in more than that.
 */
export function followReferences(editor: Editor, stored: StoredDocument): boolean {
  const text = openTextOf(editor)
  const { known, session } = text
  const { branchId, headId } = stored.head ?? {}
  if (!known || !branchId || !headId) return false
  if (known.headId !== session.head?.headId || branchId !== session.head.branchId) return false
  const read = (document: RichContentNode) => joinWords(editor.schema.nodeFromJSON(document))
  const before = read(known.content)
  const after = read(stored.content)
  if (!withoutReferences(before).eq(withoutReferences(after))) return false
  session.head = { branchId, headId }
  noteKnown(text, stored)
  const transaction = markProgramEdit(editor.state.tr).setMeta('addToHistory', false)
  // typed words are saved anew: what waits to be stored still has the references of before
  if (!isUnsaved(text)) transaction.setMeta('preventUpdate', true)
  replaceReferences(transaction, before, after)
  editor.view.dispatch(transaction)
  return true
}

const isMention = ({ type }: Node) => type.name === 'entityMention'

const linkOf = ({ marks }: Node): Mark | undefined => marks.find(({ type }) => type.name === 'link')

/** A changed copy. Words that the change has left alike become one text, as in any text of the editor. */
function mapNodes(node: Node, change: (node: Node) => Node): Node {
  const children = node.content.content.map(child => mapNodes(child, change))
  return change(node.isLeaf ? node : node.copy(Fragment.from(children)))
}

/** A stored text may be in pieces where a link was taken away. */
const joinWords = (document: Node) => mapNodes(document, node => node)

const withoutReferences = (document: Node) =>
  mapNodes(document, node => {
    const marks = linkOf(node)?.removeFromSet(node.marks) ?? node.marks
    return isMention(node)
      ? node.type.create({ ...node.attrs, labelSnapshot: null }, null, marks)
      : node.mark(marks)
  })

const keyOf = (attributes: Node['attrs']) => JSON.stringify(attributes)

function replaceReferences(transaction: Transaction, before: Node, after: Node): void {
  const names = new Map<string, unknown>()
  const links = new Map<string, Mark | undefined>()
  before.descendants((node, position) => {
    const next = after.nodeAt(position)!
    const link = linkOf(node)
    if (isMention(node)) names.set(keyOf(node.attrs), next.attrs.labelSnapshot)
    if (link) links.set(keyOf(link.attrs), linkOf(next))
  })
  transaction.doc.descendants((node, position) => {
    const name = isMention(node) && names.get(keyOf(node.attrs))
    if (name) transaction.setNodeAttribute(position, 'labelSnapshot', name)
    const link = linkOf(node)
    if (!link || !links.has(keyOf(link.attrs))) return
    const end = position + node.nodeSize
    const next = links.get(keyOf(link.attrs))
    transaction.removeMark(position, end, link)
    if (next) transaction.addMark(position, end, next)
  })
}
