import type { Database } from '@main/db/database'
import { getDb } from '@main/db/database'
import { now } from '@shared/db/columns'
import { projectsTable } from '@shared/db/schemas/project'
import { eq } from 'drizzle-orm'

/** Marks a project as changed now. Whoever writes a project's data calls this in the same transaction. */
export function touchProjectInDatabase(projectId: number, database: Database): void {
  database
    .update(projectsTable)
    .set({ updated_at: now })
    .where(eq(projectsTable.id, projectId))
    .run()
}

export function touchProject(projectId: number): void {
  touchProjectInDatabase(projectId, getDb())
}
