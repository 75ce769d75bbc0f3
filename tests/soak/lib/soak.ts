/**
 * A soak is the default export of `tests/soak/NAME.soak.ts`: a test that kills, fails or shuffles at
 * random, for as long as one likes. It throws when anything was lost. `npm test` runs the same
 * module a few times.
 */
export type Soak = {
  /** How many events one run has when nobody says. */
  readonly usualTimes: number
  readonly run: (options: SoakOptions) => Promise<void>
}

export type SoakOptions = {
  /** Kills, edits, moves or documents: each soak counts its own events. */
  readonly times: number
  readonly seed: number
}

export type Random = {
  /** At least 0, below 1. */
  readonly next: () => number
  /** A whole number from 0 to `below` - 1. */
  readonly integer: (below: number) => number
  readonly pick: <Item>(items: readonly Item[]) => Item
}

/** The same numbers for the same seed, so that a failed run can be repeated. */
export function seededRandom(seed: number): Random {
  let state = seed >>> 0
  const next = () => {
    state = (state + 0x6d2b79f5) >>> 0
    let mixed = state
    mixed = Math.imul(mixed ^ (mixed >>> 15), mixed | 1)
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61)
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
  const integer = (below: number) => Math.floor(next() * below)
  const pick = <Item>(items: readonly Item[]) => {
    if (items.length === 0) throw new Error('Nothing to pick from')
    return items[integer(items.length)] as Item
  }
  return { next, integer, pick }
}
