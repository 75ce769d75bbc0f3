import { plainTextToDocument } from '@shared/content/plain-text-document'

/** A stored document as editors take it. In rows of the first versions it is plain text. */
export function toEditorDocument(stored: unknown): unknown {
  return typeof stored === 'string' ? plainTextToDocument(stored) : stored
}
