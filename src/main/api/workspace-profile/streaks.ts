import { shiftDateKey, toLocalDateKey } from '@shared/stats/date-key'

export type Streaks = { readonly current: number; readonly longest: number }

/** Days of writing without a gap. One that reached yesterday is not broken by a day that has only begun. */
export function getStreaks(
  dateKeys: readonly string[],
  today = toLocalDateKey(new Date()),
): Streaks {
  const days = new Set(dateKeys)
  const endsAt = days.has(today) ? today : dayBefore(today)
  const lastDays = [...days].filter(day => !days.has(shiftDateKey(day, 1)))
  return {
    current: lengthBackFrom(endsAt, days),
    longest: Math.max(0, ...lastDays.map(day => lengthBackFrom(day, days))),
  }
}

function lengthBackFrom(lastDay: string, days: ReadonlySet<string>): number {
  let length = 0
  for (let day = lastDay; days.has(day); day = dayBefore(day)) length += 1
  return length
}

const dayBefore = (key: string) => shiftDateKey(key, -1)
