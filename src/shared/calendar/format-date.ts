import type { Calendar, Era, Month, WorldDate } from './calendar'
import {
  eraLabel,
  formatDayNumber,
  formatYearNumber,
  isoDate,
  monthLabel,
  orderDateParts,
  padNumber,
  placeEra,
} from './date-labels'
import { countedEra, eraOfDate } from './eras'
import { findMonthByNumber } from './months'
import { weekdayOfWorldDate } from './weekdays'

export type WorldDateStyle = 'short' | 'medium' | 'long' | 'iso'
export type WorldDateTexts = Readonly<Record<WorldDateStyle, string>>

/** The full number of a year in its era, with the era's label. */
export const formatYear = (year: number, era: Era | null | undefined, { settings }: Calendar) =>
  placeEra(
    formatYearNumber(year, 'full', countedEra(era, settings), settings),
    era,
    settings?.era_display ?? 'suffix',
  )

/**
 * A date outside all eras shows its absolute year. One whose month the calendar lacks is written in
 * numbers in every style: without the month, its day would read as one.
 */
export function formatWorldDate(date: WorldDate, calendar: Calendar): WorldDateTexts {
  const { settings } = calendar
  const order = settings?.date_format ?? 'DMY'
  const eraDisplay = settings?.era_display ?? 'suffix'
  const hasLeadingZeros = settings?.use_leading_zeros !== 0
  const month = findMonthByNumber(calendar.months, date.month)
  const era = countedEra(eraOfDate(date, calendar), settings)
  const Y = formatYearNumber(date.year, settings?.year_display ?? 'full', era, settings)
  const D = formatDayNumber(date.day, settings?.day_display ?? 'number', hasLeadingZeros)
  const M = date.month ? padNumber(date.month, hasLeadingZeros ? 2 : 1) : ''
  const ordinal = formatDayNumber(date.day, 'ordinal', false)

  const withEra = (text: string) => placeEra(text, era, eraDisplay)
  const short = withEra(orderDateParts(order, { D, M, Y }).join(settings?.date_separator ?? '/'))
  const iso = isoDate(date.year, date.month, date.day)
  if (date.month && !month) return { short, medium: short, long: short, iso }

  const inWords = (day: string, name: string) =>
    order === 'MDY' && day && name
      ? withEra(`${name} ${day}, ${Y}`)
      : withEra(orderDateParts(order, { D: day, M: name, Y }).join(' '))
  const long = settings?.long_date_format
    ? fillTemplate(settings.long_date_format, {
        weekday: '',
        day: ordinal,
        month: monthLabel(month, 'name'),
        year: Y,
        era: eraLabel(era, eraDisplay),
      })
    : inWords(ordinal, monthLabel(month, 'name'))

  const abbreviation = monthLabel(month, 'abbreviation')
  // Without a day there is room for the whole name, and "Juin" and "Juillet" begin alike.
  const needsName =
    !D ||
    calendar.months.some(
      other => other !== month && monthLabel(other, 'abbreviation') === abbreviation,
    )

  return {
    short,
    medium: inWords(D, needsName ? monthLabel(month, 'name') : abbreviation),
    long: weekdayPrefix(date, month, calendar) + long,
    iso,
  }
}

/** The replacement is a function because a "$" in a month's name would be read as a pattern. */
const fillTemplate = (template: string, values: Readonly<Record<string, string>>) =>
  Object.entries(values).reduce(
    (text, [name, value]) => text.replace(`{${name}}`, () => value),
    template,
  )

function weekdayPrefix(date: WorldDate, month: Month | undefined, calendar: Calendar): string {
  if (!calendar.settings?.show_weekday || !month || !date.day) return ''
  const weekday = weekdayOfWorldDate(date.year, month.id, date.day, calendar)
  return weekday ? `${weekday.name}, ` : ''
}
