import type { ProgressPeriod } from '@shared/stats/progress-period'
import { useQuery } from '@tanstack/react-query'
import { useTodayKey } from '../../kit/watch/use-today-key'
import type { WindowApi } from '../window-api'
import { statsKeys } from './stats-keys'

// A query whose answer ends today has today in its key, so it is asked again after midnight.

export type ProjectProgress = Awaited<ReturnType<WindowApi['getProjectProgress']>>
export type ProjectAnalytics = Awaited<ReturnType<WindowApi['getProjectAnalytics']>>
export type SegmentActivity = Awaited<ReturnType<WindowApi['getProjectSegmentActivity']>>[number]
export type DailyWordCount = Awaited<ReturnType<WindowApi['getDailyWordCounts']>>[number]

/** Keeps the last period's figures on screen while another loads, unless they are another project's. */
export const useProjectProgress = (projectId: number, period: ProgressPeriod) =>
  useQuery<ProjectProgress>({
    queryKey: statsKeys.projectProgress(projectId, period, useTodayKey()),
    queryFn: () => window.api.getProjectProgress(projectId, period),
    placeholderData: (previous, query) => (query?.queryKey[1] === projectId ? previous : undefined),
  })

export const useProjectSegmentActivity = (projectId: number, period: ProgressPeriod) =>
  useQuery({
    queryKey: statsKeys.projectSegmentActivity(projectId, period, useTodayKey()),
    queryFn: () => window.api.getProjectSegmentActivity(projectId, period),
  })

export const useDailyWordCounts = (projectId: number) =>
  useQuery({
    queryKey: statsKeys.dailyWordCounts(projectId),
    queryFn: () => window.api.getDailyWordCounts(projectId),
    staleTime: Number.POSITIVE_INFINITY,
  })

export const useDailyWordActivity = (projectId: number, dayKey: string) =>
  useQuery({
    queryKey: statsKeys.dailyWordActivity(projectId, dayKey),
    queryFn: () => window.api.getDailyWordActivity(projectId, dayKey),
    staleTime: Number.POSITIVE_INFINITY,
  })

export function useProjectAnalytics(projectId: number) {
  const today = useTodayKey()
  const year = Number(today.slice(0, 4))
  return useQuery({
    queryKey: statsKeys.projectAnalytics(projectId, '1week', year, today),
    queryFn: () => window.api.getProjectAnalytics(projectId, '1week', year),
    staleTime: 60_000,
  })
}

export const useDailyWritingStats = (projectId: number, today: string) =>
  useQuery({
    queryKey: statsKeys.dailyWritingStats(projectId, today),
    queryFn: () => window.api.getDailyWritingStats(projectId),
  })

export const useRecentWritingActivity = (projectId: number) =>
  useQuery({
    queryKey: statsKeys.recentWritingActivity(projectId),
    queryFn: () => window.api.getRecentWritingActivity(projectId),
  })
