import { getEntityMentionLabel } from '@shared/content/entity-mentions'
import type { Node } from '@tiptap/pm/model'
import type { DocumentRange } from '../extensions/blocks/changed-ranges'

export type PlacedBlock = { readonly block: Node; readonly position: number }

/** The text blocks between two positions that hold prose, which is all but code. */
export function proseBlocks(doc: Node, from = 0, to = doc.content.size): PlacedBlock[] {
  const blocks: PlacedBlock[] = []
  doc.nodesBetween(from, to, (block, position) => {
    if (block.isTextblock && !block.type.spec.code) blocks.push({ block, position })
    return !block.isTextblock
  })
  return blocks
}

/** Whether the text between two offsets of a block contains no inline code and no name of a link. */
export function isProse(block: Node, from: number, to: number): boolean {
  let found = true
  block.nodesBetween(from, to, ({ marks }) => {
    if (marks.some(({ type }) => type.spec.code || type.name === 'link')) found = false
  })
  return found
}

function textOf({ text, type, attrs }: Node): string {
  if (type.name === 'entityMention') return getEntityMentionLabel(attrs)
  return type.name === 'hardBreak' ? '\n' : (text ?? '')
}

/** The text of a block with the labels of its mentions, and functions that map offsets in it back to the document. */
export function mapTextblockOffsets({ block, position }: PlacedBlock) {
  const fullFrom = position + 1
  const fullTo = fullFrom + block.content.size
  const pieces: { node: Node; offset: number; end: number; from: number }[] = []
  let text = ''
  block.forEach((node, place) => {
    const offset = text.length
    text += textOf(node)
    if (text.length > offset)
      pieces.push({ node, offset, end: text.length, from: fullFrom + place })
  })
  /** A mention is never split: an offset inside its label lies after it. */
  const positionAt = (offset: number) => {
    const piece = pieces.find(({ end }) => offset <= end)
    if (offset <= 0 || !piece) return offset <= 0 ? fullFrom : fullTo
    if (piece.node.isText) return piece.from + offset - piece.offset
    return piece.from + (offset > piece.offset ? piece.node.nodeSize : 0)
  }
  /** A range that touches a mention includes all of it. */
  const rangeOf = (from: number, to: number): DocumentRange => {
    const first = pieces.find(({ end }) => from < end)
    const startsInLeaf = first !== undefined && !first.node.isText
    return { from: startsInLeaf ? first.from : positionAt(from), to: positionAt(to) }
  }
  return { text, fullFrom, fullTo, rangeOf }
}
