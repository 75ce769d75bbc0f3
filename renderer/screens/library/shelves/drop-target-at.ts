import type { DropTarget } from './shelf-drop'

type Point = { readonly x: number; readonly y: number }

/** Covers the spacing between two books, and the room above a short one. */
const REACH = { x: 6, y: 40 }

/** Computed from positions: shelves have `pointer-events: none`, so that the pictures behind them can be used. */
export function dropTargetAt(
  bookshelf: HTMLElement,
  point: Point,
  draggedId: unknown,
): DropTarget | null {
  const all = (root: HTMLElement, selector: string) => [
    ...root.querySelectorAll<HTMLElement>(selector),
  ]
  const isUnderPointer = (element: HTMLElement) => isNear(element.getBoundingClientRect(), point)
  const shelf = all(bookshelf, '[data-shelf-id]').find(isUnderPointer)
  if (!shelf) return null
  const shelfId = Number(shelf.dataset.shelfId) || null
  const books = all(shelf, '[data-book-id]')
  const isOwnShelf = books.some(({ dataset }) => dataset.bookId === String(draggedId))
  const book = books.find(isUnderPointer) ?? (isOwnShelf ? nearestInRow(books, point) : undefined)
  if (!book) return { shelfId, target: null }
  const { left, width } = book.getBoundingClientRect()
  return {
    shelfId,
    target: {
      projectId: Number(book.dataset.bookId),
      side: point.x < left + width / 2 ? 'before' : 'after',
    },
  }
}

/** A book that is dragged past others into empty space goes behind them, and doesn't push them away. */
function nearestInRow(books: readonly HTMLElement[], { x, y }: Point) {
  const places = books.map(book => ({ book, rect: book.getBoundingClientRect() }))
  const foot = Math.min(...places.map(({ rect }) => rect.bottom).filter(bottom => bottom >= y - 8))
  const distance = ({ left, right }: DOMRect) => Math.max(left - x, x - right)
  return places
    .filter(({ rect }) => Math.abs(rect.bottom - foot) < 1)
    .sort((a, b) => distance(a.rect) - distance(b.rect))[0]?.book
}

const isNear = ({ left, right, top, bottom }: DOMRect, { x, y }: Point) =>
  x >= left - REACH.x && x <= right + REACH.x && y >= top - REACH.y && y <= bottom + 8
