import type { DatabaseReader } from '@main/db/database'
import { isLiveConceptOf, isLiveSegmentOf } from '@main/db/live-rows'
import { conceptsTable, entityTypesTable } from '@shared/db/schemas/concept'
import { sidebarConceptTagDisplayPreferencesTable as conceptPreferences } from '@shared/db/schemas/editor-preferences'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import type { dailyWordCountsTable, wordCountEventsTable } from '@shared/db/schemas/writing-stats'
import { and, not, type SQL, sql } from 'drizzle-orm'

/** A trashed folder excludes nothing, and neither does what lies above it. Loops end in the union. */
const excludedFolders = sql`(
  WITH RECURSIVE excluded(id) AS (
    SELECT id FROM ${foldersTable}
    WHERE exclude_from_word_count = 1 AND folder_type = 'segment' AND deleted_at IS NULL
    UNION
    SELECT folder.id FROM excluded JOIN ${foldersTable} AS folder ON parent_folder_id = excluded.id
    WHERE folder_type = 'segment' AND deleted_at IS NULL
  )
  SELECT id FROM excluded
)`

const excludedTypes = sql`(
  WITH RECURSIVE excluded(id) AS (
    SELECT id FROM ${entityTypesTable} WHERE exclude_from_word_count = 1 AND deleted_at IS NULL
    UNION
    SELECT type.id FROM excluded JOIN ${entityTypesTable} AS type ON parent_type_id = excluded.id
    WHERE deleted_at IS NULL
  )
  SELECT id FROM excluded
)`

const projectsWithoutConcepts = sql`(
  SELECT project_id FROM ${conceptPreferences} WHERE exclude_all_concept_word_counts = 1
)`

const isExcludedSegment = sql`(
  ${segmentsTable.exclude_from_word_count} = 1 OR ${segmentsTable.folder_id} IN ${excludedFolders}
) IS TRUE`

const isExcludedConcept = sql`(
  ${conceptsTable.exclude_from_word_count} = 1 OR ${conceptsTable.type_id} IN ${excludedTypes}
  OR ${conceptsTable.project_id} IN ${projectsWithoutConcepts}
) IS TRUE`

export type WordCountExclusionState = {
  readonly excludedSegmentIds: ReadonlySet<number>
  readonly excludedConceptIds: ReadonlySet<number>
}

/** The live documents of a project whose words don't count. */
export function getWordCountExclusionState(
  database: DatabaseReader,
  projectId: number,
): WordCountExclusionState {
  const segments = database
    .select({ id: segmentsTable.id })
    .from(segmentsTable)
    .where(and(isLiveSegmentOf(projectId), isExcludedSegment))
    .all()
  const concepts = database
    .select({ id: conceptsTable.id })
    .from(conceptsTable)
    .where(and(isLiveConceptOf(projectId), isExcludedConcept))
    .all()
  return {
    excludedSegmentIds: new Set(segments.map(({ id }) => id)),
    excludedConceptIds: new Set(concepts.map(({ id }) => id)),
  }
}

export const calculateProjectTotalWordCount = (database: DatabaseReader, projectId: number) =>
  calculateProjectWords(database, projectId).totalWords

/** The words that count, by kind of document. */
export function calculateProjectWords(database: DatabaseReader, projectId: number) {
  const segments = database
    .select({ words: sumOf(segmentsTable.word_count) })
    .from(segmentsTable)
    .where(and(isLiveSegmentOf(projectId), not(isExcludedSegment)))
    .get()
  const concepts = database
    .select({ words: sumOf(conceptsTable.word_count) })
    .from(conceptsTable)
    .where(and(isLiveConceptOf(projectId), not(isExcludedConcept)))
    .get()
  const [segmentWords, conceptWords] = [segments?.words ?? 0, concepts?.words ?? 0]
  return { totalWords: segmentWords + conceptWords, segmentWords, conceptWords }
}

/**
 * Keeps the activity of documents that count today, so that one in the trash takes its past with it
 * and brings it back. What was deleted for good goes on counting. The ids are collected once a query:
 * asked row by row, ten years of activity would take ten times as long.
 */
export function includedCurrentWordCountFilter(
  activity: typeof dailyWordCountsTable | typeof wordCountEventsTable,
): SQL {
  const document = sql`(${activity.project_id}, ${activity.entity_id})`
  return sql`CASE ${activity.entity_type}
    WHEN 'segment' THEN ${document} NOT IN (
      SELECT project_id, id FROM ${segmentsTable}
      WHERE deleted_at IS NOT NULL OR ${isExcludedSegment}
    )
    WHEN 'concept' THEN ${document} NOT IN (
      SELECT project_id, id FROM ${conceptsTable}
      WHERE deleted_at IS NOT NULL OR ${isExcludedConcept}
    ) AND ${activity.project_id} NOT IN ${projectsWithoutConcepts}
    ELSE FALSE
  END`
}

const sumOf = (column: typeof segmentsTable.word_count | typeof conceptsTable.word_count) =>
  sql<number>`coalesce(sum(${column}), 0)`
