/*
 * Counts what a project contains and joins the counts into one flat object. Words, segments and
 * concepts are counted first, then helpers add the writing days, the concept types and the things
 * that belong to the project. Their results are spread into the same object, so a later field
 * replaces an earlier one of the same name.
 */
import { calculateProjectWords, getWordCountExclusionState } from '@main/api/stats/counted-words'
import { getDb } from '@main/db/database'
import { isLiveConceptOf, isLiveSegmentOf } from '@main/db/live-rows'
import { conceptsTable, entityTypesTable } from '@shared/db/schemas/concept'
import { imagesTable, mapPinsTable, mapsTable } from '@shared/db/schemas/media'
import { notesTable } from '@shared/db/schemas/note'
import { relationshipsTable, relationshipTypesTable } from '@shared/db/schemas/relationship'
import { segmentsTable } from '@shared/db/schemas/segment'
import { dailyWordCountsTable as daily } from '@shared/db/schemas/writing-stats'
import { toLocalDateKey } from '@shared/stats/date-key'
import { and, count, eq, isNull, max, sql } from 'drizzle-orm'
import { calculateCurrentStreak } from './activity-patterns'
import { countedDailyRows, readGoalColumns } from './activity-scope'
import { countProjectRevisions, countRows, getConceptCount } from './document-counts'

/** How much there is of everything in a project. */
export function getProjectStats(projectId: number) {
  const { targetRorarLength } = readGoalColumns(projectId)
  const words = calculateProjectWords(getDb(), projectId)
  // An aggregate without grouping gives one row even for a project without segments: the count is
  // 0 and `lastChange` is null.
  const { segments, lastChange } = getDb()
    .select({ segments: count(), lastChange: max(segmentsTable.updated_at) })
    .from(segmentsTable)
    .where(isLiveSegmentOf(projectId))
    .get()!
  // The average is taken over counted segments only: 10 live ones, 2 of them excluded, with 4000
  // segment words give 500. If none is left, the average is 0 instead of a division by zero.
  const counted = segments - getWordCountExclusionState(getDb(), projectId).excludedSegmentIds.size
  const conceptTypeBreakdown = readConceptTypes(projectId)
  return {
    segments,
    concepts: getConceptCount(projectId).count,
    folders: 0,
    ...words,
    averageWordsPerSegment: counted > 0 ? Math.round(words.segmentWords / counted) : 0,
    ...readWritingDays(projectId),
    lastActivity: lastChange?.toISOString() ?? null,
    targetRorarLength,
    conceptTypes: conceptTypeBreakdown.length,
    conceptTypeBreakdown,
    ...countBelongings(projectId),
    versions: countProjectRevisions(projectId),
  }
}

/** Unlike `currentStreak`, this streak is 0 until today has writing. Days count once per document. */
function readWritingDays(projectId: number) {
  const today = toLocalDateKey(new Date())
  // Three rows on one day and one on the next give two dates here, but add 4 to
  // `totalWritingDays`.
  const days = getDb()
    .select({ date: daily.date, documents: count() })
    .from(daily)
    .where(countedDailyRows(projectId))
    .groupBy(daily.date)
    .orderBy(daily.date)
    .all()
  // Later days are dropped for the streak alone; the total below still includes them.
  const streak = calculateCurrentStreak(days.filter(({ date }) => date <= today))
  return {
    writingStreak: streak.lastEditDate === today ? streak.currentStreak : 0,
    totalWritingDays: days.reduce((sum, { documents }) => sum + documents, 0),
  }
}

function readConceptTypes(projectId: number) {
  const { id, name, color, icon } = entityTypesTable
  // The condition on live concepts belongs to the join. In the `where` it would drop types without
  // a live concept, which now stay with a count of 0, because counting a column skips nulls.
  return getDb()
    .select({ id, name, color, icon, count: count(conceptsTable.id) })
    .from(entityTypesTable)
    .leftJoin(conceptsTable, and(eq(conceptsTable.type_id, id), isLiveConceptOf(projectId)))
    .where(and(eq(entityTypesTable.project_id, projectId), isNull(entityTypesTable.deleted_at)))
    .groupBy(id)
    .all()
    .map(type => ({ ...type, color: type.color || undefined, icon: type.icon || undefined }))
}

function countBelongings(projectId: number) {
  const live = (table: typeof notesTable | typeof imagesTable) =>
    countRows(table, eq(table.project_id, projectId), isNull(table.deleted_at))
  // Pins and relationships are reached through the ids of their maps and types, which are selected
  // by project.
  const idsIn = (table: typeof mapsTable | typeof relationshipTypesTable) =>
    sql`(SELECT id FROM ${table} WHERE project_id = ${projectId})`
  return {
    maps: countRows(mapsTable, eq(mapsTable.project_id, projectId)),
    mapPins: countRows(mapPinsTable, sql`${mapPinsTable.map_id} IN ${idsIn(mapsTable)}`),
    notes: live(notesTable),
    images: live(imagesTable),
    totalRelationships: countRows(
      relationshipsTable,
      sql`${relationshipsTable.type_id} IN ${idsIn(relationshipTypesTable)}`,
      isNull(relationshipsTable.deleted_at),
    ),
  }
}
