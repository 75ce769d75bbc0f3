import { emptyParagraph, type RichContentNode } from './rich-content'

/** The document of a text from before documents were stored as JSON: one paragraph a line. */
export function plainTextToDocument(text: string): RichContentNode {
  return { type: 'doc', content: text.split(/\r?\n/).map(toParagraph) }
}

const toParagraph = (line: string): RichContentNode =>
  line.trim() ? { type: 'paragraph', content: [{ type: 'text', text: line }] } : emptyParagraph
