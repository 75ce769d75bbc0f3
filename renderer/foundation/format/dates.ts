import { getCurrentLanguage, getDateLocale } from '../texts/interface-language'

type Moment = Date | string | number

/** To make a format takes the browser longer than all else on a row. */
const formats = new Map<string, Intl.DateTimeFormat>()

function formatMoment(moment: Moment, options: Intl.DateTimeFormatOptions): string {
  const locale = getDateLocale()
  const key = JSON.stringify([locale, options])
  const format = formats.get(key) ?? new Intl.DateTimeFormat(locale, options)
  formats.set(key, format)
  return format.format(new Date(moment))
}

const DAY_STYLES = {
  long: { month: 'long', day: 'numeric', year: 'numeric' },
  medium: { month: 'short', day: 'numeric', year: 'numeric' },
  dayOfMonth: { month: 'short', day: 'numeric' },
  month: { month: 'short' },
  monthOfYear: { month: 'short', year: 'numeric' },
  monthOfShortYear: { month: 'short', year: '2-digit' },
  weekday: { weekday: 'long' },
  shortWeekday: { weekday: 'short' },
} as const

/** A date key in the interface language. */
export const formatDay = (key: string, style: keyof typeof DAY_STYLES = 'medium') =>
  formatMoment(key, { ...DAY_STYLES[style], timeZone: 'UTC' })

export const formatTime = (moment: Moment) =>
  formatMoment(moment, { hour: '2-digit', minute: '2-digit' })

export const formatDateTime = (moment: Moment) =>
  formatMoment(moment, { dateStyle: 'medium', timeStyle: 'short' })

export const formatLongDateTime = (moment: Moment) =>
  formatMoment(moment, {
    weekday: 'long',
    month: 'short',
    day: 'numeric',
    year: 'numeric',
    hour: 'numeric',
    minute: '2-digit',
  })

export const formatMediumDate = (moment: Moment) =>
  formatMoment(moment, { month: 'short', day: 'numeric', year: 'numeric' })

/** The time of a moment of today, the date of any other: it stays right while it is shown. */
export const formatTimeOrDate = (moment: Moment) =>
  new Date(moment).toDateString() === new Date().toDateString()
    ? formatMoment(moment, { hour: 'numeric', minute: '2-digit' })
    : formatMediumDate(moment)

export const formatTimeWithSeconds = (moment: Moment) =>
  formatMoment(moment, { hour: 'numeric', minute: '2-digit', second: '2-digit' })

/** Largest first, with their seconds. */
export const RELATIVE_TIME_UNITS = [
  ['year', 31_536_000],
  ['month', 2_592_000],
  ['week', 604_800],
  ['day', 86_400],
  ['hour', 3_600],
  ['minute', 60],
  ['second', 1],
] as const

type RelativeTime = {
  readonly value: number
  readonly unit: (typeof RELATIVE_TIME_UNITS)[number][0]
}

/** How far a moment is from now, in the largest unit that fits: negative for the past. */
export function getRelativeTimeParts(moment: Moment | null | undefined): RelativeTime | undefined {
  const time = moment ? new Date(moment).getTime() : Number.NaN
  if (Number.isNaN(time)) return undefined
  const seconds = (time - Date.now()) / 1000
  const fitting = RELATIVE_TIME_UNITS.find(([, length]) => length <= Math.abs(seconds))
  const [unit, length] = fitting ?? ['second', 1]
  // Adding zero turns the -0 of a moment just past into 0, which reads as "now" and not as "ago".
  return { value: Math.round(seconds / length) + 0, unit }
}

/** "yesterday", "in 3 hours". */
export function formatRelativeTime(moment: Moment | null | undefined): string {
  const parts = getRelativeTimeParts(moment)
  if (!parts) return ''
  const format = new Intl.RelativeTimeFormat(getCurrentLanguage(), { numeric: 'auto' })
  return format.format(parts.value, parts.unit)
}
