import { expect, test } from 'vitest'
import { compareNames } from './by-name'

test('names stand as in an index', () => {
  const names = ['Zoe', 'łódź', 'Élise', 'Book 10', 'anna', 'Book 2', 'Mara']
  const index = ['anna', 'Book 2', 'Book 10', 'Élise', 'łódź', 'Mara', 'Zoe']
  expect(names.sort(compareNames)).toEqual(index)
})
