/*
 * Turns a calendar preset into the payload that applies it to a project. A preset leaves out what
 * its lists already imply: positions and numbers come from the order of the entries, and the week
 * and year counts in the settings from the lengths of the lists. Settings merge in three layers,
 * with the preset's own last, so they win over both the defaults and the derived counts.
 */
import type { CalendarPresetPayload } from '@pages/foundation/data/calendar/calendar-mutations'

export const CALENDAR_PRESET_CATEGORIES = ['real-world', 'historical', 'fantasy', 'sci-fi'] as const

/** An entry as the request takes it, without what follows from its place in the list. */
type Entry<List extends keyof CalendarPresetPayload> =
  NonNullable<CalendarPresetPayload[List]> extends readonly (infer Item)[]
    ? Readonly<Omit<Item, 'number' | 'position'>>
    : never

/** Seasons and special days name a month by its number from 1, leap days by its index from 0. */
export type CalendarPreset = {
  readonly id: string
  readonly name: string
  readonly description: string
  readonly category: (typeof CALENDAR_PRESET_CATEGORIES)[number]
  readonly origin: string
  readonly months: readonly (Entry<'months'> & { readonly daysInMonth: number })[]
  readonly weekdays: readonly Entry<'weekdays'>[]
  readonly eras: readonly Entry<'eras'>[]
  readonly moons?: readonly Entry<'moons'>[]
  readonly seasons?: readonly Entry<'seasons'>[]
  readonly intercalaryDays?: readonly Entry<'intercalaryDays'>[]
  readonly monthLeapDays?: readonly Entry<'monthLeapDays'>[]
  /** What differs from `DEFAULT_SETTINGS`. */
  readonly settings?: CalendarPresetPayload['settings']
}

const DEFAULT_SETTINGS = {
  hoursPerDay: 24,
  minutesPerHour: 60,
  secondsPerMinute: 60,
  epochYear: 1,
  epochWeekday: 1,
  yearZeroExists: 0,
  negativeYearsAllowed: 1,
  dateFormat: 'DMY',
  dateSeparator: '/',
  monthDisplay: 'number',
  dayDisplay: 'number',
  yearDisplay: 'full',
  eraDisplay: 'suffix',
  showWeekday: false,
  useLeadingZeros: true,
  timeFormat: '24h',
  timeSeparator: ':',
  showSeconds: false,
} as const

/**
 * The French Republican preset gets `daysPerWeek` 10 and `monthsPerYear` 12 from its lists, and
 * its own `hoursPerDay` of 10 replaces the default 24.
 */
export const presetSettings = (preset: CalendarPreset) => ({
  ...DEFAULT_SETTINGS,
  daysPerWeek: preset.weekdays.length,
  monthsPerYear: preset.months.length,
  ...preset.settings,
})

/** The days of a common year. */
export const presetDaysPerYear = ({ months, intercalaryDays = [] }: CalendarPreset): number =>
  months.reduce((sum, month) => sum + month.daysInMonth, 0) +
  intercalaryDays.filter(day => !day.isLeapDay).length

/**
 * The default turns an omitted list such as `moons` into an empty one; the first entry gets
 * position 1, not 0.
 */
const positioned = <Item>(entries: readonly Item[] = []) =>
  entries.map((entry, index) => ({ ...entry, position: index + 1 }))

const numbered = <Item>(entries: readonly Item[]) =>
  positioned(entries).map(entry => ({ ...entry, number: entry.position }))

/**
 * Special days get no `position` here, since they already carry `positionAfterMonth` and
 * `positionInSequence`. They and the leap days point at months by place, so reordering a preset's
 * `months` changes which month they mean.
 */
export const presetToApplyPayload = (
  preset: CalendarPreset,
  projectId: number,
): CalendarPresetPayload => ({
  projectId,
  clearExisting: true,
  settings: presetSettings(preset),
  months: numbered(preset.months),
  weekdays: numbered(preset.weekdays),
  eras: positioned(preset.eras),
  moons: positioned(preset.moons),
  seasons: positioned(preset.seasons),
  intercalaryDays: [...(preset.intercalaryDays ?? [])],
  monthLeapDays: [...(preset.monthLeapDays ?? [])],
})
