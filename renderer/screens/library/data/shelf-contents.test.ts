/*
 * Checks how books are grouped into shelves and units, and how the books of a series are counted.
 * Small builders turn short places into library entries, and results are cut down to ids and
 * numbers.
 */
import { expect, it } from 'vitest'
import { groupLibraryIntoShelves, seriesSizes } from './shelf-contents'

type Place = { shelf?: number; series?: readonly [id: number, position: number] }

/**
 * Ids count from 1 and library positions from 0, both in the order of the arguments.
 */
const library = (...places: Place[]) =>
  places.map(({ shelf = null, series = [null, 0] }, at) => ({
    id: at + 1,
    shelf_id: shelf as number | null,
    series_id: series[0] as number | null,
    series_position: series[1],
    library_position: at,
  }))

/**
 * Only shelf 7 and series 3 exist, so id 99 stands for one that is gone.
 */
const organization = { shelves: [{ id: 7 }], series: [{ id: 3 }] }

const shelvesOf = (projects: ReturnType<typeof library>) =>
  groupLibraryIntoShelves(projects, organization).map(({ shelf, units }) => [
    shelf?.id ?? 'default',
    units.map(({ books }) => books.map(book => [book.project.id, book.seriesNumber])),
  ])

// Each row holds a name, the books, and the units expected on the default shelf and on shelf 7.
// Series positions 2 and 0 give the numbers 3 and 1: the gap left by an archived book stays.
it.each([
  ['no books', library(), [], []],
  [
    'books that stand alone',
    library({}, { shelf: 7 }, {}),
    [[[1, null]], [[3, null]]],
    [[[2, null]]],
  ],
  ['a shelf that is gone', library({ shelf: 99 }), [[[1, null]]], []],
  [
    'a series with another book between, and one of its books archived',
    library({ series: [3, 2] }, {}, { series: [3, 0] }),
    [
      [
        [3, 1],
        [1, 3],
      ],
      [[2, null]],
    ],
    [],
  ],
  [
    'a series on two shelves',
    library({ series: [3, 0] }, { shelf: 7, series: [3, 1] }),
    [[[1, 1]]],
    [[[2, 2]]],
  ],
  ['a series that is gone', library({ series: [99, 4] }), [[[1, null]]], []],
])('sets out %s', (_, projects, onDefaultShelf, onNamedShelf) => {
  expect(shelvesOf(projects)).toEqual([
    ['default', onDefaultShelf],
    [7, onNamedShelf],
  ])
})

it('counts a series over all shelves', () => {
  const projects = library({ series: [3, 0] }, { shelf: 7, series: [3, 1] }, {})
  expect(seriesSizes(projects)).toEqual(new Map([[3, 2]]))
})
