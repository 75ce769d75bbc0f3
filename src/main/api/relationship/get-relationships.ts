import { getDb } from '@main/db/database'
import { relationshipsTable, relationshipTypesTable } from '@shared/db/schemas/relationship'
import { type DocumentOwner, documentKey } from '@shared/documents/document-owner'
import { and, eq, getTableColumns, isNull, or } from 'drizzle-orm'
import { getActiveEndpoints } from './endpoints'

export type RelationshipRow = typeof relationshipsTable.$inferSelect

export const sourceOf = (row: RelationshipRow): DocumentOwner => ({
  type: row.source_type,
  id: row.source_id,
})

export const targetOf = (row: RelationshipRow): DocumentOwner => ({
  type: row.target_type,
  id: row.target_id,
})

/** The relationships that have the entity at one end, while both ends are live. */
export const getEntityRelationships = (entity: DocumentOwner) =>
  // Filtered here: with `deleted_at` in the query, SQLite may take that index and read every live row.
  enrichRelationships(getAllRelationshipRows(entity).filter(row => !row.deleted_at))

/** Those in the trash, or with something in the trash at the other end, included. */
export function getAllRelationshipRows({ type, id }: DocumentOwner): RelationshipRow[] {
  const { source_type, source_id, target_type, target_id } = relationshipsTable
  const touchesEntity = or(
    and(eq(source_type, type), eq(source_id, id)),
    and(eq(target_type, type), eq(target_id, id)),
  )
  return getDb().select().from(relationshipsTable).where(touchesEntity).all()
}

export function getProjectRelationships(projectId: number) {
  const rows = getDb()
    .select({ ...getTableColumns(relationshipsTable), relationshipType: relationshipTypesTable })
    .from(relationshipsTable)
    .innerJoin(relationshipTypesTable, eq(relationshipTypesTable.id, relationshipsTable.type_id))
    .where(isNull(relationshipsTable.deleted_at))
    .all()
  return enrichRelationships(rows).filter(
    ({ source, target }) => source.project_id === projectId && target.project_id === projectId,
  )
}

/** Attaches both ends, and drops the rows with an end in the trash. */
export function enrichRelationships<Row extends RelationshipRow>(rows: readonly Row[]) {
  const endpoints = getActiveEndpoints(rows.flatMap(row => [sourceOf(row), targetOf(row)]))
  return rows.flatMap(row => {
    const source = endpoints.get(documentKey(sourceOf(row)))
    const target = endpoints.get(documentKey(targetOf(row)))
    return source && target ? [{ ...row, source, target }] : []
  })
}
