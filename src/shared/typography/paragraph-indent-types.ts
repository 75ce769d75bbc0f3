/** Which paragraphs of a document begin with an indent: none, those after another paragraph, or all. */
export const PARAGRAPH_INDENT_RULES = ['none', 'book', 'all'] as const
export type ParagraphIndentRule = (typeof PARAGRAPH_INDENT_RULES)[number]

/** One paragraph's own choice, which wins over the rule. */
export const PARAGRAPH_INDENT_STYLES = ['indent', 'flush'] as const
export type ParagraphIndentStyle = (typeof PARAGRAPH_INDENT_STYLES)[number]

/** Marks an indented paragraph in the editor, in manuscripts and in exports. */
export const INDENT_FIRST_LINE_CLASS = 'indent-first-line'

export const PARAGRAPH_INDENT_EM_MIN = 0.5
export const PARAGRAPH_INDENT_EM_DEFAULT = 1.5
