import { setImmediate as nextTurn } from 'node:timers/promises'
import { getCurrentNames } from '@main/api/entity-links/current-names'
import { extractLinksFromContent } from '@main/api/entity-links/extract-entity-links'
import { listOutdatedAmong } from '@main/api/entity-links/outdated-links'
import { getDb } from '@main/db/database'
import { readStoredText } from '@main/db/stored-texts'
import { currentMentionLabel, relabelMentions } from '@shared/content/entity-mentions'
import { readStoredDocument } from '@shared/content/read-stored-document'
import type { RichContentNode } from '@shared/content/rich-content'
import type { LinkSource } from '@shared/documents/link-source'
import { getBacklinks } from './get-backlinks'
import { getOutgoingLinks } from './get-outgoing-links'

type Ends = {
  readonly source: LinkSource
  readonly target: { readonly type: string; readonly id: number }
}

const keyOf = ({ type, id }: LinkSource) => `${type}:${id}`

/**
 * The links with the words around them as they read today. After a rename, the texts that mention it have
 * to be indexed anew, and any of their quotes can hold the older name; earlier versions stored such names,
 * too. Only those texts are read, one at a time, so that a save need not wait for a thousand.
 */
async function withCurrentQuotes<Link extends { readonly context: string }>(
  projectId: number,
  links: readonly Link[],
  endsOf: (link: Link) => Ends,
): Promise<Link[]> {
  if (links.length === 0) return []
  const names = getCurrentNames(projectId)
  const aliases = Object.values(names.alias)
  const sources = links.map(link => endsOf(link).source)
  const outdated = new Set(listOutdatedAmong(projectId, sources).map(keyOf))
  const reread = new Map<string, ReturnType<typeof extractLinksFromContent>>()
  const linksOf = (source: LinkSource) => {
    const key = keyOf(source)
    const document = reread.has(key) ? null : readDocument(source)
    if (document) {
      const named = relabelMentions(document, mention => currentMentionLabel(mention, names))
      reread.set(key, extractLinksFromContent(named))
    }
    return reread.get(key) ?? []
  }
  const isCurrent = ({ context }: Link, { type, id }: Ends['target']) => {
    const name = type === 'concept' || type === 'segment' ? names[type][id] : undefined
    const quote = context.toLowerCase()
    return !name || [name, ...aliases].some(each => each && quote.includes(each.toLowerCase()))
  }
  const quoted: Link[] = []
  for (const link of links) {
    const { source, target } = endsOf(link)
    if (!outdated.has(keyOf(source)) && isCurrent(link, target)) {
      quoted.push(link)
      continue
    }
    const { context } =
      linksOf(source).find(
        ({ targetType, targetId }) => targetType === target.type && targetId === target.id,
      ) ?? link
    quoted.push({ ...link, context })
    await nextTurn()
  }
  return quoted
}

const readDocument = (source: LinkSource) =>
  readStoredDocument(readStoredText(getDb(), source)?.content ?? null) as RichContentNode | null

/** For the list below a document. `getBacklinks` alone will do where nothing is quoted. */
export const getQuotedBacklinks = (projectId: number, targetType: string, targetId: number) =>
  withCurrentQuotes(projectId, getBacklinks(projectId, targetType, targetId), link => ({
    source: { type: link.sourceType, id: link.sourceId },
    target: { type: targetType, id: targetId },
  }))

export const getQuotedOutgoingLinks = (
  projectId: number,
  sourceType: string,
  sourceId: number,
  excludedType?: string | null,
  excludedId?: number | null,
) =>
  withCurrentQuotes(
    projectId,
    getOutgoingLinks(projectId, sourceType, sourceId, excludedType, excludedId),
    link => ({
      source: { type: sourceType as LinkSource['type'], id: sourceId },
      target: { type: link.targetType, id: link.targetId },
    }),
  )
