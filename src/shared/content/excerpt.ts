import { collapseWhitespace } from './collapse-whitespace'
import { getEntityMentionLabel } from './entity-mentions'
import { attributesOf, childrenOf, deserialize, isLooseNode } from './rich-content'

const PLANNING_EXCERPT_LENGTH = 420
const CONCEPT_EXCERPT_LENGTH = 90

/** The opening words of a document. What lies beyond the length is never looked at. */
export function getBoundedRichTextExcerpt(content: unknown, maxLength: number): string {
  if (maxLength <= 0) return ''
  const value = typeof content === 'string' ? deserialize(content) : content
  if (typeof value === 'string') return value === content ? cutText(value, maxLength) : ''
  let excerpt = ''
  for (const piece of piecesOf(value)) {
    excerpt += piece
    if (excerpt.length >= maxLength) break
  }
  return cutText(excerpt, maxLength).trim()
}

/** What the planning views show of a segment, kept in its row and renewed with every save. */
export function buildSegmentPlanningProjection(content: unknown): { planning_excerpt: string } {
  const excerpt = getBoundedRichTextExcerpt(content, PLANNING_EXCERPT_LENGTH)
  return { planning_excerpt: collapseWhitespace(excerpt) }
}

/** What the planning views show of a concept beside a segment that is related to it. */
export const excerptOfConcept = (content: unknown): string =>
  collapseWhitespace(getBoundedRichTextExcerpt(content, CONCEPT_EXCERPT_LENGTH))

/** The first characters of a text, never half of one. */
export function cutText(text: string, maxLength: number): string {
  return text.slice(0, maxLength).replace(/[\uD800-\uDBFF]$/, '')
}

/** A name for a place without room for all of it. */
export const shortenName = (name: string, maxLength: number): string =>
  name.length > maxLength ? `${cutText(name, maxLength - 1).trimEnd()}…` : name

function* piecesOf(value: unknown): Generator<string> {
  if (Array.isArray(value)) {
    for (const element of value) yield* piecesOf(element)
    return
  }
  if (!isLooseNode(value) || value.type === 'entityHeading' || value.type === 'codeBlock') return
  if (value.type === 'entityMention') {
    yield getEntityMentionLabel(attributesOf(value))
    return
  }
  if (value.type === 'hardBreak') yield '\n'
  if (typeof value.text === 'string') yield value.text
  yield* piecesOf(childrenOf(value))
  if (value.type === 'paragraph' || value.type === 'heading') yield '\n\n'
}
