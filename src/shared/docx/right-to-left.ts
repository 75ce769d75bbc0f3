import { AlignmentType, type IParagraphOptions } from 'docx'
import type { RichContentNode } from '../content/rich-content'
import { startsAtTheRight } from '../typography/text-direction'
import { inlineText } from './inline-runs'

const textOf = (node: RichContentNode): string =>
  node.content?.map(textOf).join('') ?? inlineText(node)

export const isRightToLeft = (block: RichContentNode) => startsAtTheRight(textOf(block))

/**
 * Has a paragraph start at the right where its text does. Word's "left" is then the side on which
 * the lines start, except for borders: theirs stays the left of the page.
 */
export function inDirectionOf(block: RichContentNode, options: IParagraphOptions) {
  if (!isRightToLeft(block)) return options
  const { LEFT, RIGHT } = AlignmentType
  const start = options.alignment === RIGHT ? LEFT : options.alignment
  return {
    ...options,
    border: options.border && { right: options.border.left },
    bidirectional: true,
    alignment: block.attrs?.textAlign === 'left' ? RIGHT : start,
  }
}
