/*
 * Checks the pure row helpers behind the table: sorting, searching, changing the order and cutting
 * pages. Three small rows serve most cases, and results are compared as a string of their ids.
 */
import { describe, expect, it } from 'vitest'
import { filterRows, nextSortOrder, pageOfRows, sortRows } from './table-rows'

describe('the rows of a table', () => {
  // Rows a and c share a version, which is what makes the stability of the sort visible.
  const rows = [
    { id: 'a', version: '0.10.0', size: 9 },
    { id: 'b', version: '0.9.1', size: 30 },
    { id: 'c', version: '0.10.0', size: 4 },
  ]
  const ids = (sorted: readonly { id: string }[]) => sorted.map(({ id }) => id).join('')

  // Compared letter by letter, 0.10.0 would come before 0.9.1. Descending gives "acb", where
  // merely reversing the ascending list would give "cab".
  it('are sorted as people count, and equal ones keep their order both ways', () => {
    expect(ids(sortRows(rows, row => row.version, false))).toBe('bac')
    expect(ids(sortRows(rows, row => row.version, true))).toBe('acb')
    expect(ids(sortRows(rows, row => row.size, true))).toBe('bac')
  })

  it('are found whatever the case of the letters', () => {
    expect(ids(filterRows(rows, row => `Version ${row.version}`, 'VERSION 0.9'))).toBe('b')
    // A search of nothing but a space leaves all rows in.
    expect(filterRows(rows, row => row.version, ' ')).toEqual(rows)
  })

  it('turn round at every press, and begin anew in another column', () => {
    const first = nextSortOrder({ columnId: 'size', isDescending: false }, 'size')
    expect(first).toEqual({ columnId: 'size', isDescending: true })
    expect(nextSortOrder(first, 'size')).toEqual({ columnId: 'size', isDescending: false })
    expect(nextSortOrder(first, 'version')).toEqual({ columnId: 'version', isDescending: false })
  })

  // Three rows by two make two pages; asking for index 7 falls back to the last, index 1.
  it.each([
    [0, { index: 0, pageCount: 2, ids: 'ab' }],
    [1, { index: 1, pageCount: 2, ids: 'c' }],
    [7, { index: 1, pageCount: 2, ids: 'c' }],
  ])('show page %i', (asked, { ids: shown, ...place }) => {
    const page = pageOfRows(rows, asked, 2)
    expect(page).toMatchObject(place)
    expect(ids(page.rows)).toBe(shown)
  })

  it('have no page at all when there are none', () => {
    expect(pageOfRows([], 0, 10)).toEqual({ index: 0, pageCount: 0, rows: [] })
  })
})
