import { foldName } from '../search/fold-name'
import { capitalized, uncapitalized } from '../utils/capitalized'
import { buildEntityHref, type ParsedEntityHref, parseEntityHref } from './entity-href'
import {
  attributesOf,
  childrenOf,
  type DocumentKind,
  isLooseNode,
  type LooseNode,
  type RichContentAttributes,
} from './rich-content'

/** The names of today: a mention stores the one of the day when it was made. */
export type LiveMentionLabels = {
  readonly canonical?: string | null
  readonly alias?: string | null
}

/** The names of a project's concepts, segments and aliases, by id. */
export type CurrentNames = Readonly<
  Record<DocumentKind | 'alias', { readonly [id: number]: string | undefined }>
>

/**
 * What the mentions in a text read: names of today, or those that the text stores, which are of the day when they were
 * written. Whatever makes words of a text asks for this, so that nobody shows an old name unawares.
 */
export type MentionNames = CurrentNames | 'asWritten'

export const DOCUMENT_FALLBACK_TITLE = {
  segment: 'Untitled Segment',
  concept: 'Untitled Concept',
} as const satisfies Record<DocumentKind, string>

export function isPlainEntityLinkMark(marks: readonly unknown[]): boolean {
  return marks.length > 0 && marks.every(isLinkMark)
}

export function getEntityMentionLabel(
  attributes: RichContentAttributes | null | undefined,
  live: LiveMentionLabels = {},
): string {
  const candidates = [
    attributes?.displayMode === 'alias' ? live.alias : null,
    live.canonical,
    attributes?.labelSnapshot,
    attributes?.label,
  ]
  const label = candidates.find(candidate => typeof candidate === 'string' && /\S/.test(candidate))
  if (typeof label === 'string') return nameInSentence(label, attributes ?? {})
  return DOCUMENT_FALLBACK_TITLE[attributes?.entityType === 'segment' ? 'segment' : 'concept']
}

