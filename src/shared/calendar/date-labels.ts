import type { Era, Month, TimeSystemSettings } from './calendar'
import { type EraYearSettings, toDisplayYear } from './era-years'

type EraDisplay = TimeSystemSettings['era_display']
type YearDisplay = TimeSystemSettings['year_display']

export const padNumber = (value: number, width: number): string =>
  String(value).padStart(width, '0')

export function ordinalDay(day: number): string {
  const isTeen = Math.floor(day / 10) % 10 === 1
  return `${day}${(!isTeen && ['th', 'st', 'nd', 'rd'][day % 10]) || 'th'}`
}

export function formatDayNumber(
  day: number | null | undefined,
  display: TimeSystemSettings['day_display'],
  hasLeadingZeros: boolean,
): string {
  if (!day) return ''
  return display === 'ordinal' ? ordinalDay(day) : padNumber(day, hasLeadingZeros ? 2 : 1)
}

export function monthLabel(month: Month | undefined, kind: 'name' | 'abbreviation'): string {
  if (!month) return ''
  return kind === 'name' ? month.name : abbreviationOf(month)
}

/** The own abbreviation of a month or weekday, else the first three letters of its name. */
export const abbreviationOf = ({ name, abbreviation }: Pick<Month, 'name' | 'abbreviation'>) =>
  abbreviation?.trim() || [...name.trim()].slice(0, 3).join('')

export function formatYearNumber(
  year: number,
  display: YearDisplay,
  era: Era | null | undefined,
  settings: EraYearSettings,
): string {
  const shown = toDisplayYear(year, era, settings)
  return display === 'short' ? padNumber(Math.abs(shown) % 100, 2) : String(shown)
}

export const eraLabel = (era: Era | null | undefined, display: EraDisplay): string =>
  !era || display === 'none' ? '' : era.abbreviation || era.name

/** Puts the era's label before or after a date or year. */
export function placeEra(text: string, era: Era | null | undefined, display: EraDisplay): string {
  const label = eraLabel(era, display)
  if (!label) return text
  return display === 'prefix' ? `${label} ${text}` : `${text} ${label}`
}

/** Orders the parts by the letters of a format such as "DMY" and leaves out empty ones. */
export const orderDateParts = (format: string, parts: Readonly<Record<string, string>>): string[] =>
  [...format].map(letter => parts[letter] ?? '').filter(part => part !== '')

/** Sortable, in absolute years. */
export const isoDate = (year: number, month?: number | null, day?: number | null): string =>
  `${year < 0 ? '-' : ''}${padNumber(Math.abs(year), 4)}-${padNumber(month ?? 1, 2)}-${padNumber(day || 1, 2)}`
