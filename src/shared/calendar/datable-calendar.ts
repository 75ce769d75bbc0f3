import { type Calendar, MAX_DAYS_IN_MONTH, type Month, perCalendar } from './calendar'
import { DEFAULT_MONTH_LENGTH } from './months'

const MAX_ASSUMED_MONTHS = 1000

/**
 * The calendar as stored dates see it. They cannot name a special day, so those are left out; a
 * project without months still takes dates, in equal months as its settings describe them.
 */
export const datableCalendar = perCalendar(
  (calendar): Calendar => ({
    ...calendar,
    months: calendar.months.length > 0 ? calendar.months : assumedMonths(calendar),
    intercalaryDays: [],
  }),
)

function assumedMonths({ settings }: Calendar): Month[] {
  const count = Math.min(settings?.months_per_year || 12, MAX_ASSUMED_MONTHS)
  const length = Math.floor(settings?.days_per_month ?? 0) || DEFAULT_MONTH_LENGTH
  return Array.from({ length: count }, (_, index) => ({
    id: -(index + 1),
    uuid: null,
    project_id: 0,
    name: '',
    abbreviation: null,
    number: index + 1,
    position: index + 1,
    days_in_month: Math.min(length, MAX_DAYS_IN_MONTH),
    days_in_leap_month: null,
    season_id: null,
    description: null,
    color: null,
    created_at: new Date(0),
    updated_at: new Date(0),
  }))
}
