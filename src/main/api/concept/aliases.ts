/*
 * Keeps the aliases of a concept: adds, changes, orders and soft-deletes them. Updates and
 * deletions both go through changeAlias, which finds the owning concept, writes the row and renews
 * the concept's search entry. When the name or the deletion is part of the change, aliasRenamed
 * also marks the mentions outdated and queues the readable backup. These steps belong together,
 * since the alias text shows up in search, in mentions and in the backup.
 */
import {
  type ConceptAlias,
  getActiveConceptAliasesByConceptId,
} from '@main/api/derived-data/concept-aliases'
import { refreshMentionsSoon } from '@main/api/derived-data/refresh-mentions'
import { reindexConceptSearchEntry } from '@main/api/derived-data/search-entry'
import { markMentionsOutdated } from '@main/api/entity-links/outdated-links'
import { type DatabaseReader, getDb, inTransaction, type Transaction } from '@main/db/database'
import { readOwner } from '@main/db/owner-row'
import { queueReadableBackupDocument } from '@main/readable-backup/queue-documents'
import { collapseWhitespace } from '@shared/content/collapse-whitespace'
import { now } from '@shared/db/columns'
import { conceptAliasesTable, conceptsTable } from '@shared/db/schemas/concept'
import { putFirst } from '@shared/utils/put-first'
import { and, eq, isNull } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'

export const getConceptAliases = (conceptId: number) =>
  getActiveConceptAliasesByConceptId(getDb(), conceptId)

export function addConceptAlias(conceptId: number, text: string): ConceptAlias {
  // Done before the transaction, so a blank alias throws before anything is read or written.
  const name = normalizeAliasName(text)
  return inTransaction(transaction => {
    const concept = readOwner(transaction, { type: 'concept', id: conceptId })
    if (!concept || concept.deleted_at) throw new Error('Concept not found')
    // The new alias goes last. The -1 serves both a null position and an empty list: the first
    // alias gets 0, and positions 0, 1 and 4 give 5.
    const positions = getConceptAliases(conceptId).map(alias => alias.position ?? -1)
    const alias = transaction
      .insert(conceptAliasesTable)
      .values({ concept_id: conceptId, name, position: Math.max(-1, ...positions) + 1 })
      .returning()
      .get()
    // No mention can show an alias that is only now being made, so mentions are not marked
    // outdated here, unlike on a rename or deletion.
    reindexConceptSearchEntry(conceptId)
    queueReadableBackupDocument({ type: 'concept', id: conceptId })
    touchProjectInDatabase(concept.project_id, transaction)
    return alias
  })
}

export function updateConceptAlias(
  id: number,
  { name, position }: Partial<Pick<ConceptAlias, 'name' | 'position'>>,
): ConceptAlias {
  // An undefined field keeps its column, so an alias can be moved without being renamed. A name
  // that is given but blank throws.
  return changeAlias(id, { name: name === undefined ? name : normalizeAliasName(name), position })
}

/** Mentions that showed the alias stay in their documents, and show the concept's name. */
export function deleteConceptAlias(id: number): void {
  // The row stays, with a deletion time. Deleting it a second time throws 'Alias not found',
  // because changeAlias finds live aliases only.
  changeAlias(id, { deleted_at: new Date() })
}

export function reorderConceptAliases(conceptId: number, orderedIds: readonly number[]) {
  return inTransaction(transaction => {
    const concept = readOwner(transaction, { type: 'concept', id: conceptId })
    if (!concept) throw new Error('Concept not found')
    const aliases = putFirst(getConceptAliases(conceptId), orderedIds, ({ id }) => id)
    // Each alias takes its index in the arranged list as its position, so the numbers run from 0
    // without gaps, even if the stored ones had gaps or nulls.
    for (const [position, { id }] of aliases.entries()) {
      const isThisAlias = eq(conceptAliasesTable.id, id)
      transaction.update(conceptAliasesTable).set({ position }).where(isThisAlias).run()
    }
    if (aliases.length > 0) touchProjectInDatabase(concept.project_id, transaction)
    // Read again, so that the caller gets the new positions and not those from before the loop.
    return getConceptAliases(conceptId)
  })
}

/** Whose name a live alias is. */
export function readAliasOwner(database: DatabaseReader, aliasId: number) {
  // Gives undefined for an unknown or deleted alias. Only the alias's own deletion time is
  // checked, so the concept returned may itself be deleted.
  return database
    .select({ conceptId: conceptsTable.id, projectId: conceptsTable.project_id })
    .from(conceptAliasesTable)
    .innerJoin(conceptsTable, eq(conceptsTable.id, conceptAliasesTable.concept_id))
    .where(and(eq(conceptAliasesTable.id, aliasId), isNull(conceptAliasesTable.deleted_at)))
    .get()
}

type AliasOwner = NonNullable<ReturnType<typeof readAliasOwner>>

function changeAlias(id: number, columns: Partial<ConceptAlias>): ConceptAlias {
  return inTransaction(transaction => {
    const owner = readAliasOwner(transaction, id)
    if (!owner) throw new Error('Alias not found')
    const alias = transaction
      .update(conceptAliasesTable)
      .set({ ...columns, updated_at: now })
      .where(eq(conceptAliasesTable.id, id))
      .returning()
      .get()
    reindexConceptSearchEntry(owner.conceptId)
    // A change of position alone skips this, as it alters no text that a mention could show.
    if (columns.name !== undefined || columns.deleted_at) aliasRenamed(transaction, owner)
    touchProjectInDatabase(owner.projectId, transaction)
    return alias
  })
}

/** Mentions may show it, as they show the concept's name. */
export function aliasRenamed(transaction: Transaction, { conceptId, projectId }: AliasOwner): void {
  const concept = { type: 'concept', id: conceptId } as const
  markMentionsOutdated(transaction, projectId, concept)
  refreshMentionsSoon()
  queueReadableBackupDocument(concept, { isRenamed: true })
}

function normalizeAliasName(text: string): string {
  // Collapsing comes before the check, so a text of nothing but blanks counts as empty too.
  const name = collapseWhitespace(text)
  if (!name) throw new Error('Alias name cannot be empty')
  return name
}
