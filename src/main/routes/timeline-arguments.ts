/*
 * Holds the zod schemas for the arguments of the timeline requests. Small field schemas are
 * combined into one object per calendar element, and `rowSchemas` derives the create and update
 * forms from that object. The preset schema reuses the same objects with some fields left out or
 * tightened, so a change to an element can reach both places. Keys that a schema does not list are
 * dropped, not refused.
 */
import { MAX_WORLD_YEAR } from '@shared/calendar/calendar'
import { z } from 'zod'
import { flagSchema, positiveIdSchema } from './arguments'

const name = z.string()
/**
 * Null and undefined both pass and stay distinct, so an operation can tell a cleared field from
 * one left out.
 */
const text = z.string().nullish()
const integer = z.number().int().nullish()
/**
 * Zero passes, while -1 and 1.5 are refused.
 */
const count = z.number().int().nonnegative().nullish()
/**
 * May be left out, but unlike the fields above it may not be null.
 */
const position = z.number().int().optional()
/**
 * Both bounds are included, and year 0 passes. Whether a calendar allows it is for the operation
 * to decide.
 */
const year = z.number().int().min(-MAX_WORLD_YEAR).max(MAX_WORLD_YEAR).nullish()
/** Anything but a boolean counts as absent. */
const flag = z.boolean().optional().catch(undefined)

/**
 * The start may come as `startsAtYear` or `startDateYear`. Nothing here compares the two, or the
 * start with the end; the operation has to.
 */
const era = z.object({
  name,
  abbreviation: text,
  fullName: text,
  description: text,
  isBackward: flag,
  startsAtYear: year,
  startDateYear: year,
  startDateMonth: integer,
  startDateDay: integer,
  endYear: year,
  color: text,
  position,
})

const month = z.object({
  name,
  abbreviation: text,
  daysInMonth: count,
  daysInLeapMonth: count,
  seasonId: positiveIdSchema.nullish(),
  description: text,
  color: text,
  position,
})

/**
 * A leap day may come without a name or rules. A rule's cycle is 1 or more, so `[{ cycle: 4,
 * action: 'add' }, { cycle: 100, action: 'skip' }]` passes and a cycle of 0 does not.
 */
const leapDay = z.object({
  name: name.optional(),
  position,
  rules: z
    .array(z.object({ cycle: z.number().int().positive(), action: z.enum(['add', 'skip']) }))
    .optional(),
})

const weekday = z.object({
  name,
  abbreviation: text,
  number: z.number().int(),
  description: text,
  isRestDay: flag,
  color: text,
  position,
})

/**
 * `month`, `moonId` and `weekdayId` need only be integers, so passing this check does not prove
 * that such a row exists.
 */
const customDay = z.object({
  name,
  number: z.number().int(),
  position,
  month: integer,
  day: integer,
  description: text,
  category: text,
  recurrenceType: z.enum(['annual', 'monthly', 'one-time']).optional(),
  lunarPhase: text,
  moonId: integer,
  weekdayOccurrence: integer,
  weekdayId: integer,
  year,
  color: text,
  icon: text,
  isPublicHoliday: flag,
  isReligious: flag,
  durationDays: count,
})

/**
 * Cycle length and phase offset may be fractions, such as a cycle of 9.5 days.
 */
const moon = z.object({
  name,
  description: text,
  cycleLengthDays: z.number(),
  phaseOffset: z.number().optional(),
  color: text,
  position,
  phaseNames: z.array(z.string()).nullish(),
  isVisible: flag,
})

/**
 * The start need not come before the end, so a season from month 12 to month 2 passes.
 */
const season = z.object({
  name,
  description: text,
  color: text,
  icon: text,
  startMonth: integer,
  startDay: integer,
  endMonth: integer,
  endDay: integer,
  position,
})

const intercalaryDay = z.object({
  name,
  description: text,
  positionAfterMonth: integer,
  positionInSequence: position,
  isLeapDay: flag,
  dayOfWeek: integer,
})

