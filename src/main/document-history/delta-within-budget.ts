import type { DatabaseReader } from '@main/db/database'
import { sql } from 'drizzle-orm'
import type { BranchHead } from './branches'
import { cachedPositions, cachedRevision } from './revision-cache'
import { type EncodedRevision, encodeSplitDelta } from './revision-encoding'
import { blockPositions, type SplitDocument, splitDocument } from './split-document'

/** A revision is read through at most this many deltas above the parent's checkpoint. */
const DEEPEST_PARENT = 30

/**
 * The change against the parent, as long as all deltas since the last checkpoint stay smaller than
 * that checkpoint; null when a new checkpoint is due.
 */
export function encodeDeltaWithinBudget(
  database: DatabaseReader,
  parent: BranchHead,
  parentText: string,
  currentText: string,
  current: SplitDocument,
): EncodedRevision | null {
  const budget = deltaBudget(database, parent.id)
  if (!budget) return null
  const parentDocument = cachedRevision(parent.id, parent.content_hash) ?? splitDocument(parentText)
  if (!parentDocument) return null
  const positions =
    cachedPositions(parent.id, parent.content_hash) ?? blockPositions(parentDocument)
  const payload = encodeSplitDelta(parentDocument, positions, current, currentText)
  if (!payload || budget.deltaBytes + payload.length >= budget.checkpointBytes) return null
  return { encoding: 'delta', encoding_version: 2, payload }
}

/** Reads lengths only, never the payloads. Null when no checkpoint is near enough. */
export function deltaBudget(database: DatabaseReader, parentId: number) {
  const chain = sql`(
    WITH RECURSIVE chain(parent_id, encoding, bytes, depth) AS (
      SELECT parent_id, encoding, length(payload), 0 FROM document_revisions WHERE id = ${parentId}
      UNION ALL
      SELECT parent.parent_id, parent.encoding, length(parent.payload), depth + 1
      FROM chain JOIN document_revisions AS parent ON parent.id = chain.parent_id
      WHERE chain.encoding = 'delta' AND depth < ${DEEPEST_PARENT}
    )
    SELECT * FROM chain
  )`
  const budget = database
    .select({
      deltaBytes: sql<number>`coalesce(sum(bytes) FILTER (WHERE encoding = 'delta'), 0)`,
      checkpointBytes: sql<number | null>`max(bytes) FILTER (WHERE encoding = 'checkpoint')`,
    })
    .from(chain)
    .get()
  if (!budget || budget.checkpointBytes === null) return null
  return { deltaBytes: budget.deltaBytes, checkpointBytes: budget.checkpointBytes }
}
