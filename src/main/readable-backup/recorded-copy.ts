import { getDb } from '@main/db/database'
import { documentBranchesTable, documentRevisionsTable } from '@shared/db/schemas/document-history'
import type { LinkSource } from '@shared/documents/link-source'
import { and, desc, eq } from 'drizzle-orm'
import type { ExportDocument } from './export-document'
import type { Manifest, ManifestEntry } from './manifest'
import { entityKey, type QueueItem } from './queue'

const { uuid, content_hash } = documentRevisionsTable

/** What the manifest says of a document's last copy. */
export function findRecordedCopy(
  { entities }: Manifest,
  item: QueueItem,
  document: ExportDocument,
): ManifestEntry | undefined {
  const early = entities[entityKey(item)]
  const isOurs = early && (early.contentHash === document.contentHash || hasHad(early.contentHash))
  return entities[document.uuid] ?? (isOurs ? early : undefined)
}

const hasHad = (contentHash: string) =>
  getDb()
    .select({ uuid })
    .from(documentRevisionsTable)
    .where(eq(content_hash, contentHash))
    .get() !== undefined

/**
 * Whether this workspace has had the text of a copy. One that went back to a backup has not, nor has an
 * old copy of the workspace: the file may be all that is left of the newer text.
 */
export const hasHadCopiedText = ({ revision }: ManifestEntry): boolean =>
  !revision ||
  getDb().select({ uuid }).from(documentRevisionsTable).where(eq(uuid, revision)).get() !==
    undefined

/** Notes have no history of their own; the newest revision of any text stands in for one. */
export function readNewestRevision({ type, id }: LinkSource): string | null {
  const { is_primary, segment_id, concept_id, head_id } = documentBranchesTable
  const owner = type === 'segment' ? segment_id : concept_id
  const newest =
    type === 'note'
      ? getDb()
          .select({ uuid })
          .from(documentRevisionsTable)
          .orderBy(desc(documentRevisionsTable.id))
      : getDb()
          .select({ uuid })
          .from(documentRevisionsTable)
          .innerJoin(documentBranchesTable, eq(head_id, documentRevisionsTable.id))
          .where(and(eq(owner, id), eq(is_primary, true)))
  return newest.limit(1).get()?.uuid ?? null
}
