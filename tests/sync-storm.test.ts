import { it } from 'vitest'
import sync from './soak/sync.soak'

it('loses no paragraph in a storm of edits on several computers', async () => {
  await sync.run({ times: 1, seed: 1 })
})
