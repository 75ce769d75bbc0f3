import { collapseWhitespace } from './collapse-whitespace'
import { safeExtractTextFromContent } from './plain-text'
import { plainTextToDocument } from './plain-text-document'
import {
  childrenOf,
  deserialize,
  emptyDocument,
  emptyParagraph,
  isLooseNode,
  type LooseNode,
} from './rich-content'

/** Titles that notes once got by themselves. */
const DEFAULT_NOTE_TITLES = ['', 'new note', 'untitled', 'untitled note']

export function isDefaultNoteTitle(title: string | null | undefined): boolean {
  return DEFAULT_NOTE_TITLES.includes((title ?? '').trim().toLowerCase())
}

/** The note document of a column's content, or null when it holds none. */
export function toNormalizedDoc(content: unknown): LooseNode | null {
  const value = typeof content === 'string' ? deserialize(content) : content
  if (value === null || value === undefined) return content ? null : emptyDocument
  if (typeof value === 'string') return plainTextToDocument(value.trim())
  if (!isLooseNode(value) || value.type !== 'doc') return null
  const blocks = childrenOf(value)
  return { ...value, content: blocks.length > 0 ? [...blocks] : [emptyParagraph] }
}

/** Notes once had a title apart from their text: it becomes the first line, unless it is there already. */
export function mergeNoteTitleIntoContent(
  content: unknown,
  title: string | null | undefined,
): LooseNode | null {
  const document = toNormalizedDoc(content)
  const line = collapseWhitespace(title ?? '')
  if (!document || isDefaultNoteTitle(line)) return document
  const blocks = childrenOf(document)
  const lines = blocks.map(block =>
    collapseWhitespace(safeExtractTextFromContent(block, 'asWritten')),
  )
  const opening = lines.find(Boolean)
  if (opening?.toLowerCase() === line.toLowerCase()) return document
  const titleParagraph = {
    type: 'paragraph',
    content: [{ type: 'text', text: line, marks: [{ type: 'bold' }] }],
  }
  const isBlank =
    !opening && blocks.every(block => isLooseNode(block) && block.type === 'paragraph')
  return { ...document, content: [titleParagraph, ...(isBlank ? [emptyParagraph] : blocks)] }
}
