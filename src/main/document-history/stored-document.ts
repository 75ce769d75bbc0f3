import { DOCUMENT_FALLBACK_TITLE, normalizeEntityMentions } from '@shared/content/entity-mentions'
import { repairDocument } from '@shared/content/repair-document'
import type { DocumentKind, RichContentNode } from '@shared/content/rich-content'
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
