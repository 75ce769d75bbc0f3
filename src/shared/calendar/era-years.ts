import { type Era, MAX_WORLD_YEAR, type TimeSystemSettings } from './calendar'
import { getEraAnchorYear } from './eras'

export type EraYearSettings = Pick<
  TimeSystemSettings,
  'year_zero_exists' | 'eras_start_on_zero_year' | 'eras_continue_years'
> | null

type MaybeEra = Era | null | undefined

/** The absolute year that the era numbers 0. */
function originOf(era: Era, settings: EraYearSettings): number {
  const first = firstCountedYear(era)
  if (first === null || settings?.eras_continue_years) return 0
  if (settings?.eras_start_on_zero_year) return first
  return era.is_backward ? first + 1 : first - 1
}

/** Whoever enters "3000 to 1" for a backward era has named its far end first: it still counts from its last year. */
function firstCountedYear(era: Era): number | null {
  const anchor = getEraAnchorYear(era)
  if (anchor === null || era.end_year === null) return anchor
  return era.is_backward ? Math.max(anchor, era.end_year) : Math.min(anchor, era.end_year)
}

/** The number shown for an absolute year. A backward era counts up into the past. */
export function toDisplayYear(year: number, era: MaybeEra, settings: EraYearSettings): number {
  if (!era) return year
  const origin = originOf(era, settings)
  return era.is_backward ? origin - year : year - origin
}

export function toAbsoluteYear(shown: number, era: MaybeEra, settings: EraYearSettings): number {
  if (!era) return shown
  const origin = originOf(era, settings)
  return era.is_backward ? origin - shown : origin + shown
}

/** Steps over year 0 in a calendar that has none. */
export function shiftYear(year: number, delta: number, settings: EraYearSettings): number {
  const shifted = year + delta
  const reachesZero = year !== 0 && Math.sign(shifted) !== Math.sign(year)
  return reachesZero && !settings?.year_zero_exists ? shifted + Math.sign(delta) : shifted
}

/** A typed number as a whole year within the range that the arithmetic supports. */
export const normalizeTypedYear = (typed: number): number =>
  Math.max(-MAX_WORLD_YEAR, Math.min(MAX_WORLD_YEAR, Math.trunc(typed))) || 0
