import type { DatabaseReader } from '@main/db/database'
import { type SQL, sql } from 'drizzle-orm'

export type BranchTip = { readonly headId: number; readonly forkId: number | null }

export type MergeBase = {
  readonly revisionId: number | null
  /** The text the branches last shared is uncertain, so nothing may be decided for the writer. */
  readonly ambiguous: boolean
  readonly latestIds: readonly number[]
}

/** The newest revision that both branches descend from. */
export function findMergeBase(
  database: DatabaseReader,
  source: BranchTip,
  target: BranchTip,
): MergeBase {
  const latestIds = latestCommonAncestors(database, source.headId, target.headId)
  const [latest] = latestIds
  if (latest === undefined) return { revisionId: null, ambiguous: true, latestIds }
  if (latestIds.length === 1) return { revisionId: latest, ambiguous: false, latestIds }

  const forks = [source.forkId, target.forkId].filter(id => id !== null)
  const sharedForks = forks.filter(id => isCommonAncestor(database, id, source, target))
  const revisionId = sharedForks.length > 0 ? Math.max(...sharedForks) : null
  return { revisionId, ambiguous: true, latestIds }
}

/** After criss-cross merges several revisions are equally recent; three are enough to know that. */
function latestCommonAncestors(
  database: DatabaseReader,
  sourceHead: number,
  targetHead: number,
): number[] {
  const latest = sql`(
    WITH RECURSIVE
      source(id) AS (${ancestorsOf(sourceHead, sql`source`)}),
      target(id) AS (${ancestorsOf(targetHead, sql`target`)}),
      common(id) AS MATERIALIZED (SELECT id FROM source INTERSECT SELECT id FROM target)
    SELECT id FROM common
    EXCEPT SELECT parent_id FROM document_revisions WHERE id IN common
    EXCEPT SELECT merge_parent_id FROM document_revisions WHERE id IN common
    LIMIT 3
  )`
  return database
    .select({ id: sql<number>`id` })
    .from(latest)
    .all()
    .map(({ id }) => id)
}

/** The revisions before those in which this history took the text of `revisionId` into account. */
export function parentsOfMerges(
  database: DatabaseReader,
  headId: number,
  revisionId: number,
): number[] {
  const merges = sql`(
    WITH RECURSIVE line(id) AS (${ancestorsOf(headId, sql`line`)})
    SELECT parent_id AS id FROM line JOIN document_revisions USING (id)
    WHERE merge_parent_id = ${revisionId} AND parent_id IS NOT NULL
  )`
  return database
    .select({ id: sql<number>`id` })
    .from(merges)
    .all()
    .map(({ id }) => id)
}

function isCommonAncestor(
  database: DatabaseReader,
  id: number,
  source: BranchTip,
  target: BranchTip,
): boolean {
  return [source, target].every(({ headId }) => {
    const line = sql`(
      WITH RECURSIVE line(id) AS (${ancestorsOf(headId, sql`line`)})
      SELECT id FROM line WHERE id = ${id}
    )`
    return database.select({ id: sql<number>`id` }).from(line).get() !== undefined
  })
}

/** The revision itself and all it came from. The union drops what was seen, so loops end. */
function ancestorsOf(headId: number, line: SQL): SQL {
  return sql`
    SELECT ${headId}
    UNION SELECT revision.parent_id FROM ${line} JOIN document_revisions AS revision USING (id)
      WHERE revision.parent_id IS NOT NULL
    UNION SELECT revision.merge_parent_id FROM ${line} JOIN document_revisions AS revision USING (id)
      WHERE revision.merge_parent_id IS NOT NULL`
}
