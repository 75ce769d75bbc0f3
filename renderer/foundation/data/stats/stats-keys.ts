import { type Id, keysUnder } from '../keys-under'

export const statsKeys = {
  projectStats: keysUnder<[projectId: Id]>('projectStats'),
  projectAnalytics:
    keysUnder<[projectId: Id, timeframe: string, year: number | null]>('projectAnalytics'),
  projectProgress: keysUnder<[projectId: Id, period: string]>('projectProgress'),
  projectSegmentActivity: keysUnder<[projectId: Id, period: string]>('projectSegmentActivity'),
  projectWordFrequency: keysUnder<[projectId: Id]>('projectWordFrequency'),
  projectWritingText: keysUnder<[projectId: Id]>('projectWritingText'),
  availableYears: keysUnder<[projectId: Id]>('availableYears'),
  dailyWordCounts: keysUnder<[projectId: Id, year: number]>('dailyWordCounts'),
  dailyWordActivity: keysUnder<[projectId: Id, dayKey: string]>('dailyWordActivity'),
  dailyWritingStats: keysUnder<[projectId: Id, dayKey: string]>('dailyWritingStats'),
  recentWritingActivity: keysUnder<[projectId: Id]>('recentWritingActivity'),
}
