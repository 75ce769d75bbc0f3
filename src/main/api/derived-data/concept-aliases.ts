/*
 * Reads a concept's aliases from the database, and counts where a document shows one of them. The
 * two functions don't depend on each other: one is a query, the other walks a document tree in
 * memory.
 */
import type { DatabaseReader } from '@main/db/database'
import { attributesOf, childrenOf, isLooseNode } from '@shared/content/rich-content'
import { conceptAliasesTable } from '@shared/db/schemas/concept'
import { and, asc, eq, isNull } from 'drizzle-orm'

export type ConceptAlias = typeof conceptAliasesTable.$inferSelect

/** The other names of a concept that are not in the trash, in the writer's order; those without a place go last. */
export function getActiveConceptAliasesByConceptId(
  database: DatabaseReader,
  conceptId: number,
): Omit<ConceptAlias, 'uuid'>[] {
  // `isNull` sorts as 0 or 1, which puts rows with a position first. Equal positions fall back to
  // the id, so the order stays the same from one read to the next.
  return database
    .select({
      id: conceptAliasesTable.id,
      concept_id: conceptAliasesTable.concept_id,
      name: conceptAliasesTable.name,
      position: conceptAliasesTable.position,
      created_at: conceptAliasesTable.created_at,
      updated_at: conceptAliasesTable.updated_at,
      deleted_at: conceptAliasesTable.deleted_at,
    })
    .from(conceptAliasesTable)
    .where(
      and(eq(conceptAliasesTable.concept_id, conceptId), isNull(conceptAliasesTable.deleted_at)),
    )
    .orderBy(
      isNull(conceptAliasesTable.position),
      asc(conceptAliasesTable.position),
      asc(conceptAliasesTable.id),
    )
    .all()
}

/** How many mentions in a document show a concept by this alias. */
export function countAliasMentionsInContent(
  document: unknown,
  conceptId: number,
  aliasId: number,
): number {
  // Anything that is no node adds 0 and ends the walk on its branch.
  if (!isLooseNode(document)) return 0
  // Ids are compared strictly: an `aliasId` stored as the text '2' doesn't match the number 2.
  const attributes = attributesOf(document)
  const isMention =
    document.type === 'entityMention' &&
    attributes.entityType === 'concept' &&
    attributes.displayMode === 'alias' &&
    attributes.entityId === conceptId &&
    attributes.aliasId === aliasId
  // The sum starts with the node itself, 1 or 0. A paragraph with one matching mention gives 0 + 1
  // and passes that up to its parent.
  return childrenOf(document).reduce<number>(
    (count, child) => count + countAliasMentionsInContent(child, conceptId, aliasId),
    Number(isMention),
  )
}
