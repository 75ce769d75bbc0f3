/*
 * Formats one fixed moment of the day under a calendar's own clock settings. The moment is a share
 * of the day, converted to a whole count of the smallest unit and then split into hours, minutes
 * and seconds.
 */
import type { TimeSystemSettings } from '@shared/calendar/calendar'
import { padNumber } from '@shared/calendar/date-labels'

type Clock = Pick<
  TimeSystemSettings,
  | 'hours_per_day'
  | 'minutes_per_hour'
  | 'seconds_per_minute'
  | 'time_format'
  | 'time_separator'
  | 'show_seconds'
>

const EARTH_HALF_PAST_TWO = 14.5 / 24

/**
 * The width follows the highest value the unit can show, with two digits at least: 100 minutes end
 * at 99 and need two, 1000 end at 999 and need three.
 */
const padUnit = (value: number, perWhole: number) =>
  padNumber(value, Math.max(2, String(perWhole - 1).length))

/** What a clock shows at the share of the day that is 14:30 on Earth. */
export function formatSampleTime(settings: Partial<Clock> | null | undefined): string {
  // Using || makes a stored 0 fall back as well, which keeps the divisions and remainders below
  // from dividing by zero.
  const hours = settings?.hours_per_day || 24
  const minutes = settings?.minutes_per_hour || 60
  const seconds = settings?.seconds_per_minute || 60
  const time = Math.round(EARTH_HALF_PAST_TWO * hours * minutes * seconds)
  const hour = Math.floor(time / seconds / minutes)
  const lowerUnits = [padUnit(Math.floor(time / seconds) % minutes, minutes)]
  if (settings?.show_seconds) lowerUnits.push(padUnit(time % seconds, seconds))

  const write = (shownHour: string) =>
    [shownHour, ...lowerUnits].join(settings?.time_separator ?? ':')
  if (settings?.time_format !== '12h') return write(padUnit(hour, hours))
  // Half the day, rounded up: a 31-hour day has its noon at 16, so hour 18 reads as 2 PM. A
  // remainder of 0 is shown as the noon number, as 12 is on a 24-hour clock.
  const noon = Math.ceil(hours / 2)
  return `${write(String(hour % noon || noon))} ${hour < noon ? 'AM' : 'PM'}`
}