/**
 * The settings that a preset may carry, and the base of `settingsSchema`. An unknown word in a
 * display field refuses the request, whereas a wrong value in a `flag` field merely counts as
 * absent.
 */
const presetSettings = z.object({
  hoursPerDay: count,
  minutesPerHour: count,
  secondsPerMinute: count,
  daysPerWeek: count,
  monthsPerYear: count,
  epochYear: year,
  epochWeekday: integer,
  dateFormat: text,
  dateSeparator: text,
  monthDisplay: z.enum(['number', 'name', 'abbreviation']).nullish(),
  dayDisplay: z.enum(['number', 'ordinal']).nullish(),
  yearDisplay: z.enum(['full', 'short']).nullish(),
  eraDisplay: z.enum(['prefix', 'suffix', 'none']).nullish(),
  showWeekday: flag,
  useLeadingZeros: flag,
  timeFormat: z.enum(['24h', '12h']).nullish(),
  timeSeparator: text,
  showSeconds: flag,
})

/**
 * `daysPerMonth` is not a `count` because it may be a fraction: 30.5 passes.
 */
export const settingsSchema = presetSettings.extend({
  projectId: positiveIdSchema,
  daysPerMonth: z.number().nonnegative().nullish(),
  weeksPerYear: count,
  weekdaysResetEachMonth: flag,
  erasStartOnZeroYear: flag,
  erasContinueYears: flag,
  yearZeroExists: flag,
  negativeYearsAllowed: flag,
  longDateFormat: text,
  earliestDateYear: year,
  earliestDateMonth: integer,
  earliestDateDay: integer,
  latestDateYear: year,
  latestDateMonth: integer,
  latestDateDay: integer,
})

/**
 * A leap day names its month by `monthIndex`, because the months of a preset have no ids yet.
 * Fields removed with `omit` are stripped from the input, so a preset month with a color is
 * accepted without it.
 */
export const calendarPresetSchema = z.object({
  projectId: positiveIdSchema,
  clearExisting: z.boolean().optional(),
  settings: presetSettings.extend({ yearZeroExists: flagSchema, negativeYearsAllowed: flagSchema }),
  months: z.array(month.omit({ seasonId: true, color: true }).extend({ number: z.number().int() })),
  monthLeapDays: z.array(leapDay.extend({ monthIndex: z.number().int() })).optional(),
  weekdays: z.array(weekday.omit({ color: true }).extend({ isRestDay: flagSchema })),
  eras: z.array(
    era
      .pick({ name: true, abbreviation: true, fullName: true, description: true, position: true })
      .extend({ isBackward: flagSchema, startsAtYear: year }),
  ),
  moons: z.array(moon.omit({ color: true, isVisible: true })),
  seasons: z.array(season.omit({ icon: true })),
  intercalaryDays: z.array(
    intercalaryDay.omit({ dayOfWeek: true }).extend({ isLeapDay: flagSchema }),
  ),
})

/**
 * `partial` comes before `extend` so that `id` stays required in an update. For an era, `{ id: 5,
 * color: null }` passes as an update, but `{ color: null }` does not. A create needs the project
 * and the element's own required fields.
 */
const rowSchemas = <Shape extends z.ZodRawShape>(fields: z.ZodObject<Shape>) => ({
  create: fields.extend({ projectId: positiveIdSchema }),
  update: fields.partial().extend({ id: positiveIdSchema }),
})

export const eraSchemas = rowSchemas(era)
export const monthSchemas = rowSchemas(month)
export const weekdaySchemas = rowSchemas(weekday)
export const customDaySchemas = rowSchemas(customDay)
export const moonSchemas = rowSchemas(moon)
export const seasonSchemas = rowSchemas(season)
export const intercalaryDaySchemas = rowSchemas(intercalaryDay)
/**
 * A leap day belongs to a month, not directly to a project, so `rowSchemas` does not fit. Its
 * fields are optional already, so the update needs no `partial`.
 */
export const leapDaySchemas = {
  create: leapDay.extend({ monthId: positiveIdSchema }),
  update: leapDay.extend({ id: positiveIdSchema }),
}
