/*
 * Reads the present names of a project's concepts, segments and aliases, one query for each kind,
 * and returns them as objects keyed by id. Nothing is cached, so each call sees the names as they
 * then are.
 */
import { getDb } from '@main/db/database'
import type { CurrentNames } from '@shared/content/entity-mentions'
import { conceptAliasesTable, conceptsTable } from '@shared/db/schemas/concept'
import { segmentsTable } from '@shared/db/schemas/segment'
import { and, eq, isNull } from 'drizzle-orm'

/** What mentions read today: a book is printed with these, not with the names of the day it was written. */
export function getCurrentNames(projectId: number): CurrentNames {
  const read = (table: typeof conceptsTable | typeof segmentsTable) =>
    getDb()
      .select({ id: table.id, name: table.name })
      .from(table)
      .where(and(eq(table.project_id, projectId), isNull(table.deleted_at)))
      .all()
  const { id, name, concept_id, deleted_at } = conceptAliasesTable
  // The project is found through the concept that the alias belongs to, hence the join.
  const aliases = getDb()
    .select({ id, name })
    .from(conceptAliasesTable)
    .innerJoin(conceptsTable, eq(conceptsTable.id, concept_id))
    .where(and(eq(conceptsTable.project_id, projectId), isNull(deleted_at)))
    .all()
  return {
    concept: byId(read(conceptsTable)),
    segment: byId(read(segmentsTable)),
    alias: byId(aliases),
  }
}

/**
 * Object keys are strings, but a numeric id finds its name all the same. An id that was not read
 * gives undefined.
 */
const byId = (rows: readonly { readonly id: number; readonly name: string }[]) =>
  Object.fromEntries(rows.map(({ id, name }) => [id, name]))
