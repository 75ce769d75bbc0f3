/*
 * Runs the random tree soak a hundred times for both seeds.
 */
import { it } from 'vitest'
import tree from './soak/tree.soak'

it('keeps every item of a manuscript that is moved, thrown away and restored at random', async () => {
  for (const seed of [1, 2]) await tree.run({ times: 100, seed })
})
