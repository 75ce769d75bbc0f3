/*
 * Renames a segment, moves it to the trash and flips its read-only flag, each in one transaction
 * that is undone as a whole when a step throws. A rename changes the stored text and goes through
 * the common segment writer. The other two update the row directly, spread keepEditTime into the
 * update and touch the project in the same transaction.
 */
import { removeFromSearch } from '@main/api/derived-data/search-entry'
import { type DatabaseReader, inTransaction } from '@main/db/database'
import { readStoredDocument } from '@shared/content/read-stored-document'
import { withTitle } from '@shared/content/title'
import { keepEditTime } from '@shared/db/columns'
import { segmentsTable } from '@shared/db/schemas/segment'
import { eq } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { segmentNotFound } from './get-segment'
import { type SavedSegment, writeSegment } from './write-segment'

/** A segment is named by its title, so a new name is a new text. */
export async function renameSegment(id: number, title: string): Promise<SavedSegment> {
  const afterCommit = inTransaction(transaction => {
    const segment = readSegment(transaction, id)
    if (!segment || segment.deleted_at) throw segmentNotFound(id)
    if (segment.readonly) throw new Error('Cannot rename a read-only segment')
    const description = withTitle(readStoredDocument(segment.description), title)
    // The row's own count goes along, so a rename leaves it as it was; a null count becomes 0.
    return writeSegment(transaction, { id, description, word_count: segment.word_count ?? 0 })
  })
  // The writer hands back a function, which may run only once the transaction has returned; it
  // yields the saved segment.
  return afterCommit()
}

export function deleteSegment(id: number): void {
  inTransaction(transaction => {
    const segment = transaction
      .update(segmentsTable)
      .set({ deleted_at: new Date(), ...keepEditTime })
      .where(eq(segmentsTable.id, id))
      .returning({ project_id: segmentsTable.project_id })
      .get()
    // An unknown id matches no row and ends quietly here.
    if (!segment) return
    removeFromSearch(transaction, 'segment', [id])
    touchProjectInDatabase(segment.project_id, transaction)
  })
}

export function toggleSegmentReadonly(id: number) {
  return inTransaction(transaction => {
    const segment = readSegment(transaction, id)
    if (!segment) throw new Error('Segment not found')
    if (segment.deleted_at) throw new Error('Cannot update a deleted segment')
    // Any value but 1 counts as writable: 1 becomes 0, and 0 becomes 1.
    const readonly = segment.readonly === 1 ? 0 : 1
    transaction
      .update(segmentsTable)
      .set({ readonly, ...keepEditTime })
      .where(eq(segmentsTable.id, id))
      .run()
    touchProjectInDatabase(segment.project_id, transaction)
    return { id, readonly, project_id: segment.project_id }
  })
}

/**
 * Finds trashed rows too, so callers must test deleted_at themselves.
 */
function readSegment(database: DatabaseReader, id: number) {
  return database.select().from(segmentsTable).where(eq(segmentsTable.id, id)).get()
}
