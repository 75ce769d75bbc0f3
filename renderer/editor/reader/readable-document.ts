import { richContentToPlainText } from '@shared/content/plain-text'
import { plainTextToDocument } from '@shared/content/plain-text-document'
import { emptyDocument, type RichContentNode } from '@shared/content/rich-content'
import { isValidStoredDocument } from '../saves/stored-document'

/** A document with nodes that this version doesn't know is shown as its words. */
export function toReadableDocument(content: RichContentNode | null | undefined): RichContentNode {
  if (!content?.content?.length) return emptyDocument
  if (isValidStoredDocument(content)) return content
  return plainTextToDocument(
    richContentToPlainText(content, 'asWritten', { keepTitle: true, blockSeparator: '\n' }),
  )
}
