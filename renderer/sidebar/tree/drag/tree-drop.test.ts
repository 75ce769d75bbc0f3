import type { DragEndEvent } from '@dnd-kit/core'
import { expect, test } from 'vitest'
import { readTreeDrop } from './tree-drop'

const row = { item: { id: 3 }, parent: null, level: 0, index: 1, setSize: 4 }
const gap = (parentId: number | null, index: number) => ({ type: 'reorder-zone', parentId, index })

test.each([
  ['a gap', gap(null, 3), { parentId: null, index: 3 }],
  ['a gap in a folder', gap(7, 1), { parentId: 7, index: 1 }],
  ['a folder', { type: 'tree-parent', parentId: 7 }, { parentId: 7 }],
  ['the gap above itself', gap(null, 1), undefined],
  ['the gap below itself', gap(null, 2), undefined],
  ['a place for other things', { type: 'pane' }, undefined],
])('a drop on %s', (_, target, expected) => {
  const over = { data: { current: target } } as unknown as DragEndEvent['over']
  expect(readTreeDrop(row, over)).toEqual(expected)
})
