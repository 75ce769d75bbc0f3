import type { LeapDayRule } from '../db/schemas/calendar'

export const DEFAULT_LEAP_DAY_RULES: readonly LeapDayRule[] = [
  { cycle: 4, action: 'add' },
  { cycle: 100, action: 'skip' },
  { cycle: 400, action: 'add' },
]

/** Reads stored rules of any shape; what is not a list has no rules. */
export function toLeapDayRules(stored: unknown): LeapDayRule[] {
  if (!Array.isArray(stored)) return []
  return stored.map(rule => ({
    cycle: Number(rule?.cycle) || 4,
    action: rule?.action === 'skip' ? 'skip' : 'add',
  }))
}

/** Largest cycle first; equal cycles keep their order. */
export const sortByPrecedence = (rules: readonly LeapDayRule[]): LeapDayRule[] =>
  rules.toSorted((a, b) => b.cycle - a.cycle)

/** The largest cycle that divides the year decides. */
export const matchesLeapDayRules = (year: number, rules: readonly LeapDayRule[]): boolean =>
  sortByPrecedence(rules).find(rule => year % rule.cycle === 0)?.action === 'add'

export const leapDayApplies = (storedRules: unknown, year: number): boolean =>
  matchesLeapDayRules(year, toLeapDayRules(storedRules))
