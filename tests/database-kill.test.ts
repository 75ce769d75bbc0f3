/*
 * Runs two soaks from seed 1, four times for the database and five for upgrades.
 */
import { it } from 'vitest'
import database from './soak/database.soak'
import upgrade from './soak/upgrade.soak'

it('keeps every confirmed write when the program is killed', async () => {
  await database.run({ times: 4, seed: 1 })
})

it('finishes an upgrade that was killed', async () => {
  await upgrade.run({ times: 5, seed: 1 })
})
