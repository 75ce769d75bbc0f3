/*
 * Lists, creates, changes and deletes the external links of a project and recounts their uses.
 * Each writing function runs in one transaction, so link row, document texts and counts are kept
 * or rolled back together. A change or deletion first goes through the texts by way of
 * propagateExternalLinkChangeInDatabase and then to the row, and the rewritten documents are
 * handed back to the caller. The recount goes the other way and derives the occurrences from the
 * texts.
 */
import { getDb, inTransaction, type Transaction } from '@main/db/database'
import { isOfLiveOwner } from '@main/db/live-rows'
import { findStoredTexts } from '@main/db/stored-texts'
import { now } from '@shared/db/columns'
import { externalLinkOccurrencesTable, projectExternalLinksTable } from '@shared/db/schemas/search'
import { LINK_SOURCE_TYPES, type LinkSource } from '@shared/documents/link-source'
import { and, desc, eq, getTableColumns, sql } from 'drizzle-orm'
import {
  type AppExternalLink,
  type ExternalLinkRow,
  toAppExternalLink,
} from '../external-link-index/external-link-record'
import { normalizeExternalUrl } from '../external-link-index/external-url'
import {
  type ExternalLinkInput,
  findLinkByAddress,
  getOrCreateExternalLinkInDatabase,
} from '../external-link-index/find-or-create-link'
import { refreshLinkUsage } from '../external-link-index/link-usage'
import { updateExternalLinks } from '../external-link-index/update-external-links'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { propagateExternalLinkChangeInDatabase } from './propagate-link-change'

/** The documents whose text was rewritten: open editors have to take it over before they save again. */
type ChangedDocuments = { readonly changedDocuments: readonly LinkSource[] }

export function getProjectExternalLinks(projectId: number): AppExternalLink[] {
  const uses = externalLinkOccurrencesTable
  // Sums for each link the uses whose owner is live. The result replaces the stored usage_count in
  // the select below, because the later key wins, so a deleted document stops counting here
  // without a recount.
  const usage = getDb()
    .select({ sum: sql`coalesce(sum(${uses.occurrence_count}), 0)` })
    .from(uses)
    .where(
      and(
        eq(uses.external_link_id, projectExternalLinksTable.id),
        isOfLiveOwner(uses.source_type, uses.source_id),
      ),
    )
  return getDb()
    .select({
      ...getTableColumns(projectExternalLinksTable),
      usage_count: sql<number>`(${usage})`,
    })
    .from(projectExternalLinksTable)
    .where(eq(projectExternalLinksTable.project_id, projectId))
    .orderBy(desc(projectExternalLinksTable.updated_at), desc(projectExternalLinksTable.id))
    .all()
    .map(toAppExternalLink)
}

export function createExternalLink({
  projectId,
  ...link
}: ExternalLinkInput & { readonly projectId: number }): AppExternalLink {
  return inTransaction(transaction => {
    const row = getOrCreateExternalLinkInDatabase(transaction, projectId, link)
    touchProjectInDatabase(projectId, transaction)
    return toAppExternalLink(row)
  })
}

export function updateExternalLink(
  id: number,
  changes: Partial<ExternalLinkInput>,
): AppExternalLink & ChangedDocuments {
  return inTransaction(transaction => {
    const link = findLink(transaction, id)
    if (!link) throw new Error(`External link with id ${id} not found`)
    // Input is checked before the first write: a bad address, a blank title or an address taken by
    // another link throws and leaves texts and row as they were.
    const values = readChanges(changes)
    if (values.normalized_url) assertFreeAddress(transaction, link, values.normalized_url)
    // Fields left out of the changes fall back to the stored row, so a change of the note alone
    // passes on the old url and title.
    const { url, title } = { ...link, ...values }
    const changedDocuments = propagateExternalLinkChangeInDatabase(transaction, link, {
      url,
      title,
    })
    transaction
      .update(projectExternalLinksTable)
      .set({ ...values, updated_at: now })
      .where(eq(projectExternalLinksTable.id, id))
      .run()
    touchProjectInDatabase(link.project_id, transaction)
    refreshLinkUsage(transaction, link.project_id)
    // Read once more, since the update and the recount have changed the row after link was loaded.
    return { ...toAppExternalLink(findLink(transaction, id)!), changedDocuments }
  })
}

