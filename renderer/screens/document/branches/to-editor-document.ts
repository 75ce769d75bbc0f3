import { emptyParagraph, type RichContentNode } from '@shared/content/rich-content'

/** A stored document as editors take it. In rows of the first versions it is plain text. */
export function toEditorDocument(stored: unknown): unknown {
  if (typeof stored !== 'string') return stored
  return { type: 'doc', content: stored.split(/\r?\n/).map(toParagraph) }
}

const toParagraph = (text: string): RichContentNode =>
  text ? { type: 'paragraph', content: [{ type: 'text', text }] } : emptyParagraph
