import type { QueryClient } from '@tanstack/react-query'
import { queryKeys } from './query-keys'

type ProjectId = number | null | undefined

/** Marks everything stale that counts a project's written words. */
export async function invalidateWritingProgressQueries(client: QueryClient, projectId: ProjectId) {
  if (!projectId) return
  const stale = [
    queryKeys.projectProgress(projectId),
    queryKeys.projectSegmentActivity(projectId),
    queryKeys.dailyWordActivity(projectId),
    queryKeys.dailyWritingStats(projectId),
    queryKeys.recentWritingActivity(projectId),
    queryKeys.dailyWordCounts(projectId),
    queryKeys.availableYears(projectId),
    queryKeys.projectAnalytics(projectId),
  ]
  await Promise.all([
    ...stale.map(queryKey => client.invalidateQueries({ queryKey })),
    client.invalidateQueries({ queryKey: queryKeys.projectStats(projectId), exact: true }),
  ])
}

/** Marks everything stale that is found out by reading a project's whole text. */
export async function invalidateProjectAnalysisQueries(client: QueryClient, projectId: ProjectId) {
  if (!projectId) return
  const stale = [
    queryKeys.segmentOverlapSuggestions(projectId),
    queryKeys.dialogueIntelligence(projectId),
    queryKeys.mentionConnections(projectId),
  ]
  await Promise.all(stale.map(queryKey => client.invalidateQueries({ queryKey })))
}

/** The two lists alone: the projects themselves are kept below the first one's key. */
export async function invalidateProjectLists(client: QueryClient) {
  await Promise.all(
    [queryKeys.projects(), queryKeys.archivedProjects()].map(queryKey =>
      client.invalidateQueries({ queryKey, exact: true }),
    ),
  )
}
