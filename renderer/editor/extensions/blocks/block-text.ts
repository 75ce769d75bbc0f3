import type { Node } from '@tiptap/pm/model'

/**
 * The text of a block, as long as its content, so that a place in the one is a place in the other: a
 * hard break is a line feed, and all else that is no text an object character.
 */
export const blockText = (block: Node) =>
  block.textBetween(0, block.content.size, undefined, ({ type, nodeSize }) =>
    type.name === 'hardBreak' ? '\n' : '\ufffc'.repeat(nodeSize),
  )
