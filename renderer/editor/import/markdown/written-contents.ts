import { richContentToPlainText } from '@shared/content/plain-text'
import type { RichContentNode } from '@shared/content/rich-content'

/**
 * Removes the table of contents from a Markdown file that this program exported: a heading that is followed only by
 * the names of other headings of its level, in order. Headings within a chapter may have the same level, and are not
 * listed there.
 */
export function withoutWrittenContents(document: RichContentNode): RichContentNode {
  const blocks = document.content ?? []
  const headings = blocks.filter(isHeading)
  const endOf = (start: number) => blocks.findIndex((block, at) => at > start && isHeading(block))
  const isContents = (heading: RichContentNode, at: number) => {
    if (!isHeading(heading)) return false
    const lines = blocks.slice(at + 1, Math.max(endOf(at), 0))
    const others = headings.filter(
      other => other !== heading && other.attrs?.level === heading.attrs?.level,
    )
    return lines.length > 1 && areNamesOf(others, lines)
  }
  const start = blocks.findIndex(isContents)
  return start < 0
    ? document
    : { ...document, content: blocks.toSpliced(start, endOf(start) - start) }
}

const isHeading = ({ type }: RichContentNode) => type === 'heading'

function areNamesOf(headings: readonly RichContentNode[], lines: readonly RichContentNode[]) {
  let next = 0
  return lines.every(line => {
    while (next < headings.length && !isLineNaming(headings[next]!, line)) next++
    return next++ < headings.length
  })
}

const isLineNaming = (heading: RichContentNode, line: RichContentNode) =>
  line.type === 'paragraph' && nameOf(line) === nameOf(heading)

const nameOf = (block: RichContentNode) => richContentToPlainText(block, 'asWritten').trim()
