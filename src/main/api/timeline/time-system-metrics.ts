import { DEFAULT_MONTH_LENGTH } from '@shared/calendar/months'
import { getMonthsByProject, getTimeSystemSettings } from './calendar-reads'

const MEAN_EARTH_MONTH_DAYS = 30.42

/** Figures of a common year: leap days and special days are not counted. */
export function calculateTimeSystemMetrics(projectId: number) {
  const settings = getTimeSystemSettings(projectId)
  if (!settings) return null
  const months = getMonthsByProject(projectId)
  const hasMonths = months.length > 0
  const days = months.reduce((sum, month) => sum + (month.days_in_month ?? DEFAULT_MONTH_LENGTH), 0)
  const hoursPerDay = settings.hours_per_day ?? 24
  const daysPerWeek = settings.days_per_week ?? 7
  const monthsPerYear = settings.months_per_year ?? (months.length || 12)
  const daysPerMonth =
    settings.days_per_month || (hasMonths ? days / months.length : MEAN_EARTH_MONTH_DAYS)
  const daysPerYear = hasMonths ? days : daysPerMonth * monthsPerYear
  return {
    hoursPerDay,
    minutesPerHour: settings.minutes_per_hour ?? 60,
    secondsPerMinute: settings.seconds_per_minute ?? 60,
    daysPerWeek,
    daysPerMonth,
    monthsPerYear,
    hoursPerWeek: hoursPerDay * daysPerWeek,
    hoursPerMonth: hoursPerDay * daysPerMonth,
    daysPerYear,
    weeksPerYear: settings.weeks_per_year ?? daysPerYear / daysPerWeek,
  }
}
