import { richContentToPlainText } from '@shared/content/plain-text'
import type { RichContentNode } from '@shared/content/rich-content'

/**
 * Leaves out the contents page of one of our own Markdown files, which is no text of the book: a heading
 * over nothing but the names of all other headings of its level. Each of them stands in the text again.
 */
export function withoutWrittenContents(document: RichContentNode): RichContentNode {
  const blocks = document.content ?? []
  const headings = blocks.filter(isHeading)
  const isContents = (heading: RichContentNode, at: number) => {
    if (!isHeading(heading)) return false
    const named = headings.filter(
      other => other !== heading && other.attrs?.level === heading.attrs?.level,
    )
    const end = at + 1 + named.length
    return (
      named.length > 1 &&
      isHeading(blocks[end]) &&
      named.every((other, index) => isLineNaming(other, blocks[at + 1 + index]))
    )
  }
  const start = blocks.findIndex(isContents)
  if (start < 0) return document
  const end = blocks.findIndex((block, at) => at > start && isHeading(block))
  return { ...document, content: blocks.toSpliced(start, end - start) }
}

const isHeading = (block?: RichContentNode) => block?.type === 'heading'

const isLineNaming = (heading: RichContentNode, line?: RichContentNode) =>
  line?.type === 'paragraph' && nameOf(line) === nameOf(heading)

const nameOf = (block: RichContentNode) => richContentToPlainText(block).trim()
