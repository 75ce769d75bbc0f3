import { groupPairs } from '../utils/group-pairs'

/** What the order of the library depends on: the fields of a book that is not archived. */
export type LibraryEntry = {
  readonly id: number
  readonly shelf_id: number | null
  readonly series_id: number | null
  readonly series_position: number
  readonly library_position: number
}

/** A book is dropped onto a shelf (null: the default one), beside another book or behind all. */
export type ProjectPlacement = {
  readonly projectId: number
  readonly shelfId: number | null
  readonly target: PlacementTarget | null
}

export type PlacementTarget = { readonly projectId: number; readonly side: 'before' | 'after' }

export function bySeriesPosition(a: LibraryEntry, b: LibraryEntry): number {
  return a.series_position - b.series_position || a.id - b.id
}

/** The books of one series stand together on a shelf; every other book stands for itself. */
export function getShelfUnitKey({ id, shelf_id, series_id }: LibraryEntry): string {
  return series_id === null ? `book:${id}` : `series:${shelf_id}:${series_id}`
}

/** Brings the books of a series together, in reading order, where the first of them stood. */
export function canonicalLibraryOrder<Entry extends LibraryEntry>(
  entries: readonly Entry[],
): Entry[] {
  const units = groupPairs(entries.map(entry => [getShelfUnitKey(entry), entry] as const))
  return [...units.values()].flatMap(unit => unit.toSorted(bySeriesPosition))
}

/** The order with the book before or after the target; null when one of them is not in it. */
export function placeInSeriesOrder(
  order: readonly number[],
  bookId: number,
  { projectId, side }: PlacementTarget,
): number[] | null {
  if (!order.includes(bookId) || !order.includes(projectId)) return null
  const others = order.filter(id => id !== bookId)
  return others.toSpliced(others.indexOf(projectId) + (side === 'after' ? 1 : 0), 0, bookId)
}

/**
 * The reading order of a series' books in the library. Numbers that archived books hold are filled
 * with placeholders, which are negative and so never a book's id.
 */
export function readingOrderWithGaps(entries: readonly LibraryEntry[]): number[] {
  const order: number[] = []
  for (const { id, series_position } of entries.toSorted(bySeriesPosition)) {
    while (order.length < series_position) order.push(-1 - order.length)
    order.push(id)
  }
  return order
}

/**
 * The library after a drop, or null when the book can't go there. Pages show it before the main
 * process answers, and the main process stores the same.
 */
export function planProjectPlacement<Entry extends LibraryEntry>(
  library: readonly Entry[],
  { projectId, shelfId, target }: ProjectPlacement,
): Entry[] | null {
  const book = library.find(({ id }) => id === projectId)
  const neighbour = target && library.find(({ id }) => id === target.projectId)
  if (!book || (target && (!neighbour || neighbour === book || neighbour.shelf_id !== shelfId))) {
    return null
  }
  const isInSeries = Boolean(neighbour && isSameSeries(book, neighbour))
  const entries = target && isInSeries ? renumberSeries(library, book, target) : library
  const placed = { ...entries.find(({ id }) => id === projectId)!, shelf_id: shelfId }

  // A book dropped away from its series takes along what stands of the series on that shelf.
  const isCarried = (entry: Entry) =>
    Boolean(neighbour) && !isInSeries && isSameUnit(entry, placed) && entry.id !== projectId
  const moved = [placed, ...entries.filter(isCarried)]
  const remaining = canonicalLibraryOrder(
    entries.filter(entry => entry.id !== projectId && !isCarried(entry)),
  )
  const index = target
    ? remaining.findIndex(({ id }) => id === target.projectId) + (target.side === 'after' ? 1 : 0)
    : remaining.findLastIndex(({ shelf_id }) => shelf_id === shelfId) + 1 || remaining.length
  return canonicalLibraryOrder(remaining.toSpliced(index, 0, ...moved))
}

export function isSameSeries(a: LibraryEntry, b: LibraryEntry): boolean {
  return a.series_id !== null && a.series_id === b.series_id
}

const isSameUnit = (a: LibraryEntry, b: LibraryEntry) => getShelfUnitKey(a) === getShelfUnitKey(b)

function renumberSeries<Entry extends LibraryEntry>(
  library: readonly Entry[],
  book: Entry,
  target: PlacementTarget,
): readonly Entry[] {
  const order = readingOrderWithGaps(library.filter(entry => isSameSeries(entry, book)))
  const numbers = placeInSeriesOrder(order, book.id, target) ?? order
  return library.map(entry =>
    isSameSeries(entry, book) ? { ...entry, series_position: numbers.indexOf(entry.id) } : entry,
  )
}
