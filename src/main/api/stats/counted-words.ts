import type { DatabaseReader } from '@main/db/database'
import { isLiveConceptOf, isLiveSegmentOf } from '@main/db/live-rows'
import { preparedQuery } from '@main/db/prepared-query'
import { conceptsTable, entityTypesTable } from '@shared/db/schemas/concept'
import { sidebarConceptTagDisplayPreferencesTable as conceptPreferences } from '@shared/db/schemas/editor-preferences'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import { dailyWordCountsTable, type wordCountEventsTable } from '@shared/db/schemas/writing-stats'
import { and, eq, inArray, not, type Placeholder, type SQL, sql } from 'drizzle-orm'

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

const standingSegmentsOf = (projectId: number | Placeholder) =>
  and(isLiveSegmentOf(projectId), not(isExcludedSegment))

const standingConceptsOf = (projectId: number | Placeholder) =>
  and(isLiveConceptOf(projectId), not(isExcludedConcept))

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
  const segmentWords = wordsOfSegments(database).get({ projectId })?.words ?? 0
  const conceptWords = wordsOfConcepts(database).get({ projectId })?.words ?? 0
  return { totalWords: segmentWords + conceptWords, segmentWords, conceptWords }
}

const wordsOfSegments = preparedQuery(database =>
  database
    .select({ words: sumOf(segmentsTable.word_count) })
    .from(segmentsTable)
    .where(standingSegmentsOf(sql.placeholder('projectId'))),
)

const wordsOfConcepts = preparedQuery(database =>
  database
    .select({ words: sumOf(conceptsTable.word_count) })
    .from(conceptsTable)
    .where(standingConceptsOf(sql.placeholder('projectId'))),
)

/**
 * Activity that went into segments and concepts. What was written stays written, wherever the text is
 * now: in the trash, left out of the total, or joined with another.
 */
export const isWriting = (activity: typeof dailyWordCountsTable | typeof wordCountEventsTable) =>
  inArray(activity.entity_type, ['segment', 'concept'])

/** Daily rows of the texts whose words are in the project's total now. */
export const isOfStandingText = (projectId: number) =>
  isOfText(standingSegmentsOf(projectId), standingConceptsOf(projectId))

/**
 * Daily rows that go towards a goal: all but those of texts that the writer has left out of the word count. What
 * was written in a text that is in the trash or gone by now stays written.
 */
export const isTowardsGoal = (projectId: number) =>
  not(
    isOfText(
      and(eq(segmentsTable.project_id, projectId), isExcludedSegment),
      and(eq(conceptsTable.project_id, projectId), isExcludedConcept),
    ),
  )

function isOfText(segments: SQL | undefined, concepts: SQL | undefined): SQL {
  const { entity_type, entity_id } = dailyWordCountsTable
  return sql`CASE ${entity_type}
    WHEN 'segment' THEN ${entity_id} IN (SELECT id FROM ${segmentsTable} WHERE ${segments})
    WHEN 'concept' THEN ${entity_id} IN (SELECT id FROM ${conceptsTable} WHERE ${concepts})
    ELSE FALSE
  END`
}

const sumOf = (column: typeof segmentsTable.word_count | typeof conceptsTable.word_count) =>
  sql<number>`coalesce(sum(${column}), 0)`
