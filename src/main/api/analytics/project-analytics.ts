/*
 * Gathers the totals and habits of one project into a single object, and also offers four of the
 * habits one by one. The activity days are read once and handed to the calculations of streak,
 * weekday, timeframe and year. Each of the small exports reads them anew for its own calculation.
 */
import { calculateProjectWords, isOfStandingText } from '@main/api/stats/counted-words'
import { sumWordsOfDay } from '@main/api/stats/daily-writing-stats'
import { getDb } from '@main/db/database'
import { toLocalDateKey } from '@shared/stats/date-key'
import { DEFAULT_WRITING_DAYS_MASK } from '@shared/stats/goal-plan'
import {
  calculateActivityData,
  calculateCurrentStreak,
  calculateMostProductiveWeekday,
  calculateTimeframeWordCounts,
} from './activity-patterns'
import { readGoalColumns } from './activity-scope'
import { getDailyActivity, getDailyWordCounts } from './daily-activity'
import { countHeldWords, getCompletionProgressMetrics } from './document-counts'

/** A project's totals and habits. */
export function getProjectAnalytics(
  projectId: number,
  timeframe = '1week',
  year = new Date().getFullYear(),
) {
  // The mask is taken out to get its default, which also replaces a mask of 0. The other goal
  // columns are spread behind the word totals, so they win where names are equal.
  const { name, writingDaysMask, ...goal } = readGoalColumns(projectId)
  // `firstActivityDate` is the first entry, so the days have to come in ascending order.
  const days = getDailyActivity(projectId)
  // `unwrittenWords` starts from this total and takes off the goal words of each day: 1000 words
  // with days of 300 and 200 leave 500.
  const words = calculateProjectWords(getDb(), projectId)
  const today = toLocalDateKey(new Date())
  const completionProgress = getCompletionProgressMetrics(projectId)
  return {
    project: { id: projectId, name },
    projectStats: {
      ...words,
      heldWords: countHeldWords(projectId),
      unwrittenWords: getDailyWordCounts(projectId).reduce(
        (rest, { goalWords }) => rest - goalWords,
        words.totalWords,
      ),
      wordsFromToday: sumWordsOfDay(getDb(), projectId, today, isOfStandingText(projectId)),
      ...goal,
      writingDaysMask: writingDaysMask || DEFAULT_WRITING_DAYS_MASK,
    },
    segmentCount: { count: completionProgress.segments.total },
    conceptCount: { count: completionProgress.concepts.total },
    currentStreak: calculateCurrentStreak(days),
    mostProductiveWeekday: calculateMostProductiveWeekday(days),
    firstActivityDate: days[0]?.date ?? null,
    timeframeWordCounts: calculateTimeframeWordCounts(days, timeframe),
    activityData: calculateActivityData(days, year),
    completionProgress,
  }
}

export const getCurrentStreak = (projectId: number) =>
  calculateCurrentStreak(getDailyActivity(projectId))

export const getMostProductiveWeekday = (projectId: number) =>
  calculateMostProductiveWeekday(getDailyActivity(projectId))

export const getTimeframeWordCounts = (projectId: number, timeframe: string) =>
  calculateTimeframeWordCounts(getDailyActivity(projectId), timeframe)

export const getActivityData = (projectId: number, year: number) =>
  calculateActivityData(getDailyActivity(projectId), year)
