import { getDb, type Transaction } from '@main/db/database'
import { entityLinksTable as links } from '@shared/db/schemas/search'
import type { DocumentOwner } from '@shared/documents/document-owner'
import type { LinkSource } from '@shared/documents/link-source'
import { and, eq, inArray, isNotNull, isNull, type SQL } from 'drizzle-orm'

/**
 * Notes, within the transaction that changes a name, that the texts which mention it have to be
 * indexed anew. A link without its quote says so, and says it until that is done.
 */
export function markMentionsOutdated(
  transaction: Transaction,
  projectId: number,
  { type, id }: DocumentOwner,
): void {
  transaction
    .update(links)
    .set({ context: null })
    .where(
      and(
        eq(links.project_id, projectId),
        eq(links.target_type, type),
        eq(links.target_id, id),
        isNotNull(links.context),
      ),
    )
    .run()
}

/** The documents with such a link. */
export const listOutdatedSources = (condition?: SQL) =>
  listMentioningSources(and(condition, isNull(links.context)))

export const listOutdatedSegments = (projectId: number): number[] =>
  listOutdatedSources(and(eq(links.project_id, projectId), eq(links.source_type, 'segment'))).map(
    ({ id }) => id,
  )

/** Those that some of these documents may be among: their kinds and ids are looked up apart. */
export const listOutdatedAmong = (projectId: number, sources: readonly LinkSource[]) =>
  listOutdatedSources(
    and(
      eq(links.project_id, projectId),
      inArray(links.source_type, [...new Set(sources.map(({ type }) => type))]),
      inArray(links.source_id, [...new Set(sources.map(({ id }) => id))]),
    ),
  )

/** The documents that mention or link to another one. */
export const listMentioningSources = (condition?: SQL): LinkSource[] =>
  getDb()
    .selectDistinct({ type: links.source_type, id: links.source_id })
    .from(links)
    .where(and(condition, inArray(links.target_type, ['concept', 'segment'])))
    .all()
