import type { DatabaseReader, Transaction } from '@main/db/database'
import { now } from '@shared/db/columns'
import { projectExternalLinksTable } from '@shared/db/schemas/search'
import { and, eq } from 'drizzle-orm'
import type { ExternalLinkRow } from './external-link-record'
import { type ExternalUrl, normalizeExternalUrl } from './external-url'

export type ExternalLinkInput = {
  readonly url: string
  readonly title?: string | null
  readonly note?: string | null
  /** The title is only an offer, for a link that is new. */
  readonly keepsTitle?: boolean
}

/** What the writer enters about an address: a link the project already knows is brought up to date. */
export function getOrCreateExternalLinkInDatabase(
  transaction: Transaction,
  projectId: number,
  { url, title, note, keepsTitle }: ExternalLinkInput,
): ExternalLinkRow {
  const address = normalizeExternalUrl(url)
  const known = findLinkByAddress(transaction, projectId, address.url)
  if (!known) return insertLink(transaction, projectId, address, title, note)
  return transaction
    .update(projectExternalLinksTable)
    .set({
      ...address,
      ...(!keepsTitle && title?.trim() && { title: title.trim() }),
      ...(note !== undefined && { note: note?.trim() || null }),
      updated_at: now,
    })
    .where(eq(projectExternalLinksTable.id, known.id))
    .returning()
    .get()
}

export function findLinkByAddress(
  database: DatabaseReader,
  projectId: number,
  normalizedUrl: string,
): ExternalLinkRow | undefined {
  return database
    .select()
    .from(projectExternalLinksTable)
    .where(
      and(
        eq(projectExternalLinksTable.project_id, projectId),
        eq(projectExternalLinksTable.normalized_url, normalizedUrl),
      ),
    )
    .get()
}

export function insertLink(
  transaction: Transaction,
  projectId: number,
  { url, domain }: ExternalUrl,
  title?: string | null,
  note?: string | null,
): ExternalLinkRow {
  return transaction
    .insert(projectExternalLinksTable)
    .values({
      project_id: projectId,
      title: title?.trim() || domain || url,
      url,
      normalized_url: url,
      domain,
      note: note?.trim() || null,
    })
    .returning()
    .get()
}
