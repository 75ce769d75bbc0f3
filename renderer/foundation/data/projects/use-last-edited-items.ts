import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '../query-keys'
import type { WindowApi } from '../window-api'

export type LastEditedItem = Awaited<ReturnType<WindowApi['getLastEditedItems']>>[number]

export const useLastEditedItems = (projectId: number | null) =>
  useQuery({
    queryKey: queryKeys.projectLastEditedItems(projectId),
    queryFn: () => {
      if (!projectId) throw new Error('No active project selected')
      return window.api.getLastEditedItems(projectId)
    },
    enabled: projectId !== null,
  })
