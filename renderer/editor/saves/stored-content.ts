import {
  joinSaveSession,
  openSaveSession,
  sessionOfText,
  type TextBase,
} from '@pages/foundation/saves/save-session'
import type { RichContentNode } from '@shared/content/rich-content'
import type { Editor } from '@tiptap/core'
import { useEffect, useEffectEvent, useState } from 'react'
import { replaceDocument } from '../extensions/program-edit'
import { followReferences } from './follow-references'
import type { StoredContentState, StoredDocument } from './stored-state'

export function useStoredContent({
  content,
  hash,
  head,
}: Partial<StoredDocument>): StoredContentState {
  const [state] = useState(() => openStoredContent(hash, head, content))
  return state
}

export function openStoredContent(
  hash?: string | null,
  head?: TextBase | null,
  content?: RichContentNode,
): StoredContentState {
  const state = { session: openSaveSession(), syncedHash: null, pending: null, isSetting: false }
  setBase(state, { content, hash, head })
  return state
}

/** Loads content that changed elsewhere into the editor: at once, or on blur while it has focus. */
export function useIncomingContentSync(
  editor: Editor | null,
  state: StoredContentState,
  { content, hash, head }: Partial<StoredDocument>,
): void {
  // Receive each version once: screens may pass it as a new object on every render, and pending content
  // that typing has discarded must not be queued again.
  const version = head?.headId ? `${head.branchId}:${head.headId}` : (hash ?? content)
  const receive = useEffectEvent(() => {
    if (!editor || editor.isDestroyed || !content) return
    receiveStoredContent(editor, state, { content, hash, head })
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: `version` identifies content, hash and head
  useEffect(() => receive(), [editor, state, version])
}

export function receiveStoredContent(
  editor: Editor,
  state: StoredContentState,
  stored: StoredDocument,
): void {
  state.pending = null
  if (isKnown(editor, state, stored)) {
    noteKnown(state, stored)
    return
  }
  // a text that nobody is writing in is simply replaced, which costs less
  const isWrittenIn = editor.isFocused || state.session.newest !== undefined
  if (isWrittenIn && followReferences(editor, state, stored)) return
  if (editor.isFocused) state.pending = stored
  else writeStoredContent(editor, state, stored)
}

/** Loads the pending content. Returns whether there was any. */
export function flushPendingContent(editor: Editor, state: StoredContentState): boolean {
  const { pending } = state
  if (!pending) return false
  state.pending = null
  writeStoredContent(editor, state, pending)
  return true
}

/** Replaces the editor's content, and makes that revision the base of the next save. */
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
  setBase(state, { content, hash, head })
}

function setBase(state: StoredContentState, stored: Partial<StoredDocument>): void {
  state.syncedHash = stored.hash ?? null
  joinSaveSession(state, sessionOfText(stored.head ?? undefined))
  noteKnown(state, stored)
}

function noteKnown(state: StoredContentState, { content, head }: Partial<StoredDocument>): void {
  const text = head?.stored ?? (head?.unsaved ? undefined : content)
  if (head?.headId && text) state.known = { headId: head.headId, content: text }
}

/** Whether the editor's base is already this version or a later one. */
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
