/*
 * Brings the occurrence rows of one document in line with the links in its text. The links are
 * extracted, resolved to link ids of the project and merged into one usage per link, then compared
 * with the stored rows. Equal sets end the work there; otherwise the document's rows are replaced
 * and the counts of the links involved are refreshed. It all runs in the caller's transaction, so
 * a failure can undo the steps together.
 */
import type { Transaction } from '@main/db/database'
import { preparedQuery } from '@main/db/prepared-query'
import { chunksOf } from '@main/utils/chunks'
import { externalLinkOccurrencesTable, projectExternalLinksTable } from '@shared/db/schemas/search'
import type { LinkSource } from '@shared/documents/link-source'
import { and, eq, sql } from 'drizzle-orm'
import {
  type ExtractedExternalLink,
  extractExternalLinksFromContent,
} from './extract-external-links'
import { findLinkByAddress, insertLink } from './find-or-create-link'
import { refreshLinkUsage } from './link-usage'

type Usage = {
  readonly link_text: string
  readonly context: string
  readonly occurrence_count: number
}

/**
 * Makes the recorded uses of external links those of a document. Returns whether anything had to
 * change. Links that the project does not know yet are added, known ones keep what the writer says of
 * them.
 */
export function updateExternalLinks(
  transaction: Transaction,
  projectId: number,
  source: LinkSource,
  content: unknown,
): boolean {
  const found = extractExternalLinksFromContent(content)
  const place = { projectId, type: source.type, id: source.id }
  const stored = storedUsages(transaction).all(place)
  if (found.length === 0 && stored.length === 0) return false

  // Keyed by link id, so two marks of link 7 and one of link 9 give two usages, with counts 2 and
  // 1.
  const usages = new Map<number, Usage>()
  for (const occurrence of found) {
    const linkId = resolveLink(transaction, projectId, occurrence)
    usages.set(linkId, withOccurrence(usages.get(linkId), occurrence))
  }
  // Equal sizes alone would miss a swapped link, and the row check alone a link added to the text.
  const isSame =
    stored.length === usages.size &&
    stored.every(row => isSameUsage(row, usages.get(row.external_link_id)))
  if (isSame) return false

  deleteStored(transaction).run(place)
  const rows = [...usages].map(([external_link_id, usage]) => ({
    project_id: projectId,
    external_link_id,
    source_type: source.type,
    source_id: source.id,
    ...usage,
  }))
  for (const chunk of chunksOf(rows, 1000)) {
    transaction.insert(externalLinkOccurrencesTable).values(chunk).run()
  }
  // Former links are included because one that vanished from the text needs its count lowered too.
  const touchedIds = new Set([...stored.map(row => row.external_link_id), ...usages.keys()])
  refreshLinkUsage(transaction, projectId, [...touchedIds])
  return true
}

const isOfSource = and(
  eq(externalLinkOccurrencesTable.project_id, sql.placeholder('projectId')),
  eq(externalLinkOccurrencesTable.source_type, sql.placeholder('type')),
  eq(externalLinkOccurrencesTable.source_id, sql.placeholder('id')),
)

const storedUsages = preparedQuery(database =>
  database.select().from(externalLinkOccurrencesTable).where(isOfSource),
)

const deleteStored = preparedQuery((database: Transaction) =>
  database.delete(externalLinkOccurrencesTable).where(isOfSource),
)

/** A mark copied from another project names a link that is unknown here: its address decides. */
function resolveLink(
  transaction: Transaction,
  projectId: number,
  occurrence: ExtractedExternalLink,
): number {
  const named =
    occurrence.externalLinkId === null
      ? undefined
      : transaction
          .select({ id: projectExternalLinksTable.id })
          .from(projectExternalLinksTable)
          .where(
            and(
              eq(projectExternalLinksTable.id, occurrence.externalLinkId),
              eq(projectExternalLinksTable.project_id, projectId),
            ),
          )
          .get()
  // A new link takes the occurrence's title; for a known one the title is not passed on at all.
  const known = named ?? findLinkByAddress(transaction, projectId, occurrence.url)
  return (known ?? insertLink(transaction, projectId, occurrence, occurrence.title)).id
}

/**
 * The first non-empty text and context win, since || also passes over empty strings; the count
 * rises by one with each call.
 */
function withOccurrence(usage: Usage | undefined, occurrence: ExtractedExternalLink): Usage {
  return {
    link_text: usage?.link_text || occurrence.linkText,
    context: usage?.context || occurrence.context,
    occurrence_count: (usage?.occurrence_count ?? 0) + 1,
  }
}

/**
 * An undefined usage already fails the first comparison, because the stored text is a string, so
 * the later reads are reached with a usage present.
 */
function isSameUsage(stored: Usage, usage: Usage | undefined): boolean {
  return (
    stored.link_text === usage?.link_text &&
    stored.context === usage.context &&
    stored.occurrence_count === usage.occurrence_count
  )
}
