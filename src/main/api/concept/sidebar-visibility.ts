/*
 * Reads and stores which sidebar sections are shown, in one table for the project, its types and
 * its concepts. A write checks the owner, deletes the scope's own rows, works out what the scope
 * now inherits and inserts a row only for a different value, all in one transaction. Reads check
 * the owner too, and both ways end in `readPreferences`, so the setter returns the state after its
 * change.
 */
import { getTypesByProject, isLiveTypeOfProject } from '@main/api/types/type-rows'
import { type DatabaseReader, getDb, inTransaction } from '@main/db/database'
import { isLiveConceptOf } from '@main/db/live-rows'
import {
  resolveSidebarVisibility,
  type SidebarVisibilityScope,
  type SidebarVisibilityWrite,
} from '@shared/concepts/sidebar-visibility'
import { conceptsTable, conceptSidebarVisibilityTable as table } from '@shared/db/schemas/concept'
import { projectsTable } from '@shared/db/schemas/project'
import { and, eq, sql } from 'drizzle-orm'

/** The preferences of one concept; without one, those of the project and of all its types. */
export function getConceptSidebarVisibility(projectId: number, conceptId?: number) {
  const scope: SidebarVisibilityScope =
    conceptId === undefined ? { kind: 'project' } : { kind: 'concept', id: conceptId }
  validateOwner(getDb(), projectId, scope)
  return readPreferences(getDb(), projectId, conceptId ?? null)
}

/** Stores a preference only where it differs from what the scope inherits. */
export function setConceptSidebarVisibility(write: SidebarVisibilityWrite) {
  const { projectId, scope, section, visible } = write
  const concept_id = scope.kind === 'concept' ? scope.id : null
  const type_id = scope.kind === 'type' ? scope.id : null
  return inTransaction(transaction => {
    const conceptTypeId = validateOwner(transaction, projectId, scope)
    // `IS` also matches null, which `=` never does in SQL; a project's row has null in both id
    // columns. Without a section the last condition falls away, and the scope's rows for all
    // sections are meant.
    const isOwn = and(
      eq(table.project_id, projectId),
      sql`${table.concept_id} IS ${concept_id} AND ${table.type_id} IS ${type_id}`,
      section && eq(table.section, section),
    )
    // Must come before the defaults are read: they include the rows of the project and its types,
    // so an old row of this scope would pass for an inherited one.
    transaction.delete(table).where(isOwn).run()
    // A null `visible` only resets: the scope's own row is gone and it inherits again.
    if (section && visible !== null) {
      const types = getTypesByProject(projectId, transaction)
      const defaults = readPreferences(transaction, projectId, null)
      const inherited = resolveSidebarVisibility(scope, types, defaults, conceptTypeId).get(section)
      // Where nothing is inherited a section counts as visible, so true stores no row and false
      // stores one. Where false is inherited it is the other way round.
      if (visible !== (inherited?.visible ?? true)) {
        const row = { project_id: projectId, concept_id, type_id, section, visible }
        transaction.insert(table).values(row).run()
      }
    }
    // For a type this is read with a null concept, so it returns the rows of the project and all
    // its types, not just the changed one.
    return readPreferences(transaction, projectId, concept_id)
  })
}

function readPreferences(database: DatabaseReader, projectId: number, conceptId: number | null) {
  return database
    .select()
    .from(table)
    .where(and(eq(table.project_id, projectId), sql`${table.concept_id} IS ${conceptId}`))
    .all()
}

/** Returns the type of a concept, and null for other scopes. */
function validateOwner(
  database: DatabaseReader,
  projectId: number,
  scope: SidebarVisibilityScope,
): number | null {
  if (scope.kind === 'concept') {
    const concept = database
      .select({ type_id: conceptsTable.type_id })
      .from(conceptsTable)
      .where(and(eq(conceptsTable.id, scope.id), isLiveConceptOf(projectId)))
      .get()
    if (!concept) throw new Error('Concept not found in project')
    return concept.type_id
  }
  if (scope.kind === 'type' && !isLiveTypeOfProject(database, projectId, scope.id)) {
    throw new Error('Type not found in project')
  }
  // A type that passed the check above comes here as well, so its project must exist too.
  const { id } = projectsTable
  if (!database.select({ id }).from(projectsTable).where(eq(id, projectId)).get()) {
    throw new Error('Project not found')
  }
  return null
}
