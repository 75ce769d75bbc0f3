import { shortenName } from '../utils/cut-text'
import { collapseWhitespace } from './collapse-whitespace'
import type { MentionNames } from './entity-mentions'
import { safeExtractTextFromContent } from './plain-text'
import { childrenOf, deserialize, isLooseNode } from './rich-content'

const DEFAULT_MAX_LABEL_LENGTH = 80

/** Older notes hold titles that were pasted from a chapter. */
const HEADINGS: readonly unknown[] = ['heading', 'entityHeading']

/**
 * Notes have no title: they are called by their first heading, else by their first words. A number as
 * fallback is the note's id.
 */
export function deriveNoteLabel(
  content: unknown,
  names: MentionNames,
  fallback: string | number = 'Untitled note',
  maxLength = DEFAULT_MAX_LABEL_LENGTH,
): string {
  const value = typeof content === 'string' ? deserialize(content) : content
  const label = collapseWhitespace(firstHeading(value, names) ?? firstLine(content, names) ?? '')
  if (!label) return typeof fallback === 'number' ? `Note #${fallback}` : fallback
  return shortenName(label, maxLength)
}

function firstHeading(value: unknown, names: MentionNames): string | undefined {
  if (!isLooseNode(value)) return undefined
  return childrenOf(value)
    .filter(block => isLooseNode(block) && HEADINGS.includes(block.type))
    .map(heading => safeExtractTextFromContent(heading, names, { keepTitle: true }))
    .find(text => text.trim())
}

function firstLine(content: unknown, names: MentionNames): string | undefined {
  return safeExtractTextFromContent(content, names, { keepTitle: true, blockSeparator: '\n' })
    .split('\n')
    .find(line => line.trim())
}
