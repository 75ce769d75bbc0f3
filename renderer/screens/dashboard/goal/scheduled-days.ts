import { countActiveWeekdays } from '@shared/stats/goal-plan'

// A scheduled day is one whose weekday is "1" in the writing-days mask. Both functions leave the
// starting day out, and count in whole weeks so that a far deadline costs nothing.

export const isScheduled = (mask: string, weekday: number) => mask[weekday % 7] === '1'

export function countScheduledDaysAhead(mask: string, weekday: number, days: number): number {
  let count = Math.floor(days / 7) * countActiveWeekdays(mask)
  for (let ahead = 1; ahead <= days % 7; ahead++) if (isScheduled(mask, weekday + ahead)) count++
  return count
}

/** The offset of the n-th scheduled day. The mask must have one. */
export function daysUntilScheduledDay(mask: string, weekday: number, nth: number): number {
  const perWeek = countActiveWeekdays(mask)
  const weeks = Math.floor((nth - 1) / perWeek)
  let days = 0
  for (let left = nth - weeks * perWeek; left > 0; ) if (isScheduled(mask, weekday + ++days)) left--
  return weeks * 7 + days
}
