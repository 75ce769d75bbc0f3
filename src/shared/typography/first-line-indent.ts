import {
  PARAGRAPH_INDENT_STYLES,
  type ParagraphIndentRule,
  type ParagraphIndentStyle,
} from './paragraph-indent-types'

/** What the indent of a paragraph depends on, read from a block of any document. */
export type BlockSummary = {
  readonly type: string
  readonly isEmpty: boolean
  readonly textAlign: string | null
  readonly firstLineIndent: ParagraphIndentStyle | null
  readonly hasDropCap: boolean
}

export type FirstLineIndentContext = {
  readonly block: BlockSummary
  readonly previousSibling: BlockSummary | null
  readonly parentType: string
  readonly rule: ParagraphIndentRule
  readonly defaultTextAlign: string
}

const INDENTING_PARENTS: readonly string[] = ['doc', 'blockquote', 'detailsContent']

/** Lines that begin in the middle or at the right have no place for an indent. */
export function canIndentInContext({
  parentType,
  textAlign,
  defaultTextAlign,
}: Pick<FirstLineIndentContext, 'parentType' | 'defaultTextAlign'> &
  Pick<BlockSummary, 'textAlign'>): boolean {
  const alignment = textAlign ?? defaultTextAlign
  return INDENTING_PARENTS.includes(parentType) && alignment !== 'center' && alignment !== 'right'
}

export function shouldIndentFirstLine(context: FirstLineIndentContext): boolean {
  const { block, previousSibling, rule } = context
  if (!isWrittenParagraph(block) || block.hasDropCap) return false
  if (!canIndentInContext({ ...context, textAlign: block.textAlign })) return false
  if (block.firstLineIndent) return block.firstLineIndent === 'indent'
  if (rule !== 'book') return rule === 'all'
  return previousSibling !== null && isWrittenParagraph(previousSibling)
}

export function normalizeParagraphIndentStyle(value: unknown): ParagraphIndentStyle | null {
  return PARAGRAPH_INDENT_STYLES.find(style => style === value) ?? null
}

const isWrittenParagraph = ({ type, isEmpty }: BlockSummary) => type === 'paragraph' && !isEmpty
