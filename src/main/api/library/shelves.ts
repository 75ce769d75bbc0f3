import type { DatabaseReader } from '@main/db/database'
import { shelvesTable } from '@shared/db/schemas/project'
import { eq } from 'drizzle-orm'
import { libraryItemNotFound, parseLibraryId } from './arguments'

/** Where a new book goes: a shelf that exists, or null for the default shelf, which has no row. */
export function parseNewBookShelfId(value: unknown, database: DatabaseReader): number | null {
  if (value === null || value === undefined) return null
  const shelfId = parseLibraryId(value, 'Shelf')
  assertShelfExists(shelfId, database)
  return shelfId
}

export function assertShelfExists(shelfId: number, database: DatabaseReader): void {
  const shelf = database
    .select({ id: shelvesTable.id })
    .from(shelvesTable)
    .where(eq(shelvesTable.id, shelfId))
    .get()
  if (!shelf) throw libraryItemNotFound('Shelf', shelfId)
}
