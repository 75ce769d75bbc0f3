/*
 * Gathers a flat list of names for one project, first those of the concepts and then their
 * aliases, each in order of id. Two queries share the same condition for live concepts, and a map
 * by concept id gives every entry the main name, type and icon of its concept.
 */
import { getDb } from '@main/db/database'
import { isLiveConceptOf } from '@main/db/live-rows'
import { conceptAliasesTable, conceptsTable, entityTypesTable } from '@shared/db/schemas/concept'
import { and, eq, isNull } from 'drizzle-orm'

/** Every name of every live concept: by them the editor offers links for names that are typed. */
export function getConceptLinkCandidates(projectId: number) {
  const database = getDb()
  const isLive = isLiveConceptOf(projectId)
  // The check for a deleted type stands in the join and not in the where clause, so a concept
  // whose type is deleted or missing stays in the list, without a type.
  const concepts = database
    .select({
      id: conceptsTable.id,
      name: conceptsTable.name,
      icon: conceptsTable.icon,
      type: { name: entityTypesTable.name, icon: entityTypesTable.icon },
    })
    .from(conceptsTable)
    .leftJoin(
      entityTypesTable,
      and(eq(entityTypesTable.id, conceptsTable.type_id), isNull(entityTypesTable.deleted_at)),
    )
    .where(isLive)
    .orderBy(conceptsTable.id)
    .all()
  const aliases = database
    .select({
      id: conceptAliasesTable.id,
      conceptId: conceptAliasesTable.concept_id,
      name: conceptAliasesTable.name,
    })
    .from(conceptAliasesTable)
    .innerJoin(conceptsTable, eq(conceptsTable.id, conceptAliasesTable.concept_id))
    .where(and(isLive, isNull(conceptAliasesTable.deleted_at)))
    .orderBy(conceptAliasesTable.id)
    .all()
  // A concept's own icon goes before that of its type; with neither it is null.
  const descriptions = new Map(
    concepts.map(({ id, name, icon, type }) => [
      id,
      {
        conceptId: id,
        conceptName: name,
        conceptTypeName: type?.name ?? null,
        conceptTypeIcon: icon ?? type?.icon ?? null,
      },
    ]),
  )
  const names = [
    ...concepts.map(({ id, name }) => ({ conceptId: id, aliasId: null, value: name })),
    ...aliases.map(({ id, conceptId, name }) => ({ conceptId, aliasId: id, value: name })),
  ]
  // Blank names are left out, since they would match nothing useful; the others keep their spaces
  // as stored. The lookup can't miss, because aliases are read for live concepts alone.
  return names
    .filter(({ value }) => value.trim())
    .map(name => ({
      ...descriptions.get(name.conceptId)!,
      ...name,
      source: name.aliasId === null ? ('name' as const) : ('alias' as const),
    }))
}
