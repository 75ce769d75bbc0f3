import type { DatabaseReader } from '@main/db/database'
import { projectsTable } from '@shared/db/schemas/project'
import { eq, max } from 'drizzle-orm'

/** Books of the library and books of the archive are counted apart. */
export const placeColumns = {
  library: projectsTable.library_position,
  archive: projectsTable.archive_position,
} as const

/** The position behind the last book of the library or of the archive. */
export function getNextPosition(place: 'library' | 'archive', database: DatabaseReader): number {
  const last = database
    .select({ position: max(placeColumns[place]) })
    .from(projectsTable)
    .where(eq(projectsTable.archived, place === 'archive' ? 1 : 0))
    .get()
  return (last?.position ?? -1) + 1
}
