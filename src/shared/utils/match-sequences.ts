import { diffArrays } from 'diff'

/** A diff costs the square of its edits. */
export const MOST_EDITS = 5000

/** An index into the first sequence, and the index of the same item in the second. */
export type Match = readonly [number, number]

/**
 * A longest common subsequence, or null when that needs more than `maxEdits` insertions and removals.
 * The diff's time grows with the square of its edits, so items that one side lacks altogether are
 * dropped first: a text whose every block is new then costs nothing.
 */
export function matchSequences<Item>(
  first: readonly Item[],
  second: readonly Item[],
  maxEdits = Number.POSITIVE_INFINITY,
): { readonly matches: Match[]; readonly edits: number } | null {
  const inFirst = indexesOfShared(first, new Set(second))
  const inSecond = indexesOfShared(second, new Set(first))
  const runs = diffArrays(
    inFirst.map(index => first[index]),
    inSecond.map(index => second[index]),
    { maxEditLength: maxEdits },
  )
  if (!runs) return null
  const matches: Match[] = []
  let [atFirst, atSecond] = [0, 0]
  for (const { added, removed, count } of runs) {
    for (let step = 0; step < count && !added && !removed; step += 1) {
      matches.push([inFirst[atFirst + step]!, inSecond[atSecond + step]!])
    }
    if (!added) atFirst += count
    if (!removed) atSecond += count
  }
  return { matches, edits: inFirst.length + inSecond.length - 2 * matches.length }
}

const indexesOfShared = <Item>(items: readonly Item[], others: ReadonlySet<Item>) =>
  items.flatMap((item, index) => (others.has(item) ? [index] : []))
