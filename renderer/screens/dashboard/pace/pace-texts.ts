/*
 * Words a forecast as a verdict and a piece of advice. Both functions return at the first case
 * that fits, so the order of their checks matters: a window comes before the whole book, and a
 * reached goal before anything about deadlines.
 */
import { formatDay } from '@pages/foundation/format/dates'
import { formatCount } from '@pages/foundation/format/numbers'
import type { Translate } from '@pages/foundation/texts/text-keys'
import type { GoalForecast } from '../goal/goal-forecast'

/** Whether the book is on time, in one sentence. */
export function paceVerdict(forecast: GoalForecast, t: Translate): string {
  const { window, paceDeltaDays, projectedFinishDate } = forecast
  // A target outranks a projection. A window with neither, as when the goal is reached, falls
  // through to the sentences for the whole book.
  if (window && window.targetWords !== null) {
    return t('dashboard.smartGraph.windowTarget', {
      words: formatCount(window.targetWords),
      count: window.days,
    })
  }
  if (window && window.projectedWords !== null) {
    return t('dashboard.smartGraph.windowProjection', {
      words: formatCount(window.projectedWords),
      count: window.days,
    })
  }
  if (!forecast.hasGoal) return t('dashboard.smartGraph.momentumVerdict')
  // Tested before the deadline, so a finished book is not told that its deadline has passed.
  if (forecast.remainingWords === 0) return t('dashboard.goal.complete')
  if (forecast.deadlinePassed) return t('common.shared.deadlineHasPassed')
  if (paceDeltaDays !== null) {
    // Zero counts as on time. A negative difference is flipped for the text, so -3 reads as 3 days
    // behind.
    return paceDeltaDays >= 0
      ? t('common.shared.countActiveDaysAheadAtThis', { count: paceDeltaDays })
      : t('dashboard.smartGraph.behindVerdict', { count: -paceDeltaDays })
  }
  // There is a pace but no difference in days, which happens when no writing day follows today, as
  // with a deadline today.
  if (forecast.deadlineDate && forecast.averageWordsPerDay > 0) {
    return t('dashboard.smartGraph.noWritingDaysLeft')
  }
  // No finish date can be given without a pace or writing days, or when it lies too far ahead.
  if (!projectedFinishDate) return t('dashboard.smartGraph.goalNeedsMomentum')
  return t('dashboard.smartGraph.noDeadlineForecastVerdict', {
    date: formatDay(projectedFinishDate, 'long'),
  })
}

/** What to aim for. */
export function paceSummary(forecast: GoalForecast, t: Translate): string {
  const { window, requiredWordsPerDay, projectedWritingDaysToGoal: days } = forecast
  // today's share still counts what was written today
  const perDay = formatCount(Math.min(requiredWordsPerDay, forecast.remainingWords))
  const remaining = formatCount(forecast.remainingWords)
  if (window && window.targetWords !== null) {
    return t('dashboard.smartGraph.windowSchedule', { words: perDay, count: window.activeDays })
  }
  if (!forecast.hasGoal) {
    if (forecast.daysWriting === 0) return t('dashboard.smartGraph.goalNeedsMomentum')
    return t('dashboard.smartGraph.noGoalSummary', {
      average: formatCount(forecast.averageWordsPerDay),
    })
  }
  if (forecast.remainingWords === 0) return t('dashboard.goal.complete')
  if (requiredWordsPerDay > 0) return t('dashboard.smartGraph.goalSummary', { remaining, perDay })
  // Reached with a deadline that leaves no needed pace, such as one already passed.
  if (forecast.deadlineDate) return t('dashboard.smartGraph.noDaysLeftSummary', { remaining })
  return days === null
    ? t('dashboard.smartGraph.noDeadlineNeedsActivitySummary', { remaining })
    : t('dashboard.smartGraph.noDeadlineGoalSummary', { remaining, days: formatCount(days) })
}
