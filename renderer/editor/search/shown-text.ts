import type { RichContentAttributes } from '@shared/content/rich-content'
import type { Node } from '@tiptap/pm/model'
import { blockText } from '../extensions/blocks/block-text'
import type { DocumentRange } from '../extensions/blocks/changed-ranges'

export type MentionLabelOf = (mention: RichContentAttributes) => string

const isMention = ({ type }: Node) => type.name === 'entityMention'

/**
 * The text of a block with the names of its mentions, and a function that maps ranges in it back to the block. In `plain`
 * each mention is one character, as in the block.
 */
export function readShownText(block: Node, labelOf: MentionLabelOf) {
  const plain = blockText(block)
  if (!block.children.some(isMention))
    return { text: plain, plain, toBlock: (range: DocumentRange) => range }
  // for each character, the start and end of its node or letter in the block
  const starts: number[] = []
  const ends: number[] = []
  let text = ''
  block.forEach((child, offset) => {
    const isName = isMention(child)
    const shown = isName ? labelOf(child.attrs) : plain.slice(offset, offset + child.nodeSize)
    for (let index = 0; index < shown.length; index += 1) {
      starts.push(isName ? offset : offset + index)
      ends.push(isName ? offset + child.nodeSize : offset + index + 1)
    }
    text += shown
  })
  const toBlock = ({ from, to }: DocumentRange) => ({ from: starts[from]!, to: ends[to - 1]! })
  return { text, plain, toBlock }
}
