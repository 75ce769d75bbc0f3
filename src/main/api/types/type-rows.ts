import { type DatabaseReader, getDb } from '@main/db/database'
import { entityTypesTable } from '@shared/db/schemas/concept'
import { and, eq, isNull } from 'drizzle-orm'

export type ConceptType = typeof entityTypesTable.$inferSelect

export function getTypesByProject(
  projectId: number,
  database: DatabaseReader = getDb(),
): ConceptType[] {
  return database
    .select()
    .from(entityTypesTable)
    .where(and(eq(entityTypesTable.project_id, projectId), isNull(entityTypesTable.deleted_at)))
    .orderBy(entityTypesTable.position, entityTypesTable.id)
    .all()
}

/** In the trash or not. */
export function readType(database: DatabaseReader, id: number): ConceptType | undefined {
  return database.select().from(entityTypesTable).where(eq(entityTypesTable.id, id)).get()
}

export function isLiveTypeOfProject(
  database: DatabaseReader,
  projectId: number,
  typeId: number,
): boolean {
  const type = readType(database, typeId)
  return type?.project_id === projectId && !type.deleted_at
}

/** Fails unless something may be put into the type; null is the top level. */
export function assertDestinationType(
  database: DatabaseReader,
  projectId: number,
  typeId: number | null,
  role: 'Parent' | 'Target',
): void {
  if (typeId === null) return
  const type = readType(database, typeId)
  if (!type || type.deleted_at) throw new Error(`${role} type not found`)
  if (type.project_id !== projectId) {
    throw new Error(`${role} type must belong to the same project`)
  }
}
