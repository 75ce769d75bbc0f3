import { it, vi } from 'vitest'
import history from './soak/history.soak'

it('gives back every revision of a document that is edited, branched and merged at random', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  for (const seed of [1, 2, 3]) await history.run({ times: 80, seed })
})
