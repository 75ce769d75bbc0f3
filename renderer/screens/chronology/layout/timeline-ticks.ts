import type { Calendar, Era } from '@shared/calendar/calendar'
import { abbreviationOf, eraLabel, padNumber, placeEra } from '@shared/calendar/date-labels'
import { toDisplayYear } from '@shared/calendar/era-years'
import { countedEra } from '@shared/calendar/eras'
import { daysInYear, monthSpans } from '@shared/calendar/months'
import { clamp } from '@shared/utils/clamp'

/** `value` is an absolute decimal year. */
export type TimelineTick = {
  readonly value: number
  readonly label: string
  readonly unit: 'year' | 'month' | 'day'
}

type Stretch = { readonly start: number; readonly end: number; readonly era: Era | undefined }

const TICK_SPACING = 115
const MAX_ERA_LABEL = 6
export const MONTH_TICKS_FROM = 220
/** From how many pixels per year on every how many days get a tick. */
const DAY_STEPS = [
  [9000, 1],
  [4200, 5],
  [1800, 10],
] as const

/** 1, 2 or 5 times a power of ten. */
export function niceYearStep(pixelsPerYear: number): number {
  const years = TICK_SPACING / pixelsPerYear
  const magnitude = 10 ** Math.floor(Math.log10(Math.max(years, 0.0001)))
  return ([1, 2, 5].find(factor => factor * magnitude >= years) ?? 10) * magnitude
}

export function formatTickYear(
  year: number,
  step: number,
  era: Era | undefined,
  { settings }: Calendar,
): string {
  const shown = toDisplayYear(year, countedEra(era, settings), settings)
  const digits = clamp(Math.ceil(-Math.log10(Math.max(step, 0.001))) + 1, 1, 3)
  const [whole = '', decimals] = String(Number(shown.toFixed(digits))).split('.')
  const number =
    settings?.year_display === 'short' ? padNumber(Math.abs(Number(whole)) % 100, 2) : whole
  // A long label would run into the next tick's; the era's name stands above its row anyway.
  const labeled = eraLabel(era, 'suffix').length <= MAX_ERA_LABEL ? era : undefined
  return placeEra(
    decimals ? `${number}.${decimals}` : number,
    labeled,
    settings?.era_display ?? 'suffix',
  )
}

/** The ticks of the visible stretch of one era row, in order; they reach a little beyond it. */
export function buildTimelineTicks(
  stretch: Stretch,
  pixelsPerYear: number,
  calendar: Calendar,
): TimelineTick[] {
  const { start, end, era } = stretch
  if (calendar.months.length > 0 && pixelsPerYear >= MONTH_TICKS_FROM) {
    const dayStep = DAY_STEPS.find(([from]) => pixelsPerYear >= from)?.[1]
    return indices(Math.floor(start - 0.05), Math.floor(end + 0.05))
      .flatMap(year => ticksOfYear(year, dayStep, era, calendar))
      .filter(({ value }) => start - 0.05 <= value && value <= end + 0.05)
  }
  const step = niceYearStep(pixelsPerYear)
  // By index: adding up a fractional step would drift.
  return indices(Math.floor(start / step), Math.floor(end / step) + 1).map(index => ({
    value: index * step,
    label: formatTickYear(index * step, step, era, calendar),
    unit: 'year',
  }))
}

function ticksOfYear(
  year: number,
  dayStep: number | undefined,
  era: Era | undefined,
  calendar: Calendar,
): TimelineTick[] {
  const yearLength = Math.max(1, daysInYear(year, calendar))
  const tick = (unit: TimelineTick['unit'], dayOfYear: number, label: string) => ({
    value: year + dayOfYear / yearLength,
    label,
    unit,
  })
  const monthsAndDays = monthSpans(year, calendar).flatMap(({ month, start, length }) => [
    ...(start > 0 ? [tick('month', start, abbreviationOf(month) || `M${month.number}`)] : []),
    ...(dayStep
      ? indices(1, Math.floor((length - 1) / dayStep)).map(index =>
          tick('day', start + index * dayStep, String(index * dayStep + 1)),
        )
      : []),
  ])
  return [tick('year', 0, formatTickYear(year, 1, era, calendar)), ...monthsAndDays]
}

const indices = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, offset) => first + offset)
