import { expect, test } from 'vitest'
import { listTreeRows } from '../tree-rows'
import { type DropPlace, nextPlace, ownPlace, placeAtPoint } from './drop-places'

const children: Readonly<Record<string, readonly string[]>> = {
  top: ['one', 'two', 'last'],
  one: ['dawn', 'deep'],
  deep: ['well'],
  two: ['dusk'],
}
const rows = listTreeRows<string>({
  childrenOf: parent => children[parent ?? 'top'] ?? [],
  isOpen: name => (name in children ? true : undefined),
})
const indexOf = (name: string) => rows.findIndex(({ item }) => item === name)
const carrying = (name: string) => ({ rows, carried: rows[indexOf(name)]! })

const tell = (place: DropPlace<string> | undefined) =>
  place?.slot
    ? `${place.slot.parent?.item ?? 'top'} ${place.slot.index}`
    : place && `into ${rows[place.at]?.item}`

test.each<[string, 1 | -1, string[]]>([
  ['dusk', -1, ['two 0', 'into two', 'top 1', 'one 2', 'deep 1', 'deep 0', 'into deep', 'one 1']],
  ['one', 1, ['top 0', 'into two', 'two 0', 'two 1', 'top 2', 'top 3', 'top 3']],
])('keys carry %s by %i through every place that is not in itself', (name, step, expected) => {
  const places = [ownPlace(carrying(name))!]
  while (places.length < expected.length) {
    places.push(nextPlace(carrying(name), places.at(-1)!, step))
  }
  expect(places.map(tell)).toEqual(expected)
})

test.each<[string, string, number, number, string | undefined]>([
  ['dusk', 'dawn', 200, 10, 'one 0'],
  ['dusk', 'dawn', 200, 16, 'one 1'],
  ['dusk', 'deep', 200, 14, 'into deep'],
  ['dusk', 'deep', 200, 3, 'one 1'],
  ['dusk', 'well', 200, 25, 'deep 1'],
  ['dusk', 'well', 45, 25, 'one 2'],
  ['dusk', 'well', 5, 25, 'top 1'],
  ['dusk', 'one', 200, -20, 'top 0'],
  ['dawn', 'dusk', 200, 300, 'top 2'],
  ['one', 'deep', 200, 14, undefined],
  ['one', 'well', 200, 25, 'top 1'],
  ['one', 'dusk', 200, 25, 'top 2'],
  ['two', 'two', 200, 3, 'top 1'],
  ['two', 'deep', 200, 3, 'one 1'],
  ['deep', 'dusk', 200, 25, 'two 1'],
  ['last', 'last', 200, 3, 'top 2'],
])('%s, held over %s at %i, %i, lands at %s', (name, over, x, y, expected) => {
  expect(tell(placeAtPoint(carrying(name), { at: indexOf(over), x, y, height: 28 }))).toBe(expected)
})
