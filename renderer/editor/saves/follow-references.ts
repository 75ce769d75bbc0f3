import type { RichContentNode } from '@shared/content/rich-content'
import type { Editor } from '@tiptap/core'
import { Fragment, type Mark, type Node } from '@tiptap/pm/model'
import type { Transaction } from '@tiptap/pm/state'
import { markProgramEdit } from '../extensions/program-edit'
import { isUnsaved, noteKnown, openTextOf, type StoredDocument } from './open-text'

/**
 * Applies the new names of mentions and the new targets of links, which the main process has written into the stored
 * text, to the editor. What was typed meanwhile stays. Returns false if the stored text has changed in anything else.
 */
export function followReferences(editor: Editor, stored: StoredDocument): boolean {
  const text = openTextOf(editor)
  const { known, session } = text
  const { branchId, headId } = stored.head ?? {}
  if (!known || !branchId || !headId) return false
  if (known.headId !== session.head?.headId || branchId !== session.head.branchId) return false
  const read = (document: RichContentNode) => joinTextNodes(editor.schema.nodeFromJSON(document))
  const before = read(known.content)
  const after = read(stored.content)
  if (!withoutReferences(before).eq(withoutReferences(after))) return false
  session.head = { branchId, headId }
  noteKnown(text, stored)
  const transaction = markProgramEdit(editor.state.tr).setMeta('addToHistory', false)
  // an `update` saves unsaved text again: the waiting save still has the old references
  if (!isUnsaved(text)) transaction.setMeta('preventUpdate', true)
  replaceReferences(transaction, before, after)
  editor.view.dispatch(transaction)
  return true
}

const isMention = ({ type }: Node) => type.name === 'entityMention'

const linkOf = ({ marks }: Node): Mark | undefined => marks.find(({ type }) => type.name === 'link')

/** Maps a document from the leaves up. `Fragment.from` joins adjacent text nodes whose marks have become equal. */
function mapNodes(node: Node, change: (node: Node) => Node): Node {
  const children = node.content.content.map(child => mapNodes(child, change))
  return change(node.isLeaf ? node : node.copy(Fragment.from(children)))
}

/** Where a link was removed, the stored text has adjacent text nodes with equal marks. */
const joinTextNodes = (document: Node) => mapNodes(document, node => node)

const withoutReferences = (document: Node) =>
  mapNodes(document, node => {
    const marks = linkOf(node)?.removeFromSet(node.marks) ?? node.marks
    return isMention(node)
      ? node.type.create({ ...node.attrs, labelSnapshot: null, isCapitalized: null }, null, marks)
      : node.mark(marks)
  })

const keyOf = (attributes: Node['attrs']) => JSON.stringify(attributes)

function replaceReferences(transaction: Transaction, before: Node, after: Node): void {
  const mentions = new Map<string, Node['attrs']>()
  const links = new Map<string, Mark | undefined>()
  before.descendants((node, position) => {
    const next = after.nodeAt(position)!
    const link = linkOf(node)
    if (isMention(node)) mentions.set(keyOf(node.attrs), next.attrs)
    if (link) links.set(keyOf(link.attrs), linkOf(next))
  })
  transaction.doc.descendants((node, position) => {
    const mention = isMention(node) && mentions.get(keyOf(node.attrs))
    if (mention) {
      transaction.setNodeAttribute(position, 'labelSnapshot', mention.labelSnapshot)
      transaction.setNodeAttribute(position, 'isCapitalized', mention.isCapitalized)
    }
    const link = linkOf(node)
    if (!link || !links.has(keyOf(link.attrs))) return
    const end = position + node.nodeSize
    const next = links.get(keyOf(link.attrs))
    transaction.removeMark(position, end, link)
    if (next) transaction.addMark(position, end, next)
  })
}
