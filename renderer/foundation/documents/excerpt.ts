import { collapseWhitespace } from '@shared/content/collapse-whitespace'
import { getEntityMentionLabel, mentionsIn } from '@shared/content/entity-mentions'
import { cutText } from '@shared/content/excerpt'
import { richContentToPlainText } from '@shared/content/plain-text'
import {
  childrenOf,
  type DocumentKind,
  isLooseNode,
  type RichContentAttributes,
} from '@shared/content/rich-content'

export type MentionReference = {
  readonly entityType: DocumentKind
  readonly entityId: number
  readonly labelSnapshot?: string
  readonly displayMode: 'alias' | 'canonical'
  readonly aliasId: number | null
}

/** The name that a mentioned entity has today, once it is known. */
export type MentionLabelResolver = (mention: MentionReference) => string | null | undefined

export const EXCERPT_LENGTH = 180

/** Everything that a document mentions, in its order and as often as it does. */
export function extractEntityMentions(node: unknown): MentionReference[] {
  if (Array.isArray(node)) return node.flatMap(extractEntityMentions)
  return mentionsIn(node).flatMap(attributes => readMention(attributes) ?? [])
}

/** The opening words of a document on one line, title first, cut between two words where it can be. */
export function toExcerpt(
  content: unknown,
  maxLength = EXCERPT_LENGTH,
  resolveLabel?: MentionLabelResolver,
): string {
  const text = collapseWhitespace(
    typeof content === 'string' ? content : textOf(openingOf(content, maxLength), resolveLabel),
  )
  if (text.length <= maxLength) return text
  const cut = cutText(text, maxLength).trimEnd()
  const lastSpace = cut.lastIndexOf(' ')
  return `${lastSpace > maxLength / 2 ? cut.slice(0, lastSpace) : cut}...`
}

/** The first blocks of a document: enough for an excerpt of this length, whatever its mentions are called. */
export function openingOf(document: unknown, maxLength: number): unknown {
  if (!isLooseNode(document) || document.type !== 'doc') return document
  const blocks = childrenOf(document)
  let length = 0
  const last = blocks.findIndex(block => {
    length += collapseWhitespace(richContentToPlainText(block, { mentionLabel: () => '.' })).length
    return length > maxLength
  })
  return last < 0 ? document : { ...document, content: blocks.slice(0, last + 1) }
}

function textOf(document: unknown, resolveLabel?: MentionLabelResolver): string {
  return richContentToPlainText(document, {
    keepTitle: true,
    blockSeparator: ' ',
    mentionLabel: attributes => {
      const mention = readMention(attributes)
      const canonical = mention && resolveLabel?.(mention)
      return getEntityMentionLabel(attributes, { canonical })
    },
  })
}

function readMention(attributes: RichContentAttributes): MentionReference | null {
  const { entityType, entityId, labelSnapshot, displayMode, aliasId } = attributes
  if (entityType !== 'concept' && entityType !== 'segment') return null
  if (typeof entityId !== 'number') return null
  return {
    entityType,
    entityId,
    ...(typeof labelSnapshot === 'string' && { labelSnapshot }),
    displayMode: displayMode === 'alias' ? 'alias' : 'canonical',
    aliasId: typeof aliasId === 'number' ? aliasId : null,
  }
}
