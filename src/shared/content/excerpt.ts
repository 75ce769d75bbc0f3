import { cutText } from '../utils/cut-text'
import { collapseWhitespace } from './collapse-whitespace'
import { currentMentionLabel, type MentionNames } from './entity-mentions'
import { attributesOf, childrenOf, deserialize, isLooseNode } from './rich-content'

const PLANNING_EXCERPT_LENGTH = 420
const CONCEPT_EXCERPT_LENGTH = 90

/** The opening words of a document. What lies beyond the length is never looked at. */
export function getBoundedRichTextExcerpt(
  content: unknown,
  names: MentionNames,
  maxLength: number,
): string {
  if (maxLength <= 0) return ''
  const value = typeof content === 'string' ? deserialize(content) : content
  if (typeof value === 'string') return value === content ? cutText(value, maxLength) : ''
  let excerpt = ''
  for (const piece of piecesOf(value, names)) {
    excerpt += piece
    if (excerpt.length >= maxLength) break
  }
  return cutText(excerpt, maxLength).trim()
}

/** What the planning views show of a segment, kept in its row and renewed with every save. */
export function buildSegmentPlanningProjection(
  content: unknown,
  names: MentionNames,
): { planning_excerpt: string } {
  const excerpt = getBoundedRichTextExcerpt(content, names, PLANNING_EXCERPT_LENGTH)
  return { planning_excerpt: collapseWhitespace(excerpt) }
}

/** What the planning views show of a concept beside a segment that is related to it. */
export const excerptOfConcept = (content: unknown, names: MentionNames): string =>
  collapseWhitespace(getBoundedRichTextExcerpt(content, names, CONCEPT_EXCERPT_LENGTH))

function* piecesOf(value: unknown, names: MentionNames): Generator<string> {
  if (Array.isArray(value)) {
    for (const element of value) yield* piecesOf(element, names)
    return
  }
  if (!isLooseNode(value) || value.type === 'entityHeading' || value.type === 'codeBlock') return
  if (value.type === 'entityMention') {
    yield currentMentionLabel(attributesOf(value), names)
    return
  }
  if (value.type === 'hardBreak') yield '\n'
  if (typeof value.text === 'string') yield value.text
  yield* piecesOf(childrenOf(value), names)
  if (value.type === 'paragraph' || value.type === 'heading') yield '\n\n'
}
