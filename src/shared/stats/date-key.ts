/** A calendar day as "YYYY-MM-DD". Keys compare as text, which orders them by date. */
export const DATE_KEY_PATTERN = /^(\d{4})-(\d{2})-(\d{2})$/

export const FALLBACK_TIME_ZONE = 'UTC'

/** Making a formatter takes longer than all its uses in a day; a computer sees few time zones. */
const formatters = new Map<string, Intl.DateTimeFormat>()

export function getResolvedTimeZone(): string {
  return new Intl.DateTimeFormat().resolvedOptions().timeZone || FALLBACK_TIME_ZONE
}

export function toDateKeyInTimeZone(date: Date, timeZone = getResolvedTimeZone()): string {
  const parts = formatterFor(timeZone).formatToParts(date)
  const part = (type: Intl.DateTimeFormatPartTypes, length: number) =>
    (parts.find(each => each.type === type)?.value ?? '').padStart(length, '0')
  return [part('year', 4), part('month', 2), part('day', 2)].join('-')
}

export const toLocalDateKey = (date: Date) => toDateKeyInTimeZone(date)

/** Local midnight of the day, so that steps by calendar days never slip over a clock change. */
export function parseDateKeyAsLocalDate(key: string): Date {
  const match = DATE_KEY_PATTERN.exec(key)
  if (!match) return new Date(key)
  return new Date(Number(match[1]), Number(match[2]) - 1, Number(match[3]))
}

const DAY_MS = 86_400_000

/** Keys are stepped in UTC, where every day is as long as the others. */
const utcMidnightOf = (key: string) => Date.parse(`${key}T00:00:00Z`)

export const shiftDateKey = (key: string, days: number) =>
  new Date(utcMidnightOf(key) + days * DAY_MS).toISOString().slice(0, 10)

/** Negative when `to` is the earlier day. */
export const calendarDaysBetween = (from: string, to: string) =>
  (utcMidnightOf(to) - utcMidnightOf(from)) / DAY_MS

/** 0 is Sunday. */
export const weekdayOfDateKey = (key: string) => new Date(utcMidnightOf(key)).getUTCDay()

/** Every day from the first through the last; the first alone when the last lies before it. */
export const dateKeysBetween = (first: string, last: string) =>
  Array.from({ length: Math.max(0, calendarDaysBetween(first, last)) + 1 }, (_, days) =>
    shiftDateKey(first, days),
  )

function formatterFor(timeZone: string): Intl.DateTimeFormat {
  const known = formatters.get(timeZone)
  if (known) return known
  const formatter = new Intl.DateTimeFormat('en-US', {
    timeZone,
    calendar: 'gregory',
    numberingSystem: 'latn',
    year: 'numeric',
    month: '2-digit',
    day: '2-digit',
  })
  formatters.set(timeZone, formatter)
  return formatter
}
