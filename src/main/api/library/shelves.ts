/*
 * Creates, renames, deletes and reorders the shelves that hold projects. Shelves are rows sorted
 * by position, with the id deciding between equal positions, and readShelfIds is the one source of
 * that order for deleting, reordering and checking. The default shelf is not among them: a project
 * stands on it when its shelf_id is null.
 */
import { type DatabaseReader, inTransaction } from '@main/db/database'
import { now } from '@shared/db/columns'
import { libraryCanvasImagesTable, librarySettingsTable } from '@shared/db/schemas/library'
import { projectsTable, shelvesTable } from '@shared/db/schemas/project'
import { asc, eq, max } from 'drizzle-orm'
import { libraryItemNotFound } from './not-found'

export type ShelfRow = typeof shelvesTable.$inferSelect

/** A new shelf stands below the others. */
export function createShelf(shelfName: string): ShelfRow {
  return inTransaction(transaction => {
    const last = transaction
      .select({ position: max(shelvesTable.position) })
      .from(shelvesTable)
      .get()
    // On an empty table max gives null, so the first shelf gets -1 + 1 = 0. Gaps left by deleted
    // shelves are not filled: after 0, 1 and 4 comes 5.
    const position = (last?.position ?? -1) + 1
    return transaction.insert(shelvesTable).values({ name: shelfName, position }).returning().get()
  })
}

export function renameShelf(id: number, shelfName: string): void {
  inTransaction(transaction => {
    const { changes } = transaction
      .update(shelvesTable)
      .set({ name: shelfName, updated_at: now })
      .where(eq(shelvesTable.id, id))
      .run()
    if (changes === 0) throw libraryItemNotFound('Shelf', id)
  })
}

/** The default shelf has no row of its own; its name is a setting. */
export function renameDefaultShelf(default_shelf_name: string): void {
  // The settings live in the single row with id 1, which the first rename creates and later ones
  // update.
  inTransaction(transaction => {
    transaction
      .insert(librarySettingsTable)
      .values({ id: 1, default_shelf_name })
      .onConflictDoUpdate({
        target: librarySettingsTable.id,
        set: { default_shelf_name, updated_at: now },
      })
      .run()
  })
}

/** Its books go to the default shelf, and pictures that hung on it to a neighbouring one. */
export function deleteShelf(id: number): void {
  inTransaction(transaction => {
    transaction
      .update(projectsTable)
      .set({ shelf_id: null })
      .where(eq(projectsTable.shelf_id, id))
      .run()
    // Read before the delete below, while the shelf still has its place in the list. With shelves
    // 4, 7 and 9, pictures on 7 move to 9, the next one down; those on 9 have none below and move
    // to 7. Without another shelf the anchor becomes null.
    const ids = readShelfIds(transaction)
    const index = ids.indexOf(id)
    transaction
      .update(libraryCanvasImagesTable)
      .set({ anchor_shelf_id: ids[index + 1] ?? ids[index - 1] ?? null })
      .where(eq(libraryCanvasImagesTable.anchor_shelf_id, id))
      .run()
    transaction.delete(shelvesTable).where(eq(shelvesTable.id, id)).run()
  })
}

export function reorderShelves(ids: readonly number[]): void {
  inTransaction(transaction => {
    const stored = readShelfIds(transaction)
    // Equal length and every stored id present also rule out duplicates: against 4, 7, 9 the list
    // 4, 4, 7 fails, as 9 is missing.
    const isWhole = stored.length === ids.length && stored.every(id => ids.includes(id))
    if (!isWhole) throw new Error('Shelf order must contain every shelf.')
    ids.forEach((id, position) => {
      transaction.update(shelvesTable).set({ position }).where(eq(shelvesTable.id, id)).run()
    })
  })
}

export function assertShelfExists(shelfId: number, database: DatabaseReader): void {
  if (!readShelfIds(database).includes(shelfId)) throw libraryItemNotFound('Shelf', shelfId)
}

/** From top to bottom, the default shelf left out. */
function readShelfIds(database: DatabaseReader): number[] {
  return database
    .select({ id: shelvesTable.id })
    .from(shelvesTable)
    .orderBy(asc(shelvesTable.position), asc(shelvesTable.id))
    .all()
    .map(({ id }) => id)
}
