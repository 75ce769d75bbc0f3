import {
  canonicalLibraryOrder,
  getShelfUnitKey,
  isSameSeries,
  type LibraryEntry,
  type PlacementTarget,
  type ProjectPlacement,
  planProjectPlacement,
} from '@shared/library/library-placement'
import { normalizeShelfGap } from '@shared/library/library-rules'
import type { ShelfGap } from '../data/use-shelf-gaps'

type Book = LibraryEntry & { readonly shelf_gap_before: number }

/** What lies under the pointer: a shelf (null is the default one), and perhaps a side of a book on it. */
export type DropTarget = Pick<ProjectPlacement, 'shelfId' | 'target'>

/** What letting go would do: place the book, or push it sideways by changing its gap. */
export type ShelfDrop =
  | ({ readonly kind: 'place' } & ProjectPlacement)
  | { readonly kind: 'push'; readonly projectId: number; readonly offset: number }

export function resolveShelfDrop(
  library: readonly Book[],
  book: Book,
  under: DropTarget | null,
  dx: number,
): ShelfDrop | null {
  if (!under) return null
  const placement = placementForDropTarget(library, book, under)
  if (placement && changesLibrary(library, book, placement)) return { kind: 'place', ...placement }
  const offset = normalizeShelfGap(book.shelf_gap_before + dx) - book.shelf_gap_before
  return { kind: 'push', projectId: book.id, offset }
}

/**
 * Nothing stands between the books of a series, so beside another's series the target is its first or
 * last book. Null where there is nothing to place.
 */
export function placementForDropTarget(
  library: readonly Book[],
  book: Book,
  { shelfId, target }: DropTarget,
): ProjectPlacement | null {
  if (!target) return shelfId === book.shelf_id ? null : { projectId: book.id, shelfId, target }
  const neighbour = library.find(({ id }) => id === target.projectId)
  if (!neighbour || neighbour.id === book.id) return null
  const unit = canonicalLibraryOrder(
    library.filter(other => getShelfUnitKey(other) === getShelfUnitKey(neighbour)),
  )
  const end = isSameSeries(book, neighbour)
    ? neighbour
    : unit.at(target.side === 'before' ? 0 : -1)!
  return { projectId: book.id, shelfId, target: { projectId: end.id, side: target.side } }
}

/** One place earlier or later on the book's own shelf; null at its ends. */
export function placementOneStep(
  library: readonly Book[],
  book: Book,
  side: PlacementTarget['side'],
) {
  const onShelf = booksOnShelf(library, book.shelf_id)
  const neighbour =
    onShelf[onShelf.findIndex(({ id }) => id === book.id) + (side === 'before' ? -1 : 1)]
  if (!neighbour) return null
  return placementForDropTarget(library, book, {
    shelfId: book.shelf_id,
    target: { projectId: neighbour.id, side },
  })
}

/** The next book in the row keeps its place as far as its own gap allows. */
export function gapsAfterPush(book: Book, next: Book | undefined, offset: number): ShelfGap[] {
  if (offset === 0) return []
  const changed = ({ id, shelf_gap_before }: Book, by: number) => ({
    projectId: id,
    gapBefore: normalizeShelfGap(shelf_gap_before + by),
  })
  return [changed(book, offset), ...(next ? [changed(next, -offset)] : [])]
}

const booksOnShelf = (library: readonly Book[], shelfId: number | null) =>
  canonicalLibraryOrder(library.filter(({ shelf_id }) => shelf_id === shelfId))

function changesLibrary(
  library: readonly Book[],
  book: Book,
  placement: ProjectPlacement,
): boolean {
  const planned = planProjectPlacement(library, placement)
  const order = (books: readonly Book[]) =>
    booksOnShelf(books, book.shelf_id)
      .map(({ id }) => id)
      .join()
  return planned !== null && order(planned) !== order(library)
}
