import { openSaveSession } from '@pages/foundation/saves/save-session'
import type { Editor } from '@tiptap/core'
import { useEffect, useEffectEvent, useLayoutEffect } from 'react'
import { replaceDocument } from '../extensions/program-edit'
import { followReferences } from './follow-references'
import {
  isUnsaved,
  joinOpenText,
  noteKnown,
  type OpenText,
  openTextOf,
  type StoredDocument,
} from './open-text'

/** Connects an editor with its stored text. Newer content is loaded at once, or on blur if the text has the focus. */
export function useStoredContent(
  editor: Editor,
  saveKey: string | undefined,
  { content, hash, head }: Partial<StoredDocument>,
): void {
  const join = useEffectEvent(() => joinOpenText(editor, saveKey, { content, hash, head }))
  // a layout effect, or the first frame would lack what is not stored yet
  // biome-ignore lint/correctness/useExhaustiveDependencies: another key names another text
  useLayoutEffect(() => join(), [editor, saveKey])
  // Receive each version once: screens may pass it as a new object on every render, and pending content
  // that typing has discarded must not be queued again.
  const version = head?.headId ? `${head.branchId}:${head.headId}` : (hash ?? content)
  const receive = useEffectEvent(() => {
    if (editor.isDestroyed || !content) return
    receiveStoredContent(editor, { content, hash, head })
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: `version` identifies content, hash and head
  useEffect(() => receive(), [editor, version])
}

export function receiveStoredContent(editor: Editor, stored: StoredDocument): void {
  const text = openTextOf(editor)
  text.pending = null
  if (isKnown(editor, text, stored)) {
    noteKnown(text, stored)
    return
  }
  const isInUse = [...text.editors].some(({ isFocused }) => isFocused)
  // a text that nobody is writing in is simply replaced, which costs less
  if ((isInUse || isUnsaved(text)) && followReferences(editor, stored)) return
  if (isInUse) text.pending = stored
  else writeStoredContent(editor, stored)
}

export function flushPendingContent(editor: Editor): void {
  const { pending } = openTextOf(editor)
  if (pending) writeStoredContent(editor, pending)
}

/**
 * Replaces the text, and makes that revision the base of the next save. Does nothing while the text is unsaved: that
 * save is refused, its text is kept as a recovery copy, and the stored text is loaded then.
 */
export function writeStoredContent(editor: Editor, stored: StoredDocument): void {
  const text = openTextOf(editor)
  text.pending = null
  if (isUnsaved(text)) return
  replaceDocument(editor, stored.content, { isUpdate: false })
  text.session = openSaveSession(stored.head ?? undefined)
  noteKnown(text, stored)
}

/** Whether the text is already based on this version or a later one. */
function isKnown(editor: Editor, { session, syncedHash }: OpenText, stored: StoredDocument) {
  const { content, hash, head } = stored
  if (head?.headId) {
    const shown = session.head
    return shown !== undefined && shown.branchId === head.branchId && shown.headId >= head.headId
  }
  if (hash) return hash === syncedHash
  return editor.schema.nodeFromJSON(content).eq(editor.state.doc)
}
