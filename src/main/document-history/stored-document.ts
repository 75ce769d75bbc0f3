import { DOCUMENT_FALLBACK_TITLE, normalizeEntityMentions } from '@shared/content/entity-mentions'
import { plainTextToDocument } from '@shared/content/plain-text-document'
import { deserializeDocument, repairDocument } from '@shared/content/repair-document'
import {
  type DocumentKind,
  isLooseNode,
  type LooseNode,
  type RichContentNode,
} from '@shared/content/rich-content'
import { getTitleFromDocument, normalizeTitleDocument } from '@shared/content/title'
import { hashOfText } from './text-hash'

export type StoredDocument = {
  readonly document: RichContentNode
  /** What the columns of the document's row hold. */
  readonly columns: {
    readonly name: string
    readonly description: string
    readonly content_hash: string
  }
}

/**
 * How a segment or concept is stored: with canonical mentions and a title, which is also its name. The
 * text is that of the document as it came, so that attributes this program doesn't know survive.
 */
export function toStoredDocument(
  kind: DocumentKind,
  value: unknown,
  currentName: string,
): StoredDocument {
  const fallbackTitle = currentName || DOCUMENT_FALLBACK_TITLE[kind]
  const document = normalizeTitleDocument(
    normalizeEntityMentions(repairDocument(value)),
    fallbackTitle,
  )
  const description = JSON.stringify(document)
  const name = getTitleFromDocument(document, fallbackTitle)
  return { document, columns: { name, description, content_hash: hashOfText(description) } }
}

/** The document that a row holds. The first versions stored plain text, and a year is JSON as well. */
export function readStoredDocument(text: string | null): LooseNode | null {
  const value = deserializeDocument(text)
  if (!text || value === null) return null
  return isLooseNode(value) ? value : plainTextToDocument(text)
}
