import { expect, test } from 'vitest'
import { readTreeDrop } from './tree-drop'

const rowAt = (id: number, index: number) => ({
  item: { id },
  parent: null,
  level: 0,
  index,
  setSize: 4,
})
const folder = { ...rowAt(7, 0), isOpen: true }
const carried = rowAt(3, 1)
const gap = (parent: typeof folder | null, index: number) => ({
  at: 0,
  slot: { parent, index, level: parent ? 1 : 0 },
})

test.each([
  ['a gap', gap(null, 3), { parentId: null, index: 3 }],
  ['a gap in a folder', gap(folder, 1), { parentId: 7, index: 1 }],
  ['a folder', { at: 0 }, { parentId: 7 }],
  ['the gap above itself', gap(null, 1), undefined],
  ['the gap below itself', gap(null, 2), undefined],
])('a drop on %s', (_, place, expected) => {
  expect(readTreeDrop({ rows: [folder, carried], carried }, place)).toEqual(expected)
})
