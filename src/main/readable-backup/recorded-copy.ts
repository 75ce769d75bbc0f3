import { getDb } from '@main/db/database'
import { documentBranchesTable, documentRevisionsTable } from '@shared/db/schemas/document-history'
import type { LinkSource } from '@shared/documents/link-source'
import { and, eq, sql } from 'drizzle-orm'
import type { ExportDocument } from './export-document'
import type { Manifest, ManifestEntry } from './manifest'
import { entityKey, type QueueItem } from './queue'

const { id, uuid, branch_id, content_hash } = documentRevisionsTable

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
export function hasHadCopiedText(
  { revision, editedAt = 0, contentHash }: ManifestEntry,
  document: ExportDocument,
): boolean {
  if (editedAt > (document.editedAt ?? 0) && contentHash !== document.contentHash) return false
  if (!revision) return true
  const copied = getDb()
    .select({ id, branch_id })
    .from(documentRevisionsTable)
    .where(eq(uuid, revision))
    .get()
  return copied !== undefined && !isLeftBehind(copied)
}

/** With sync on, a restored backup knows the texts that it replaced, as those that it went back from. */
const isLeftBehind = (copied: { readonly id: number; readonly branch_id: number }) =>
  getDb().get(sql`
    SELECT 1 FROM document_revisions AS replaced
    JOIN document_revisions AS restored ON restored.merge_parent_id = replaced.id
    JOIN document_branches AS main ON main.id = restored.branch_id AND main.is_primary
    WHERE replaced.branch_id = ${copied.branch_id} AND replaced.id >= ${copied.id}
      AND restored.origin = 'restore'`) !== undefined

export function readNewestRevision({ type, id: ownerId }: LinkSource): string | null {
  if (type === 'note') return null
  const { is_primary, segment_id, concept_id, head_id } = documentBranchesTable
  const owner = type === 'segment' ? segment_id : concept_id
  const newest = getDb()
    .select({ uuid })
    .from(documentRevisionsTable)
    .innerJoin(documentBranchesTable, eq(head_id, documentRevisionsTable.id))
    .where(and(eq(owner, ownerId), eq(is_primary, true)))
    .get()
  return newest?.uuid ?? null
}
