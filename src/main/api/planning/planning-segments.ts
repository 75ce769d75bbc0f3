import { setImmediate } from 'node:timers/promises'
import { namesMentionedIn } from '@main/api/entity-links/current-names'
import { listOutdatedSegments } from '@main/api/entity-links/outdated-links'
import { getDb, inTransaction } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { buildSegmentPlanningProjection } from '@shared/content/excerpt'
import { deserialize } from '@shared/content/rich-content'
import { segmentsTable } from '@shared/db/schemas/segment'
import { asc, type SQL, sql } from 'drizzle-orm'

export type PlanningSegment = Pick<
  typeof segmentsTable.$inferSelect,
  | 'id'
  | 'project_id'
  | 'folder_id'
  | 'name'
  | 'position'
  | 'word_count'
  | 'exclude_from_word_count'
  | 'exclude_from_outline'
  | 'planning_excerpt'
>

/** Of folders and segments below the folder whose words are counted. */
export const isCounted = (item: { readonly exclude_from_word_count: number | null }) =>
  item.exclude_from_word_count !== 1

const REPAIR_BATCH = 25

export function readPlanningSegments(condition: SQL | undefined): PlanningSegment[] {
  return getDb()
    .select({
      id: segmentsTable.id,
      project_id: segmentsTable.project_id,
      folder_id: segmentsTable.folder_id,
      name: segmentsTable.name,
      position: segmentsTable.position,
      word_count: segmentsTable.word_count,
      exclude_from_word_count: segmentsTable.exclude_from_word_count,
      exclude_from_outline: segmentsTable.exclude_from_outline,
      planning_excerpt: segmentsTable.planning_excerpt,
    })
    .from(segmentsTable)
    .where(condition)
    .orderBy(asc(segmentsTable.position), asc(segmentsTable.id))
    .all()
}

/**
 * The same segments with no excerpt missing or outdated. Copies and imports come without one, and after a
 * rename it may hold the older name; it is worked out and stored the first time that somebody looks, a few
 * at a time so that the program stays awake.
 */
export async function hydratePlanningProjections(
  projectId: number,
  segments: readonly PlanningSegment[],
): Promise<PlanningSegment[]> {
  const outdated = new Set(listOutdatedSegments(projectId))
  const missing = segments.filter(
    segment => segment.planning_excerpt === null || outdated.has(segment.id),
  )
  const excerpts = new Map<number, string>()
  for (let start = 0; start < missing.length; start += REPAIR_BATCH) {
    if (start > 0) await setImmediate()
    const ids = missing.slice(start, start + REPAIR_BATCH).map(({ id }) => id)
    for (const [id, excerpt] of storeExcerpts(ids)) excerpts.set(id, excerpt)
  }
  return segments.map(segment => ({
    ...segment,
    planning_excerpt: excerpts.get(segment.id) ?? segment.planning_excerpt ?? '',
  }))
}

function storeExcerpts(ids: readonly number[]): [id: number, excerpt: string][] {
  return inTransaction(transaction =>
    transaction
      .select({
        id: segmentsTable.id,
        projectId: segmentsTable.project_id,
        description: segmentsTable.description,
      })
      .from(segmentsTable)
      .where(isOneOf(segmentsTable.id, ids))
      .all()
      .map(({ id, projectId, description }) => {
        const document = deserialize(description)
        const names = namesMentionedIn(transaction, projectId, document)
        const { planning_excerpt } = buildSegmentPlanningProjection(document, names)
        // A plain statement: the writer has not edited the segment.
        transaction.run(
          sql`UPDATE segments SET planning_excerpt = ${planning_excerpt} WHERE id = ${id}`,
        )
        return [id, planning_excerpt]
      }),
  )
}
