import { salvageDocument } from './salvage-document'

/**
 * A stored document is a JSON tree of these. Objects keep their key order, and attributes that this
 * program does not know survive: documents are rewritten only where a rule says so.
 */
export type RichContentNode = {
  readonly type: string
  readonly attrs?: RichContentAttributes
  readonly content?: readonly RichContentNode[]
  readonly marks?: readonly RichContentMark[]
  readonly text?: string
}

export type RichContentMark = { readonly type: string; readonly attrs?: RichContentAttributes }

export type RichContentAttributes = Readonly<Record<string, unknown>>

/** The two kinds of document that open with a title, and that others mention and link to. */
export type DocumentKind = 'segment' | 'concept'

export const emptyParagraph = { type: 'paragraph' } as const satisfies RichContentNode

export const emptyDocument: RichContentNode = { type: 'doc', content: [emptyParagraph] }

/** A node as it arrives from a page or a column: any member may be missing or of another type. */
export type LooseNode = Readonly<Record<string, unknown>>

export function isLooseNode(value: unknown): value is LooseNode {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}

export function attributesOf(node: LooseNode): RichContentAttributes {
  return isLooseNode(node.attrs) ? node.attrs : {}
}

export function childrenOf(node: LooseNode): readonly unknown[] {
  return Array.isArray(node.content) ? node.content : []
}

/** Whether any words in it carry a mark of this type: most texts have none, and are not searched further. */
export function hasMark(node: unknown, type: string): boolean {
  if (!isLooseNode(node)) return false
  const { marks } = node
  if (Array.isArray(marks) && marks.some(mark => isLooseNode(mark) && mark.type === type))
    return true
  for (const child of childrenOf(node)) if (hasMark(child, type)) return true
  return false
}

/**
 * The value of a JSON column. Rows from before documents were stored as JSON hold plain text, which
 * is given back as it is. Of a damaged document its words are left.
 */
export function deserialize(text: string | null | undefined): unknown {
  if (!text) return null
  try {
    return JSON.parse(text)
  } catch {
    return salvageDocument(text) ?? text
  }
}

/** Whether these are the words of a damaged document, not yet edited by the writer. */
export const isSalvaged = (document: unknown): boolean =>
  isLooseNode(document) && attributesOf(document).isSalvaged === true

/** One error for every text that is no document; what was wrong with it is the cause. */
export function invalidDocument(cause: unknown): Error {
  return new Error('Invalid document: the rich-text editor cannot read this text.', { cause })
}
