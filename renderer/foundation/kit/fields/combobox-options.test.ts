import { expect, test } from 'vitest'
import { chosenValues, creatableName, matchingOptions, uniqueOptions } from './combobox-options'

const tom = { value: 1, label: 'Tom' }
const anna = { value: 2, label: 'Anna' }

test('a repeated value stands in the place of its first option with the label of its last', () => {
  expect(uniqueOptions([tom, anna, { value: 1, label: 'Uno' }])).toEqual([
    { value: 1, label: 'Uno' },
    anna,
  ])
})

test.each([
  ['tom', [tom], ''],
  ['Tomas', [], 'Tomas'],
  ['  Tomas ', [], 'Tomas'],
  // the list is filtered by what is typed, the name to create is trimmed
  ['tom ', [], ''],
  ['', [tom, anna], ''],
])('typing %j shows %j and offers to create %j', (query, shown, name) => {
  expect(matchingOptions([tom, anna], query)).toEqual(shown)
  expect(creatableName([tom, anna], query)).toBe(name)
})

test.each([
  [['A', 'B'], ['A', 'B', 'U'], ['U']],
  [['U'], ['U', 'A'], ['A']],
  [['A'], ['A', 'B', 'B'], ['A', 'B']],
  [['U'], [], []],
])('with U standing alone, %j and then %j gives %j', (before, reported, chosen) => {
  expect(chosenValues(before, reported, ['U'])).toEqual(chosen)
})
