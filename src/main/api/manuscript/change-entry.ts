/*
 * Changes or deletes one manuscript entry, and marks its project as touched in the same
 * transaction. An update first works out the type-dependent fields with resolveTypedFields, then
 * checks them against the database, and writes only when the checks have passed.
 */
import { inTransaction } from '@main/db/database'
import { manuscriptEntriesTable as entries } from '@shared/db/schemas/manuscript'
import type { ManuscriptEntryRow } from '@shared/manuscript/records'
import { eq } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { recordEntryActivity } from './description-activity'
import {
  assertManuscriptSegmentSameProject,
  assertSingleRunningEntry,
  resolveTypedFields,
} from './entry-rules'
import type { ManuscriptEntryUpdate } from './inputs'
import { requireManuscript } from './manuscript-row'

export function updateManuscriptEntry(
  id: number,
  update: ManuscriptEntryUpdate,
): ManuscriptEntryRow {
  return inTransaction(transaction => {
    const stored = transaction.select().from(entries).where(eq(entries.id, id)).get()
    if (!stored) throw new Error('Entry not found')
    const { project_id } = requireManuscript(transaction, stored.manuscript_id)
    const typed = resolveTypedFields(stored, update)
    // A segment that stays as it was is not checked again, so an entry whose segment is in the
    // trash can still get a new title.
    if (typed.segment_id && (update.segment_id || stored.entry_type !== 'segment')) {
      assertManuscriptSegmentSameProject(transaction, project_id, typed.segment_id)
    }
    // Without a change of type the check would find this same header or footer and refuse the
    // update.
    if (typed.entry_type !== stored.entry_type) {
      assertSingleRunningEntry(transaction, stored.manuscript_id, typed.entry_type)
    }
    // The typed fields come last, so that they win over the raw update, for example by clearing a
    // role that no longer fits.
    const entry = transaction
      .update(entries)
      .set({ ...update, ...typed })
      .where(eq(entries.id, id))
      .returning()
      .get()
    recordEntryActivity(transaction, project_id, entry, stored.description)
    touchProjectInDatabase(project_id, transaction)
    return entry
  })
}

/** The other entries keep their positions. */
export function deleteManuscriptEntry(id: number) {
  inTransaction(transaction => {
    const deleted = transaction.delete(entries).where(eq(entries.id, id)).returning().get()
    // Deleting an entry that does not exist is no error and touches no project.
    if (!deleted) return
    touchProjectInDatabase(
      requireManuscript(transaction, deleted.manuscript_id).project_id,
      transaction,
    )
  })
  return { id }
}
