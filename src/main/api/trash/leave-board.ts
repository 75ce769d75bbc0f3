import { removeEntityLabel } from '@main/api/label/assign-labels'
import { deleteLabel, updateLabel } from '@main/api/label/change-labels'
import { deleteNote } from '@main/api/note/change-notes'
import { inTransaction } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { labelsTable } from '@shared/db/schemas/label'
import { notesTable } from '@shared/db/schemas/note'
import { eq } from 'drizzle-orm'
import { listNotesOnlyInColumn } from './notes-without-place'

type EntityLabel = Parameters<typeof removeEntityLabel>[0]

/**
 * Takes a label off. A note that stands only in the column of the label moves to the trash instead, and keeps
 * its column for its return. Returns whether it did.
 */
export function takeLabelOff(change: EntityLabel): { readonly isNoteTrashed: boolean } {
  const { entityType, entityId, labelId } = change
  return inTransaction(transaction => {
    const isNoteTrashed =
      entityType === 'note' && listNotesOnlyInColumn(transaction, labelId).includes(entityId)
    if (isNoteTrashed) deleteNote(entityId)
    else removeEntityLabel(change)
    return { isNoteTrashed }
  })
}

/**
 * Edits a label. If it is no column any more, the notes that stand only there move to the trash. They keep the
 * label, and can come back once it is a column again.
 */
export function changeLabel(...[id, change]: Parameters<typeof updateLabel>) {
  return inTransaction(transaction => {
    const notes = listNotesOnlyInColumn(transaction, id)
    const result = updateLabel(id, change)
    const isColumn = !result.ok || result.label?.scopes.includes('kanban')
    if (!isColumn) for (const note of notes) deleteNote(note)
    return { ...result, trashedNotes: isColumn ? 0 : notes.length }
  })
}

/** Moves a label to the trash, and with it the notes that stand only in its column. They have the same time there. */
export function trashLabel(id: number): void {
  inTransaction(transaction => {
    const notes = listNotesOnlyInColumn(transaction, id)
    deleteLabel(id)
    for (const note of notes) deleteNote(note)
    const { deleted_at } = labelsTable
    const time = transaction.select({ deleted_at }).from(labelsTable).where(eq(labelsTable.id, id))
    transaction
      .update(notesTable)
      .set(time.get() ?? {})
      .where(isOneOf(notesTable.id, notes))
      .run()
  })
}
