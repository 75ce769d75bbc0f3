import { expect, test } from 'vitest'
import { tutorialPages } from './tutorial-pages'

// The films are being recorded: with the last of them, take `.fails` out.
test.fails('every page of the tutorial has its film and both stills', () => {
  const missing = tutorialPages.filter(({ webm, initial, final }) => !(webm && initial && final))
  expect(missing.map(({ id }) => id)).toEqual([])
})
