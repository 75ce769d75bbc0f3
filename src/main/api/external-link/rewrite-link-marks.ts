/*
 * Rewrites the marks of one external link throughout a rich text document. The walk goes down
 * through `content`, tests each node's marks against the link, and builds new nodes rather than
 * altering the given ones. A flag shared by the inner functions records whether a mark was met,
 * which decides between the new document and null.
 */
import { attributesOf, isLooseNode, type LooseNode } from '@shared/content/rich-content'
import type { ExternalLinkRow } from '../external-link-index/external-link-record'
import { externalUrlOrNull } from '../external-link-index/external-url'
import { readExternalLinkId } from '../external-link-index/extract-external-links'

/** What becomes of a link's marks; null takes them away and leaves the words. */
export type LinkMarkChange = { readonly url: string; readonly title: string } | null

/** The document with the marks of one link changed, or null when it has none of them. */
export function rewriteLinkMarks(
  document: unknown,
  link: Pick<ExternalLinkRow, 'id' | 'normalized_url'>,
  change: LinkMarkChange,
): unknown {
  let hasMarks = false
  const rewriteMark = (mark: unknown): unknown[] => {
    if (!isLooseNode(mark) || !isMarkOfLink(mark, link)) return [mark]
    hasMarks = true
    // An empty list makes `flatMap` drop this mark, while the other marks of the node stay.
    return change ? [withTarget(mark, link.id, change)] : []
  }
  const rewriteNode = (node: unknown): unknown => {
    if (!isLooseNode(node)) return node
    const { marks, content } = node
    const marked = Array.isArray(marks) ? withMarks(node, marks.flatMap(rewriteMark)) : node
    return Array.isArray(content) ? { ...marked, content: content.map(rewriteNode) } : marked
  }
  const rewritten = rewriteNode(document)
  return hasMarks ? rewritten : null
}

function isMarkOfLink(
  mark: LooseNode,
  link: Pick<ExternalLinkRow, 'id' | 'normalized_url'>,
): boolean {
  if (mark.type !== 'link') return false
  // The id wins, so a mark is found even if its address differs; marks without this id are matched
  // by normalized address.
  if (readExternalLinkId(mark) === link.id) return true
  return externalUrlOrNull(attributesOf(mark).href)?.url === link.normalized_url
}

function withMarks(node: LooseNode, marks: readonly unknown[]): LooseNode {
  if (marks.length > 0) return { ...node, marks }
  // The last mark is gone, so the `marks` key goes too, instead of staying as an empty list.
  const { marks: _, ...unmarked } = node
  return unmarked
}

function withTarget(
  mark: LooseNode,
  linkId: number,
  { url, title }: { url: string; title: string },
) {
  // The order matters: the old attributes come first, so that the new target and id replace them
  // and the rest survives.
  const attrs = {
    ...attributesOf(mark),
    href: url,
    title,
    'data-external-link': 'true',
    'data-external-link-id': String(linkId),
  }
  return { ...mark, attrs }
}
