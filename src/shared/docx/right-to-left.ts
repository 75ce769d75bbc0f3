import { AlignmentType, type IParagraphOptions } from 'docx'
import type { RichContentNode } from '../content/rich-content'
import { startsAtTheRight } from '../typography/text-direction'
import { inlineText } from './inline-runs'

const textOf = (node: RichContentNode): string =>
  node.content?.map(textOf).join('') ?? inlineText(node)

export const isRightToLeft = (block: RichContentNode) => startsAtTheRight(textOf(block))

/**
 * Has a paragraph start at the right where its text does. Word's "left" is then the side on which
 * the lines start.
 */
export const inDirectionOf = (block: RichContentNode, options: IParagraphOptions) =>
  isRightToLeft(block)
    ? {
        ...options,
        bidirectional: true,
        alignment:
          options.alignment === AlignmentType.RIGHT ? AlignmentType.LEFT : options.alignment,
      }
    : options
