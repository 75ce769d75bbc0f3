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

const projectIdSchema = z.int('Invalid project ID').positive('Invalid project ID')
const periodSchema = z.enum(PROGRESS_PERIODS)
const dateKeySchema = z.string().regex(DATE_KEY_PATTERN)
const yearSchema = z.int().min(1000).max(9999)
const momentSchema = z.union([z.date(), z.string(), z.number()])

export const statsIpcHandlers = {
  getProjectProgress: checked([projectIdSchema, periodSchema], getProjectProgress),
  getProjectSegmentActivity: checked([projectIdSchema, periodSchema], getProjectSegmentActivity),
  getDailyWritingStats: checked([projectIdSchema], getDailyWritingStats),
  getRecentWritingActivity: checked([projectIdSchema], getRecentWritingActivity),
  getProjectTotalWordCount: checked([projectIdSchema], getProjectTotalWordCount),
  getProjectStats: checked([projectIdSchema], getProjectStats),
  getDailyWordCounts: checked([projectIdSchema], getDailyWordCounts),
  getDailyWordActivity: checked([projectIdSchema, dateKeySchema.optional()], getDailyWordActivity),
  getWordCountActivitySince: checked(
    [projectIdSchema, momentSchema, momentSchema.nullish()],
    getWordCountActivitySince,
  ),
  getDailyConceptWordCounts: checked([projectIdSchema], getDailyConceptWordCounts),
  getMonthlyWordCounts: checked([projectIdSchema], getMonthlyWordCounts),
  getCurrentStreak: checked([projectIdSchema], getCurrentStreak),
  getMostProductiveWeekday: checked([projectIdSchema], getMostProductiveWeekday),
  getTimeframeWordCounts: checked([projectIdSchema, z.string()], getTimeframeWordCounts),
  getActivityData: checked([projectIdSchema, yearSchema], getActivityData),
  getFirstActivityDate: checked([projectIdSchema], getFirstActivityDate),
  getAvailableYears: checked([projectIdSchema], getAvailableYears),
  getSegmentWordCounts: checked([projectIdSchema], getSegmentWordCounts),
  getSegmentCount: checked([projectIdSchema], getSegmentCount),
  getConceptCount: checked([projectIdSchema], getConceptCount),
  cleanupNegativeWordCounts,
  diagnoseWordCountIssues: checked([projectIdSchema], diagnoseWordCountIssues),
  getProjectAnalytics: checked(
    [projectIdSchema, z.string().optional(), yearSchema.optional()],
    getProjectAnalytics,
  ),
}
