import { emptyParagraph, isLooseNode, type RichContentNode } from '@shared/content/rich-content'
import { parseRichContent } from '@shared/content/schema/rich-content-schema'

const answers = new WeakMap<object, boolean>()

/** A stored document as editors take it. In rows of the first versions it is plain text. */
export function toEditorDocument(stored: unknown): unknown {
  if (typeof stored !== 'string') return stored
  const content = stored.split(/\r?\n/).map(toParagraph)
  return { type: 'doc', content }
}

const toParagraph = (text: string): RichContentNode =>
  text ? { type: 'paragraph', content: [{ type: 'text', text }] } : emptyParagraph

/**
 * Whether an editor of this version can hold a stored document whole. One from a newer version may have
 * blocks that would be lost with the next save. Nothing stored yet is no problem.
 */
export function isSupportedEditorContent(document: unknown): boolean {
  if (!isLooseNode(document)) return document === null || document === undefined
  const known = answers.get(document)
  if (known !== undefined) return known
  const answer = canParse(document)
  answers.set(document, answer)
  return answer
}

function canParse(document: unknown): boolean {
  try {
    parseRichContent(document)
    return true
  } catch {
    return false
  }
}
