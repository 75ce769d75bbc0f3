/*
 * Reads concepts by their place among the types: as a forest, for one type, or for a type with its
 * descendants, and gives the path of names to a type. The forest is put together in memory from
 * two groupings, types by parent and concepts by type, so the number of queries here doesn't grow
 * with the depth of the tree.
 */
import { getLabelsForEntities } from '@main/api/label/entity-labels'
import { type ConceptType, getTypesByProject } from '@main/api/types/type-rows'
import { getDb } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { isLiveConceptOf } from '@main/db/live-rows'
import { collectTypeSubtreeIds, typeChain } from '@shared/concepts/type-tree'
import { conceptsTable } from '@shared/db/schemas/concept'
import { sortItems } from '@shared/tree/tree-order'
import { groupPairs } from '@shared/utils/group-pairs'
import { and, eq, isNull } from 'drizzle-orm'
import { listedConceptColumns } from './list-concepts'

/**
 * `concepts` holds just those directly of this type; those of its descendants are found through
 * `children`.
 */
export type TypeNode = ConceptType & {
  readonly children: readonly TypeNode[]
  readonly concepts: ReturnType<typeof readTreeConcepts>
}

/** The types as a forest, each with its concepts. A loop of types has no root, so it is never entered. */
export function getConceptsByTypeHierarchy(projectId: number): TypeNode[] {
  const types = groupPairs(getTypesByProject(projectId).map(type => [type.parent_type_id, type]))
  // Concepts without a type are grouped under null, which no node asks for, so they don't appear
  // in the forest.
  const concepts = groupPairs(readTreeConcepts(projectId).map(row => [row.type_id, row]))
  // A type without children has no group, gets an empty array and so ends the descent. With type 1
  // at the root and 2 below it, the calls run with null, 1 and 2.
  const childrenOf = (parentId: number | null): TypeNode[] =>
    sortItems(types.get(parentId) ?? []).map(type => ({
      ...type,
      children: childrenOf(type.id),
      concepts: sortItems(concepts.get(type.id) ?? []),
    }))
  return childrenOf(null)
}

/** The names of the types from the root down to this one. */
export function getTypePath(projectId: number, typeId: number): string[] {
  return typeChain(getTypesByProject(projectId), typeId)
    .map(({ name }) => name)
    .reverse()
}

/**
 * Unlike the forest, this returns whole rows, with the text of each concept.
 */
export function getConceptsByType(typeId: number) {
  return getDb()
    .select()
    .from(conceptsTable)
    .where(and(eq(conceptsTable.type_id, typeId), isNull(conceptsTable.deleted_at)))
    .all()
}

export function getConceptsForTypeAndDescendants(projectId: number, typeId: number) {
  const typeIds = collectTypeSubtreeIds(getTypesByProject(projectId), typeId)
  return getDb()
    .select()
    .from(conceptsTable)
    .where(and(isLiveConceptOf(projectId), isOneOf(conceptsTable.type_id, typeIds)))
    .all()
}

/**
 * Labels are read once for the project and added to the fresh rows in place.
 */
function readTreeConcepts(projectId: number) {
  const labels = getLabelsForEntities(projectId, 'concept')
  return getDb()
    .select(listedConceptColumns)
    .from(conceptsTable)
    .where(isLiveConceptOf(projectId))
    .all()
    .map(concept => Object.assign(concept, { labels: labels.get(concept.id) ?? [] }))
}
