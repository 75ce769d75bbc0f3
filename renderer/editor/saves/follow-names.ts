import { captureSaveSession } from '@pages/foundation/saves/save-session'
import { getEntityMentionLabel, mentionsIn, relabelMentions } from '@shared/content/entity-mentions'
import type { RichContentAttributes, RichContentNode } from '@shared/content/rich-content'
import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { markProgramEdit } from '../extensions/program-edit'
import type { StoredContentState, StoredDocument } from './stored-state'

/**
 * Writes the names that the main process has given to mentions into the editor's text, whatever else was typed
 * there meanwhile. Returns false if the stored text differs from the known one in more than such names.
 */
export function followNames(
  editor: Editor,
  state: StoredContentState,
  { content, hash, head }: StoredDocument,
): boolean {
  const { known, session } = state
  const { branchId, headId, stored: next = content } = head ?? {}
  if (!known || !branchId || !headId || head?.unsaved) return false
  if (known.headId !== session.head?.headId) return false
  if (branchId !== session.head.branchId || !differsInNamesOnly(editor, known.content, next))
    return false
  const { doc } = editor.state
  const { newest } = session
  const isTyped = newest !== undefined && !editor.schema.nodeFromJSON(known.content).eq(doc)
  // the others of the session don't show these names yet
  captureSaveSession(state)
  Object.assign(session, { newest, head: { branchId, headId } })
  Object.assign(state, { known: { headId, content: next }, syncedHash: hash ?? null })
  const transaction = markProgramEdit(editor.state.tr).setMeta('addToHistory', false)
  // typed words are saved anew: what waits to be stored still has the names of before
  if (!isTyped) transaction.setMeta('preventUpdate', true)
  const names = newNames(known.content, next)
  doc.descendants((node, position) => {
    const name = isMention(node) && names.get(keyOf(node.attrs))
    if (name) transaction.setNodeAttribute(position, 'labelSnapshot', name)
  })
  editor.view.dispatch(transaction)
  return true
}

const isMention = ({ type }: Node) => type.name === 'entityMention'

const keyOf = ({ entityType, entityId, aliasId, labelSnapshot }: RichContentAttributes) =>
  JSON.stringify([entityType, entityId, aliasId ?? null, labelSnapshot])

function differsInNamesOnly({ schema }: Editor, known: RichContentNode, next: RichContentNode) {
  const nameless = (document: RichContentNode) =>
    schema.nodeFromJSON(relabelMentions(document, () => ''))
  return nameless(known).eq(nameless(next))
}

function newNames(known: RichContentNode, next: RichContentNode): ReadonlyMap<string, string> {
  const renamed = mentionsIn(next)
  return new Map(
    mentionsIn(known).map((mention, at) => [keyOf(mention), getEntityMentionLabel(renamed[at])]),
  )
}
