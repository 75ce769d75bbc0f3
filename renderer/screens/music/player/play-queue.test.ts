/*
 * Checks the choice of the next song and the step back as pure functions, without an audio
 * element. Each row gives the current song, the unplayable ids, the modes and the expected id.
 */
import { expect, it } from 'vitest'
import { chooseNextSong, EMPTY_QUEUE, selectSong, stepBack } from './play-queue'

const ids = [1, 2, 3]

it.each([
  [2, [], {}, 3],
  [3, [], {}, undefined],
  [3, [], { repeat: 'all' }, 1],
  [2, [], { repeat: 'one' }, 3],
  [2, [], { repeat: 'one', hasEnded: true }, 2],
  [2, [2], { repeat: 'one', hasEnded: true }, 3],
  [2, [2, 3], { repeat: 'all' }, 1],
  [1, [], { shuffle: true, random: () => 0.5 }, 3],
  [1, [2, 3], { shuffle: true }, undefined],
  [9, [], {}, 1],
  [1, ids, { repeat: 'all' }, undefined],
] as const)('after song %i without %j and with %j comes %s', (currentId, missing, modes, next) => {
  const isPlayable = (id: number) => !new Set<number>(missing).has(id)
  // Rows state just the modes that differ from these.
  const choice = { repeat: 'off', shuffle: false, ...modes } as const
  expect(chooseNextSong({ ids, currentId }, isPlayable, choice)).toBe(next)
})

it('steps back through the history, which another queue empties', () => {
  // Song 2 is now current, with 3 as its history.
  const queue = selectSong(selectSong(EMPTY_QUEUE, 3, { ids, source: 'all' }), 2)
  expect(stepBack(queue, () => true)).toMatchObject({ currentId: 3, history: [] })
  // Without 3 the history is empty, so the step falls back to the queue, where 1 stands before 2.
  expect(stepBack(queue, id => id !== 3)?.currentId).toBe(1)
  expect(selectSong(queue, 2, { ids: [2], source: 'favourites' }).history).toEqual([])
})
