import { debouncedStoredAtom } from '@pages/foundation/preferences/debounced-stored-atom'
import { bookAtom } from '@pages/workspace/book-atom'
import { atom } from 'jotai'
import type { TimelineView } from '../layout/timeline-scale'

export const conceptRowsAtom = bookAtom<readonly number[]>('chronology-concept-rows', [])

function createAtoms(book: string | null) {
  const zoom = debouncedStoredAtom(`chronology-zoom:${book}`, 1)
  const start = debouncedStoredAtom(`chronology-offset:${book}`, 0)
  return {
    view: atom(
      (get): TimelineView => ({ zoom: get(zoom), start: get(start) }),
      (_get, set, view: TimelineView) => {
        set(zoom, view.zoom)
        set(start, view.start)
      },
    ),
    /** The years of an empty timeline are not those of its first date, which would be out of view. */
    emptyView: atom<TimelineView>({ zoom: 1, start: 0 }),
  }
}

const byBook = new Map<string | null, ReturnType<typeof createAtoms>>()

/** Where the writer last was in the chronology of a book, by its uuid. */
export function timelineViewAtoms(book: string | null) {
  const atoms = byBook.get(book) ?? createAtoms(book)
  byBook.set(book, atoms)
  return atoms
}
