import type { DropTarget } from './shelf-drop'

type Point = { readonly x: number; readonly y: number }

/** Covers the spacing between two books, and the room above a short one. */
const REACH = { x: 6, y: 40 }

/** By geometry: shelves let the pointer through to the pictures behind them, so they are never hit. */
export function dropTargetAt(bookshelf: HTMLElement, point: Point): DropTarget | null {
  const find = (root: HTMLElement, selector: string) =>
    [...root.querySelectorAll<HTMLElement>(selector)].find(element =>
      isNear(element.getBoundingClientRect(), point),
    )
  const shelf = find(bookshelf, '[data-shelf-id]')
  if (!shelf) return null
  const shelfId = Number(shelf.dataset.shelfId) || null
  const book = find(shelf, '[data-book-id]')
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

const isNear = ({ left, right, top, bottom }: DOMRect, { x, y }: Point) =>
  x >= left - REACH.x && x <= right + REACH.x && y >= top - REACH.y && y <= bottom + 8
