/*
 * Inserts the concepts with their types and, once the cast is known, the relationships between
 * them. The concept rows that come back supply names and ids for the cast, which the second
 * function uses to find both ends of a relationship. Both functions keep a map from type name to
 * id, because the story refers to types by name.
 */
import type { Transaction } from '@main/db/database'
import { conceptsTable, entityTypesTable } from '@shared/db/schemas/concept'
import { relationshipsTable, relationshipTypesTable } from '@shared/db/schemas/relationship'
import { concepts, relationships, relationshipText, relationshipTypes, types } from './story/world'
import { type Cast, findInCast } from './template-document'

/** The concepts in their types, still without text: texts mention what comes later. */
export function insertConcepts(transaction: Transaction, project_id: number) {
  // Types are inserted one at a time because a child needs the id of its parent. A parent listed
  // after its child is not found, and the child is stored without that link.
  const typeIds = new Map<string, number>()
  for (const { parent, ...type } of types) {
    const row = { ...type, project_id, parent_type_id: parent ? typeIds.get(parent) : null }
    const { id } = transaction.insert(entityTypesTable).values(row).returning().get()
    typeIds.set(type.name, id)
  }
  const rows = concepts.map(({ name, type, position, color }) => ({
    project_id,
    name,
    type_id: typeIds.get(type),
    position,
    color,
    editor_background_image_mode: 'studio' as const,
  }))
  return transaction.insert(conceptsTable).values(rows).returning().all()
}

export function insertRelationships(
  transaction: Transaction,
  project_id: number,
  cast: Cast,
): void {
  const rows = transaction
    .insert(relationshipTypesTable)
    .values(relationshipTypes.map(type => ({ ...type, project_id })))
    .returning()
    .all()
  // The types of relationship have no parents, so one statement inserts them all and the returned
  // rows give the ids. Names must be unique: of two equal ones, the later id would win.
  const typeIds = new Map(rows.map(({ name, id }) => [name, id]))
  // Each relationship is a triple of source, type and target, and its direction is kept. From the
  // cast only the id is used, so nothing here would notice a scene's name among the concepts.
  transaction
    .insert(relationshipsTable)
    .values(
      relationships.map(([source, type, target]) => ({
        source_id: findInCast(source, cast).id,
        target_id: findInCast(target, cast).id,
        type_id: typeIds.get(type)!,
        notes: relationshipText,
      })),
    )
    .run()
}
