/*
 * Counts a project's documents, their words, their labels, dates and relationships, and their
 * revisions. The figures come from the documents as they stand now, not from the daily history of
 * writing. Most leave out what is in the trash through the shared live conditions; the count of
 * revisions takes it in.
 */
import { getDb } from '@main/db/database'
import { isLiveConceptOf, isLiveSegmentOf } from '@main/db/live-rows'
import { conceptsTable } from '@shared/db/schemas/concept'
import { documentBranchesTable, documentRevisionsTable } from '@shared/db/schemas/document-history'
import { entityLabelsJunctionTable } from '@shared/db/schemas/label'
import { relationshipsTable } from '@shared/db/schemas/relationship'
import { segmentsTable } from '@shared/db/schemas/segment'
import { conceptDatesTable } from '@shared/db/schemas/timeline'
import { and, count, eq, type SQL, sql } from 'drizzle-orm'
import type { SQLiteTable } from 'drizzle-orm/sqlite-core'

/**
 * Conditions may be undefined, and `and` skips them, so callers can pass an optional filter
 * straight on.
 */
export const countRows = (table: SQLiteTable, ...conditions: (SQL | undefined)[]) =>
  getDb()
    .select({ rows: count() })
    .from(table)
    .where(and(...conditions))
    .get()?.rows ?? 0

export const getSegmentCount = (projectId: number) => ({
  count: countRows(segmentsTable, isLiveSegmentOf(projectId)),
})

export const getConceptCount = (projectId: number) => ({
  count: countRows(conceptsTable, isLiveConceptOf(projectId)),
})

/** The words of all live texts, also of those that are left out of the word count. */
export function countHeldWords(projectId: number): number {
  // A table without matching rows has a null sum, which becomes 0 so that the two can be added.
  const wordsOf = (table: typeof segmentsTable | typeof conceptsTable, isLive: SQL | undefined) =>
    getDb()
      .select({ words: sql<number>`coalesce(sum(${table.word_count}), 0)` })
      .from(table)
      .where(isLive)
      .get()?.words ?? 0
  return (
    wordsOf(segmentsTable, isLiveSegmentOf(projectId)) +
    wordsOf(conceptsTable, isLiveConceptOf(projectId))
  )
}

/** Every live segment, also those whose words don't count. */
export const getSegmentWordCounts = (projectId: number) =>
  getDb()
    .select({
      name: segmentsTable.name,
      wordCount: sql<number>`coalesce(${segmentsTable.word_count}, 0)`,
    })
    .from(segmentsTable)
    .where(isLiveSegmentOf(projectId))
    .all()

/**
 * Ids are unique only within a kind of document, so without the type a label on concept 5 would
 * also mark segment 5. Membership, unlike a join, counts a segment with three labels once.
 */
const hasLabel = sql`${segmentsTable.id} IN (
  SELECT entity_id FROM ${entityLabelsJunctionTable} WHERE entity_type = 'segment'
)`

/**
 * A concept whose dates are all deleted counts as having none.
 */
const hasDate = sql`${conceptsTable.id} IN (
  SELECT concept_id FROM ${conceptDatesTable} WHERE deleted_at IS NULL
)`

/**
 * A concept may stand at either end of a relationship, and the type is checked for the same end as
 * the id. One that is a source here and a target there still counts once.
 */
const hasRelationship = sql`${conceptsTable.id} IN (
  SELECT source_id FROM ${relationshipsTable} WHERE source_type = 'concept' AND deleted_at IS NULL
  UNION
  SELECT target_id FROM ${relationshipsTable} WHERE target_type = 'concept' AND deleted_at IS NULL
)`

/**
 * Each share is counted over the same live documents as its total, so it can't exceed it.
 */
export function getCompletionProgressMetrics(projectId: number) {
  const segments = (condition?: SQL) =>
    countRows(segmentsTable, isLiveSegmentOf(projectId), condition)
  const concepts = (condition?: SQL) =>
    countRows(conceptsTable, isLiveConceptOf(projectId), condition)
  return {
    segments: { total: segments(), withLabels: segments(hasLabel) },
    concepts: {
      total: concepts(),
      withDates: concepts(hasDate),
      withRelationships: concepts(hasRelationship),
    },
  }
}

/** On all branches, those of trashed documents included. */
export function countProjectRevisions(projectId: number): number {
  const branches = documentBranchesTable
  // Picks by project alone, without the live condition, which is what lets documents in the trash
  // in.
  const idsIn = (table: typeof segmentsTable | typeof conceptsTable) =>
    sql`(SELECT id FROM ${table} WHERE ${eq(table.project_id, projectId)})`
  // A revision knows only its branch, so the project is reached through the branch's segment or
  // concept.
  return countRows(
    documentRevisionsTable,
    sql`${documentRevisionsTable.branch_id} IN (
      SELECT id FROM ${branches}
      WHERE segment_id IN ${idsIn(segmentsTable)} OR concept_id IN ${idsIn(conceptsTable)}
    )`,
  )
}