const firstWordOf = (name: string) => foldName(name).split(/[ ']/, 1)[0]

/** A name as this mention begins it. A small letter belongs to its word: after a rename, "the City" is "Los Angeles". */
export function nameInSentence(name: string, mention: RichContentAttributes): string {
  if (mention.isCapitalized !== false) return mention.isCapitalized ? capitalized(name) : name
  const isSameWord = firstWordOf(name) === firstWordOf(String(mention.labelSnapshot))
  return isSameWord ? uncapitalized(name) : name
}

/** The English article is small within any sentence. */
export const withSmallArticle = (name: string) => name.replace(/^The(?=\s)/, 'the')

const straight = (words: string) => words.replaceAll('’', "'")

/**
 * A name with the first letter of the words that it replaces. A small one counts if the next word is begun as in the
 * name, and a capital typed if it has another: "inspector R" means it, but "los ang" and "house of" leave them to the name.
 */
export function nameInPlaceOf(words: string, name: string): string {
  const [capital, small] = [capitalized(name), uncapitalized(name)]
  if (words.charAt(0) === capital.charAt(0)) return capital
  const isMeant = /\p{Lu}/u.test(words) || !/\p{Lu}/u.test(name.slice(1))
  const isBegun = straight(small).startsWith(straight(words)) && /[\s'’]\S/.test(words)
  if (isBegun && isMeant) return small
  return firstWordOf(words) === 'the' ? withSmallArticle(name) : name
}

/** `isCapitalized` of a mention in place of these words; null where it begins like the name. */
export function writtenCapital(words: string, name: string): boolean | null {
  const shown = nameInPlaceOf(words, name)
  return shown === name ? null : shown === capitalized(name)
}

export function currentMentionLabel(
  attributes: RichContentAttributes | undefined,
  names: MentionNames,
): string {
  if (names === 'asWritten') return getEntityMentionLabel(attributes)
  const { entityType, entityId, aliasId } = attributes ?? {}
  return getEntityMentionLabel(attributes, {
    canonical: names[entityType === 'segment' ? 'segment' : 'concept'][Number(entityId)],
    alias: names.alias[Number(aliasId)],
  })
}

/** The attributes of every mention, in the document's order and as often as it mentions. */
export function mentionsIn(node: unknown): RichContentAttributes[] {
  const mentions: RichContentAttributes[] = []
  const addFrom = (each: unknown) => {
    if (!isLooseNode(each)) return
    if (each.type === 'entityMention') mentions.push(attributesOf(each))
    else childrenOf(each).forEach(addFrom)
  }
  addFrom(node)
  return mentions
}

/** A mention with the label that it shows. If that begins with a capital, the small letter went with an older name. */
export function relabelled(attributes: RichContentAttributes, labelSnapshot: string) {
  const isOutdated =
    attributes.isCapitalized === false && labelSnapshot === capitalized(labelSnapshot)
  return { ...attributes, labelSnapshot, ...(isOutdated && { isCapitalized: null }) }
}

/** The document with other labels on its mentions, for what shows stored labels only. */
export function relabelMentions<Value>(
  node: Value,
  labelOf: (attributes: RichContentAttributes) => string,
): Value {
  if (!isLooseNode(node)) return node
  if (node.type === 'entityMention') {
    const attrs = attributesOf(node)
    return { ...node, attrs: relabelled(attrs, labelOf(attrs)) }
  }
  return Array.isArray(node.content)
    ? { ...node, content: node.content.map(child => relabelMentions(child, labelOf)) }
    : node
}

/**
 * Gives every mention its canonical target, and turns plain links to an entity into mentions. Blocks
 * without either stay the same objects.
 */
export function normalizeEntityMentions(value: unknown): unknown {
  if (!isLooseNode(value)) return value
  if (value.type === 'entityMention') return normalizeMention(value)
  // a summary may hold text only: its links stay links
  if (!Array.isArray(value.content) || value.type === 'detailsSummary') return value
  const children: readonly unknown[] = value.content
  const content = children.map(
    child => mentionFromLinkedText(child) ?? normalizeEntityMentions(child),
  )
  const isSame = content.every((child, at) => child === children[at])
  return isSame ? value : { ...value, content: content.flat() }
}

/** The stored type and id win over the target: it may be stale. */
function normalizeMention(node: LooseNode): LooseNode {
  const attributes = attributesOf(node)
  const target = typeof attributes.href === 'string' ? parseEntityHref(attributes.href) : null
  const entityType = isDocumentKind(attributes.entityType)
    ? attributes.entityType
    : target?.entityType
  const entityId = typeof attributes.entityId === 'number' ? attributes.entityId : target?.entityId
  if (!entityType || !entityId) return node
  return {
    ...node,
    attrs: {
      ...attributes,
      entityType,
      entityId,
      href: buildEntityHref(entityType, entityId),
      labelSnapshot: firstText(attributes.labelSnapshot, attributes.label),
      displayMode: attributes.displayMode === 'alias' ? 'alias' : 'canonical',
      aliasId: typeof attributes.aliasId === 'number' ? attributes.aliasId : null,
    },
  }
}

/** The mention, between the spaces that were linked along with the name. */
function mentionFromLinkedText(node: unknown): LooseNode[] | null {
  if (!isLooseNode(node) || node.type !== 'text' || typeof node.text !== 'string') return null
  const target = Array.isArray(node.marks) ? plainEntityLinkTarget(node.marks) : null
  const name = node.text.trim()
  if (!target || !name || isOwnWording(name, target.title)) return null
  const mention = {
    type: 'entityMention',
    attrs: {
      entityType: target.entityType,
      entityId: target.entityId,
      href: target.href,
      labelSnapshot: name,
      displayMode: 'canonical',
      aliasId: null,
    },
  }
  const [before = '', after = ''] = node.text.split(name)
  return [...blank(before), mention, ...blank(after)]
}

const blank = (text: string): LooseNode[] => (text ? [{ type: 'text', text }] : [])

/**
 * The title of a link is the name of its entity. Other words than the name stay a link: a mention would
 * show the name in their place.
 */
function isOwnWording(text: string, title: unknown): boolean {
  return typeof title === 'string' && title.trim() !== '' && title.trim() !== text
}

type LinkTarget = ParsedEntityHref & { readonly title: unknown }

/** The entity that marked words stand for, when the marks are nothing but a link to it. */
export function plainEntityLinkTarget(marks: readonly unknown[]): LinkTarget | null {
  const link = marks.find(isLinkMark)
  if (!link || !isPlainEntityLinkMark(marks)) return null
  const { href, title } = attributesOf(link)
  const target = typeof href === 'string' ? parseEntityHref(href) : null
  return target && { ...target, title }
}

function isLinkMark(mark: unknown): mark is LooseNode {
  return isLooseNode(mark) && mark.type === 'link'
}

function isDocumentKind(value: unknown): value is DocumentKind {
  return value === 'concept' || value === 'segment'
}

function firstText(...values: readonly unknown[]): string {
  return values.find(value => typeof value === 'string') ?? ''
}
