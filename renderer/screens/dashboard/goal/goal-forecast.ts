/*
 * Turns a goal's figures into the points of a chart, measured in days from today. The all-time
 * form joins thinned history to a future that runs to the deadline or the projected finish, with
 * whole-book totals on the vertical scale. The window form starts today and counts only words from
 * the start of today, so its numbers can't be mixed with all-time ones. Both return `window` and
 * `series`, and a null `window` tells the consumers which scale they have.
 */
import { calendarDaysBetween, shiftDateKey } from '@shared/stats/date-key'
import { PERIOD_DAYS, type ProgressPeriod } from '@shared/stats/progress-period'
import { computeGoalFigures, type GoalFigures, type GoalInput, sumWords } from './goal-figures'
import { countScheduledDaysAhead, isScheduled } from './scheduled-days'

const DEFAULT_FORECAST_DAYS = 30
const MAX_FORECAST_POINTS = 365
/**
 * Blank days shown before today when nothing has been written yet, so that today does not sit on
 * the chart's left edge.
 */
const EMPTY_HISTORY_DAYS = 14

export type ForecastPoint = {
  /** Days from today. */
  readonly day: number
  readonly actual: number | null
  readonly target: number | null
  readonly projected: number | null
}

export type GoalForecast = ReturnType<typeof computeGoalForecast>

/** A goal's figures with its chart: the whole history and future, or a window that starts today. */
export function computeGoalForecast(input: GoalInput, period: ProgressPeriod = 'all') {
  const figures = computeGoalFigures(input)
  const windowDays = PERIOD_DAYS[period]
  // A period without a day count takes the all-time branch.
  return {
    ...figures,
    ...(windowDays ? forecastWindow(figures, windowDays) : forecastAllTime(figures)),
  }
}

function forecastAllTime(figures: GoalFigures) {
  const { currentWords, targetWords, deadlineDay, remainingActiveDays, mask, weekday, today } =
    figures
  const cumulative = buildCumulativeWords(figures)
  // This line starts at today's total, so the rest is spread from tomorrow on: 6,000 words over 10
  // days is 600 a day, not the 573 of `requiredWordsPerDay`, which also counts today.
  const targetRate = remainingActiveDays > 0 ? figures.remainingWords / remainingActiveDays : 0
  // A goal that is already passed must not pull the lines below what is written.
  const goal = Math.max(targetWords ?? Number.POSITIVE_INFINITY, currentWords)
  // Without a deadline the projection ends at the goal. With one it runs on, to show by how much
  // the pace overshoots.
  const cap = deadlineDay === null ? goal : Number.POSITIVE_INFINITY
  const future = futureOffsets(horizonOf(figures)).map((day): ForecastPoint => {
    const scheduled = countScheduledDaysAhead(mask, weekday, day)
    return {
      day,
      actual: day === 0 ? (cumulative.get(today) ?? currentWords) : null,
      target: deadlineDay === null ? null : Math.min(goal, currentWords + scheduled * targetRate),
      projected: Math.min(cap, currentWords + scheduled * figures.averageWordsPerDay),
    }
  })
  return { window: null, series: [...pastPoints(cumulative, today), ...future] }
}

function horizonOf({ deadlineDay, projectedFinishDate, today }: GoalFigures): number {
  // A deadline today gives 0, and a horizon of 0 would make the step in `futureOffsets` 0 and
  // leave no points at all.
  if (deadlineDay !== null) return Math.max(1, deadlineDay)
  return projectedFinishDate
    ? calendarDaysBetween(today, projectedFinishDate)
    : DEFAULT_FORECAST_DAYS
}

/** The total at the end of each day with writing, counted back from the current one. */
function buildCumulativeWords({ days, currentWords }: GoalFigures): Map<string, number> {
  // Words the history doesn't account for form the base. `days` must be in ascending order, for
  // the running sum and because `pastPoints` takes the first key as the earliest. Only the stored
  // value is held at 0, not the sum, so the last day still ends on `currentWords`.
  let total = currentWords - sumWords(days)
  return new Map(
    days.map(({ date, wordCount }) => {
      total += wordCount
      return [date, Math.max(0, total)]
    }),
  )
}

function pastPoints(cumulative: ReadonlyMap<string, number>, today: string): ForecastPoint[] {
  // Date keys sort as text, so a plain comparison finds the earlier days; their offsets are
  // negative.
  const written = [...cumulative.keys()]
    .filter(date => date < today)
    .map(date => calendarDaysBetween(today, date))
  const start = written[0] ?? (cumulative.has(today) ? 0 : -EMPTY_HISTORY_DAYS)
  const stride = Math.ceil(written.length / MAX_FORECAST_POINTS)
  // A long history keeps every `stride`-th written day, always including the first. A shorter one
  // gets a point for each calendar day, where days without writing have a null `actual`.
  const offsets =
    start < -MAX_FORECAST_POINTS
      ? written.filter((_, at) => at % stride === 0)
      : Array.from({ length: -start }, (_, at) => start + at)
  return offsets.map(day => ({
    day,
    actual: cumulative.get(shiftDateKey(today, day)) ?? null,
    target: null,
    projected: null,
  }))
}

/** Today, then even steps that end on the horizon. */
function futureOffsets(horizon: number): number[] {
  // A horizon of 3,653 days gives steps of 11; the last multiple, 3,663, is cut back to 3,653.
  const step = Math.ceil(horizon / MAX_FORECAST_POINTS)
  return Array.from({ length: Math.ceil(horizon / step) + 1 }, (_, at) =>
    Math.min(horizon, at * step),
  )
}

/** In a window, words count from the start of today. */
function forecastWindow(figures: GoalFigures, days: number) {
  const {
    todayWords,
    remainingWords,
    requiredWordsPerDay,
    averageWordsPerDay,
    hasGoal,
    mask,
    weekday,
  } = figures
  const hasTarget = requiredWordsPerDay > 0
  const hasProjection = averageWordsPerDay > 0 && (!hasGoal || remainingWords > 0)
  // The distance to the goal from the start of today, so today's words are added back to what
  // remains.
  const cap = hasGoal ? remainingWords + todayWords : Number.POSITIVE_INFINITY
  // Today counts as a full day when it is scheduled, so the target is already one day's share at
  // day 0. With a target, days after the deadline add nothing.
  const activeDaysThrough = (day: number) =>
    Number(isScheduled(mask, weekday)) +
    countScheduledDaysAhead(
      mask,
      weekday,
      hasTarget ? Math.min(day, figures.deadlineDay ?? day) : day,
    )
  const series = futureOffsets(days - 1).map(
    (day): ForecastPoint => ({
      day,
      actual: day === 0 && todayWords !== 0 ? todayWords : null,
      target: hasTarget
        ? Math.min(Math.max(0, cap), activeDaysThrough(day) * requiredWordsPerDay)
        : null,
      projected: hasProjection
        ? Math.min(
            cap,
            todayWords + countScheduledDaysAhead(mask, weekday, day) * averageWordsPerDay,
          )
        : null,
    }),
  )
  // The last point carries the window's totals. `futureOffsets` yields at least two points for a
  // horizon above 0, which the assertion relies on.
  const { target, projected } = series.at(-1)!
  const window = {
    days: target === null ? days : Math.min(days, (figures.deadlineDay ?? days) + 1),
    activeDays: activeDaysThrough(days - 1),
    todayWords,
    targetWords:
      target === null ? null : Math.min(remainingWords, Math.max(0, target - todayWords)),
    projectedWords: projected === null ? null : projected - todayWords,
  }
  return { window, series }
}
