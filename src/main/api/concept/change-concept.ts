/*
 * Renames, deletes, locks and moves a concept. Each function reads the row in the same transaction
 * that writes it, so its checks hold for the row being changed. Renaming and locking refuse a
 * deleted concept; deleting and moving don't look at the deletion time. A rename goes through
 * writeConcept, because the title is part of the text, while the others set single columns through
 * setColumns.
 */
import { removeFromSearch } from '@main/api/derived-data/search-entry'
import { assertValidDestinationFolder } from '@main/api/tree/file-tree'
import { inTransaction, type Transaction } from '@main/db/database'
import { readOwner } from '@main/db/owner-row'
import { readStoredDocument } from '@shared/content/read-stored-document'
import { withTitle } from '@shared/content/title'
import { keepEditTime } from '@shared/db/columns'
import { conceptsTable } from '@shared/db/schemas/concept'
import { eq } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { writeConcept } from './write-concept'

/** A concept is named by its title, so a new name is a new text. */
export async function renameConcept(id: number, title: string) {
  // The transaction hands back a function that is called only once it has ended. If anything
  // inside throws, that follow-up work never starts.
  const afterCommit = inTransaction(transaction => {
    const concept = readOwner(transaction, { type: 'concept', id })
    if (!concept || concept.deleted_at) throw conceptNotFound(id)
    if (concept.readonly) throw new Error('Cannot rename a read-only concept')
    const description = withTitle(readStoredDocument(concept.description), title)
    // The stored word count is passed on unchanged, with 0 in place of null.
    return writeConcept(transaction, id, { description, word_count: concept.word_count ?? 0 })
  })
  return afterCommit()
}

export function deleteConcept(id: number): void {
  inTransaction(transaction => {
    const concept = readOwner(transaction, { type: 'concept', id })
    if (!concept) throw conceptNotFound(id)
    // The row stays, so its search entry has to be removed separately. Deleting again is no error
    // and only renews the deletion time.
    setColumns(transaction, id, { deleted_at: new Date() })
    removeFromSearch(transaction, 'concept', [id])
    touchProjectInDatabase(concept.project_id, transaction)
  })
}

export function toggleConceptReadonly(id: number) {
  return inTransaction(transaction => {
    const concept = readOwner(transaction, { type: 'concept', id })
    if (!concept) throw new Error('concept not found')
    if (concept.deleted_at) throw new Error('Cannot update a deleted concept')
    // The column holds a number: 1 turns to 0, and 0 or null turns to 1.
    const readonly = concept.readonly === 1 ? 0 : 1
    setColumns(transaction, id, { readonly })
    touchProjectInDatabase(concept.project_id, transaction)
    return { id, readonly, project_id: concept.project_id }
  })
}

export function moveConceptToFolder(id: number, folderId: number | null) {
  inTransaction(transaction => {
    const concept = readOwner(transaction, { type: 'concept', id })
    if (!concept) return
    // Stands before the write, so when the check throws, the concept stays in its present folder.
    assertValidDestinationFolder(transaction, concept.project_id, folderId, 'concept')
    setColumns(transaction, id, { folder_id: folderId })
    touchProjectInDatabase(concept.project_id, transaction)
  })
  return { id, folder_id: folderId }
}

function setColumns(
  transaction: Transaction,
  id: number,
  columns: Partial<typeof conceptsTable.$inferInsert>,
): void {
  // keepEditTime is spread last, so the given columns can't override what it sets.
  transaction
    .update(conceptsTable)
    .set({ ...columns, ...keepEditTime })
    .where(eq(conceptsTable.id, id))
    .run()
}

const conceptNotFound = (id: number) => new Error(`Concept with id ${id} not found`)
