import { collapseWhitespace } from '@shared/content/collapse-whitespace'
import type { MentionNames } from '@shared/content/entity-mentions'
import { richContentToPlainText } from '@shared/content/plain-text'
import { childrenOf, isLooseNode } from '@shared/content/rich-content'
import { cutText } from '@shared/utils/cut-text'

export const EXCERPT_LENGTH = 180

/** The opening words of a document on one line, title first, cut between two words where it can be. */
export function toExcerpt(
  content: unknown,
  names: MentionNames,
  maxLength = EXCERPT_LENGTH,
): string {
  const words = () =>
    richContentToPlainText(openingOf(content, names, maxLength), names, {
      keepTitle: true,
      blockSeparator: ' ',
    })
  const text = collapseWhitespace(typeof content === 'string' ? content : words())
  if (text.length <= maxLength) return text
  const cut = cutText(text, maxLength).trimEnd()
  const lastSpace = cut.lastIndexOf(' ')
  return `${lastSpace > maxLength / 2 ? cut.slice(0, lastSpace) : cut}...`
}

/** The first blocks of a document: enough for an excerpt of this length. */
function openingOf(document: unknown, names: MentionNames, maxLength: number): unknown {
  if (!isLooseNode(document) || document.type !== 'doc') return document
  const blocks = childrenOf(document)
  let length = 0
  const last = blocks.findIndex(block => {
    length += collapseWhitespace(richContentToPlainText(block, names)).length
    return length > maxLength
  })
  return last < 0 ? document : { ...document, content: blocks.slice(0, last + 1) }
}
