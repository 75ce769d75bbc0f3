import type { LinkSource } from '@shared/documents/link-source'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import { betweenSaves } from '../documents/between-saves'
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

/** One after the other, up to the first that fails. What shows them is refreshed once, at the end. */
export function useRestoreDeletedItems(projectId: ProjectId) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: async (items: readonly ItemReference[]) => {
      for (const item of items) await window.api.restoreDeletedItem(toReference(item))
    },
    onSettled: (_data, _error, items) =>
      refreshAfter(client, 'trashItemsRestored', { projectId, items }),
  })
}

export function usePermanentlyDeleteItems(projectId: ProjectId) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: async (items: readonly ItemReference[]) => {
      const changedDocuments: LinkSource[] = []
      const remove = async () => {
        for (const item of items) {
          changedDocuments.push(...(await window.api.permanentlyDeleteItem(toReference(item))))
        }
      }
      await betweenSaves(() =>
        remove().finally(() =>
          refreshAfter(client, 'trashItemsPurged', { projectId, changedDocuments }),
        ),
      )
    },
  })
}
