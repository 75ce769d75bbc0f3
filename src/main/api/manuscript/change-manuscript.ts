/*
 * Creates, updates and deletes manuscripts as rows of a project. A manuscript's sections and
 * format are stored apart from its row, so creating and updating call their writers in the same
 * transaction, then record the words of the description and touch the project.
 */
import { inTransaction } from '@main/db/database'
import { manuscriptsTable } from '@shared/db/schemas/manuscript'
import type { ManuscriptRow } from '@shared/manuscript/records'
import { eq, max } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { recordManuscriptActivity } from './description-activity'
import { getOrDefaultFormat, writeFormatInDatabase } from './format'
import type { ManuscriptUpdate } from './inputs'
import { requireManuscript } from './manuscript-row'
import { insertManuscriptSections, writeSectionPatches } from './sections'

export function createManuscript(
  projectId: number,
  name: string,
  description?: string | null,
  status = 'draft',
): ManuscriptRow {
  return inTransaction(transaction => {
    const last = transaction
      .select({ position: max(manuscriptsTable.position) })
      .from(manuscriptsTable)
      .where(eq(manuscriptsTable.project_id, projectId))
      .get()
    // Positions count from 1 within a project: max gives null when it has no manuscripts yet, and
    // 0 + 1 = 1.
    const position = (last?.position ?? 0) + 1
    const manuscript = transaction
      .insert(manuscriptsTable)
      .values({ project_id: projectId, name, description: description || null, status, position })
      .returning()
      .get()
    // Needs the id of the row just inserted.
    insertManuscriptSections(transaction, manuscript.id)
    recordManuscriptActivity(transaction, manuscript, null)
    touchProjectInDatabase(projectId, transaction)
    return manuscript
  })
}

export function updateManuscript(id: number, update: ManuscriptUpdate) {
  return inTransaction(transaction => {
    const stored = requireManuscript(transaction, id)
    const columns = { name: update.name, description: update.description, status: update.status }
    // Drizzle leaves undefined columns out and throws when none remain. An update with only a
    // format or section settings therefore skips this statement and goes on with the stored row.
    const manuscript = Object.values(columns).some(value => value !== undefined)
      ? transaction
          .update(manuscriptsTable)
          .set(columns)
          .where(eq(manuscriptsTable.id, id))
          .returning()
          .get()
      : stored
    writeSectionPatches(transaction, id, update)
    if (update.format) writeFormatInDatabase(transaction, id, update.format)
    // The old description comes from the row read before the update, as the new row no longer has
    // it.
    recordManuscriptActivity(transaction, manuscript, stored.description)
    touchProjectInDatabase(manuscript.project_id, transaction)
    // Read after the write above and through the same transaction, so the answer holds the new
    // format.
    return { ...manuscript, format: getOrDefaultFormat(transaction, id) }
  })
}

/** The segments that it placed stay in the project. */
export function deleteManuscript(id: number) {
  inTransaction(transaction => {
    const deleted = transaction
      .delete(manuscriptsTable)
      .where(eq(manuscriptsTable.id, id))
      .returning()
      .get()
    // The deleted row is the only source of the project id here; when nothing was deleted, no
    // project is touched and the id is still returned.
    if (deleted) touchProjectInDatabase(deleted.project_id, transaction)
  })
  return { id }
}
