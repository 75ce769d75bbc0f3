/*
 * Checks the years of an era against three rules, in this order: the sign that fits its direction,
 * the configured range of dates, and an anchor year not yet taken by another era of the same
 * direction. It reads nothing from the database: the caller supplies the other eras and the
 * settings, and a broken rule ends in a thrown message.
 */
import type { Era, TimeSystemSettings } from '@shared/calendar/calendar'
import { getEraAnchorYear } from '@shared/calendar/eras'

export type EraYears = Pick<Era, 'starts_at_year' | 'start_date_year' | 'end_year'> & {
  readonly isBackward: boolean
}

const LABELS = [
  ['Start year', 'starts_at_year'],
  ['Start date year', 'start_date_year'],
  ['End year', 'end_year'],
] as const

/**
 * Throws for the first rule that the years break; `others` are the project's other eras. Years that
 * are as `stored` pass: a preset or an older version may have put them beyond the rules, and the era
 * must still take another name.
 */
export function validateEraYears(
  era: EraYears,
  others: readonly Era[],
  settings: TimeSystemSettings | null,
  stored?: EraYears,
): void {
  // After a change of direction the sign rule flips, so the stored years excuse nothing and every
  // year is checked again.
  const unchanged = stored?.isBackward === era.isBackward ? stored : undefined
  const years = LABELS.flatMap(([label, field]) => {
    const year = era[field]
    return year === null || year === unchanged?.[field] ? [] : [{ label, year }]
  })
  for (const { label, year } of years) validateEraYearBoundary(label, year, era.isBackward)
  for (const { label, year } of years) validateEraYearLimits(label, year, settings)
  // An anchor that stays as stored is not compared, even if it already coincides with another
  // era's.
  if (!unchanged || getEraAnchorYear(era) !== getEraAnchorYear(unchanged)) {
    validateEraAnchorUniqueness(era, others)
  }
}

/**
 * An era without an anchor year adds nothing to the list.
 */
export const anchorYearsOf = (eras: readonly Era[], isBackward: boolean): number[] =>
  eras
    .filter(era => (era.is_backward === 1) === isBackward)
    .flatMap(era => getEraAnchorYear(era) ?? [])

function validateEraYearBoundary(label: string, year: number, isBackward: boolean) {
  if (year === 0) throw new Error(`${label} cannot be year 0.`)
  if (isBackward && year > -1) throw new Error(`${label} for backward eras must be -1 or earlier.`)
  if (!isBackward && year < 1) throw new Error(`${label} for forward eras must be 1 or later.`)
}

function validateEraYearLimits(label: string, year: number, settings: TimeSystemSettings | null) {
  // A missing bound becomes the year itself, so its comparison below cannot fail. Both bounds are
  // inclusive.
  const earliest = settings?.earliest_date_year ?? year
  const latest = settings?.latest_date_year ?? year
  if (year < earliest) {
    throw new Error(`${label} cannot be earlier than the configured earliest year ${earliest}.`)
  }
  if (year > latest) {
    throw new Error(`${label} cannot be later than the configured latest year ${latest}.`)
  }
}

function validateEraAnchorUniqueness(era: EraYears, others: readonly Era[]) {
  const anchor = getEraAnchorYear(era)
  if (anchor === null || !anchorYearsOf(others, era.isBackward).includes(anchor)) return
  const direction = era.isBackward ? 'backward' : 'forward'
  // A backward anchor of -50 is reported as year 50.
  throw new Error(`Another ${direction} era already starts in year ${Math.abs(anchor)}.`)
}
