import { getDailyWritingStats, getRecentWritingActivity } from '@main/api/stats/daily-writing-stats'
import { getProjectTotalWordCount } from '@main/api/stats/project-word-total'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'

const projectIdSchema = z.int('Invalid project ID').positive('Invalid project ID')

export const statsIpcHandlers = {
  getDailyWritingStats: checked([projectIdSchema], getDailyWritingStats),
  getRecentWritingActivity: checked([projectIdSchema], getRecentWritingActivity),
  getProjectTotalWordCount: checked([projectIdSchema], getProjectTotalWordCount),
}
