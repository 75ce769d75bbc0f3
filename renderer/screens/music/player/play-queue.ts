export type RepeatMode = 'off' | 'all' | 'one'

export type PlayQueue = {
  readonly ids: readonly number[]
  /** The list that the queue was chosen from. */
  readonly source: string | null
  readonly currentId: number | null
  /** The songs that were current before, most recent last. */
  readonly history: readonly number[]
}

export const EMPTY_QUEUE: PlayQueue = { ids: [], source: null, currentId: null, history: [] }

export const haveSameIds = (one: readonly number[], other: readonly number[]) =>
  one.join() === other.join()

/** Makes a song current. `list` replaces the queue, and a different one starts a new history. */
export function selectSong(
  queue: PlayQueue,
  id: number,
  list: Pick<PlayQueue, 'ids' | 'source'> = queue,
): PlayQueue {
  const earlier = haveSameIds(list.ids, queue.ids) ? queue.history : []
  const previous = queue.currentId === null || queue.currentId === id ? [] : [queue.currentId]
  return { ids: list.ids, source: list.source, currentId: id, history: [...earlier, ...previous] }
}

type NextChoice = {
  readonly repeat: RepeatMode
  readonly shuffle: boolean
  /** The current song has played to its end; only then does "one" repeat it. */
  readonly hasEnded?: boolean
  readonly random?: () => number
}

export function chooseNextSong(
  { ids, currentId }: Pick<PlayQueue, 'ids' | 'currentId'>,
  isPlayable: (id: number) => boolean,
  { repeat, shuffle, hasEnded, random = Math.random }: NextChoice,
): number | undefined {
  const playable = ids.filter(isPlayable)
  const others = playable.filter(id => id !== currentId)
  if (hasEnded && repeat === 'one' && others.length < playable.length) return currentId ?? undefined
  if (shuffle && playable.length > 1) return others[Math.floor(random() * others.length)]
  const place = currentId === null ? -1 : ids.indexOf(currentId)
  return ids.slice(place + 1).find(isPlayable) ?? (repeat === 'all' ? playable[0] : undefined)
}

/** Steps back through the history, then through the queue. Null when nothing lies before. */
export function stepBack(queue: PlayQueue, isPlayable: (id: number) => boolean): PlayQueue | null {
  const history = queue.history.filter(isPlayable)
  const before = queue.ids.slice(0, Math.max(0, queue.ids.indexOf(queue.currentId ?? 0)))
  const currentId = history.pop() ?? before.findLast(isPlayable)
  return currentId === undefined ? null : { ...queue, currentId, history }
}
