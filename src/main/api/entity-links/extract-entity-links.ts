/*
 * Reads out of a rich text tree which concepts, segments, notes and images it points at, with a
 * short quote for each. A recursive walk turns the outermost text block into pieces of text, some
 * with a target, and cuts the quote around each such piece from the joined text. Images are picked
 * up by the same walk, but quote their alt text. The occurrences are merged by target at the end.
 * Nodes are checked as they are read, since the document arrives untyped, and what does not fit is
 * passed over.
 */
import { withoutBrokenCharacters } from '@shared/content/broken-characters'
import { buildEntityHref, parseEntityHref } from '@shared/content/entity-href'
import { mentionsIn, nameInSentence } from '@shared/content/entity-mentions'
import {
  attributesOf,
  childrenOf,
  hasMark,
  isLooseNode,
  type LooseNode,
} from '@shared/content/rich-content'

export type ExtractedEntityLink = {
  readonly targetType: 'concept' | 'segment' | 'note' | 'image'
  readonly targetId: number
  /** The words around the first occurrence. */
  readonly context: string
  readonly occurrenceCount: number
}

/**
 * Asks for no more than `get`, so that a plain Map serves as well as a lookup that loads on
 * demand.
 */
export type ImageIdLookup = { readonly get: (url: string) => number | undefined }

type Target = Pick<ExtractedEntityLink, 'targetType' | 'targetId'>

type Occurrence = Target & { readonly context: string }

/**
 * A stretch of a block's text. Words without a target are kept too, because the offsets of the
 * others are counted through them.
 */
type Piece = { readonly text: string; readonly target: Target | null }

/**
 * Counted in UTF-16 units, on each side of the link.
 */
const CONTEXT_LENGTH = 40

/** Where a cut context may give up a broken word. */
const WORD_MARGIN = 10

/**
 * Only the outermost of these is quoted: a paragraph in a list item belongs to the item's text.
 */
const CONTEXT_BLOCKS: readonly unknown[] = ['paragraph', 'heading', 'listItem', 'blockquote']

const NOTE_LINK_PATTERN = /^\/notes\/(\d+)$/

/** What a document mentions, links to and shows: one entry for each target, in order of appearance. */
export function extractLinksFromContent(
  document: unknown,
  imageIdByUrl: ImageIdLookup = new Map(),
): ExtractedEntityLink[] {
  const links = new Map<string, ExtractedEntityLink>()
  for (const { targetType, targetId, context } of occurrencesIn(document, false, imageIdByUrl)) {
    const key = `${targetType}:${targetId}`
    const known = links.get(key)
    // Setting a known key again keeps its place in the Map, which preserves the order of first
    // appearance. A later context is taken only while the earlier one is empty.
    links.set(key, {
      targetType,
      targetId,
      context: known?.context || context,
      occurrenceCount: (known?.occurrenceCount ?? 0) + 1,
    })
  }
  return [...links.values()]
}

function occurrencesIn(
  node: unknown,
  isInsideBlock: boolean,
  imageIdByUrl: ImageIdLookup,
): readonly Occurrence[] {
  if (!isLooseNode(node)) return []
  const isBlock = !isInsideBlock && CONTEXT_BLOCKS.includes(node.type)
  // The walk goes on below a quoted block, for the images in it, but the flag keeps its text from
  // being read a second time. A block's mentions and links come before its images.
  return [
    ...(isBlock ? extractLinksFromBlock(node) : []),
    ...(node.type === 'image' ? imageOccurrence(node, imageIdByUrl) : []),
    ...childrenOf(node).flatMap(child =>
      occurrencesIn(child, isInsideBlock || isBlock, imageIdByUrl),
    ),
  ]
}

function imageOccurrence(node: LooseNode, imageIdByUrl: ImageIdLookup): Occurrence[] {
  const { imageId, src, alt } = attributesOf(node)
  const knownId = typeof imageId === 'number' ? imageId : undefined
  // A numeric imageId wins over src, even when it is 0, which then counts as no image.
  const targetId = knownId ?? (typeof src === 'string' ? imageIdByUrl.get(src) : undefined)
  if (!targetId) return []
  const context = typeof alt === 'string' ? withoutBrokenCharacters(alt).trim() : ''
  return [{ targetType: 'image', targetId, context: context || 'Image block' }]
}

