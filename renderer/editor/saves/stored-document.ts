import { isLooseNode, type RichContentNode } from '@shared/content/rich-content'
import { parseRichContent } from '@shared/content/schema/rich-content-schema'

const KEPT_VERDICTS = 64

/** Screens ask on every render, and parsing a long text is slow. */
const verdicts = new Map<string, boolean>()

/**
 * Whether the editor can open a stored document. If not, as with one from a newer version, it is shown read-only and
 * never overwritten.
 */
export function isValidStoredDocument(value: unknown, cacheKey?: string | null): boolean {
  if (value === null || value === undefined) return true
  if (!isStoredDocumentShape(value)) return false
  if (!value.content?.length) return true
  if (!cacheKey) return fitsSchema(value)
  const known = verdicts.get(cacheKey)
  if (known !== undefined) return known
  const verdict = fitsSchema(value)
  if (verdicts.size >= KEPT_VERDICTS) verdicts.delete(verdicts.keys().next().value!)
  verdicts.set(cacheKey, verdict)
  return verdict
}

export function isStoredDocumentShape(value: unknown): value is RichContentNode {
  return isLooseNode(value) && value.type === 'doc' && isNodeShape(value)
}

function isNodeShape(value: unknown): boolean {
  if (!isLooseNode(value)) return false
  const { type, text, attrs, marks, content } = value
  return (
    isTextOrAbsent(type) &&
    isTextOrAbsent(text) &&
    (attrs === undefined || isLooseNode(attrs)) &&
    (marks === undefined || (Array.isArray(marks) && marks.every(isMarkShape))) &&
    (content === undefined || (Array.isArray(content) && content.every(isNodeShape)))
  )
}

const isTextOrAbsent = (value: unknown) => value === undefined || typeof value === 'string'

const isMarkShape = (mark: unknown) =>
  isLooseNode(mark) &&
  typeof mark.type === 'string' &&
  (mark.attrs === undefined || isLooseNode(mark.attrs))

function fitsSchema(document: RichContentNode): boolean {
  try {
    parseRichContent(document)
    return true
  } catch {
    return false
  }
}
