import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import type { WindowApi } from '../window-api'
import { trashKeys } from './trash-keys'

export type DeletedItem = Awaited<ReturnType<WindowApi['getDeletedItems']>>[number]

type ProjectId = number | null

export const useDeletedItems = (projectId: ProjectId) =>
  useQuery({
    queryKey: trashKeys.trash(projectId),
    queryFn: () => {
      if (!projectId) throw new Error('No project selected')
      return window.api.getDeletedItems(projectId)
    },
    enabled: Boolean(projectId),
    staleTime: 30_000,
  })

type ItemReference = Pick<DeletedItem, 'id' | 'type'>

const toReference = ({ id, type }: ItemReference) => ({ id, entityType: type })

export function useRestoreDeletedItem(projectId: ProjectId) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (item: ItemReference) => window.api.restoreDeletedItem(toReference(item)),
    onSuccess: (_, { type, id }) =>
      refreshAfter(client, 'trashItemRestored', { projectId, type, id }),
  })
}

export function usePermanentlyDeleteItem(projectId: ProjectId) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (item: DeletedItem) => window.api.permanentlyDeleteItem(toReference(item)),
    onSuccess: () => refreshAfter(client, 'trashItemPurged', { projectId }),
  })
}
