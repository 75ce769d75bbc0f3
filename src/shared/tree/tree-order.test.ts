import { describe, expect, it } from 'vitest'
import { insertAtDropSlot } from './drop-slot'
import { sortItems, type TreeItem } from './tree-order'

const folder = (item: TreeItem): TreeItem => ({ itemType: 'folder', ...item })
const segment = (item: TreeItem): TreeItem => ({ itemType: 'segment', ...item })

describe('sortItems', () => {
  const early = new Date('2024-01-01')
  const late = '2024-06-01T00:00:00.000Z'
  it.each<[string, TreeItem[]]>([
    [
      'position, and no position last',
      [segment({ position: 0 }), folder({ position: 3 }), folder({})],
    ],
    [
      'equal positions: the container first, then the older',
      [
        folder({ position: 1, created_at: late }),
        segment({ position: 1, created_at: early }),
        segment({ position: 1, created_at: late }),
      ],
    ],
    [
      'equal times: update time, name, id',
      [
        segment({ id: 9, name: 'b', updated_at: early }),
        segment({ id: 8, name: 'Émile', updated_at: late }),
        segment({ id: 1, name: 'f', updated_at: late }),
        segment({ id: 2, name: 'f', updated_at: late }),
      ],
    ],
    [
      'a nested concept speaks for its item',
      [
        { itemType: 'concept', position: 9, concepts: { name: 'Ash', position: 1 } },
        { itemType: 'concept-type', position: 2 },
      ],
    ],
  ])('orders by %s', (_, expected) => {
    expect(sortItems([...expected].reverse(), 'folder')).toEqual(expected)
  })
})

describe('insertAtDropSlot', () => {
  const item = (id: number) => ({ itemType: 'segment', id })
  const siblings = [1, 2, 3].map(item)
  it.each<[number, number | undefined, number[], number]>([
    [1, 0, [1, 2, 3], 0],
    [1, 1, [1, 2, 3], 0],
    [1, 2, [2, 1, 3], 1],
    [1, undefined, [2, 3, 1], 2],
    [3, 0, [3, 1, 2], 0],
    [3, 99, [1, 2, 3], 2],
    [3, -4, [3, 1, 2], 0],
    [4, 1, [1, 4, 2, 3], 1],
    [4, undefined, [1, 2, 3, 4], 3],
  ])('puts item %i on slot %s', (id, slot, order, index) => {
    const result = insertAtDropSlot(siblings, item(id), slot)
    expect(result).toEqual({ items: order.map(item), index })
  })

  it('tells a folder from a segment of the same id', () => {
    const { items } = insertAtDropSlot(siblings, { itemType: 'folder', id: 1 }, 3)
    expect(items).toHaveLength(4)
  })
})
