import {
  calendarDaysBetween,
  DATE_KEY_PATTERN,
  parseDateKeyAsLocalDate,
  shiftDateKey,
  weekdayOfDateKey,
} from '@shared/stats/date-key'
import {
  buildGoalPlan,
  countActiveWeekdays,
  type DailyWordCount,
  parseGoalDeadlineDate,
  sanitizeWritingDaysMask,
} from '@shared/stats/goal-plan'
import { clamp } from '@shared/utils/clamp'
import { countScheduledDaysAhead, daysUntilScheduledDay, isScheduled } from './scheduled-days'

export type GoalInput = {
  readonly totalWords: number
  /** Of the total: what is in no day's count, such as the words of a template or an import. */
  readonly unwrittenWords: number
  /** Of the total: today's, without those in texts that are left out or in the trash by now. */
  readonly wordsFromToday: number
  readonly targetWords: number | null
  readonly deadlineDate: string | null
  readonly writingDaysMask: string | null
  readonly analyticsStartDate: string | null
  /** One entry a day, in any order. */
  readonly dailyWordCounts: readonly DailyWordCount[]
  readonly today: string
}

export type GoalFigures = ReturnType<typeof computeGoalFigures>
type Basis = ReturnType<typeof readBasis>

/** A date key ends with the year 9999; a slow pace towards a huge goal would finish after it. */
const LAST_DAY = '9999-12-31'

/** Progress, pace and projection of a goal, without the points of its chart. */
export function computeGoalFigures(input: GoalInput) {
  const basis = readBasis(input)
  const { currentWords, targetWords, days, today, weekday } = basis
  const averageWordsPerDay = computeAveragePace(basis)
  const deadline = computeDeadline(basis, averageWordsPerDay)
  const weekStart = shiftDateKey(today, -weekday)
  return {
    ...basis,
    ...deadline,
    ...computeProjection(basis, averageWordsPerDay),
    hasGoal: targetWords !== null,
    percentComplete: targetWords
      ? Math.min(100, Math.floor((100 * currentWords) / targetWords))
      : 0,
    averageWordsPerDay,
    daysWriting: days.filter(({ wordCount }) => wordCount !== 0).length,
    wordsThisWeek: sumWords(days.filter(({ date }) => date >= weekStart && date <= today)),
  }
}

export const sumWords = (days: readonly DailyWordCount[]) =>
  days.reduce((sum, { wordCount }) => sum + wordCount, 0)

function readBasis({ today, analyticsStartDate, ...input }: GoalInput) {
  const start = DATE_KEY_PATTERN.test(analyticsStartDate ?? '') ? analyticsStartDate : null
  const days = input.dailyWordCounts
    .filter(({ date }) => date >= (start ?? ''))
    .sort((a, b) => (a.date < b.date ? -1 : 1))
  const currentWords = Math.max(0, input.totalWords)
  const targetWords = input.targetWords && input.targetWords > 0 ? input.targetWords : null
  const hasDeadline =
    targetWords !== null && parseGoalDeadlineDate(input.deadlineDate ?? '') !== null
  return {
    today,
    weekday: weekdayOfDateKey(today),
    mask: sanitizeWritingDaysMask(input.writingDaysMask),
    days,
    hasStartDate: start !== null,
    unwrittenWords: input.unwrittenWords,
    wordsFromToday: input.wordsFromToday,
    todayWords: days.find(({ date }) => date === today)?.wordCount ?? 0,
    currentWords,
    targetWords,
    remainingWords: Math.max(0, (targetWords ?? 0) - currentWords),
    deadlineDate: hasDeadline ? input.deadlineDate : null,
  }
}

/** Words per day on which writing was due or done, from the first such day through the last. */
function computeAveragePace(basis: Basis): number {
  const { days, today, mask } = basis
  const active = days.filter(({ date, wordCount }) => wordCount !== 0 && date <= today)
  const [first, last] = [active[0]?.date, active.at(-1)?.date]
  if (!first || !last) return 0
  const scheduled = countScheduledDaysAhead(
    mask,
    weekdayOfDateKey(first) + 6,
    calendarDaysBetween(first, last) + 1,
  )
  const unscheduled = active.filter(({ date }) => !isScheduled(mask, weekdayOfDateKey(date))).length
  return Math.round(countOwnWords(basis, sumWords(active)) / (scheduled + unscheduled))
}

/** The words that were written in this program: whoever imports a book has not written it in a day. */
function countOwnWords(
  { hasStartDate, currentWords, unwrittenWords }: Basis,
  wordsOfDays: number,
): number {
  if (hasStartDate) return Math.max(0, wordsOfDays)
  return clamp(currentWords - unwrittenWords, 0, currentWords)
}

function computeDeadline(basis: Basis, average: number) {
  const { deadlineDate, today, mask, weekday, currentWords, remainingWords } = basis
  if (!deadlineDate) {
    return {
      deadlineDay: null,
      deadlinePassed: false,
      remainingActiveDays: 0,
      requiredWordsPerDay: 0,
      paceDeltaDays: null,
    }
  }
  const deadlineDay = Math.max(0, calendarDaysBetween(today, deadlineDate))
  const remainingActiveDays = countScheduledDaysAhead(mask, weekday, deadlineDay)
  // Counted from the start of today, as in the footer: words written today don't lower today's share.
  const plan = buildGoalPlan({
    currentWords: isScheduled(mask, weekday)
      ? Math.max(0, currentWords - basis.wordsFromToday)
      : currentWords,
    targetWords: basis.targetWords ?? 0,
    deadlineDate,
    writingDaysMask: mask,
    today: parseDateKeyAsLocalDate(today),
  })
  return {
    deadlineDay,
    deadlinePassed: plan.deadlinePassed,
    remainingActiveDays,
    requiredWordsPerDay: remainingWords > 0 ? plan.requiredWordsPerDay : 0,
    paceDeltaDays: plan.deadlinePassed
      ? null
      : paceDeltaFromAverage(remainingWords, remainingActiveDays, average),
  }
}

function paceDeltaFromAverage(remainingWords: number, remainingDays: number, average: number) {
  if (remainingWords === 0) return remainingDays
  return remainingDays > 0 && average > 0
    ? remainingDays - Math.ceil(remainingWords / average)
    : null
}

function computeProjection(
  { deadlineDate, remainingWords, mask, weekday, today }: Basis,
  average: number,
) {
  const none = { projectedWritingDaysToGoal: null, projectedFinishDate: null }
  if (deadlineDate || remainingWords === 0 || average === 0 || countActiveWeekdays(mask) === 0)
    return none
  const writingDays = Math.ceil(remainingWords / average)
  const offset = daysUntilScheduledDay(mask, weekday, writingDays)
  if (offset > calendarDaysBetween(today, LAST_DAY)) return none
  return {
    projectedWritingDaysToGoal: writingDays,
    projectedFinishDate: shiftDateKey(today, offset),
  }
}
