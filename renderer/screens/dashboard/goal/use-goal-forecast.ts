/*
 * Gathers today's date, the project's goal settings, its word totals and its daily history into
 * one input, and computes the forecast from it. The result is kept until one of those values or
 * the period changes.
 */
import {
  type ProjectAnalytics,
  useDailyWordCounts,
} from '@pages/foundation/data/stats/writing-stats'
import { useTodayKey } from '@pages/foundation/kit/watch/use-today-key'
import type { ProgressPeriod } from '@shared/stats/progress-period'
import { useMemo } from 'react'
import type { Project } from '../use-save-project'
import { computeGoalForecast } from './goal-forecast'

/** Until `history` has arrived, the forecast is that of a book without one. */
export function useGoalForecast(
  project: Project,
  { totalWords, unwrittenWords, wordsFromToday }: ProjectAnalytics['projectStats'],
  period: ProgressPeriod,
) {
  const today = useTodayKey()
  const history = useDailyWordCounts(project.id)
  const days = history.data
  const {
    target_rorar_length: targetWords,
    target_deadline_date: deadlineDate,
    writing_days_mask: writingDaysMask,
    analytics_start_date: analyticsStartDate,
  } = project
  // The dependency is `days` as fetched, not the mapped array, which is new on every run. A stable
  // result also lets the memoised chart skip renders.
  const forecast = useMemo(
    () =>
      computeGoalForecast(
        {
          today,
          totalWords,
          unwrittenWords,
          wordsFromToday,
          targetWords,
          deadlineDate,
          writingDaysMask,
          analyticsStartDate,
          dailyWordCounts: (days ?? []).map(({ date, goalWords }) => ({
            date,
            wordCount: goalWords,
          })),
        },
        period,
      ),
    [
      today,
      totalWords,
      unwrittenWords,
      wordsFromToday,
      targetWords,
      deadlineDate,
      writingDaysMask,
      analyticsStartDate,
      days,
      period,
    ],
  )
  // The query goes back as well, so that a caller can tell a history still loading from an empty
  // one.
  return { forecast, history }
}
