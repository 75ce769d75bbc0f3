import { clamp } from '@shared/utils/clamp'

export type DetentRange = {
  readonly min: number
  readonly max: number
  readonly count: number
  /** Indices wrap modulo `count` and there are no ends. */
  readonly loop: boolean
  readonly isEnabled: (index: number) => boolean
}

/** The first enabled detent from `index` on in `direction`, else the first one the other way. */
export function enabledDetentNear(index: number, direction: number, range: DetentRange) {
  const { min, max, count, loop } = range
  const start = loop ? index : clamp(index, min, max)
  const isInReach = (at: number) => (loop ? Math.abs(at - start) < count : min <= at && at <= max)
  for (const step of direction < 0 ? [-1, 1] : [1, -1]) {
    for (let at = start; isInReach(at); at += step) if (range.isEnabled(at)) return at
  }
  return undefined
}
