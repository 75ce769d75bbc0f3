import { DATE_KEY_PATTERN, parseDateKeyAsLocalDate, toLocalDateKey } from './date-key'

/** One character a weekday, Sunday first: "1" is a day on which the writer writes. */
export const DEFAULT_WRITING_DAYS_MASK = '1111111'

export type DailyWordCount = { readonly date: string; readonly wordCount: number }

export type GoalPlanInput = {
  readonly currentWords: number
  readonly targetWords: number
  readonly deadlineDate: string | null
  readonly writingDaysMask: string | null
  readonly dailyWordCounts?: readonly DailyWordCount[]
  readonly today?: Date
}

export type GoalPlan = {
  readonly remainingWords: number
  /** Writing days from today through the deadline, both included. */
  readonly remainingActiveDays: number
  readonly requiredWordsPerDay: number
  readonly deadlinePassed: boolean
  /** False only when there is no deadline. */
  readonly canCalculate: boolean
  readonly averageWordsPerActiveDay: number
  /** Writing days to spare at the pace so far; negative when behind, null when there is no pace. */
  readonly paceDeltaDays: number | null
}

export function buildGoalPlan(input: GoalPlanInput): GoalPlan {
  const remainingWords = Math.max(0, input.targetWords - input.currentWords)
  const withoutDays = {
    remainingWords,
    remainingActiveDays: 0,
    requiredWordsPerDay: 0,
    averageWordsPerActiveDay: 0,
    paceDeltaDays: null,
  }
  if (!input.deadlineDate) return { ...withoutDays, deadlinePassed: false, canCalculate: false }

  const today = startOfDay(input.today ?? new Date())
  const deadline = parseGoalDeadlineDate(input.deadlineDate)
  if (!deadline || deadline < today) {
    return { ...withoutDays, deadlinePassed: true, canCalculate: true }
  }

  const mask = sanitizeWritingDaysMask(input.writingDaysMask)
  const remainingActiveDays = countRemainingActiveDays(today, deadline, mask)
  const elapsed = summarizeElapsedProgress(input.dailyWordCounts ?? [], today, mask)
  const average =
    elapsed.activeDays > 0 ? Math.max(0, Math.round(elapsed.words / elapsed.activeDays)) : 0
  return {
    remainingWords,
    remainingActiveDays,
    requiredWordsPerDay:
      remainingActiveDays > 0 ? Math.ceil(remainingWords / remainingActiveDays) : 0,
    deadlinePassed: false,
    canCalculate: true,
    averageWordsPerActiveDay: average,
    paceDeltaDays: paceDelta(remainingWords, remainingActiveDays, average),
  }
}

/** Words of days off count too, but such a day is none on which writing was due. */
export function summarizeElapsedProgress(
  dailyWordCounts: readonly DailyWordCount[],
  lastDay: Date,
  writingDaysMask: string,
): { activeDays: number; words: number } {
  const activeDays = new Set<string>()
  let words = 0
  for (const { date, wordCount } of dailyWordCounts) {
    const day = date ? parseDateKeyAsLocalDate(date) : null
    if (!day || Number.isNaN(day.getTime()) || day > lastDay) continue
    words += wordCount
    if (isActiveWeekday(day, writingDaysMask)) activeDays.add(date)
  }
  return { activeDays: activeDays.size, words }
}

/** The writing days from the first day through the last; counted by weeks, for a far-off deadline. */
export function countRemainingActiveDays(first: Date, last: Date, writingDaysMask: string): number {
  const days = dayNumber(last) - dayNumber(first) + 1
  if (days <= 0) return 0
  const everyWeekday = writingDaysMask.repeat(2)
  const restStart = first.getDay()
  const rest = everyWeekday.slice(restStart, restStart + (days % 7))
  return Math.floor(days / 7) * countOnes(writingDaysMask) + countOnes(rest)
}

export function sanitizeWritingDaysMask(mask: string | null | undefined): string {
  return mask && /^[01]{7}$/.test(mask) ? mask : DEFAULT_WRITING_DAYS_MASK
}

export function isActiveWeekday(day: Date, writingDaysMask: string): boolean {
  return writingDaysMask[day.getDay()] === '1'
}

export const countActiveWeekdays = (mask: string | null) => countOnes(sanitizeWritingDaysMask(mask))

/** Flips one weekday. The last writing day stays on. */
export function toggleWritingDay(writingDaysMask: string | null, weekday: number): string {
  const mask = sanitizeWritingDaysMask(writingDaysMask)
  const flipped = [...mask].map((day, at) => (at === weekday ? 1 - Number(day) : day)).join('')
  return flipped.includes('1') ? flipped : mask
}

export const listWritingDays = (mask: string | null) =>
  [...sanitizeWritingDaysMask(mask)].map((day, weekdayIndex) => ({
    weekdayIndex,
    isActive: day === '1',
  }))

/** Local midnight of the deadline; null for a text that names no day of the calendar. */
export function parseGoalDeadlineDate(text: string): Date | null {
  const match = DATE_KEY_PATTERN.exec(text)
  if (!match) return null
  const day = parseDateKeyAsLocalDate(text)
  const isSameDay = day.getMonth() + 1 === Number(match[2]) && day.getDate() === Number(match[3])
  return isSameDay ? day : null
}

function paceDelta(remainingWords: number, remainingDays: number, average: number): number | null {
  if (remainingWords === 0) return remainingDays
  if (average === 0) return null
  return remainingDays - Math.ceil(remainingWords / average)
}

function startOfDay(date: Date): Date {
  return parseDateKeyAsLocalDate(toLocalDateKey(date))
}

function dayNumber(day: Date): number {
  return Date.UTC(day.getFullYear(), day.getMonth(), day.getDate()) / 86_400_000
}

function countOnes(mask: string): number {
  return mask.split('1').length - 1
}
