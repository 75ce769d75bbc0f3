/*
 * Runs three soaks as ordinary tests with set seeds. The storm goes once with seed 8 and once with
 * seed 10, while merges and relay each start from 1.
 */
import { it } from 'vitest'
import merges from './soak/merges.soak'
import relay from './soak/relay.soak'
import sync from './soak/sync.soak'

it.each([
  ['loses no paragraph in a storm of edits on several computers', 8],
  ['asks nobody in a storm in which all computers but one only write', 10],
])('%s', async (_, seed) => {
  await sync.run({ times: 1, seed })
})

it('keeps what was written last in merges, restores and answered conflicts', async () => {
  await merges.run({ times: 4, seed: 1 })
})

it('hands a book from one computer to the next, and asks nobody', async () => {
  await relay.run({ times: 5, seed: 1 })
})
