import { expect, test } from 'vitest'
import { reorderVisible } from './reorder-visible'

// small letters are hidden
test.each([
  ['nothing was moved', 'AbcDE', 'ADE', 'AbcDE'],
  ['something further down was moved up', 'AbcDEF', 'FADE', 'FAbcDE'],
  ['something further up was moved down', 'ABcdEF', 'BEFA', 'BcdEFA'],
  ['the neighbour was moved down', 'ABcdEF', 'AEFB', 'AcdEFB'],
  ['the neighbour was moved up', 'ABCdE', 'CABE', 'CABdE'],
  ['the first was moved away from behind it', 'AbCD', 'CDA', 'bCDA'],
  ['it stood first', 'aBCD', 'DBC', 'aDBC'],
  ['the next one was moved in front of the neighbour', 'ABcDE', 'ADBE', 'ADBcE'],
  ['several were moved up from in front of it', 'ABCDe', 'CDAB', 'CDABe'],
  ['several were moved down from in front of it', 'ABcDEF', 'DEFAB', 'cDEFAB'],
  ['something came from another list', 'AbCd', 'AXC', 'AbXCd'],
  ['something came to the end', 'AbCd', 'ACX', 'AbCdX'],
  ['all else is gone', 'ab', '', 'ab'],
])('keeps what is hidden in its place when %s', (_, all, order, expected) => {
  expect(reorderVisible([...all], [...order]).join('')).toBe(expected)
})

test('tells by the one that was moved which of two neighbours has changed places', () => {
  const move = (movedId: string) => reorderVisible([...'ABcDE'], [...'ADBE'], id => id, movedId)
  expect([move('B'), move('D')].map(order => order.join(''))).toEqual(['AcDBE', 'ADBcE'])
  const putBack = reorderVisible([...'ABcDE'], [...'ABDE'], id => id, 'B')
  expect(putBack.join('')).toBe('ABcDE')
})

test('brings a deleted part back in its place after any number of moves around it', () => {
  const book = ['One', 'Two', 'Three', 'Four', 'Five', 'Six', 'Seven', 'Epilogue']
  const trash = ['Four', 'Five', 'Six']
  let order = book
  for (const [from, to] of [
    [0, 1],
    [3, 0],
    [0, 3],
    [4, 3],
    [3, 4],
    [1, 0],
  ] as const) {
    const shown = order.filter(chapter => !trash.includes(chapter))
    const others = shown.toSpliced(from, 1)
    order = reorderVisible(order, others.toSpliced(to, 0, shown[from]!))
  }
  expect(order).toEqual(book)
})
