import { withoutBrokenCharacters } from '@shared/content/broken-characters'
import { collapseWhitespace } from '@shared/content/collapse-whitespace'
import { getEntityMentionLabel } from '@shared/content/entity-mentions'
import {
  attributesOf,
  childrenOf,
  deserialize,
  hasMark,
  isLooseNode,
  type LooseNode,
} from '@shared/content/rich-content'
import { type ExternalUrl, externalUrlOrNull } from './external-url'

export type ExtractedExternalLink = ExternalUrl & {
  readonly externalLinkId: number | null
  readonly title: string
  readonly linkText: string
  readonly context: string
}

type Piece = { readonly text: string; readonly links: readonly LooseNode[] }

const CONTEXT_LENGTH = 80

const LINES: readonly unknown[] = ['paragraph', 'heading', 'entityHeading', 'detailsSummary']

/** Every use of an external link in a document, in order: one for each text that carries the mark. */
export function extractExternalLinksFromContent(content: unknown): ExtractedExternalLink[] {
  const document = typeof content === 'string' ? deserialize(content) : content
  if (!hasMark(document, 'link')) return []
  const pieces = piecesOf(document)
  const text = pieces.map(piece => piece.text).join('')
  const links: ExtractedExternalLink[] = []
  let start = 0
  for (const piece of pieces) {
    const end = start + piece.text.length
    for (const mark of piece.links) {
      const link = readLinkMark(mark, piece.text)
      if (link) links.push({ ...link, context: contextOf(text, start, end) })
    }
    start = end
  }
  return links
}

/** The id of a project's link as marks hold it: as text, or in some documents as a number. */
export function readExternalLinkId(mark: LooseNode): number | null {
  const id = attributesOf(mark)['data-external-link-id']
  if (typeof id === 'number') return id
  return typeof id === 'string' && /^\d+$/.test(id) ? Number(id) : null
}

function piecesOf(node: unknown): Piece[] {
  if (!isLooseNode(node)) return []
  if (node.type === 'text' && typeof node.text === 'string') {
    const marks = Array.isArray(node.marks) ? node.marks.filter(isLooseNode) : []
    return [{ text: node.text, links: marks.filter(mark => mark.type === 'link') }]
  }
  if (node.type === 'entityMention') {
    return [{ text: getEntityMentionLabel(attributesOf(node)), links: [] }]
  }
  const pieces = childrenOf(node).flatMap(piecesOf)
  const endsLine = LINES.includes(node.type)
  if (endsLine && Array.isArray(node.content)) pieces.push({ text: ' ', links: [] })
  return pieces
}

function readLinkMark(mark: LooseNode, text: string) {
  const attributes = attributesOf(mark)
  const address = externalUrlOrNull(attributes.href)
  if (!address) return null
  const linkText = withoutBrokenCharacters(text).trim()
  const title = typeof attributes.title === 'string' ? attributes.title.trim() : ''
  return {
    ...address,
    externalLinkId: readExternalLinkId(mark),
    title: title || linkText || address.domain || address.url,
    linkText,
  }
}

function contextOf(text: string, start: number, end: number): string {
  const context = text.slice(Math.max(0, start - CONTEXT_LENGTH), end + CONTEXT_LENGTH)
  return collapseWhitespace(withoutBrokenCharacters(context))
}
