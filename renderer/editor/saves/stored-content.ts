import type { EditorDocumentHead } from '@pages/foundation/saves/save-entries'
import type { RichContentNode } from '@shared/content/rich-content'
import type { Editor } from '@tiptap/core'
import { useEffect, useEffectEvent, useState } from 'react'
import { replaceDocument } from '../extensions/program-edit'
import type { DocumentSaveSession, SavedDocumentHead } from './save-session'

/** A stored document as it reaches an editor, and the version that it is. */
export type StoredDocument = {
  readonly content: RichContentNode
  readonly hash?: string | null
  readonly head?: SavedDocumentHead | null
}

/** How one editor stands to the stored document that it shows. */
export type StoredContentState = {
  readonly session: DocumentSaveSession
  syncedHash: string | null
  /** The text that was put into the editor last, and the revision it came on. */
  given: { readonly content: RichContentNode; readonly head: DocumentSaveSession['head'] } | null
  /** Newer text that waits until the writer leaves the editor. */
  pending: StoredDocument | null
  /** True while stored text is put into the editor, which is no edit of the writer's. */
  isSetting: boolean
}

/** One editor keeps one save session for its whole life. */
export function useDocumentSaveSession(
  contentHash?: string | null,
  head?: SavedDocumentHead | null,
  content?: RichContentNode | null,
): StoredContentState {
  const [state] = useState(() => openStoredContent(contentHash, head, content))
  return state
}

export const openStoredContent = (
  contentHash?: string | null,
  head?: SavedDocumentHead | null,
  content?: RichContentNode | null,
): StoredContentState => {
  const session = { head: completeHead(head) }
  return {
    session,
    syncedHash: contentHash ?? null,
    // it may have been typed in the editor before this one, and still be on its way to the database
    given: content ? { content, head: session.head } : null,
    pending: null,
    isSetting: false,
  }
}

/** Brings a stored document that changed elsewhere into the open editor, as soon as that is right. */
export function useIncomingContentSync(
  editor: Editor | null,
  state: StoredContentState,
  { content, hash, head }: Partial<StoredDocument>,
): void {
  // A version comes in once. Screens may hand the same one over as a new object at every draw, and what
  // the writer's typing has dropped must not wait again.
  const version = head?.headId ? `${head.branchId}:${head.headId}` : (hash ?? content)
  const receive = useEffectEvent(() => {
    if (!editor || editor.isDestroyed || !content) return
    receiveStoredContent(editor, state, { content, hash, head })
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: the version stands for all that comes with it
  useEffect(() => receive(), [editor, state, version])
}

export function receiveStoredContent(
  editor: Editor,
  state: StoredContentState,
  stored: StoredDocument,
): void {
  state.pending = null
  if (isKnown(editor, state, stored)) return
  if (!editor.isFocused) writeStoredContent(editor, state, stored)
  else if (isGiven(editor, state, stored)) restOn(state, stored)
  else state.pending = stored
}

/** Applies what waited. Answers whether there was something. */
export function flushPendingContent(editor: Editor, state: StoredContentState): boolean {
  const { pending } = state
  if (!pending) return false
  state.pending = null
  writeStoredContent(editor, state, pending)
  return true
}

/** Makes the editor show a stored document; its next save builds on that one. */
export function writeStoredContent(
  editor: Editor,
  state: StoredContentState,
  { content, hash, head }: StoredDocument,
): void {
  state.isSetting = true
  try {
    replaceDocument(editor, content, { isUpdate: false })
  } finally {
    state.isSetting = false
  }
  restOn(state, { hash, head })
  state.given = { content, head: state.session.head }
  state.session.reload = {}
}

function restOn(state: StoredContentState, { hash, head }: Omit<StoredDocument, 'content'>): void {
  state.syncedHash = hash ?? null
  state.session.head = completeHead(head)
}

/**
 * Whether the editor had this text before it was stored, from another editor of the document, and has
 * saved nothing since: then what the writer types builds on it.
 */
function isGiven(
  { schema }: Editor,
  { given, session }: StoredContentState,
  { content }: StoredDocument,
) {
  if (!given || given.head !== session.head) return false
  return schema.nodeFromJSON(content).eq(schema.nodeFromJSON(given.content))
}

/** Whether the editor already rests on this document or on a later one. */
function isKnown(
  editor: Editor,
  { session, syncedHash }: StoredContentState,
  stored: StoredDocument,
) {
  const { content, hash, head } = stored
  if (head?.headId) {
    const shown = session.head
    return shown !== undefined && shown.branchId === head.branchId && shown.headId >= head.headId
  }
  if (hash) return hash === syncedHash
  return editor.schema.nodeFromJSON(content).eq(editor.state.doc)
}

function completeHead(head?: SavedDocumentHead | null): EditorDocumentHead | undefined {
  return head?.branchId && head.headId
    ? { branchId: head.branchId, headId: head.headId }
    : undefined
}
