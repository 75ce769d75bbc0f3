import { type Match, matchSequences } from '@shared/utils/match-sequences'

export type Range = { readonly from: number; readonly to: number }

/** What stands in the older sequence where the newer one has something else. Either may be empty. */
export type ChangedSpan = { readonly older: Range; readonly newer: Range }

/** The work left for the diffs of one view. A diff costs the square of its edits. */
export type DiffBudget = { steps: number }

/** A few frames' worth. Counted in steps, not in time, so that a text is always marked the same way. */
export const createDiffBudget = (): DiffBudget => ({ steps: 1_000_000 })

/** One rewritten paragraph must not use up what the others need. */
const MOST_EDITS = 600

/** Still allowed when the budget is spent: such a diff takes no longer than reading the text. */
const FREE_EDITS = 8

/** Where two sequences differ. Over budget, all between their common start and end is one span. */
export function changedSpans(
  older: readonly string[],
  newer: readonly string[],
  budget: DiffBudget,
): ChangedSpan[] {
  const affordable = Math.floor(Math.sqrt(Math.max(0, budget.steps)))
  const maxEdits = Math.max(FREE_EDITS, Math.min(MOST_EDITS, affordable))
  const exact = matchSequences(older, newer, maxEdits)
  budget.steps -= (exact?.edits ?? maxEdits) ** 2
  const end: Match = [older.length, newer.length]
  const spans: ChangedSpan[] = []
  let [olderFrom, newerFrom] = [0, 0]
  for (const [olderTo, newerTo] of [...(exact?.matches ?? matchEnds(older, newer)), end]) {
    if (olderTo > olderFrom || newerTo > newerFrom) {
      spans.push({
        older: { from: olderFrom, to: olderTo },
        newer: { from: newerFrom, to: newerTo },
      })
    }
    olderFrom = olderTo + 1
    newerFrom = newerTo + 1
  }
  return spans
}

function matchEnds(older: readonly string[], newer: readonly string[]): Match[] {
  const { leading, trailing } = countEqualEnds(older, newer, Object.is)
  return [
    ...Array.from({ length: leading }, (_, at): Match => [at, at]),
    ...Array.from(
      { length: trailing },
      (_, at): Match => [older.length - trailing + at, newer.length - trailing + at],
    ),
  ]
}

/** How many items two lists share at their start and at their end; none is counted twice. */
export function countEqualEnds<Item>(
  one: readonly Item[],
  other: readonly Item[],
  isEqual: (one: Item, other: Item) => boolean,
) {
  const shortest = Math.min(one.length, other.length)
  let leading = 0
  while (leading < shortest && isEqual(one[leading]!, other[leading]!)) leading += 1
  let trailing = 0
  while (
    leading + trailing < shortest &&
    isEqual(one.at(-1 - trailing)!, other.at(-1 - trailing)!)
  ) {
    trailing += 1
  }
  return { leading, trailing }
}
