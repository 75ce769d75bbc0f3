import { type Id, keysUnder } from '../keys-under'

export const statsKeys = {
  projectStats: keysUnder<[projectId: Id]>('projectStats'),
  projectAnalytics:
    keysUnder<[projectId: Id, timeframe: string, year: number, today: string]>('projectAnalytics'),
  projectProgress: keysUnder<[projectId: Id, period: string, today: string]>('projectProgress'),
  projectSegmentActivity:
    keysUnder<[projectId: Id, period: string, today: string]>('projectSegmentActivity'),
  projectWordFrequency: keysUnder<[projectId: Id, language: string | null]>('projectWordFrequency'),
  projectWritingText: keysUnder<[projectId: Id]>('projectWritingText'),
  dailyWordCounts: keysUnder<[projectId: Id]>('dailyWordCounts'),
  dailyWordActivity: keysUnder<[projectId: Id, dayKey: string]>('dailyWordActivity'),
  dailyWritingStats: keysUnder<[projectId: Id, dayKey: string]>('dailyWritingStats'),
  recentWritingActivity: keysUnder<[projectId: Id]>('recentWritingActivity'),
}
