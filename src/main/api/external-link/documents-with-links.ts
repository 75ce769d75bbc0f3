/*
 * Collects the concepts, segments and notes of a project whose stored text contains "link" in
 * quotes, as one list in a common shape. Each table is queried by itself with the same condition,
 * and the rows are then tagged with their type, concepts first and notes last.
 */
import type { DatabaseReader } from '@main/db/database'
import { conceptsTable } from '@shared/db/schemas/concept'
import { notesTable } from '@shared/db/schemas/note'
import { segmentsTable } from '@shared/db/schemas/segment'
import { type AnyColumn, and, eq, isNull, sql } from 'drizzle-orm'
import type { StoredText } from '../stored-text/stored-text'

type DocumentWithLinks = StoredText & { readonly content: string }

/** The live documents of a project whose text holds a link of any kind. Most hold none, and stay unread. */
export function readDocumentsWithLinks(
  database: DatabaseReader,
  projectId: number,
): DocumentWithLinks[] {
  // The sql<string> typing holds because instr() of a NULL description is NULL, and such a row
  // fails the condition.
  const concepts = database
    .select({
      id: conceptsTable.id,
      content: sql<string>`${conceptsTable.description}`,
      name: conceptsTable.name,
      word_count: conceptsTable.word_count,
    })
    .from(conceptsTable)
    .where(isLiveWithLinks(conceptsTable, conceptsTable.description, projectId))
    .all()
  const segments = database
    .select({
      id: segmentsTable.id,
      content: sql<string>`${segmentsTable.description}`,
      name: segmentsTable.name,
      word_count: segmentsTable.word_count,
    })
    .from(segmentsTable)
    .where(isLiveWithLinks(segmentsTable, segmentsTable.description, projectId))
    .all()
  const notes = database
    .select({ id: notesTable.id, content: sql<string>`${notesTable.content}` })
    .from(notesTable)
    .where(isLiveWithLinks(notesTable, notesTable.content, projectId))
    .all()
  // Notes are read without a name or word count, so they get an empty name and null.
  return [
    ...concepts.map(row => ({ type: 'concept' as const, ...row })),
    ...segments.map(row => ({ type: 'segment' as const, ...row })),
    ...notes.map(row => ({ type: 'note' as const, name: '', word_count: null, ...row })),
  ]
}

function isLiveWithLinks(
  table: { readonly project_id: AnyColumn; readonly deleted_at: AnyColumn },
  content: AnyColumn,
  projectId: number,
) {
  // JSON writes quotes typed in prose as \", so the quoted word "link" in a sentence does not
  // match.
  return and(
    eq(table.project_id, projectId),
    isNull(table.deleted_at),
    sql`instr(${content}, '"link"') > 0`,
  )
}
