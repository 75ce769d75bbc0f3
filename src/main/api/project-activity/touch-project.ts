import type { Database } from '@main/db/database'
import { preparedQuery } from '@main/db/prepared-query'
import { now } from '@shared/db/columns'
import { projectsTable } from '@shared/db/schemas/project'
import { eq, sql } from 'drizzle-orm'
import { keepProjectWordTotal } from '../stats/project-word-total'

/**
 * Marks a project as changed now. Whoever writes a project's data calls this in the same transaction,
 * after the writing: the word total that the change made stale is counted here.
 */
export function touchProjectInDatabase(projectId: number, database: Database): void {
  const { changes } = touchProject(database).run({ projectId })
  if (changes > 0) keepProjectWordTotal(database, projectId)
}

const touchProject = preparedQuery((database: Database) =>
  database
    .update(projectsTable)
    .set({ updated_at: now })
    .where(eq(projectsTable.id, sql.placeholder('projectId'))),
)
