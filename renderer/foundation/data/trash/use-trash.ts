import { type QueryClient, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { queryKeys } from '../query-keys'
import {
  invalidateProjectAnalysisQueries,
  invalidateProjectLists,
  invalidateWritingProgressQueries,
} from '../stale-queries'
import type { WindowApi } from '../window-api'

export type DeletedItem = Awaited<ReturnType<WindowApi['getDeletedItems']>>[number]

type ProjectId = number | null

export const useDeletedItems = (projectId: ProjectId) =>
  useQuery({
    queryKey: queryKeys.trash(projectId),
    queryFn: () => {
      if (!projectId) throw new Error('No project selected')
      return window.api.getDeletedItems(projectId)
    },
    enabled: Boolean(projectId),
    staleTime: 30_000,
  })

const toReference = ({ id, type }: DeletedItem) => ({ id, entityType: type })

export function useRestoreDeletedItem(projectId: ProjectId) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (item: DeletedItem) => window.api.restoreDeletedItem(toReference(item)),
    onSuccess: (_, item) => refreshAfterRestore(client, projectId, item),
  })
}

export function usePermanentlyDeleteItem(projectId: ProjectId) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (item: DeletedItem) => window.api.permanentlyDeleteItem(toReference(item)),
    onSuccess: () => refreshAfterDeletion(client, projectId),
  })
}

type Keys = readonly (readonly unknown[])[]

const markStale = (client: QueryClient, keys: Keys) =>
  Promise.all(keys.map(queryKey => client.invalidateQueries({ queryKey })))

async function refreshAfterRestore(client: QueryClient, projectId: ProjectId, item: DeletedItem) {
  const isInManuscripts = item.type === 'segment' || item.type === 'folder'
  await Promise.all([
    invalidateProjectAnalysisQueries(client, projectId),
    invalidateWritingProgressQueries(client, projectId),
    invalidateProjectLists(client),
    markStale(client, [
      ...(item.type === 'concept' ? [queryKeys.concept(item.id)] : []),
      ...(item.type === 'segment' ? [queryKeys.segment(item.id)] : []),
      queryKeys.projectWordFrequency(),
      queryKeys.entityDisplay(),
      queryKeys.trash(projectId),
      ...(isInManuscripts ? [queryKeys.manuscript(), queryKeys.manuscriptContent()] : []),
      ...(projectId ? whatRestoredItemsShowIn(projectId) : []),
    ]),
  ])
}

const whatRestoredItemsShowIn = (projectId: number): Keys => [
  queryKeys.projectFileLists(projectId),
  queryKeys.projectData(projectId),
  queryKeys.project(projectId),
  queryKeys.conceptTree(projectId),
  queryKeys.concepts(projectId),
  queryKeys.conceptTypes(projectId),
  queryKeys.relationshipTypes(),
  queryKeys.projectFolders(projectId),
  queryKeys.folder(),
]

async function refreshAfterDeletion(client: QueryClient, projectId: ProjectId) {
  await Promise.all([
    invalidateProjectAnalysisQueries(client, projectId),
    markStale(client, [
      queryKeys.projectWordFrequency(),
      queryKeys.trash(projectId),
      ...(projectId
        ? [
            queryKeys.projectFileLists(projectId),
            queryKeys.project(projectId),
            queryKeys.projectLabels(projectId),
            queryKeys.projectLabelUsage(projectId),
          ]
        : []),
    ]),
  ])
}
