import { currentMentionLabel, type MentionNames } from './entity-mentions'
import { attributesOf, deserialize, isLooseNode, type LooseNode } from './rich-content'
import { withoutLeadingTitle } from './title'
import { countWords } from './word-count'

export type PlainTextOptions = {
  /** Stands between blocks; two line feeds when absent. */
  readonly blockSeparator?: string
  readonly keepTitle?: boolean
  readonly skipCode?: boolean
}

type Reading = PlainTextOptions & { readonly names: MentionNames }

/** JSON of a document, or of none. To parse words only to see that they are none would take longer than to find them. */
const MAY_BE_STORED = /^\s*(?:[{[]|null)/

const INLINE_TYPES: readonly unknown[] = ['text', 'hardBreak', 'entityMention']

/**
 * The words of a document, and nothing else. Read straight from the JSON, so that documents with
 * nodes this program does not know keep their text.
 */
export function richContentToPlainText(
  value: unknown,
  names: MentionNames,
  options: PlainTextOptions = {},
): string {
  const isDocument = isLooseNode(value) && value.type === 'doc'
  return textOf(isDocument && !options.keepTitle ? withoutLeadingTitle(value) : value, {
    ...options,
    names,
  })
}

/** Takes whatever a column holds: JSON text, a parsed value, or plain text from older rows. */
export function safeExtractTextFromContent(
  content: unknown,
  names: MentionNames,
  options?: PlainTextOptions,
): string {
  if (typeof content !== 'string') return richContentToPlainText(content, names, options)
  if (!MAY_BE_STORED.test(content)) return content
  const value = deserialize(content)
  // a column without a document holds either NULL or the text "null"
  if (value === null) return ''
  return typeof value === 'object' ? richContentToPlainText(value, names, options) : content
}

export function countWordsInContent(content: unknown): number {
  return countWords(safeExtractTextFromContent(content, 'asWritten'))
}

function textOf(value: unknown, options: Reading): string {
  if (Array.isArray(value)) return joinBlocks(value, options)
  if (!isLooseNode(value)) return ''
  switch (value.type) {
    case 'text':
      return typeof value.text === 'string' ? value.text : ''
    case 'hardBreak':
      return '\n'
    case 'entityMention':
      return currentMentionLabel(attributesOf(value), options.names)
    case 'codeBlock':
      return options.skipCode ? '' : textOfChildren(value, options)
    case 'entityHeading':
      return options.keepTitle ? textOfChildren(value, options) : ''
    default:
      return textOfChildren(value, options)
  }
}

function textOfChildren({ content }: LooseNode, options: Reading): string {
  if (!Array.isArray(content)) return ''
  const isTextBlock = content.every(
    child => isLooseNode(child) && INLINE_TYPES.includes(child.type),
  )
  if (!isTextBlock) return joinBlocks(content, options)
  return content.map(child => textOf(child, options)).join('')
}

function joinBlocks(blocks: readonly unknown[], options: Reading): string {
  return blocks
    .map(block => textOf(block, options))
    .filter(text => text !== '')
    .join(options.blockSeparator ?? '\n\n')
}
