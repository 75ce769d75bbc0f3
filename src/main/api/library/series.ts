/*
 * Creates, renames and deletes series and decides which books belong to them and on which shelf
 * they stand. Membership lives on the book row as series_id and series_position. Joining and
 * leaving go through assignSeries, which keeps the numbers of the former series free of gaps. Each
 * change is one transaction, so a missing row undoes the steps before it.
 */
import { inTransaction, type Transaction } from '@main/db/database'
import { now } from '@shared/db/columns'
import { projectsTable, seriesTable } from '@shared/db/schemas/project'
import { and, asc, eq } from 'drizzle-orm'
import { libraryItemNotFound } from './not-found'
import { compactSeriesOrder, getNextSeriesPosition } from './series-order'
import { assertShelfExists } from './shelves'

export type SeriesRow = typeof seriesTable.$inferSelect

/** A new series; a book given with it becomes its first. */
export function createSeries(seriesName: string, bookId: number | null = null): SeriesRow {
  return inTransaction(transaction => {
    if (bookId !== null) readBook(transaction, bookId)
    const series = transaction.insert(seriesTable).values({ name: seriesName }).returning().get()
    if (bookId !== null) assignSeries(transaction, bookId, series.id)
    return series
  })
}

export function renameSeries(id: number, seriesName: string): void {
  inTransaction(transaction => {
    const { changes } = transaction
      .update(seriesTable)
      .set({ name: seriesName, updated_at: now })
      .where(eq(seriesTable.id, id))
      .run()
    if (changes === 0) throw libraryItemNotFound('Series', id)
  })
}

/** Its books stay where they stand, each for itself. */
export function deleteSeries(id: number): void {
  inTransaction(transaction => {
    // The books let go of the series before its row is deleted, so none is left pointing to it. An
    // unknown id changes nothing and raises no error.
    transaction
      .update(projectsTable)
      .set({ series_id: null, series_position: 0 })
      .where(eq(projectsTable.series_id, id))
      .run()
    transaction.delete(seriesTable).where(eq(seriesTable.id, id)).run()
  })
}

/** Null takes the book out of its series. */
export function setProjectSeries(bookId: number, id: number | null): void {
  inTransaction(transaction => {
    // Without this return, choosing the series a book is already in would move it to the end of
    // the reading order.
    if (readBook(transaction, bookId).series_id === id) return
    const series =
      id !== null && transaction.select().from(seriesTable).where(eq(seriesTable.id, id)).get()
    if (id !== null && !series) throw libraryItemNotFound('Series', id)
    assignSeries(transaction, bookId, id)
  })
}

/** Moves all books of a series to a shelf; null is the default shelf. */
export function moveSeriesToShelf(id: number, shelf: number | null): void {
  inTransaction(transaction => {
    if (shelf !== null) assertShelfExists(shelf, transaction)
    // The first book that isn't archived leads the series on the shelf, and its gap sets the
    // series off from what stands before it.
    const leading = transaction
      .select()
      .from(projectsTable)
      .where(and(eq(projectsTable.series_id, id), eq(projectsTable.archived, 0)))
      .orderBy(asc(projectsTable.series_position), asc(projectsTable.id))
      .get()
    // That gap was meant for the old shelf. When the shelf stays the same, it is kept.
    if (leading && leading.shelf_id !== shelf) {
      transaction
        .update(projectsTable)
        .set({ shelf_gap_before: 0 })
        .where(eq(projectsTable.id, leading.id))
        .run()
    }
    // Archived books move along too, so the series stays on one shelf.
    transaction
      .update(projectsTable)
      .set({ shelf_id: shelf })
      .where(eq(projectsTable.series_id, id))
      .run()
  })
}

/** The book becomes the last of the series; the one it leaves closes its gap. */
function assignSeries(transaction: Transaction, bookId: number, seriesId: number | null): void {
  // Read before the update, which overwrites the former series.
  const { series_id: formerId } = readBook(transaction, bookId)
  const series_position = seriesId === null ? 0 : getNextSeriesPosition(transaction, seriesId)
  transaction
    .update(projectsTable)
    .set({ series_id: seriesId, series_position })
    .where(eq(projectsTable.id, bookId))
    .run()
  // Runs after the update, when the book no longer counts in its former series: if 1 leaves 0, 1,
  // 2, the others become 0 and 1.
  if (formerId !== null && formerId !== seriesId) compactSeriesOrder(transaction, formerId)
}

/**
 * Finds archived books as well, so they too can join or leave a series.
 */
function readBook(transaction: Transaction, id: number) {
  const book = transaction.select().from(projectsTable).where(eq(projectsTable.id, id)).get()
  if (!book) throw libraryItemNotFound('Project', id)
  return book
}