function extractLinksFromBlock(block: LooseNode): Occurrence[] {
  // most blocks are words alone
  if (mentionsIn(block).length === 0 && !hasMark(block, 'link')) return []
  const pieces = childrenOf(block).flatMap(piecesOf)
  const text = pieces.map(piece => piece.text).join('')
  const occurrences: Occurrence[] = []
  let start = 0
  for (const piece of pieces) {
    const end = start + piece.text.length
    // The context is cut by offset, not by searching for the name, so a name that occurs twice in
    // a block gets the right surroundings each time.
    if (piece.target) occurrences.push({ ...piece.target, context: contextOf(text, start, end) })
    start = end
  }
  return occurrences
}

/**
 * Flattens whatever is nested in a block into pieces in reading order. Their texts, joined, are
 * the block's text.
 */
function piecesOf(node: unknown): Piece[] {
  if (!isLooseNode(node)) return []
  if (node.type === 'text' && typeof node.text === 'string') {
    return [{ text: node.text, target: linkTarget(node.marks) }]
  }
  const mention = node.type === 'entityMention' ? mentionPiece(node) : null
  return [...(mention ? [mention] : []), ...childrenOf(node).flatMap(piecesOf)]
}

function mentionPiece(node: LooseNode): Piece | null {
  const attributes = attributesOf(node)
  const { entityType, entityId, labelSnapshot, label } = attributes
  if (entityType !== 'concept' && entityType !== 'segment') return null
  if (typeof entityId !== 'number') return null
  const name = [labelSnapshot, label].find(each => typeof each === 'string')
  // A mention with id 0 still adds its words to the context of its neighbours, but is no link
  // itself.
  return {
    text: (name && nameInSentence(name, attributes)) || buildEntityHref(entityType, entityId),
    target: entityId === 0 ? null : { targetType: entityType, targetId: entityId },
  }
}

/** Only the first link counts: a text has one target. */
function linkTarget(marks: unknown): Target | null {
  if (!Array.isArray(marks)) return null
  const link = marks.find(mark => isLooseNode(mark) && mark.type === 'link')
  const href = link && attributesOf(link).href
  if (typeof href !== 'string') return null
  const entity = parseEntityHref(href)
  // An href that is no note path gives 0, which is treated below as no target.
  const noteId = Number(NOTE_LINK_PATTERN.exec(href)?.[1] ?? 0)
  if (entity?.entityId) return { targetType: entity.entityType, targetId: entity.entityId }
  return noteId ? { targetType: 'note', targetId: noteId } : null
}

/** The link with the words around it; a word that the cut broke near the edge goes. */
function contextOf(text: string, start: number, end: number): string {
  // With a link at 58, the slice runs from 18 to 58. If it begins with "r began", the space at
  // index 1 is within the margin and "r" is dropped. Without a space among the first ten
  // characters the broken word stays, so that a long word does not cost most of the quote.
  let before = text.slice(Math.max(0, start - CONTEXT_LENGTH), start)
  if (start > CONTEXT_LENGTH) {
    const space = before.indexOf(' ')
    const isNearEdge = space >= 0 && space < WORD_MARGIN
    before = `...${isNearEdge ? before.slice(space + 1) : before}`
  }
  let after = text.slice(end, end + CONTEXT_LENGTH)
  if (end + CONTEXT_LENGTH < text.length) {
    const space = after.lastIndexOf(' ')
    // The slice is a full 40 long here, so the space must lie beyond index 30; a missing one, at
    // -1, never does.
    const isNearEdge = space > after.length - WORD_MARGIN
    after = `${isNearEdge ? after.slice(0, space) : after}...`
  }
  // Runs after the cuts, since either of them may have split a surrogate pair.
  return withoutBrokenCharacters(before + text.slice(start, end) + after).trim()
}
