import { getEntityMentionLabel, plainEntityLinkTarget } from './entity-mentions'
import {
  attributesOf,
  childrenOf,
  emptyParagraph,
  isLooseNode,
  type LooseNode,
  type RichContentMark,
  type RichContentNode,
} from './rich-content'

const UNTITLED = 'Untitled'

export function titleDocument(title: string): RichContentNode {
  const heading = { type: 'entityHeading', ...(title && { content: [textNode(title)] }) }
  return { type: 'doc', content: [heading, emptyParagraph] }
}

/** A document whose first block is a title of plain text. No block of the text is ever dropped. */
export function normalizeTitleDocument(value: unknown, fallbackTitle: string): RichContentNode {
  const [first, ...rest] = blocksOf(value)
  const hasTitle = isEntityHeading(first)
  const heading = hasTitle ? normalizeHeading(first, fallbackTitle) : newHeading(fallbackTitle)
  return documentOf(value, [heading, ...bodyOrParagraph(hasTitle ? rest : blocksOf(value))])
}

export function withTitle(value: unknown, title: string): RichContentNode {
  const document = normalizeTitleDocument(value, title)
  const [heading, ...body] = document.content ?? []
  const renamed = { ...heading, type: 'entityHeading', content: [textNode(titleOr(title))] }
  return { ...document, content: [renamed, ...body] }
}

/** Null for a document that begins with something else than a heading with words. */
export function withHeadingAsTitle(value: RichContentNode): RichContentNode | null {
  const { content = [] } = value
  const first = content.findIndex(({ type, content }) => type !== 'paragraph' || content?.length)
  const heading = content[first]
  if (heading?.type !== 'heading' || !titleTextNodes(heading).some(({ text }) => text?.trim()))
    return null
  const { textAlign } = attributesOf(heading)
  const title = normalizeHeading({ ...heading, attrs: textAlign ? { textAlign } : undefined }, '')
  return documentOf(value, [title, ...bodyOrParagraph(content.slice(first + 1))])
}

export function getTitleFromDocument(value: unknown, fallbackTitle: string): string {
  const first = blocksOf(value)[0]
  const words = isEntityHeading(first) ? titleTextNodes(first).map(({ text }) => text) : []
  const title = words.join('').trim()
  return title || titleOr(fallbackTitle)
}

export function withoutLeadingTitle(value: unknown): RichContentNode {
  const blocks = blocksOf(value)
  return documentOf(value, bodyOrParagraph(isEntityHeading(blocks[0]) ? blocks.slice(1) : blocks))
}

function normalizeHeading(heading: LooseNode, fallbackTitle: string): LooseNode {
  const title = titleTextNodes(heading)
  const isBlank = !title.some(node => node.text?.trim())
  return {
    type: 'entityHeading',
    ...(isLooseNode(heading.attrs) && { attrs: { ...heading.attrs } }),
    content: isBlank ? [textNode(titleOr(fallbackTitle))] : title,
  }
}

function newHeading(title: string): LooseNode {
  return { type: 'entityHeading', content: [textNode(titleOr(title))] }
}

/**
 * Mentions in a title become the words they show: a name has to read the same everywhere. A link to the
 * entity goes with them, for the next save would make a mention of it again.
 */
function titleTextNodes(node: unknown): RichContentNode[] {
  if (!isLooseNode(node)) return []
  const isMarked = Array.isArray(node.marks) && !plainEntityLinkTarget(node.marks)
  const marks = isMarked && { marks: node.marks as RichContentMark[] }
  if (node.type === 'entityMention') {
    return [{ ...textNode(getEntityMentionLabel(attributesOf(node))), ...marks }]
  }
  if (node.type === 'text' && typeof node.text === 'string') {
    return node.text ? [{ ...textNode(node.text), ...marks }] : []
  }
  // a name has one line
  if (node.type === 'hardBreak') return [textNode(' ')]
  return childrenOf(node).flatMap(titleTextNodes)
}

function documentOf(value: unknown, content: readonly unknown[]): RichContentNode {
  const members = isLooseNode(value) ? value : {}
  // The blocks are the ones the document had: whatever they hold is kept, and checked elsewhere.
  return { ...members, type: 'doc', content: content as readonly RichContentNode[] }
}

function blocksOf(value: unknown): readonly unknown[] {
  return isLooseNode(value) ? childrenOf(value) : []
}

function bodyOrParagraph(blocks: readonly unknown[]): readonly unknown[] {
  return blocks.length > 0 ? blocks : [emptyParagraph]
}

function isEntityHeading(value: unknown): value is LooseNode {
  return isLooseNode(value) && value.type === 'entityHeading'
}

function titleOr(title: string): string {
  return title.trim() || UNTITLED
}

function textNode(text: string): RichContentNode {
  return { type: 'text', text }
}
