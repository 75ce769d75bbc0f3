import { it } from 'vitest'
import typing from './soak/typing.soak'

it('keeps all but the last words when the whole program is killed while a writer types', async () => {
  await typing.run({ times: 3, seed: 1 })
})
