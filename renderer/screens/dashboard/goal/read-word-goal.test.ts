/*
 * Checks how typed goals are read, with separators, a "k" suffix, no text at all and text that
 * can't count.
 */
import { expect, test } from 'vitest'
import { readWordGoal } from './read-word-goal'

test.each([
  ['80000', 80_000],
  ['80,000', 80_000],
  ['1.200.000', 1_200_000],
  ['80 000', 80_000],
  ['80k', 80_000],
  ['82.5 K', 82_500],
  ['', null],
  ['80.5', undefined],
  ['k', undefined],
  ['9'.repeat(20), undefined],
])('"%s" is a goal of %s words', (text, goal) => expect(readWordGoal(text)).toBe(goal))