/** The words of a deleted link stay where they are. */
export function deleteExternalLink(id: number): ChangedDocuments {
  return inTransaction(transaction => {
    const link = findLink(transaction, id)
    // Deleting an unknown id is not an error, in contrast to changing one.
    if (!link) return { changedDocuments: [] }
    // null in place of a new url and title takes the mark off the words.
    const changedDocuments = propagateExternalLinkChangeInDatabase(transaction, link, null)
    transaction.delete(projectExternalLinksTable).where(eq(projectExternalLinksTable.id, id)).run()
    touchProjectInDatabase(link.project_id, transaction)
    return { changedDocuments }
  })
}

/** Makes room for a deleted link that comes back: a project has each address once. Returns the note of the newer link. */
export const replaceNewerLink = (
  link: Pick<ExternalLinkRow, 'id' | 'project_id' | 'normalized_url'>,
): string | null =>
  inTransaction(transaction => {
    const newer = findLinkByAddress(transaction, link.project_id, link.normalized_url)
    // null can mean that there was no other link, or that the newer one had no note. A link found
    // under its own id is left alone.
    if (!newer || newer.id === link.id) return null
    const { id } = projectExternalLinksTable
    transaction.delete(projectExternalLinksTable).where(eq(id, newer.id)).run()
    return newer.note
  })

/** Records the uses of all links anew, from the texts themselves. */
export function syncProjectExternalLinks(projectId: number): void {
  inTransaction(transaction => {
    const documents = findStoredTexts(transaction, projectId, '"link"', {
      types: LINK_SOURCE_TYPES,
    })
    // The loop over documents reaches just those that hold a link, so owners recorded earlier but
    // no longer among them have to be cleared separately.
    const keys = new Set(documents.map(keyOf))
    for (const source of readRecordedSources(transaction, projectId)) {
      if (!keys.has(keyOf(source))) removeUsesOf(transaction, projectId, source)
    }
    for (const { type, id, content } of documents) {
      updateExternalLinks(transaction, projectId, { type, id }, content)
    }
    // Needed for the whole project: removeUsesOf does not touch counts, and updateExternalLinks
    // skips the recount where nothing changed.
    refreshLinkUsage(transaction, projectId)
  })
}

function findLink(transaction: Transaction, id: number): ExternalLinkRow | undefined {
  return transaction
    .select()
    .from(projectExternalLinksTable)
    .where(eq(projectExternalLinksTable.id, id))
    .get()
}

/**
 * undefined leaves a field out of the result and so unchanged. A title must have text left after
 * trimming, whereas a null or blank note clears the note. normalized_url is set along with url, so
 * the two change together.
 */
function readChanges({ url, title, note }: Partial<ExternalLinkInput>) {
  const address = url === undefined ? null : normalizeExternalUrl(url)
  const newTitle = title?.trim()
  if (newTitle === '' || title === null) throw new Error('Title is required')
  return {
    ...(address && { ...address, normalized_url: address.url }),
    ...(newTitle && { title: newTitle }),
    ...(note !== undefined && { note: note?.trim() || null }),
  }
}

function assertFreeAddress(transaction: Transaction, link: ExternalLinkRow, address: string): void {
  const holder = findLinkByAddress(transaction, link.project_id, address)
  // The link's own address does not count as taken, so saving it unchanged passes.
  if (holder && holder.id !== link.id) {
    throw new Error('An external link with this URL already exists')
  }
}

/**
 * The type is part of the key because ids of different types can coincide: segment 5 and note 5
 * give "segment:5" and "note:5".
 */
const keyOf = ({ type, id }: LinkSource) => `${type}:${id}`

function readRecordedSources(transaction: Transaction, projectId: number): LinkSource[] {
  return transaction
    .selectDistinct({
      type: externalLinkOccurrencesTable.source_type,
      id: externalLinkOccurrencesTable.source_id,
    })
    .from(externalLinkOccurrencesTable)
    .where(eq(externalLinkOccurrencesTable.project_id, projectId))
    .all()
}

function removeUsesOf(transaction: Transaction, projectId: number, source: LinkSource): void {
  transaction
    .delete(externalLinkOccurrencesTable)
    .where(
      and(
        eq(externalLinkOccurrencesTable.project_id, projectId),
        eq(externalLinkOccurrencesTable.source_type, source.type),
        eq(externalLinkOccurrencesTable.source_id, source.id),
      ),
    )
    .run()
}
