/*
 * Runs two soak modules as ordinary tests with fixed seeds and numbers of rounds; the history one
 * takes its three seeds one after the other.
 */
import { it, vi } from 'vitest'
import corrections from './soak/corrections.soak'
import history from './soak/history.soak'

it('gives back every revision of a document that is edited, branched and merged at random', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  for (const seed of [1, 2, 3]) await history.run({ times: 80, seed })
})

it('merges what an editor and the writer have changed in different paragraphs, and asks nothing', () =>
  corrections.run({ times: 100, seed: 800 }))
