/*
 * Deletes attributes while the dates that count from them keep their day. One path trashes a
 * single attribute in its own transaction, the other removes all rows of an owner within the
 * caller's transaction. Both find the dependents and freeze them before the source goes, because
 * their day is worked out from it.
 */
import { inTransaction, type Transaction } from '@main/db/database'
import { SOURCE_REMOVAL_NEEDS_CONFIRMATION } from '@shared/concepts/attribute-types'
import { attributesTable } from '@shared/db/schemas/concept'
import { type DocumentOwner, documentKey } from '@shared/documents/document-owner'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { isOwnedBy, ownerOf, readAttribute, requireAttribute } from './attribute-rows'
import { findDependents, freezeDates } from './dependents'
import { deleteExpressions, deleteUnusedSharedDates, trashRows } from './write-rows'

/** Refuses to delete a date that others count from, unless the writer agreed to freeze those. */
export function deleteAttribute(id: number, freezeDependents = false) {
  return inTransaction(transaction => {
    // An id that can't be read gives null in place of an error.
    if (!readAttribute(transaction, id)) return null
    const stored = requireAttribute(transaction, id)
    const dependents = findDependents(transaction, [id])
    // Checked before the first write, so a refusal changes nothing.
    if (dependents.length > 0 && !freezeDependents) {
      throw new Error(SOURCE_REMOVAL_NEEDS_CONFIRMATION)
    }
    // Indirect dependents freeze too: if B counts from A and C from B, deleting A makes both B and
    // C absolute.
    freezeDates(transaction, dependents)
    trashRows(transaction, [stored.attribute])
    touchProjectInDatabase(stored.projectId, transaction)
    // Freezing changes other documents as well, so their owners are reported along with this one,
    // each once.
    const owners = [stored, ...dependents].map(({ attribute }) => ownerOf(attribute))
    const distinct = new Map(owners.map(owner => [documentKey(owner), owner]))
    return {
      projectId: stored.projectId,
      isDate: stored.attribute.attribute_type === 'date',
      affectedEntities: [...distinct.values()].map(({ type, id }) => ({
        entityType: type,
        entityId: id,
      })),
    }
  })
}

/** Removes the attributes of a document that is deleted for good. Dates that count from them freeze. */
export function deleteAttributesForEntity(transaction: Transaction, owner: DocumentOwner): void {
  // Read before the delete, since the last step needs to know which shared dates these rows were
  // linked to.
  const rows = transaction.select().from(attributesTable).where(isOwnedBy(owner)).all()
  const ids = rows.map(({ id }) => id)
  freezeDates(transaction, findDependents(transaction, ids))
  deleteExpressions(transaction, ids)
  transaction.delete(attributesTable).where(isOwnedBy(owner)).run()
  // Runs after the delete: until then these rows would still count as users of their shared dates.
  deleteUnusedSharedDates(transaction, rows)
}
