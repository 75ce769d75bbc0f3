import { describe, expect, test } from 'vitest'
import { formatStepNumber, snapToStep, steppedText } from './number-steps'

describe('one step in a number field', () => {
  test.each([
    ['', 1, { min: 5 }, '5'],
    ['', -1, { max: -2 }, '-2'],
    ['0.2', 1, { step: 0.1 }, '0.3'],
    ['2.50', 1, { step: 0.25 }, '2.75'],
    ['3', 1, { step: 'any' }, '4'],
    ['3', 1, { step: '-2' }, '4'],
    ['3', 1, { step: 'abc' }, '4'],
    ['9', 1, { min: '0', max: '9' }, '9'],
    ['-', 1, { min: 3 }, '4'],
    ['0', 1, { step: 1e-7 }, '1e-7'],
  ] as const)('%j by %i within %j gives %j', (text, direction, range, expected) => {
    expect(steppedText(text, direction, range)).toBe(expected)
  })
})

test.each([
  [7, 0, 10, 4, 8],
  [11, 0, 10, 4, 10],
  [3, 0, 10, 0, 3],
  [0.26, 0.05, 18, 0.1, 0.25],
])('%d from %d to %d in steps of %d stands on %d', (value, min, max, step, expected) => {
  expect(snapToStep(value, min, max, step)).toBeCloseTo(expected, 10)
})

test('a number is shown without the noise of its sum', () => {
  expect([formatStepNumber(0.1 + 0.2), formatStepNumber(5)]).toEqual(['0.3', '5'])
})
