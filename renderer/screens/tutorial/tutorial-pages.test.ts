import { expect, test } from 'vitest'
import { tutorialPages } from './tutorial-pages'

test('every page of the tutorial has its film and both stills', () => {
  const missing = tutorialPages.filter(({ webm, initial, final }) => !(webm && initial && final))
  expect(missing.map(({ id }) => id)).toEqual([])
})
