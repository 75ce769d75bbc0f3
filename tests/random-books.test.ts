/*
 * Runs the soak briefly, with a fixed seed so failures repeat.
 */
import { it } from 'vitest'
import books from './soak/books.soak'

it('brings random books back from Word and Markdown files as they were', () =>
  books.run({ times: 10, seed: 1 }))
