import { inTransaction } from '@main/db/database'
import { projectsTable } from '@shared/db/schemas/project'
import { eq, sql } from 'drizzle-orm'

/** Stores the order of the whole library, or of the whole archive. */
export function reorderProjects(orderedIds: readonly number[], archived: boolean): void {
  inTransaction(transaction => {
    const listed = eq(projectsTable.archived, archived ? 1 : 0)
    const ids = transaction.select({ id: projectsTable.id }).from(projectsTable).where(listed).all()
    const isWhole =
      ids.length === orderedIds.length && ids.every(({ id }) => orderedIds.includes(id))
    if (!isWhole) throw new Error('Project order must contain every project in the library.')
    const position = archived ? sql`archive_position` : sql`library_position`
    // A plain statement: an order says nothing about when the books were last changed.
    transaction.run(sql`
      UPDATE projects SET ${position} = listed.key
      FROM json_each(${JSON.stringify(orderedIds)}) AS listed
      WHERE projects.id = listed.value AND archived = ${archived ? 1 : 0}`)
  })
}
