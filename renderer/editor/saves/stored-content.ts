import {
  type DocumentSaveSession,
  joinSaveSession,
  openSaveSession,
  sessionOfText,
  type TextBase,
} from '@pages/foundation/saves/save-session'
import type { RichContentNode } from '@shared/content/rich-content'
import type { Editor } from '@tiptap/core'
import { useEffect, useEffectEvent, useState } from 'react'
import { replaceDocument } from '../extensions/program-edit'

/** Stored content with its hash and revision. */
export type StoredDocument = {
  readonly content: RichContentNode
  readonly hash?: string | null
  readonly head?: TextBase | null
}

/** Tracks which stored version an editor shows. */
export type StoredContentState = {
  /** Another one begins whenever stored content takes the place of the editor's. */
  session: DocumentSaveSession
  syncedHash: string | null
  /** Newer content, held back until the editor loses focus. */
  pending: StoredDocument | null
  /** True while stored content is being loaded; `onUpdate` ignores those transactions. */
  isSetting: boolean
}

export function useStoredContent(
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
  const state = { session: openSaveSession(), syncedHash: null, pending: null, isSetting: false }
  setBase(state, { hash, head })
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
  if (isKnown(editor, state, stored)) return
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
  setBase(state, { hash, head })
}

function setBase(state: StoredContentState, { hash, head }: Omit<StoredDocument, 'content'>): void {
  state.syncedHash = hash ?? null
  joinSaveSession(state, sessionOfText(head ?? undefined))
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
