/*
 * Puts a book at a new place in the library. The shared planner works out the order from a
 * snapshot of the books that aren't archived; the order, the shelf and, beside a book of the same
 * series, the reading order are then stored in one transaction. If a step throws, none of it is
 * kept.
 */
import { inTransaction, type Transaction } from '@main/db/database'
import { projectsTable } from '@shared/db/schemas/project'
import {
  isSameSeries,
  type LibraryEntry,
  type PlacementTarget,
  type ProjectPlacement,
  placeInSeriesOrder,
  planProjectPlacement,
} from '@shared/library/library-placement'
import { asc, eq, sql } from 'drizzle-orm'
import { readSeriesOrder, writeSeriesOrder } from './series-order'
import { assertShelfExists } from './shelves'

/** Stores the order that the page foresaw. Only the placed book counts as changed. */
export function placeProject(placement: ProjectPlacement): void {
  const { projectId, shelfId, target } = placement
  // A book placed beside itself has no new place, so nothing is read or written.
  if (target?.projectId === projectId) return
  inTransaction(transaction => {
    if (shelfId !== null) assertShelfExists(shelfId, transaction)
    // Taken before the writes; the series step below looks up both books in this same list.
    const library = readLibrary(transaction)
    const planned = planProjectPlacement(library, placement)
    if (!planned) throw new Error('The book cannot be placed there.')
    writeLibraryOrder(
      transaction,
      planned.map(({ id }) => id),
    )
    // The gap belonged to the old place, so it goes back to 0 along with the new shelf.
    transaction
      .update(projectsTable)
      .set({ shelf_id: shelfId, shelf_gap_before: 0 })
      .where(eq(projectsTable.id, projectId))
      .run()
    if (target) placeInOwnSeries(transaction, library, projectId, target)
  })
}

function readLibrary(transaction: Transaction): LibraryEntry[] {
  return transaction
    .select({
      id: projectsTable.id,
      shelf_id: projectsTable.shelf_id,
      series_id: projectsTable.series_id,
      series_position: projectsTable.series_position,
      library_position: projectsTable.library_position,
    })
    .from(projectsTable)
    .where(eq(projectsTable.archived, 0))
    .orderBy(asc(projectsTable.library_position), asc(projectsTable.id))
    .all()
}

/**
 * In json_each the key is the index and the value the id: [7, 3] gives book 7 position 0 and book
 * 3 position 1. Rows that already have their number are left alone.
 */
function writeLibraryOrder(transaction: Transaction, orderedIds: readonly number[]): void {
  transaction.run(sql`
    UPDATE projects SET library_position = listed.key
    FROM json_each(${JSON.stringify(orderedIds)}) AS listed
    WHERE projects.id = listed.value AND library_position <> listed.key`)
}

/** Beside a book of its own series, a book takes its place in the reading order, archived ones included. */
function placeInOwnSeries(
  transaction: Transaction,
  library: readonly LibraryEntry[],
  projectId: number,
  target: PlacementTarget,
): void {
  // Both lookups go through the list without archived books, but the order read below includes
  // them.
  const book = library.find(({ id }) => id === projectId)
  const neighbour = library.find(({ id }) => id === target.projectId)
  if (!book || !neighbour || book.series_id === null || !isSameSeries(book, neighbour)) return
  const order = readSeriesOrder(transaction, book.series_id)
  writeSeriesOrder(transaction, placeInSeriesOrder(order, projectId, target) ?? order)
}
