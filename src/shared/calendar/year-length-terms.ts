import { MAX_WORLD_YEAR, type MonthLeapDay, perCalendar } from './calendar'
import { sortByPrecedence, toLeapDayRules } from './leap-day-rules'
import { baseMonthLength, leapDaysOfMonth } from './months'

/**
 * A function of the year as a sum of terms: period → what it adds in years that the period divides.
 * The Gregorian year is {1: 365, 4: +1, 100: -1, 400: +1}. Summing over any range of years then
 * takes one division per term, where a table over the common cycle could need millions of entries.
 * Periods beyond the last possible year are dropped, so the terms do not hold for year 0.
 */
export type Terms = ReadonlyMap<number, number>

const NEVER: Terms = new Map()
const EVERY_YEAR: Terms = new Map([[1, 1]])

/** The length of every year but 0, special days included. */
export const yearLengthTerms = perCalendar((calendar): Terms => {
  const leapOnly = calendar.intercalaryDays.filter(day => day.is_leap_day).length
  let terms = add(NEVER, EVERY_YEAR, calendar.intercalaryDays.length - leapOnly)
  if (leapOnly > 0) terms = add(terms, whenAnyApplies(calendar.monthLeapDays), leapOnly)
  for (const month of calendar.months) {
    const base = baseMonthLength(month, calendar)
    const leapDays = leapDaysOfMonth(month, calendar)
    terms = add(terms, EVERY_YEAR, base)
    terms =
      month.days_in_leap_month === null
        ? leapDays.reduce((sum, leapDay) => add(sum, whenApplies(EVERY_YEAR, leapDay), 1), terms)
        : add(terms, whenAnyApplies(leapDays), month.days_in_leap_month - base)
  }
  return terms
})

function whenAnyApplies(leapDays: readonly MonthLeapDay[]): Terms {
  const whenNone = leapDays.reduce((rest, day) => add(rest, whenApplies(rest, day), -1), EVERY_YEAR)
  return add(EVERY_YEAR, whenNone, -1)
}

/** `terms` in the years of this leap day, 0 in all others. Stronger rules overwrite weaker ones. */
function whenApplies(terms: Terms, leapDay: MonthLeapDay): Terms {
  return sortByPrecedence(toLeapDayRules(leapDay.rules)).reduceRight((result, rule) => {
    const period = wholePeriod(rule.cycle)
    const cleared = add(result, whenDivisible(result, period), -1)
    return rule.action === 'add' ? add(cleared, whenDivisible(terms, period), 1) : cleared
  }, NEVER)
}

function whenDivisible(terms: Terms, divisor: number): Terms {
  const result = new Map<number, number>()
  if (divisor > MAX_WORLD_YEAR) return result
  for (const [period, weight] of terms) {
    const common = (period / greatestCommonDivisor(period, divisor)) * divisor
    if (common <= MAX_WORLD_YEAR) result.set(common, (result.get(common) ?? 0) + weight)
  }
  return result
}

function add(terms: Terms, other: Terms, factor: number): Terms {
  const sum = new Map(terms)
  for (const [period, weight] of other) {
    const total = (sum.get(period) ?? 0) + weight * factor
    if (total === 0) sum.delete(period)
    else sum.set(period, total)
  }
  return sum
}

/** A stored cycle may be negative or fractional: 2.5 divides the same whole years as 5. */
function wholePeriod(cycle: number): number {
  let period = Math.abs(cycle)
  while (period % 1 > 0) period *= 2
  return period
}

const greatestCommonDivisor = (a: number, b: number): number =>
  b === 0 ? a : greatestCommonDivisor(b, a % b)
