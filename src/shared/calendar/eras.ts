import {
  type Calendar,
  type Era,
  perCalendar,
  type TimeSystemSettings,
  type WorldDate,
} from './calendar'

/** Absolute years, inclusive; null is open towards the past or the future. */
export type YearBounds = { readonly start: number | null; readonly end: number | null }
export type EraRange = YearBounds & { readonly era: Era }

const UNBOUNDED: YearBounds = { start: null, end: null }

/** The year from which an era counts: its first if it runs forward, its last if backward. */
export const getEraAnchorYear = (era: Pick<Era, 'start_date_year' | 'starts_at_year'>) =>
  era.start_date_year ?? era.starts_at_year

/** In the order of their anchor years; eras without one come first. */
export const computeEraRanges = perCalendar((calendar): readonly EraRange[] => {
  const sortKey = (era: Era) => getEraAnchorYear(era) ?? Number.MIN_SAFE_INTEGER
  const sorted = calendar.eras.toSorted((a, b) => sortKey(a) - sortKey(b))
  const hasYearZero = Boolean(calendar.settings?.year_zero_exists)
  return sorted.map(era => ({ era, ...boundsAmong(era, sorted, hasYearZero) }))
})

function boundsAmong(era: Era, sorted: readonly Era[], hasYearZero: boolean): YearBounds {
  const anchor = getEraAnchorYear(era)
  if (anchor === null) return UNBOUNDED
  if (era.end_year !== null) {
    return { start: Math.min(anchor, era.end_year), end: Math.max(anchor, era.end_year) }
  }
  const siblings = sorted.filter(
    other => !other.is_backward === !era.is_backward && getEraAnchorYear(other) !== null,
  )
  const neighbor = siblings[siblings.indexOf(era) + (era.is_backward ? -1 : 1)]
  const neighborAnchor = neighbor ? getEraAnchorYear(neighbor) : null
  if (!era.is_backward) {
    const end = neighborAnchor === null ? null : neighborAnchor - 1
    return { start: anchor, end: end === 0 && !hasYearZero ? -1 : end }
  }
  return {
    start: neighborAnchor === null ? null : neighborAnchor + 1,
    end: anchor === -1 && hasYearZero ? 0 : anchor,
  }
}

export function eraYearBounds(era: Era | null | undefined, calendar: Calendar): YearBounds {
  const { start, end } = computeEraRanges(calendar).find(r => r.era.id === era?.id) ?? UNBOUNDED
  return { start, end }
}

export const isYearWithin = (year: number, { start, end }: YearBounds): boolean =>
  (start ?? year) <= year && year <= (end ?? year)

/** Of overlapping eras the one with the latest anchor wins. */
export const findEra = (year: number, calendar: Calendar): Era | undefined =>
  computeEraRanges(calendar).findLast(range => isYearWithin(year, range))?.era

/** The era whose years are counted: none where its name isn't written, or 44 BC would read as AD 44. */
export const countedEra = <E extends Era | null | undefined>(
  era: E,
  settings: Pick<TimeSystemSettings, 'era_display'> | null,
) => (settings?.era_display === 'none' ? undefined : era)

/**
 * The era that a date is written in: its own as long as that holds the year, else the one that does.
 * A relative date may lie beyond the era of its anchor, and eras move after dates were picked.
 */
export function eraOfDate({ year, eraId }: WorldDate, calendar: Calendar): Era | undefined {
  const own = computeEraRanges(calendar).find(range => range.era.id === eraId)
  return own && isYearWithin(year, own) ? own.era : findEra(year, calendar)
}
