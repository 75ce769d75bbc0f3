import { shiftDateKey, toLocalDateKey } from './date-key'

export const PROGRESS_PERIODS = ['week', 'month', 'year', 'all'] as const
export type ProgressPeriod = (typeof PROGRESS_PERIODS)[number]

export const PERIOD_DAYS = { week: 7, month: 30, year: 365, all: null } as const

/** Every period ends today and includes it; "all" has no start. */
export function progressDateRange(period: ProgressPeriod, today = new Date()) {
  const endDate = toLocalDateKey(today)
  const days = PERIOD_DAYS[period]
  return { startDate: days && shiftDateKey(endDate, 1 - days), endDate }
}
