/*
 * Applies a page's changes to one project within a single transaction and returns the project as
 * it then stands. The old row is read first, because the checks, the move between library and
 * archive and the word count all compare with it. The day's goal and the word activity follow the
 * write, and the project is read again last.
 */
import { refreshTodayWritingGoal } from '@main/api/stats/daily-writing-stats'
import { recordWordCountActivity } from '@main/api/stats/word-count-activity'
import { inTransaction, type Transaction } from '@main/db/database'
import { isFinishedProject } from '@main/db/live-rows'
import { countWordsInContent } from '@shared/content/plain-text'
import { projectsTable } from '@shared/db/schemas/project'
import { eq } from 'drizzle-orm'
import { logProjectAction } from './action-log'
import { type ProjectWithImages, projectNotFound, readProject } from './get-project'
import { getNextPosition } from './library-order'
import { type ProjectChanges, type ProjectValues, readProjectChanges } from './project-changes'
import type { ProjectRow } from './project-record'

const goalColumns = ['target_rorar_length', 'target_deadline_date', 'writing_days_mask'] as const

/** Writes what a page changed on a project. Fields that it didn't send stay as they are. */
export function updateProject(changes: ProjectChanges): Promise<ProjectWithImages> {
  // Notes only whether a description was sent, not its text; null counts as sent.
  const details = { projectId: changes.id, hasDescription: changes.description !== undefined }
  return logProjectAction('update', details, () =>
    inTransaction(transaction => {
      const stored = readProjectRow(transaction, changes.id)
      const values = readProjectChanges(changes, stored)
      transaction
        .update(projectsTable)
        .set({ ...values, ...placeAfterMove(transaction, stored, values.archived) })
        .where(eq(projectsTable.id, stored.id))
        .run()
      // Comes after the update, since the refresh is given only the ID and not the new target.
      if (goalColumns.some(column => column in changes)) {
        refreshTodayWritingGoal(transaction, stored.id)
      }
      recordDescriptionWords(transaction, stored, values)
      return readProject(stored.id, transaction)
    }),
  )
}

function readProjectRow(transaction: Transaction, id: number): ProjectRow {
  const row = transaction.select().from(projectsTable).where(isFinishedProject(id)).get()
  if (!row) throw projectNotFound(id)
  return row
}

/** A book that enters the archive or comes back from it stands last in the list it joins. */
function placeAfterMove(transaction: Transaction, stored: ProjectRow, archived = stored.archived) {
  // Without this, saving an archived book again would send it to the end once more.
  if (archived === stored.archived) return {}
  return archived === 1
    ? { archive_position: getNextPosition('archive', transaction) }
    : { library_position: getNextPosition('library', transaction) }
}

function recordDescriptionWords(
  transaction: Transaction,
  stored: ProjectRow,
  { name = stored.name, description }: ProjectValues,
): void {
  // Undefined means that the description isn't being written. Null goes on, and its words are
  // counted against the old text, which `stored` still holds after the update.
  if (description === undefined) return
  recordWordCountActivity(transaction, {
    projectId: stored.id,
    entityType: 'project',
    entityId: stored.id,
    titleSnapshot: name,
    previousWordCount: countWordsInContent(stored.description),
    newWordCount: countWordsInContent(description),
  })
}
