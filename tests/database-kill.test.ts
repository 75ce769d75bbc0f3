import { it } from 'vitest'
import database from './soak/database.soak'

it('keeps every confirmed write when the program is killed', async () => {
  await database.run({ times: 4, seed: 1 })
})
