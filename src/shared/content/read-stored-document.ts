import { plainTextToDocument } from './plain-text-document'
import { deserializeDocument } from './repair-document'
import { isLooseNode, type LooseNode } from './rich-content'

/** The document that a row holds. The first versions stored plain text, and a year is JSON as well. */
export function readStoredDocument(text: string | null): LooseNode | null {
  const value = deserializeDocument(text)
  if (!text || value === null) return null
  return isLooseNode(value) ? value : plainTextToDocument(text)
}
