import { entryOf } from '@pages/foundation/saves/save-entries'
import { getEditorSaveSnapshot, hasPendingEditorSave } from '@pages/foundation/saves/save-registry'
import {
  type DocumentSaveSession,
  openSaveSession,
  type SavedDocumentHead,
} from '@pages/foundation/saves/save-session'
import type { RichContentNode } from '@shared/content/rich-content'
import type { Editor } from '@tiptap/core'
import { differenceStep } from '../extensions/program-edit'
import { takeSteps } from './shared-steps'

/** Stored content with its hash and revision. */
export type StoredDocument = {
  readonly content: RichContentNode
  readonly hash?: string | null
  readonly head?: SavedDocumentHead | null
}

/** A text that is open in the page, in one pane or in both. Its editors always show the same. */
export type OpenText = {
  /** Undefined for text that is never saved. */
  readonly saveKey?: string
  readonly editors: Set<Editor>
  session: DocumentSaveSession
  syncedHash: string | null
  /** The latest stored revision that the editors have received. */
  known?: { readonly headId: number; readonly content: RichContentNode }
  /** Newer content, held back until the writer leaves the text. */
  pending: StoredDocument | null
}

const openTexts = new Map<string, OpenText>()
const textsOfEditors = new WeakMap<Editor, OpenText>()

export const openTextOf = (editor: Editor): OpenText => textsOfEditors.get(editor)!

export const findOpenText = (saveKey: string) => openTexts.get(saveKey)

export const isUnsaved = ({ saveKey }: OpenText) =>
  saveKey !== undefined && hasPendingEditorSave(saveKey)

/**
 * Registers an editor for the text, and adds the unsaved changes to it. Returns a function that unregisters the
 * editor.
 */
export function joinOpenText(
  editor: Editor,
  saveKey: string | undefined,
  stored: Partial<StoredDocument>,
): () => void {
  const text = (saveKey && openTexts.get(saveKey)) || openText(saveKey, stored)
  const [other] = text.editors
  const newest = other?.getJSON() ?? (saveKey && getEditorSaveSnapshot(saveKey))
  text.editors.add(editor)
  textsOfEditors.set(editor, text)
  editor.storage.sharedSteps.editors = text.editors
  if (saveKey) openTexts.set(saveKey, text)
  const step = newest && differenceStep(editor.state.doc, editor.schema.nodeFromJSON(newest))
  if (step) takeSteps(editor, [step])
  return () => {
    text.editors.delete(editor)
    if (saveKey && text.editors.size === 0) openTexts.delete(saveKey)
  }
}

function openText(saveKey: string | undefined, stored: Partial<StoredDocument>): OpenText {
  const unsaved = saveKey ? entryOf(saveKey)?.unsaved : undefined
  const session = unsaved?.session ?? openSaveSession(stored.head ?? undefined)
  const text = { saveKey, editors: new Set<Editor>(), session, syncedHash: null, pending: null }
  noteKnown(text, stored)
  return text
}

export function noteKnown(text: OpenText, { content, hash, head }: Partial<StoredDocument>): void {
  text.syncedHash = hash ?? null
  if (head?.headId && content) text.known = { headId: head.headId, content }
}
