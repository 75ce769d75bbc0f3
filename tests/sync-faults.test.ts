/*
 * Runs the fault soak sixteen times, starting from seed 1.
 */
import { it } from 'vitest'
import syncFaults from './soak/sync-faults.soak'

it('leaves the old state or the new one when sync or a move fails', async () => {
  await syncFaults.run({ times: 16, seed: 1 })
})
