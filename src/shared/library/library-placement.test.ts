import { describe, expect, it } from 'vitest'
import { type LibraryEntry, planProjectPlacement, readingOrderWithGaps } from './library-placement'

/** "A R1 R2 | B" is shelf 1 with a standalone book and two of series R, and shelf 2 with one. */
function shelvesOf(text: string): (LibraryEntry & { readonly name: string })[] {
  return text.split(' | ').flatMap((shelf, index) =>
    shelf.split(' ').map(name => ({
      name,
      id: name.charCodeAt(0) * 10 + Number(name[1] ?? 0),
      shelf_id: index + 1,
      series_id: name[1] ? name.charCodeAt(0) : null,
      series_position: name[1] ? Number(name[1]) - 1 : 0,
      library_position: 0,
    })),
  )
}

function drop(text: string, name: string, shelfId: number, place = '') {
  const library = shelvesOf(text)
  const idOf = (book: string) => library.find(entry => entry.name === book)?.id ?? -1
  const [side, neighbour = ''] = place.split(' ')
  const target = place ? { side: side as 'before', projectId: idOf(neighbour) } : null
  const planned = planProjectPlacement(library, { projectId: idOf(name), shelfId, target })
  if (!planned) return null
  const onShelf = (id: number) => planned.filter(entry => entry.shelf_id === id)
  return [1, 2]
    .map(id =>
      onShelf(id)
        .map(entry => entry.name)
        .join(' '),
    )
    .join(' | ')
}

describe('planProjectPlacement', () => {
  it.each([
    ['A R1 R2 B | C', 'B', 1, 'before R1', 'A B R1 R2 | C'],
    ['A R1 R2 B | C', 'A', 1, 'after R1', 'R1 R2 A B | C'],
    ['R1 R2 A | B', 'R2', 2, 'before B', 'R1 A | R2 B'],
    ['R1 A | R2 B', 'R1', 2, 'after B', 'A | B R1 R2'],
    ['R1 R2 R3 | A', 'R3', 1, 'before R1', 'R3 R1 R2 | A'],
    ['A B | C', 'A', 2, '', 'B | C A'],
    ['A R2 | B R1 C', 'R2', 2, '', 'A | B R1 R2 C'],
  ])('%s: %s to shelf %i %s gives %s', (shelves, book, shelfId, place, expected) => {
    expect(drop(shelves, book, shelfId, place)).toBe(expected)
  })

  it.each([
    ['Z', 1, ''],
    ['A', 1, 'before A'],
    ['A', 1, 'before Z'],
    ['A', 1, 'before C'],
  ])('refuses to put %s on shelf %i %s', (book, shelfId, place) => {
    expect(drop('A B | C', book, shelfId, place)).toBeNull()
  })
})

it('keeps the numbers of archived books free', () => {
  const books = shelvesOf('R4 R2')
  expect(readingOrderWithGaps(books)).toEqual([-1, 822, -3, 824])
})
