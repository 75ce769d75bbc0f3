import type { EditorDocumentHead } from '@pages/foundation/saves/save-entries'
import type { RichContentNode } from '@shared/content/rich-content'
import type { Editor } from '@tiptap/core'
import { useEffect, useEffectEvent, useState } from 'react'
import { replaceDocument } from '../extensions/program-edit'
import { type DocumentSaveSession, inheritText, type TextBase } from './save-session'

/** A stored document as it reaches an editor, and the version that it is. */
export type StoredDocument = {
  readonly content: RichContentNode
  readonly hash?: string | null
  readonly head?: TextBase | null
}

/** How one editor stands to the stored document that it shows. */
export type StoredContentState = {
  readonly session: DocumentSaveSession
  syncedHash: string | null
  /** Newer text that waits until the writer leaves the editor. */
  pending: StoredDocument | null
  /** True while stored text is put into the editor, which is no edit of the writer's. */
  isSetting: boolean
}

/** One editor keeps one save session for its whole life. */
export function useDocumentSaveSession(
  contentHash?: string | null,
  head?: TextBase | null,
): StoredContentState {
  const [state] = useState(() => openStoredContent(contentHash, head))
  return state
}

export function openStoredContent(
  hash?: string | null,
  head?: TextBase | null,
): StoredContentState {
  const state = { session: {}, syncedHash: null, pending: null, isSetting: false }
  restOn(state, { hash, head })
  return state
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
  if (editor.isFocused) state.pending = stored
  else writeStoredContent(editor, state, stored)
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
  state.session.reload = {}
  restOn(state, { hash, head })
}

function restOn(state: StoredContentState, { hash, head }: Omit<StoredDocument, 'content'>): void {
  state.syncedHash = hash ?? null
  state.session.head = completeHead(head)
  if (head?.typedIn) inheritText(state.session, head.typedIn)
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

function completeHead(head?: TextBase | null): EditorDocumentHead | undefined {
  return head?.branchId && head.headId
    ? { branchId: head.branchId, headId: head.headId }
    : undefined
}
