import type { Database } from '@main/db/database'
import { now } from '@shared/db/columns'
import { projectsTable } from '@shared/db/schemas/project'
import { eq } from 'drizzle-orm'
import { keepProjectWordTotal } from '../stats/project-word-total'

/**
 * Marks a project as changed now. Whoever writes a project's data calls this in the same transaction,
 * after the writing: the word total that the change made stale is counted here.
 */
export function touchProjectInDatabase(projectId: number, database: Database): void {
  const { changes } = database
    .update(projectsTable)
    .set({ updated_at: now })
    .where(eq(projectsTable.id, projectId))
    .run()
  if (changes > 0) keepProjectWordTotal(database, projectId)
}
