import type { RichContentNode } from '@shared/content/rich-content'
import type { PublicationDocumentStyle } from '@shared/manuscript/publication-layout'
import { joinInitial, normalizeDropCapLines } from '@shared/typography/drop-cap'
import {
  type BlockSummary,
  normalizeParagraphIndentStyle,
  shouldIndentFirstLine,
} from '@shared/typography/first-line-indent'

export type ParagraphSettings = Pick<PublicationDocumentStyle, 'paragraphIndent' | 'textAlign'>

type Place = {
  readonly parentType?: string
  /** What stands above the first block, when that is in another document. */
  readonly before?: BlockSummary | null
}

/**
 * Writes what the editor's appearance does to paragraphs into the paragraphs themselves:
 * `indentFirstLine`, and the default alignment of those at the top level. Quotations and lists are
 * justified with the book, but not centred; tables have narrow columns and stay as they are.
 */
export function applyParagraphSettings(
  blocks: readonly RichContentNode[],
  settings: ParagraphSettings,
  { parentType = 'doc', before = null }: Place = {},
): RichContentNode[] {
  return blocks.map((block, index) => {
    if (block.type !== 'paragraph') {
      const inside: ParagraphSettings =
        block.type === 'table' ? { ...settings, textAlign: 'left' } : settings
      return block.content
        ? {
            ...block,
            content: applyParagraphSettings(block.content, inside, { parentType: block.type }),
          }
        : block
    }
    const previous = blocks[index - 1]
    const indentFirstLine = shouldIndentFirstLine({
      block: summarizeBlock(block),
      previousSibling: previous ? summarizeBlock(previous) : before,
      parentType,
      rule: settings.paragraphIndent,
      defaultTextAlign: settings.textAlign,
    })
    const isInherited =
      parentType === 'doc' ? settings.textAlign !== 'left' : settings.textAlign === 'justify'
    return {
      ...block,
      content: block.attrs?.dropCapLines ? joinInitial(block.content) : block.content,
      attrs: {
        ...block.attrs,
        indentFirstLine,
        textAlign: block.attrs?.textAlign ?? (isInherited ? settings.textAlign : null),
      },
    }
  })
}

export const summarizeBlock = ({ type, content, attrs }: RichContentNode): BlockSummary => ({
  type,
  isEmpty: !content?.length,
  textAlign: typeof attrs?.textAlign === 'string' ? attrs.textAlign : null,
  firstLineIndent: normalizeParagraphIndentStyle(attrs?.firstLineIndent),
  hasDropCap: normalizeDropCapLines(attrs?.dropCapLines) !== null,
})
