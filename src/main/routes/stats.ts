/*
 * Serves the writing statistics of a project. `checked` tests the arguments, and for many requests
 * `reported` wraps the operation inside it, so that a failure is logged under its own heading and
 * then thrown on to the caller. `forProject` joins the two for the frequent case of a request with
 * nothing but a project id. The requests at the top of the table, from progress to total word
 * count, go without that log.
 */
import {
  getAvailableYears,
  getDailyConceptWordCounts,
  getDailyWordCounts,
  getFirstActivityDate,
  getMonthlyWordCounts,
} from '@main/api/analytics/daily-activity'
import {
  getConceptCount,
  getSegmentCount,
  getSegmentWordCounts,
} from '@main/api/analytics/document-counts'
import { getProjectProgress, getProjectSegmentActivity } from '@main/api/analytics/progress'
import {
  getActivityData,
  getCurrentStreak,
  getMostProductiveWeekday,
  getProjectAnalytics,
  getTimeframeWordCounts,
} from '@main/api/analytics/project-analytics'
import { getProjectStats } from '@main/api/analytics/project-stats'
import { getDailyWordActivity, getWordCountActivitySince } from '@main/api/analytics/word-activity'
import { getDailyWritingStats, getRecentWritingActivity } from '@main/api/stats/daily-writing-stats'
import { getProjectTotalWordCount } from '@main/api/stats/project-word-total'
import {
  cleanupNegativeWordCounts,
  diagnoseWordCountIssues,
} from '@main/api/stats/word-count-diagnostics'
import { checked } from '@main/ipc/handler-table'
import { DATE_KEY_PATTERN } from '@shared/stats/date-key'
import { PROGRESS_PERIODS } from '@shared/stats/progress-period'
import { z } from 'zod'

/**
 * Zero, -1 and 1.5 are refused with the same message, whichever rule they break.
 */
const projectIdSchema = z.int('Invalid project ID').positive('Invalid project ID')
/**
 * Built from the shared list, so a period added there is accepted here without a change.
 */
const periodSchema = z.enum(PROGRESS_PERIODS)
const dateKeySchema = z.string().regex(DATE_KEY_PATTERN)
/**
 * Four digits exactly: 1000 and 9999 pass, 999 and 10000 do not.
 */
const yearSchema = z.int().min(1000).max(9999)
/**
 * The value is passed on as it came, without conversion, so `getWordCountActivitySince` has to
 * cope with all three kinds. An invalid `Date` is refused, but a string is not tested for being a
 * date.
 */
const momentSchema = z.union([z.date(), z.string(), z.number()])

/**
 * The table calls `forProject` and `reported` while the module loads, above their definitions.
 * That works because function declarations are hoisted; as `const` arrows they would throw here.
 */
export const statsIpcHandlers = {
  getProjectProgress: checked([projectIdSchema, periodSchema], getProjectProgress),
  getProjectSegmentActivity: checked([projectIdSchema, periodSchema], getProjectSegmentActivity),
  getDailyWritingStats: checked([projectIdSchema], getDailyWritingStats),
  getRecentWritingActivity: checked([projectIdSchema], getRecentWritingActivity),
  getProjectTotalWordCount: checked([projectIdSchema], getProjectTotalWordCount),
  getProjectStats: forProject('Error getting project stats:', getProjectStats),
  getDailyWordCounts: forProject('Error getting daily word counts:', getDailyWordCounts),
  getDailyWordActivity: checked(
    [projectIdSchema, dateKeySchema.optional()],
    reported('Error getting daily word activity:', getDailyWordActivity),
  ),
  getWordCountActivitySince: checked(
    [projectIdSchema, momentSchema, momentSchema.nullish()],
    reported('Error getting timer word activity:', getWordCountActivitySince),
  ),
  getDailyConceptWordCounts: forProject(
    'Error getting daily concept word counts:',
    getDailyConceptWordCounts,
  ),
  getMonthlyWordCounts: forProject('Error getting monthly word counts:', getMonthlyWordCounts),
  getCurrentStreak: forProject('Error getting current streak:', getCurrentStreak),
  getMostProductiveWeekday: forProject(
    'Error getting most productive weekday:',
    getMostProductiveWeekday,
  ),
  getTimeframeWordCounts: checked(
    [projectIdSchema, z.string()],
    reported('Error getting timeframe word counts:', getTimeframeWordCounts),
  ),
  getActivityData: checked(
    [projectIdSchema, yearSchema],
    reported('Error getting activity data:', getActivityData),
  ),
  getFirstActivityDate: forProject('Error getting first activity date:', getFirstActivityDate),
  getAvailableYears: forProject('Error getting available years:', getAvailableYears),
  getSegmentWordCounts: forProject('Error getting segment word counts:', getSegmentWordCounts),
  getSegmentCount: forProject('Error getting segment count:', getSegmentCount),
  getConceptCount: forProject('Error getting concept count:', getConceptCount),
  cleanupNegativeWordCounts: reported(
    'Error cleaning up negative word counts:',
    cleanupNegativeWordCounts,
  ),
  diagnoseWordCountIssues: forProject(
    'Error diagnosing word count issues:',
    diagnoseWordCountIssues,
  ),
  getProjectAnalytics: checked(
    [projectIdSchema, z.string().optional(), yearSchema.optional()],
    reported('Error getting project analytics:', getProjectAnalytics),
  ),
}

/**
 * For `getSegmentCount`, an id of 0 is refused with 'Invalid project ID', while 7 runs
 * `getSegmentCount(7)`. An operation that needs a further argument has to be listed with `checked`
 * and `reported` directly.
 */
function forProject<Result>(failure: string, operation: (projectId: number) => Result) {
  // `reported` sits inside `checked`, so it logs failures of the operation and not refused
  // arguments.
  return checked([projectIdSchema], reported(failure, operation))
}

/** A page gets only the message; the console keeps where it came from. */
function reported<Args extends unknown[], Result>(
  failure: string,
  operation: (...args: Args) => Result,
) {
  return (...args: Args): Result => {
    try {
      // The result is returned without awaiting, so the `catch` sees only what is thrown
      // synchronously. An operation passed here has to be synchronous for its failures to be
      // logged.
      return operation(...args)
    } catch (error) {
      console.error(failure, error)
      // Thrown on unchanged, so that the caller sees a failure and not an undefined result.
      throw error
    }
  }
}
