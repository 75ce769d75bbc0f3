/*
 * Joins the library, the shared queue and the audio element into the player's commands. Most of
 * them only change atoms: `MusicPlayback` sees the new song or flag and drives the element.
 * Choosing the current song again is the exception, handled in `play`.
 */
import { useMusicLibrary } from '@pages/foundation/data/music/music-library'
import { useAtom, useAtomValue } from 'jotai'
import { useMemo } from 'react'
import { chooseNextSong, type PlayQueue, selectSong, stepBack } from './play-queue'
import { audioAtom, playingAtom, queueAtom, repeatAtom, shuffleAtom } from './player-atoms'

/** Later than this, "Previous track" goes back to the start of the song. */
const RESTART_AFTER_SECONDS = 3

/** What is playing, and the commands of the footer and the library. */
export function useMusicPlayer() {
  const { songs } = useMusicLibrary()
  const audio = useAtomValue(audioAtom)
  const [queue, setQueue] = useAtom(queueAtom)
  const [playing, setPlaying] = useAtom(playingAtom)
  const modes = { repeat: useAtomValue(repeatAtom), shuffle: useAtomValue(shuffleAtom) }
  const playableIds = useMemo(
    () => new Set(songs.filter(song => song.available).map(song => song.id)),
    [songs],
  )
  const isPlayable = (id: number) => playableIds.has(id)
  const current = songs.find(song => song.id === queue.currentId)

  // Replaying the current song changes neither the source nor, perhaps, the flag, so no effect
  // would start it. It is therefore rewound and started here, and loaded again first if it had
  // failed.
  function play(next: PlayQueue) {
    if (next.currentId === queue.currentId && audio) {
      if (audio.error) audio.load()
      audio.currentTime = 0
      // The element may have ended while `playing` stayed set.
      audio.play().catch(() => {})
    }
    setQueue(next)
    setPlaying(true)
  }

  function select(id: number | undefined, ids: readonly number[], source: string | null) {
    if (id !== undefined && isPlayable(id)) play(selectSong(queue, id, { ids, source }))
  }

  return {
    queue,
    current,
    playing,
    select,
    canPlay: playableIds.size > 0,
    /** Without a current song, starts the whole library. */
    toggle() {
      // The set keeps the library's order, so this starts the first available song. With none, the
      // id is undefined and `select` does nothing.
      if (!current)
        select(
          [...playableIds][0],
          songs.map(song => song.id),
          'all',
        )
      else if (audio?.error) play(queue)
      else setPlaying(!playing)
    },
    next({ hasEnded = false, without = new Set<number>() } = {}) {
      // `without` holds the songs that failed to play. Once it covers all that could follow, no id
      // is found and playback stops.
      const isWanted = (id: number) => isPlayable(id) && !without.has(id)
      const id = chooseNextSong(queue, isWanted, { ...modes, hasEnded })
      if (id === undefined) setPlaying(false)
      else play(selectSong(queue, id))
    },
    previous() {
      // At 2 seconds this goes to an earlier song. At 10 seconds, or when nothing lies before, the
      // unchanged queue is played, which restarts the song.
      const isAtStart = (audio?.currentTime ?? 0) <= RESTART_AFTER_SECONDS
      play((isAtStart && stepBack(queue, isPlayable)) || queue)
    },
  }
}
