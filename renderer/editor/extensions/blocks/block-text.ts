import { getEntityMentionLabel } from '@shared/content/entity-mentions'
import type { Node } from '@tiptap/pm/model'
import type { DocumentRange } from './changed-ranges'

/**
 * The text of a block, exactly as long as its content, so that positions in both are the same: a hard
 * break is a line feed, and every other node that is no text is an object character.
 */
export const blockText = (block: Node) =>
  block.textBetween(0, block.content.size, undefined, textOfLeaf)

const textOfLeaf = ({ type, nodeSize }: Node) =>
  type.name === 'hardBreak' ? '\n' : '\ufffc'.repeat(nodeSize)

/** The words of a passage as they are read, with the names that are mentions. */
export const wordsBetween = (doc: Node, from: number, to: number, separator = ' ') =>
  doc.textBetween(from, to, separator, ({ type, attrs }) =>
    type.name === 'entityMention' ? getEntityMentionLabel(attrs) : ' ',
  )

/** The range without the spaces at its ends, which separate its words from others; all of it where it has no word. */
export function withoutEdgeSpaces(doc: Node, range: DocumentRange): DocumentRange {
  const isBlank = (at: number) => /\s/.test(doc.textBetween(at, at + 1, undefined, textOfLeaf))
  let { from, to } = range
  while (from < to && isBlank(from)) from += 1
  while (from < to && isBlank(to - 1)) to -= 1
  return from < to ? { from, to } : range
}
